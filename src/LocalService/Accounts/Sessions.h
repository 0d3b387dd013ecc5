#pragma once
// What the service knows of a session, for the capabilities that answer with it.

#include "LocalService/Server/Server.h"

namespace LocalService {

Json SessionOf(const Server& server, const Claims& caller);

// A pair of tokens for these claims, as the client's session takes it from an answer.
Json SessionTokens(const Server& server, const Claims& claims);

} // namespace LocalService
