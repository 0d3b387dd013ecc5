#include "Module.h"

namespace LocalService {

void AddMedia(Server& server) {
    AddFilms(server);
}

} // namespace LocalService
