#pragma once
// The account of the subscriber, as the account service keeps it.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Account {

struct Identity : RecordOf<Identity> {
    QString IdentityId;
    QString ProviderId;

    RECORD(FIELD(IdentityId, "identityId"), FIELD(ProviderId, "providerId"))
};

struct Account : RecordOf<Account> {
    Dict<Json> Attributes;
    QString AccountId;
    List<Ref<Identity>> Identities;

    RECORD(FIELD(Attributes, "attributes"), FIELD(AccountId, "accountId"), FIELD(Identities, "identities"))
};

struct CreateAccountResult : RecordOf<CreateAccountResult> {
    QString AccountId;

    RECORD(FIELD(AccountId, "accountId"))
};

} // namespace Kest::Sdk::Account
