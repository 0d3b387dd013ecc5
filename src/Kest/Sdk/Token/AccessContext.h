#pragma once
// Grants, which the service hands out, the access context that it gives for one of them, and the forms in
// which that is kept.

#include "AccessTokenProvider.h"

namespace Kest::Sdk {

// A token goes out in headers and in fields of a form, as it is.
inline bool IsSendableToken(const QString& token) {
    return !token.isEmpty() && std::ranges::none_of(token, [](QChar letter) {
        return letter == u'&' || letter.category() == QChar::Other_Control;
    });
}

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

    bool IsSendable() const {
        return IsSendableToken(Token) && (RefreshToken.isEmpty() || IsSendableToken(RefreshToken));
    }

    RECORD(
        FIELD(RefreshToken, "refresh_token", Secret | OmitNull),
        FIELD(TokenType, "token_type"),
        FIELD(ExpiresIn, "expires_in", Seconds | OmitNull),
        FIELD(IssuedAt, "issued_at"),
        FIELD(IsInvalid, "isInvalid")
    )
};

// The active token with what it may be used for: "kest" for a signed-in account, or the provider of a sign-in
// on another device. An anonymous one has no mode.
struct Access : RecordOf<Access> {
    Ref<AccessContext> Context;
    List<QString> Modes;

    RECORD(FIELD(Context, "context", Secret), FIELD(Modes, "mode"))
};

// What the application may keep elsewhere to restore the session from: a refresh token is enough for that.
struct ContextState : RecordOf<ContextState> {
    List<QString> AccessModes;

    RECORD(FIELD(AccessModes, "modes"))
};

struct AccessStateData : RecordOf<AccessStateData> {
    QString RefreshToken;
    Ref<Sdk::ContextState> ContextState;

    RECORD(FIELD(RefreshToken, "refreshToken", Secret), FIELD(ContextState, "contextState"))
};

struct AccessState : RecordOf<AccessState> {
    QString Version = "2.0";
    Ref<AccessStateData> Data;

    RECORD(FIELD(Version, "version"), FIELD(Data, "data"))
};

} // namespace Kest::Sdk
