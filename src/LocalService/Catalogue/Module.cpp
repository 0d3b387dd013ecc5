/*
 * Sets up the catalogue on a server: localization, content, then pictures.
 */
#include "Module.h"

namespace LocalService {

void AddCatalogue(Server& server) {
    AddLocalization(server);
    AddContent(server);
    AddPictures(server);
}

} // namespace LocalService
