#pragma once
// Tokens and grants as operations hand them out.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Orchestration::Models {

ENUM(AccessTokenType, Device, Account, AccountWithoutActiveProfile)

struct Token : RecordOf<Token> {
    QString AccessToken;
    AccessTokenType AccessTokenType{};
    int ExpiresIn = 0; // seconds
    QString RefreshToken;
    QString TokenType;

    RECORD(
        FIELD(AccessToken, "accessToken", Secret),
        FIELD(AccessTokenType, "accessTokenType"),
        FIELD(ExpiresIn, "expiresIn"),
        FIELD(RefreshToken, "refreshToken", Secret),
        FIELD(TokenType, "tokenType")
    )
};

struct DeviceGrant : RecordOf<DeviceGrant> {
    QString Assertion;
    QString GrantType;

    RECORD(FIELD(Assertion, "assertion", Secret), FIELD(GrantType, "grantType"))
};

struct AccountDelegationRefreshToken : RecordOf<AccountDelegationRefreshToken> {
    QString Token;
    QString TokenType;

    RECORD(FIELD(Token, "token", Secret), FIELD(TokenType, "tokenType"))
};

// Marks what tests send.
struct MetadataInput : RecordOf<MetadataInput> {
    bool IsTest = false;

    RECORD(FIELD(IsTest, "isTest"))
};

} // namespace Kest::Sdk::Orchestration::Models
