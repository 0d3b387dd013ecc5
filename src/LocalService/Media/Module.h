/*
 * Declares the functions that add the media addresses to a server.
 */
#pragma once

namespace LocalService {

class Server;

void AddMedia(Server& server);

void AddFilms(Server& server); // playback
void AddVideoAnalytics(Server& server);

} // namespace LocalService
