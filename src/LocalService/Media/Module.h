#pragma once

namespace LocalService {

class Server;

void AddMedia(Server& server);

void AddFilms(Server& server); // playback

} // namespace LocalService
