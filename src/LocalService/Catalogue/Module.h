#pragma once

namespace LocalService {

class Server;

void AddCatalogue(Server& server);

void AddLocalization(Server& server); // languages, formats and texts
void AddContent(Server& server);      // titles, rows and pages
void AddPictures(Server& server);     // the image service

} // namespace LocalService
