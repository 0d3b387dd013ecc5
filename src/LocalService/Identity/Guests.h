#pragma once
// Guests: the accounts as the identity service shows them, and the tokens by which it recognises them.

#include "Envelope.h"

namespace LocalService {

constexpr TimeSpan GuestRefreshLifetime = 24h * 180;

QString GuestToken(const Server& server, TokenKind kind, const Account& account, TimeSpan lifetime);
Ref<Account> GuestOf(const Server& server, TokenKind kind, const QString& token); // absent unless it is valid
Ref<Account> BearerOf(const Server& server, TokenKind kind, const Request& request); // refused with 401
Ref<Account> GuestWithEmail(const Server& server, const QString& email); // refused when there is none

Json GuestProfile(const Account& account);
void SetGuestPassword(Server& server, Account& account, const QString& password); // refused when too weak

// New tokens. One who still has to consent gets them with a refusal.
Answer LoggedIn(const Server& server, const Account& account, const Request& request);

} // namespace LocalService
