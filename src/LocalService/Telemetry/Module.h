#pragma once

namespace LocalService {

class Server;

void AddTelemetry(Server& server);

void AddEvents(Server& server);  // of the client
void AddReports(Server& server); // of crashes

} // namespace LocalService
