#pragma once

namespace LocalService {

class Server;

void AddServer(Server& server);

void AddConfiguration(Server& server); // the documents that a client starts with
void AddControl(Server& server);       // faults on request

} // namespace LocalService
