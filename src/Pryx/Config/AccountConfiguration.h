#pragma once
// Signing in and up, the account, its profiles and the devices around it.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Config {

struct CorventConfiguration : RecordOf<CorventConfiguration> {
    QString ClientId;
    Dict<QString> BaseUrls;
    QString LicensePlateUrl = "{baseUrl}/{clientId}/license-plate";
    QString TokenRefreshUrl = "{baseUrl}/{clientId}/guest/refresh-auth";
    QString LoginUrl = "{baseUrl}/{clientId}/guest/login";
    QString RecoverTokenUrl = "{baseUrl}/{clientId}/guest/login/recoveryToken";
    QString LogoutUrl = "{baseUrl}/{clientId}/guest/{raze}/logout";
    QString GuestProfileUrl = "{baseUrl}/{clientId}/guest/{raze}";
    QString ValidateUrl = "{baseUrl}/{clientId}/validate";
    QString RedeemOneTimePasscodeUrl = "{baseUrl}/{clientId}/otp/redeem";
    QString SendOneTimePasscodeEmailUrl = "{baseUrl}/{clientId}/notification/otp/recovery";
    QString ChangePasswordUrl = "{baseUrl}/{clientId}/clickback-token/change-password";
    QString ConfigurationSiteUrl = "{baseUrl}/{clientId}/configuration/site";
    QString MarketingUrl = "{baseUrl}/{clientId}/marketing";
    QString GuestFlowUrl = "{baseUrl}/{clientId}/guest-flow";
    QString UpdateGuestMarketingUrl = "{baseUrl}/{clientId}/guest/{raze}";
    QString CreateAccountUrl = "{baseUrl}/{clientId}/guest/register";
    QString DocumentCodeUrl = "{baseUrl}/{clientId}/document/{documentCode}";
    QString DeviceLinkViaEmailUrl = "{baseUrl}/{clientId}/notification/devicelink-via-email";
    QString CheckAuthorizationUrl = "{baseUrl}/{clientId}/guest/check-authorization/{raze}";
    QString ChangeGuestPasswordUrl = "{baseUrl}/{clientId}/guest/change-password/{raze}";
    TimeSpan AuthenticationTimeout = 15min;
    TimeSpan AuthenticationExpirationWindow = 1h;
    QString StorageKey = "corvent-tokens";
    QString DefaultLanguagePreference;

    RECORD(
        FIELD(ClientId, "clientId", OmitNull),
        FIELD(BaseUrls, "baseUrls", OmitNull),
        FIELD(LicensePlateUrl, "licensePlateUrl", OmitNull),
        FIELD(TokenRefreshUrl, "tokenRefreshUrl", OmitNull),
        FIELD(LoginUrl, "loginUrl", OmitNull),
        FIELD(RecoverTokenUrl, "recoverTokenUrl", OmitNull),
        FIELD(LogoutUrl, "logoutUrl", OmitNull),
        FIELD(GuestProfileUrl, "guestProfileUrl", OmitNull),
        FIELD(ValidateUrl, "validateUrl", OmitNull),
        FIELD(RedeemOneTimePasscodeUrl, "redeemOneTimePasscodeUrl", OmitNull),
        FIELD(SendOneTimePasscodeEmailUrl, "sendOneTimePasscodeEmailUrl", OmitNull),
        FIELD(ChangePasswordUrl, "changePasswordUrl", OmitNull),
        FIELD(ConfigurationSiteUrl, "configurationSiteUrl", OmitNull),
        FIELD(MarketingUrl, "marketingUrl", OmitNull),
        FIELD(GuestFlowUrl, "guestFlowUrl", OmitNull),
        FIELD(UpdateGuestMarketingUrl, "updateGuestMarketingUrl", OmitNull),
        FIELD(CreateAccountUrl, "createAccountUrl", OmitNull),
        FIELD(DocumentCodeUrl, "documentCodeUrl", OmitNull),
        FIELD(DeviceLinkViaEmailUrl, "deviceLinkViaEmailUrl", OmitNull),
        FIELD(CheckAuthorizationUrl, "checkAuthorizationUrl", OmitNull),
        FIELD(ChangeGuestPasswordUrl, "changeGuestPasswordUrl", OmitNull),
        FIELD(AuthenticationTimeout, "authenticationTimeout"),
        FIELD(AuthenticationExpirationWindow, "authenticationExpirationWindow"),
        FIELD(StorageKey, "storageKey"),
        FIELD(DefaultLanguagePreference, "defaultLanguagePreference")
    )
};

