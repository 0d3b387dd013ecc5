#pragma once
// Films: the few streams that stand behind every title.

#include "Server.h"

namespace LocalService {

struct Film {
    const char* Id;
    TimeSpan Length;
    TimeSpan IntroStart; // what a player offers to skip
    TimeSpan IntroEnd;
    TimeSpan Credits;
};

const Film& FilmFor(const QString& itemId); // the same at each start
QString LoopFor(
    const Server& server, const QString& titleId
); // a short silent clip; null while there is none

} // namespace LocalService
