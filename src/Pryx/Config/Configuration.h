#pragma once
// The application's configuration: what the document of the service may change, with the values that hold
// without it. Include the headers of the parts that you read.
//     if (configuration->Content->IsCachingEnabled) ...

#include "ListsByKey.h"

namespace Pryx::Config {

struct AccountConfiguration;
struct AnalyticsConfiguration;
struct AppStoreReviewConfiguration;
struct BadgingConfiguration;
struct BookmarksConfiguration;
struct ContentConfiguration;
struct CorventConfiguration;
struct CrantleConfiguration;
struct CtvActivationConfiguration;
struct DetailsConfiguration;
struct DictionaryConfiguration;
struct ErrorHandlingConfiguration;
struct FerrixConfiguration;
struct GraphQlConfiguration;
struct LocalizationSettingsConfiguration;
struct LocationConfiguration;
struct LumraConfiguration;
struct MediaConfiguration;
struct MediaPlaybackConfiguration;
struct NotificationConfiguration;
struct PconConfiguration;
struct ProfileConfiguration;
struct PromotionConfiguration;
struct QuillonAccountImageConfiguration;
struct RatingsConfiguration;
struct RestConfiguration;
struct SdkConfiguration;
struct SearchConfiguration;
struct SentryConfiguration;
struct SsoConfiguration;
struct SubscriptionProviderConfiguration;
struct TandroConfiguration;
struct WebSocketConfiguration;
struct WelcomeConfiguration;

struct Configuration : RecordOf<Configuration> {
    Configuration();

    QString Version;
    QString MinimumRequiredVersion = "0.0.0.0";
    bool IsRequireMandatoryUpdatesEnabled = false;
    TimeSpan InnocuousSuspensionTime = 0s;
    TimeSpan InactiveCutoffTime = 2h;
    bool ReloadConfigOnResume = false;
    QString ResourceDictionaryPlatform = "xbox";
    Ref<ErrorHandlingConfiguration> ErrorHandling;
    Ref<MediaConfiguration> Media;
    Ref<SdkConfiguration> Sdk;
    Ref<GraphQlConfiguration> GraphQl;
    Ref<RestConfiguration> RestQuery;
    Ref<CorventConfiguration> Corvent;
    Ref<SsoConfiguration> Sso;
    Ref<ContentConfiguration> Content;
    Ref<BookmarksConfiguration> Bookmarks;
    Ref<CrantleConfiguration> Crantle;
    Ref<WelcomeConfiguration> Welcome;
    Ref<DictionaryConfiguration> AppDictionary;
    Ref<DictionaryConfiguration> PaywallDictionary;
    Ref<DictionaryConfiguration> SdkErrorsDictionary;
    Ref<DictionaryConfiguration> AccessibilityDictionary;
    Ref<DictionaryConfiguration> OffDeviceDictionary;
    Ref<DictionaryConfiguration> PconDictionary;
    Ref<RatingsConfiguration> Ratings;
    Ref<DictionaryConfiguration> DrevikDictionary;
    Ref<DictionaryConfiguration> MediaDictionary;
    Ref<DictionaryConfiguration> DecorationsDictionary;
    Ref<DictionaryConfiguration> SubscriptionsDictionary;
    Ref<SearchConfiguration> Search;
    Ref<PromotionConfiguration> Promotion;
    Ref<NotificationConfiguration> Notification;
    Ref<AnalyticsConfiguration> Analytics;
    Ref<LocalizationSettingsConfiguration> LocalizationSettings;
    Ref<ProfileConfiguration> Profile;
    Ref<MediaPlaybackConfiguration> MediaPlayback;
    Ref<AppStoreReviewConfiguration> AppStoreReview;
    Ref<SubscriptionProviderConfiguration> SubscriptionProvider;
    Ref<CtvActivationConfiguration> CtvActivation;
    Ref<SentryConfiguration> Sentry;
    Ref<AccountConfiguration> Account;
    Ref<QuillonAccountImageConfiguration> QuillonAccountImage;
    Dict<double> GlobalNavigationMenuXboxOpenWidths{{"default", 247}, {"de", 301}, {"es", 301}, {"pt", 301}};
    ListsByKey<double> GlobalNavigationMenuDesktopBreakpointWidths{
        {"default", {646, 1165, 1313}},
        {"de", {646, 1265, 1413}},
        {"es", {646, 1265, 1413}},
        {"fi", {646, 1265, 1413}},
        {"fr", {646, 1265, 1413}},
        {"pt", {646, 1265, 1413}}
    };
    Ref<TandroConfiguration> Tandro;
    Ref<WebSocketConfiguration> WebSocket;
    Ref<LocationConfiguration> Location;
    Ref<PconConfiguration> Pcon;
    Ref<LumraConfiguration> Lumra;
    Ref<BadgingConfiguration> Badging;
    Ref<DetailsConfiguration> Details;
    Ref<FerrixConfiguration> Ferrix;