struct SsoConfiguration : RecordOf<SsoConfiguration> {
    bool IsAuthenticationRequired = false;
    QString AuthenticationUrl;
    QString AuthorizationUrl;
    QString AuthorizationApiKey;

    RECORD(
        LOCAL(IsAuthenticationRequired),
        FIELD(AuthenticationUrl, "authenticationUrl", SkipNull),
        FIELD(AuthorizationUrl, "authorizationUrl", SkipNull),
        FIELD(AuthorizationApiKey, "authorizationApiKey", SkipNull | Secret)
    )
};

struct WelcomeConfiguration : RecordOf<WelcomeConfiguration> {
    QString WelcomeSignUpPlatform = "xbox";
    bool IsLogInOnDeviceEnabled = false;
    List<QString> ExcludedSkuGroups{"superbundle", "bundle"};
    bool IsSignUpEnabled = true;
    bool IncludeOfferIdInPriceOrderRequest = true;
    QString SignUpWebUrl;
    QString CompletePurchaseWebUrl;
    QString RestartSubscriptionWebUrl;
    QString PartnerAccountSignUpWebUrl;
    bool IsPromoEnabled = false;
    List<QString> PromoExcludedCountryCodes{"HK", "TW", "KR", "JP"};

    RECORD(
        FIELD(WelcomeSignUpPlatform, "welcomeSignUpPlatform"),
        FIELD(IsLogInOnDeviceEnabled, "isLogInOnDeviceEnabled"),
        FIELD(ExcludedSkuGroups, "excludedSkuGroups", SkipNull | Replace),
        FIELD(IsSignUpEnabled, "isSignUpEnabled"),
        FIELD(IncludeOfferIdInPriceOrderRequest, "includeOfferIdInPriceOrderRequest"),
        FIELD(SignUpWebUrl, "signUpWebUrl"),
        FIELD(CompletePurchaseWebUrl, "completePurchaseWebUrl"),
        FIELD(RestartSubscriptionWebUrl, "restartSubscriptionWebUrl"),
        FIELD(PartnerAccountSignUpWebUrl, "partnerAccountSignUpWebUrl"),
        FIELD(IsPromoEnabled, "isPromoEnabled"),
        FIELD(PromoExcludedCountryCodes, "promoExcludedCountryCodes", SkipNull | Replace)
    )
};

struct LumraConfiguration : RecordOf<LumraConfiguration> {
    bool IsEnabled = true;
    QString Slug = "lumra-onboarding";
    QString ContentClass = "editorial";
    int WallCollectionPageSize = 45;
    QString WallTileUrlFormat = "{0}/scale?height=275&format=jpeg&scalingAlgorithm=lanczos3&quality=90";
    QString IntroVideoPurposeKey = "full_bleed";
    TimeSpan IntroVideoLoadingTimeout = 5s;
    bool IsLicensePlateFallbackEnabled = false;

    RECORD(
        FIELD(IsEnabled, "isEnabled"),
        FIELD(Slug, "slug"),
        FIELD(ContentClass, "contentClass"),
        FIELD(WallCollectionPageSize, "wallCollectionPageSize"),
        FIELD(WallTileUrlFormat, "wallTileUrlFormat"),
        FIELD(IntroVideoPurposeKey, "introVideoPurposeKey"),
        FIELD(IntroVideoLoadingTimeout, "introVideoLoadingTimeout"),
        FIELD(IsLicensePlateFallbackEnabled, "isLicensePlateFallbackEnabled", SkipNull)
    )
};

struct SubscriptionProviderConfiguration : RecordOf<SubscriptionProviderConfiguration> {
    QString TitleKeyFormat = "account_subscription_title_{0}";
    QString MessageKeyFormat = "account_subscription_message_{0}";
    QString BundledTitleKeyFormat = "account_subscription_title_{0}_bundle";
    QString BundledMessageKeyFormat = "account_subscription_message_{0}_bundle";
    QString PartnerTitleKeyFormat = "account_subscription_title_{0}_{1}";
    QString PartnerMessageKeyFormat = "account_subscription_message_{0}_{1}";
    QString PartnerBundledTitleKeyFormat = "account_subscription_title_{0}_{1}_bundle";
    QString PartnerBundledMessageKeyFormat = "account_subscription_message_{0}_{1}_bundle";
    List<QString> SubscriptionProvidersForPartnerKeys{"kesttech"};

