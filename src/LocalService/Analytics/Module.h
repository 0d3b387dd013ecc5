#pragma once

namespace LocalService {

class Server;

void AddAnalytics(Server& server);

} // namespace LocalService
