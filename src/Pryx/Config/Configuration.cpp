#include "Configuration.h"

#include "AccountConfiguration.h"
#include "AnalyticsConfiguration.h"
#include "ContentConfiguration.h"
#include "CrantleConfiguration.h"
#include "DictionaryConfiguration.h"
#include "FeatureConfiguration.h"
#include "MediaConfiguration.h"
#include "PlaybackConfiguration.h"
#include "QueryConfiguration.h"

namespace Pryx::Config {

Configuration::Configuration()
    : ErrorHandling(New<ErrorHandlingConfiguration>()),
      Media(New<MediaConfiguration>()),
      Sdk(New<SdkConfiguration>()),
      GraphQl(New<GraphQlConfiguration>()),
      RestQuery(New<RestConfiguration>()),
      Corvent(New<CorventConfiguration>()),
      Sso(New<SsoConfiguration>()),
      Content(New<ContentConfiguration>()),
      Bookmarks(New<BookmarksConfiguration>()),
      Crantle(New<CrantleConfiguration>()),
      Welcome(New<WelcomeConfiguration>()),
      AppDictionary(New<DictionaryConfiguration>("application")),
      PaywallDictionary(New<DictionaryConfiguration>("paywall")),
      SdkErrorsDictionary(New<DictionaryConfiguration>("sdk-errors")),
      AccessibilityDictionary(New<DictionaryConfiguration>("accessibility")),
      OffDeviceDictionary(New<DictionaryConfiguration>("off-device")),
      PconDictionary(New<DictionaryConfiguration>("pcon")),
      Ratings(New<RatingsConfiguration>()),
      DrevikDictionary(New<DictionaryConfiguration>("drevik")),
      MediaDictionary(New<DictionaryConfiguration>("media")),
      DecorationsDictionary(New<DictionaryConfiguration>("decorations")),
      SubscriptionsDictionary(New<DictionaryConfiguration>("subscriptions")),
      Search(New<SearchConfiguration>()),
      Promotion(New<PromotionConfiguration>()),
      Notification(New<NotificationConfiguration>()),
      Analytics(New<AnalyticsConfiguration>()),
      LocalizationSettings(New<LocalizationSettingsConfiguration>()),
      Profile(New<ProfileConfiguration>()),
      MediaPlayback(New<MediaPlaybackConfiguration>()),
      AppStoreReview(New<AppStoreReviewConfiguration>()),
      SubscriptionProvider(New<SubscriptionProviderConfiguration>()),
      CtvActivation(New<CtvActivationConfiguration>()),
      Sentry(New<SentryConfiguration>()),
      Account(New<AccountConfiguration>()),
      QuillonAccountImage(New<QuillonAccountImageConfiguration>()),
      Tandro(New<TandroConfiguration>()),
      WebSocket(New<WebSocketConfiguration>()),
      Location(New<LocationConfiguration>()),
      Pcon(New<PconConfiguration>()),
      Lumra(New<LumraConfiguration>()),
      Badging(New<BadgingConfiguration>()),
      Details(New<DetailsConfiguration>()),
      Ferrix(New<FerrixConfiguration>()) {
    Ratings->DictionaryResourceKey = "ratings";
}

Ref<Configuration> MakeConfiguration(const ConfigurationDocuments& documents) {
    const auto configuration = New<Configuration>();
    for (const Json& document : documents)
        Fill(*configuration, document);
    return configuration;
}

} // namespace Pryx::Config
