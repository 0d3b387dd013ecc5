#pragma once
// The envelope of every answer. Beside the data, the service may hand out a new token, a device grant and the
// session as it is afterwards.

#include "Kest/Sdk/Errors/GraphQlError.h"
#include "Models/Session.h"
#include "Models/Token.h"

namespace Kest::Sdk::Orchestration::GraphQl {

struct Token : RecordOf<Token> {
    QString AccessToken;
    TimeSpan ExpiresIn{};
    QString RefreshToken;
    QString TokenType;
    Models::AccessTokenType AccessTokenType{};
    QString Region; // from a header of the answer

    RECORD(
        FIELD(AccessToken, "accessToken", Secret),
        FIELD(ExpiresIn, "expiresIn", Seconds),
        FIELD(RefreshToken, "refreshToken", Secret),
        FIELD(TokenType, "tokenType"),
        FIELD(AccessTokenType, "accessTokenType"),
        LOCAL(Region)
    )
};

struct Grant : RecordOf<Grant> {
    Ref<Models::DeviceGrant> DeviceGrant;

    RECORD(FIELD(DeviceGrant, "device"))
};

struct SdkExtensions : RecordOf<SdkExtensions> {
    Ref<Token> Token;
    Ref<Grant> Grant;
    Ref<Models::Session> Session;

    RECORD(FIELD(Token, "token", Secret), FIELD(Grant, "grant", Secret), FIELD(Session, "session"))
};

struct GraphQlExtensions : RecordOf<GraphQlExtensions> {
    Ref<SdkExtensions> Sdk;

    RECORD(FIELD(Sdk, "sdk"))
};

struct GraphQlResponse : RecordOf<GraphQlResponse> {
    Json Data;
    List<Ref<GraphQlError>> Errors;
    Ref<GraphQlExtensions> Extensions;
    AnyRef Result; // the part of the data that the request is about, read as its type

    RECORD(FIELD(Data, "data"), FIELD(Errors, "errors"), FIELD(Extensions, "extensions"), LOCAL(Result))
};

} // namespace Kest::Sdk::Orchestration::GraphQl
