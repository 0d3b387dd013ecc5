#pragma once
// Films: the few streams that stand behind every title, and one channel that never ends.

#include "LocalService/Server/Server.h"

namespace LocalService {

struct Film {
    const char* Id;
    TimeSpan Length;
    TimeSpan IntroStart; // what a player offers to skip; before it, episodes recall the one before
    TimeSpan IntroEnd;
    TimeSpan Credits;
    TimeSpan SceneStart{}; // of one more after the credits; 0: there is none
    TimeSpan SceneEnd{};
};

const Film& FilmFor(const QString& itemId); // the one that shows the title's scene soonest, if any does
QString ClipFor(
    const Server& server, const QString& titleId
); // its picture in motion; null where nothing plays

// The playlist of a channel that shows the film again and again, as it stands at this moment.
QByteArray LivePlaylist(const QByteArray& filmPlaylist, DateTime now);

} // namespace LocalService
