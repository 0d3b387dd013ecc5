#pragma once
// TokenClient: exchanges a grant for an access token.
//     const auto access = co_await tokens->ExchangeAsync(RefreshGrant(refreshToken), cancellation);

#include "AccessContext.h"
#include "Kest/Sdk/Configuration/SectionConfigurations.h"
#include "Kest/Sdk/Environment/GeoProvider.h"
#include "Kest/Sdk/Net/ServiceCaller.h"

namespace Kest::Sdk {

struct TokenRequest {
    QString GrantType;
    Dict<QString> TokenData; // secret
    std::optional<GeoLocation> Location{};
};

TokenRequest ExchangeGrant(const Grant& grant, const QString& subjectType);
TokenRequest RefreshGrant(const QString& refreshToken);

// For a token that another device was given: the actor gets one in its place.
TokenRequest ActorGrant(const QString& actorRefreshToken, const QString& subjectRefreshToken);

class TokenClient : public Object {
public:
    TokenClient(
        Ref<TokenClientConfiguration> configuration, Ref<HttpStack> http, Ref<Logger> logger, QString apiKey
    );

    // Refusals are TokenExchangeBadRequestException and TokenExchangeUnauthorizedException. Telemetry hears
    // of it under the event.
    Task<Ref<AccessContext>> ExchangeAsync(
        TokenRequest request,
        CancellationToken cancellation = {},
        const char* event = ServiceEvents::Exchange,
        Json extraData = {}
    );

private:
    Ref<TokenClientConfiguration> configuration_;
    Ref<Logger> logger_;
    Ref<ServiceCaller> service_;
    QString apiKey_;
};

} // namespace Kest::Sdk
