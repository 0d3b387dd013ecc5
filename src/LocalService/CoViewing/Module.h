/*
 * Adds the co-viewing service, its events and control addresses, to a server.
 */
#pragma once

namespace LocalService {

class Server;

void AddCoViewing(Server& server);

} // namespace LocalService
