/*
 * Hands tests a folder of finished films, named after user, recipe and scale, and makes them on
 * first use while other processes wait at a lock.
 */
#include "KeptFilms.h"

#include "FilmMaker.h"

#include <QDir>
#include <QLockFile>
#include <unistd.h>

namespace LocalService {

QString KeptFilms(double scale) {
    const QString folder = QStringLiteral("%1/quillonplus-films-%2-" FILMS_RECIPE "-%3")
                               .arg(QDir::tempPath())
                               .arg(getuid())
                               .arg(scale);
    QLockFile alone(folder + ".lock");
    alone.setStaleLockTime(0); // only when its process has ended
    if (!alone.lock())
        throw FilmFailure("The folder for the films cannot be locked.");
    // Asked under the lock: a process that had to wait finds the films finished.
    if (!AreFilmsMade(folder))
        RunToEnd(MakeFilmsAsync(folder, {.Scale = scale}, std::make_shared<std::atomic<int>>(0)));
    return folder;
}

} // namespace LocalService
