#pragma once
// How the identity service answers: {"data": …, "error": …}, with the key for the next request in a header.
// A Refusal with the status 400 becomes the error; its reason is one of that service's codes.

#include "LocalService/Server/Server.h"

namespace LocalService {

using GuestHandler = Answer(Server& server, const Request& request);

// The path is below the address of one client.
void AddGuestRoute(Server& server, const char* method, const QString& path, std::function<GuestHandler> run);

Answer WithData(const Json& data);
Json ErrorOf(const QString& category, const QString& code, const QString& text, const Json& data = {});
void RequireTls(const Request& request);

} // namespace LocalService
