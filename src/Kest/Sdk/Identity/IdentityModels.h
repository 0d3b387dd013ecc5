#pragma once
// Identities: e-mail and password, which let a user into an account.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Identity {

ENUM(SecurityAction, None, Other, ChangePassword) // what the service asks of the user next

struct IdentityToken : RecordOf<IdentityToken> {
    QString Token;
    std::optional<TimeSpan> ExpiresIn; // without it, the token is valid for ever
    Identity::SecurityAction SecurityAction = SecurityAction::None;
    DateTime IssuedAt = Clock::Now();

    RECORD(
        FIELD(Token, "id_token", Secret),
        FIELD(ExpiresIn, "expires_in", OmitNull | Seconds),
        FIELD(SecurityAction, "securityAction", Fallback(Identity::SecurityAction::Other)),
        LOCAL(IssuedAt)
    )
};

struct RedeemedPasscodeToken : RecordOf<RedeemedPasscodeToken, IdentityToken> {
    QString Reason;

    RECORD(FIELD(Reason, "reason"))
};

namespace Kest {
struct Identity : RecordOf<Identity> {
    Dict<Json> Attributes;
    QString Email;
    QString Id;
    QString Partner;

    RECORD(FIELD(Attributes, "attributes"), FIELD(Email, "email"), FIELD(Id, "id"), FIELD(Partner, "partner"))
};

ENUM(OneTimePasscodeRequestReason, Authenticate, ForgotPassword, ChangeEmail, ChangePassword)
WIRE(OneTimePasscodeRequestReason, "Login", "ForgotPassword", "ChangeEmail", "ChangePassword")
} // namespace Kest

} // namespace Kest::Sdk::Identity
