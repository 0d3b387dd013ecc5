#pragma once
// The separate identity service. It knows the same people as the rest, as guests, and speaks TLS only.

namespace LocalService {

class Server;

void AddIdentity(Server& server);

void AddSite(Server& server);
void AddGuests(Server& server);
void AddRecovery(Server& server);
void AddPairing(Server& server);

} // namespace LocalService
