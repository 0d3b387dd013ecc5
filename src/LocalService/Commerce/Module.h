#pragma once

namespace LocalService {

class Server;

void AddCommerce(Server& server);

} // namespace LocalService
