/*
 * Adds the addresses for playback and for its reports.
 */
#include "Module.h"

namespace LocalService {

void AddMedia(Server& server) {
    AddFilms(server);
    AddVideoAnalytics(server);
}

} // namespace LocalService
