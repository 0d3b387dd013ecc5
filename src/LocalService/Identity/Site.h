#pragma once
// What a site asks its users to agree to, and what they have answered.

#include "Envelope.h"

namespace LocalService {

const Json& DocumentsFor(const Request& request); // in its language

// The "marketing" and "legalAssertions" of a request. Refused when it names what the site does not have.
void CheckConsents(const Json& content);
void RecordConsents(Server& server, const QString& email, const Json& content);

} // namespace LocalService
