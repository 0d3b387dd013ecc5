#pragma once
// Each folder of the service adds its addresses in its Module.cpp.

namespace LocalService {

class Server;

void AddModules(Server& server);

} // namespace LocalService
