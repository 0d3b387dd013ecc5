#include "TokenClient.h"

namespace Kest::Sdk {

using namespace Services::Token;

static const QString tokenExchange = "urn:ietf:params:oauth:grant-type:token-exchange";
static const QString refreshTokenType = "urn:ietf:params:oauth:token-type:refresh_token";

static const Operation exchange{
    .Endpoint = "exchange",
    .Token = TokenUse::Own,
    .Answers =
        {
            Gives<AccessContext>(200),
            Fails<TokenExchangeBadRequestException>(400),
            Fails<TokenExchangeUnauthorizedException>(401),
        },
};

TokenRequest ExchangeGrant(const Grant& grant, const QString& subjectType) {
    return {tokenExchange, {{"subject_token_type", subjectType}, {"subject_token", grant.Assertion}}};
}

TokenRequest RefreshGrant(const QString& refreshToken) {
    return {"refresh_token", {{"refresh_token", refreshToken}}};
}

TokenRequest ActorGrant(const QString& actorRefreshToken, const QString& subjectRefreshToken) {
    return {
        tokenExchange,
        {{"actor_token_type", refreshTokenType},
         {"actor_token", actorRefreshToken},
         {"subject_token_type", refreshTokenType},
         {"subject_token", subjectRefreshToken}}
    };
}

TokenClient::TokenClient(
    Ref<TokenClientConfiguration> configuration, Ref<HttpStack> http, Ref<Logger> logger, QString apiKey
)
    : configuration_(configuration),
      logger_(logger),
      service_(New<ServiceCaller>(std::move(configuration), std::move(http), nullptr, std::move(logger))),
      apiKey_(std::move(apiKey)) {
    Require("apiKey", apiKey_);
}

// The endpoint takes the values as they are, without any encoding. No token has a character that ends a
// field.
static QString Field(const QString& name, const QString& value) {
    if (!value.isEmpty() && !IsSendableToken(value))
        throw ArgumentFailure(name, "This is no token: it holds a character that would end it.");
    return name + u'=' + value;
}

static QByteArray FormOf(const TokenRequest& request, const QString& platformId) {
    QStringList fields{"grant_type=" + request.GrantType};
    for (const auto& [name, value] : request.TokenData)
        fields += Field(name, value);
    if (request.Location) {
        fields += "longitude=" + QString::number(request.Location->Longitude, 'g', 15);
        fields += "latitude=" + QString::number(request.Location->Latitude, 'g', 15);
    }
    if (!platformId.isNull())
        fields += "platform=" + platformId;
    return fields.join(u'&').toUtf8();
}

Task<Ref<AccessContext>> TokenClient::ExchangeAsync(
    TokenRequest request, CancellationToken cancellation, const char* event, Json extraData
) {
    const ServiceRequest sent{
        .InHeaders = {{"apiKey", apiKey_}},
        .Body = FormOf(request, configuration_->Extras->PlatformId),
        .Observer = New<MervoServiceObserver>(logger_, this, event, std::move(extraData)),
    };
    const auto answer = co_await service_->SendAsync(exchange, sent, cancellation);
    const auto context = answer.As<AccessContext>();
    if (!context->IsSendable())
        throw Services::ServiceRequestException("The answer holds no token that could be sent.");
    context->HasCorrectDeviceId = true;
    const QByteArray region = answer.Headers.Value("X-Kesttech-Region");
    if (!region.isNull())
        context->Region = QString::fromUtf8(region);
    co_return context;
}

} // namespace Kest::Sdk
