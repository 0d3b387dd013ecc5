#pragma once
// The capabilities of the service. Each adds its addresses.

namespace LocalService {

class Server;

void AddCapabilities(Server& server);

void AddConfiguration(Server& server); // the documents that a client starts with
void AddControl(Server& server);       // faults on request
void AddSessions(Server& server);      // devices, tokens and the session

} // namespace LocalService