    RECORD(
        FIELD(TitleKeyFormat, "titleKeyFormat", SkipNull),
        FIELD(MessageKeyFormat, "messageKeyFormat", SkipNull),
        FIELD(BundledTitleKeyFormat, "bundledTitleKeyFormat", SkipNull),
        FIELD(BundledMessageKeyFormat, "bundledMessageKeyFormat", SkipNull),
        FIELD(PartnerTitleKeyFormat, "partnerTitleKeyFormat", SkipNull),
        FIELD(PartnerMessageKeyFormat, "partnerMessageKeyFormat", SkipNull),
        FIELD(PartnerBundledTitleKeyFormat, "partnerBundledTitleKeyFormat", SkipNull),
        FIELD(PartnerBundledMessageKeyFormat, "partnerBundledMessageKeyFormat", SkipNull),
        FIELD(SubscriptionProvidersForPartnerKeys, "subscriptionProvidersForPartnerKeys", SkipNull)
    )
};

struct ProfileConfiguration : RecordOf<ProfileConfiguration> {
    int ProfileNameMaximumLength = 12;
    bool ActiveProfileCachingEnabled = true;
    TimeSpan ActiveProfileCacheTTL = 5min;

    RECORD(
        FIELD(ProfileNameMaximumLength, "profileNameMaximumLength"),
        FIELD(ActiveProfileCachingEnabled, "activeProfileCachingEnabled", SkipNull),
        FIELD(ActiveProfileCacheTTL, "activeProfileCacheTTL", SkipNull)
    )
};

struct PconConfiguration : RecordOf<PconConfiguration> {
    bool IsKidProofExitEnabled = true;
    bool IsTravelingMessageEnabled = true;
    QString MaturityRatingsKeyFormat = "rating_{0}_{1}";
    QString MaturityRatingsDescriptionKeyFormat = "rating_{0}_{1}_description";
    QString MaturityRatingsImageKeyFormat = "image_rating_{0}_{1}";

    RECORD(
        FIELD(IsKidProofExitEnabled, "isKidProofExitEnabled", SkipNull),
        FIELD(IsTravelingMessageEnabled, "isTravelingMessageEnabled", SkipNull),
        FIELD(MaturityRatingsKeyFormat, "maturityRatingsKeyFormat", SkipNull),
        FIELD(MaturityRatingsDescriptionKeyFormat, "maturityRatingsDescriptionKeyFormat", SkipNull),
        FIELD(MaturityRatingsImageKeyFormat, "maturityRatingsImageKeyFormat", SkipNull)
    )
};

struct CtvActivationConfiguration : RecordOf<CtvActivationConfiguration> {
    bool IsEnabled = true;
    QString ApplicationId = "com.quillon.quillonplus";
    int TcpPort = 40777;
    int UdpPort = 40777;
    int PingIntervalSeconds = 10;
    int PingTimeoutSeconds = 30;

    RECORD(
        FIELD(IsEnabled, "isEnabled", SkipNull),
        FIELD(ApplicationId, "applicationId", SkipNull),
        FIELD(TcpPort, "tcpPort", SkipNull),
        FIELD(UdpPort, "udpPort", SkipNull),
        FIELD(PingIntervalSeconds, "pingIntervalSeconds", SkipNull),
        FIELD(PingTimeoutSeconds, "pingTimeoutSeconds", SkipNull)
    )
};

struct LocationConfiguration : RecordOf<LocationConfiguration> {
    bool AccountLocationCachingEnabled = true;
    TimeSpan AccountLocationCacheTTL = 24h;

    RECORD(
        FIELD(AccountLocationCachingEnabled, "accountLocationCachingEnabled", SkipNull),
        FIELD(AccountLocationCacheTTL, "accountLocationCacheTTL", SkipNull)
    )
};

struct AccountConfiguration : RecordOf<AccountConfiguration> {
    bool IsHorizontalStackingEnabled = true;

    RECORD(FIELD(IsHorizontalStackingEnabled, "isHorizontalStackingEnabled", SkipNull))
};

struct QuillonAccountImageConfiguration : RecordOf<QuillonAccountImageConfiguration> {
    bool IsEnabled = true;

    RECORD(FIELD(IsEnabled, "isEnabled", SkipNull))
};

} // namespace Pryx::Config
