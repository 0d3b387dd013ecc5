#pragma once
// FilmMaker: makes the films behind the catalogue, once. The painter moves the layers of its scenes past each
// other, ffmpeg encodes them as HLS with sound and subtitles in two languages, and speaks what is to be seen.

#include "LocalService/Painting/Scene.h"
#include "Platform/Foundation/Foundation.h"

#include <atomic>

namespace LocalService {

FAILURE(FilmFailure, Failure, "The films could not be made.")

struct FilmFormat {
    double Scale = 1; // of pictures; tests make small ones
    TimeSpan ShotLength = 5s;
};

// Silent, some seconds long, and as small as the films in the folder; on a worker.
QByteArray MakeClip(const Painting::Motif& motif, const QString& folder);

bool AreFilmsMade(const QString& folder);

// On workers. The progress runs to 100 and may be read meanwhile.
Task<> MakeFilmsAsync(QString folder, FilmFormat format, std::shared_ptr<std::atomic<int>> progress);

} // namespace LocalService
