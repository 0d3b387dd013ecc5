#pragma once
// People: accounts and profiles as the graph shows them, and the proofs that sensitive changes ask for.

#include "LocalService/Server/Server.h"

namespace LocalService {

Ref<Account> AddAccount(Server& server, const QString& email, const QString& password);
Ref<Profile> AddProfile(Account& account, const QString& name, const Json& attributes);
// Nobody hands out a higher rating than they have: raising it takes the password.
Ref<Profile> AddProfileBy(
    const Claims& creator, Account& account, const QString& name, const Json& attributes
);

Ref<Account> CallersAccount(const Server& server, const Claims& caller); // refused when it has none
Ref<Profile> ProfileOf(
    const Account& account, const QString& profileId
); // refused when it has none of that id

void CheckEntry(const Profile& profile, const QString& pin); // refused when it has another PIN
void RemoveProfile(Account& account, const QString& profileId);

Json ProfileIn(const Server& server, const Profile& profile);
Json AccountIn(const Server& server, const Account& account, const QString& activeProfile);
Json IdentityIn(const Account& account);

// The account, its session and all that is shown with it: what signing in answers.
Json Everything(const Server& server, const Claims& claims);
Claims SignedIn(const Account& account, const Claims& caller, const QString& profileId = {});

// By e-mail and password, or by an action grant in their place.
Ref<Account> ProvenAccount(const Server& server, const Json& input);
// A grant without reasons is good for everything, any other only for the operations that they name.
QString ActionGrantFor(const Server& server, const Account& account, const Json& reasons = {});
void CheckReason(const Server& server, const Json& input, const QString& operation);

} // namespace LocalService
