#pragma once

namespace LocalService {

class Server;

void AddIdentity(Server& server);

} // namespace LocalService
