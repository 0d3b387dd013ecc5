#pragma once

namespace LocalService {

class Server;

void AddAccounts(Server& server);

void AddSessions(Server& server);       // devices, tokens and the session
void AddAccountGraph(Server& server);   // signing in and out, in the graph
void AddProfiles(Server& server);       // profiles, in the graph
void AddCredentials(Server& server);    // e-mail and password
void AddAccountService(Server& server); // account and profiles, by address
void AddPhone(Server& server);          // on the local network, when it is asked for

} // namespace LocalService