    RECORD(
        FIELD(Version, "version"),
        FIELD(MinimumRequiredVersion, "minimumRequiredVersion"),
        FIELD(IsRequireMandatoryUpdatesEnabled, "requireMandatoryUpdatesEnabled"),
        FIELD(InnocuousSuspensionTime, "innocuousSuspensionTime"),
        FIELD(InactiveCutoffTime, "inactiveCutoffTime"),
        FIELD(ReloadConfigOnResume, "reloadConfigOnResume"),
        FIELD(ResourceDictionaryPlatform, "resourceDictionaryPlatform"),
        FIELD(ErrorHandling, "errorHandling", SkipNull),
        FIELD(Media, "media", SkipNull),
        FIELD(Sdk, "sdk", SkipNull),
        FIELD(GraphQl, "graphQl", SkipNull),
        FIELD(RestQuery, "rest", SkipNull),
        FIELD(Corvent, "corvent", SkipNull),
        FIELD(Sso, "sso", SkipNull),
        FIELD(Content, "content", SkipNull),
        FIELD(Bookmarks, "bookmarks", SkipNull),
        FIELD(Crantle, "crantle", SkipNull),
        FIELD(Welcome, "welcome", SkipNull),
        FIELD(AppDictionary, "appDictionary", SkipNull),
        FIELD(PaywallDictionary, "paywallDictionary", SkipNull),
        FIELD(SdkErrorsDictionary, "sdkErrorsDictionary", SkipNull),
        FIELD(AccessibilityDictionary, "accessibilityDictionary", SkipNull),
        FIELD(OffDeviceDictionary, "offDeviceDictionary", SkipNull),
        FIELD(PconDictionary, "pconDictionary", SkipNull),
        FIELD(Ratings, "ratings", SkipNull),
        FIELD(DrevikDictionary, "drevikDictionary", SkipNull),
        FIELD(MediaDictionary, "mediaDictionary", SkipNull),
        FIELD(DecorationsDictionary, "decorationsDictionary", SkipNull),
        FIELD(SubscriptionsDictionary, "subscriptionsDictionary", SkipNull),
        FIELD(Search, "search", SkipNull),
        FIELD(Promotion, "promotion", SkipNull),
        FIELD(Notification, "notification", SkipNull),
        FIELD(Analytics, "analytics", SkipNull),
        FIELD(LocalizationSettings, "localizationSettings", SkipNull),
        FIELD(Profile, "profile", SkipNull),
        FIELD(MediaPlayback, "mediaPlayback", SkipNull),
        FIELD(AppStoreReview, "appStoreReview", SkipNull),
        FIELD(SubscriptionProvider, "subscriptionProvider", SkipNull),
        FIELD(CtvActivation, "ctvActivation", SkipNull),
        FIELD(Sentry, "sentry", SkipNull),
        FIELD(Account, "account", SkipNull),
        FIELD(QuillonAccountImage, "quillonAccountImage", SkipNull),
        FIELD(GlobalNavigationMenuXboxOpenWidths, "globalNavigationMenuXboxOpenWidths", SkipNull),
        FIELD(
            GlobalNavigationMenuDesktopBreakpointWidths,
            "globalNavigationMenuDesktopBreakpointWidths",
            SkipNull
        ),
        FIELD(Tandro, "tandro", SkipNull),
        FIELD(WebSocket, "webSocket", SkipNull),
        FIELD(Location, "location", SkipNull),
        FIELD(Pcon, "pcon", SkipNull),
        FIELD(Lumra, "lumra", SkipNull),
        FIELD(Badging, "badging", SkipNull),
        FIELD(Details, "details", SkipNull),
        FIELD(Ferrix, "ferrix", SkipNull)
    )
};

using ConfigurationDocuments = std::vector<Json>;

// Documents laid over the built-in values, each over those before it. Throws JsonFailure.
Ref<Configuration> MakeConfiguration(const ConfigurationDocuments& documents);

} // namespace Pryx::Config
