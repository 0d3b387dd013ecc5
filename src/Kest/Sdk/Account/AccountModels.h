#pragma once
// The account of the subscriber and its profiles, as the account service keeps them.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::UserProfile {

struct UserProfile : RecordOf<UserProfile> {
    Dict<Json> Attributes; // of a profile from the service, neither is ever absent
    Dict<Json> Metadata;
    QString ProfileId;
    QString ProfileName;

    RECORD(
        FIELD(Attributes, "attributes", OmitNull),
        FIELD(Metadata, "metadata", OmitNull),
        FIELD(ProfileId, "profileId", OmitNull),
        FIELD(ProfileName, "profileName")
    )
};

} // namespace Kest::Sdk::UserProfile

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
    Ref<UserProfile::UserProfile> ActiveUserProfile; // absent until one has been chosen

    RECORD(
        FIELD(Attributes, "attributes"),
        FIELD(AccountId, "accountId"),
        FIELD(Identities, "identities"),
        FIELD(ActiveUserProfile, "activeProfile")
    )
};

struct CreateAccountResult : RecordOf<CreateAccountResult> {
    QString AccountId;

    RECORD(FIELD(AccountId, "accountId"))
};

} // namespace Kest::Sdk::Account
