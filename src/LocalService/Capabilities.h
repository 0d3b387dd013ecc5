#pragma once
// The capabilities of the service. Each adds its addresses.

namespace LocalService {

class Server;

void AddCapabilities(Server& server);

void AddConfiguration(Server& server);  // the documents that a client starts with
void AddControl(Server& server);        // faults on request
void AddSessions(Server& server);       // devices, tokens and the session
void AddAccounts(Server& server);       // signing in and out, in the graph
void AddProfiles(Server& server);       // profiles, in the graph
void AddIdentity(Server& server);       // e-mail and password
void AddAccountService(Server& server); // account and profiles, by address
void AddLocalization(Server& server);
void AddContent(Server& server); // the catalogue
void AddFilms(Server& server);   // playback
void AddTelemetry(Server& server);
void AddPictures(Server& server);
void AddReports(Server& server); // of crashes

} // namespace LocalService
