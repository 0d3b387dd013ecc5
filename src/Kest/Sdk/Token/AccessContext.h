#pragma once
// Grants, which the service hands out, and the access context that it gives for one of them.

#include "AccessTokenProvider.h"

namespace Kest::Sdk {

struct Grant : RecordOf<Grant> {
    explicit Grant(QString subjectTokenTypeKey = {}) : SubjectTokenTypeKey(std::move(subjectTokenTypeKey)) {}

    QString GrantType;
    QString Assertion;
    QString
        SubjectTokenTypeKey; // "device" or "account": the configuration has the type of its token under it

    RECORD(FIELD(GrantType, "grant_type"), FIELD(Assertion, "assertion", Secret), LOCAL(SubjectTokenTypeKey))
};

// An access token with what belongs to keeping it: the answer of the token endpoint, and what is stored of
// it.
struct AccessContext : RecordOf<AccessContext, AccessToken> {
    QString RefreshToken;
    QString TokenType;
    std::optional<TimeSpan> ExpiresIn;
    DateTime IssuedAt = Clock::Now();
    bool IsInvalid = false;

    RECORD(
        FIELD(RefreshToken, "refresh_token", Secret | OmitNull),
        FIELD(TokenType, "token_type"),
        FIELD(ExpiresIn, "expires_in", Seconds | OmitNull),
        FIELD(IssuedAt, "issued_at"),
        FIELD(IsInvalid, "isInvalid")
    )
};

} // namespace Kest::Sdk
