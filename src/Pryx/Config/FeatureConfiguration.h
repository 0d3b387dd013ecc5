/*
 * Gathers independent settings records, each with defaults in its member initialisers and a RECORD
 * list that ties the members to JSON keys. They cover error handling, reporting, an SDK, sockets,
 * notifications, localization, review requests and feature variants. Most of them share nothing,
 * but the three Ferrix records nest: a configuration holds features, and a feature holds its
 * variants. Lists of values carry both SkipNull and Replace.
 */
#pragma once
// Small parts that each tune one feature.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Config {

struct ErrorHandlingConfiguration : RecordOf<ErrorHandlingConfiguration> {
    bool IsGlobalErrorHandlerEnabled = false;
    bool IsExitAppOnUnhandledErrorEnabled = true;
    bool IsUserPromptEnabled = false;
    bool IsDebugPanelEnabled = true;

    // Only the debug panel's switch carries SkipNull; the other three are read without a flag.
    RECORD(
        FIELD(IsGlobalErrorHandlerEnabled, "isGlobalErrorHandlerEnabled"),
        FIELD(IsExitAppOnUnhandledErrorEnabled, "isExitAppOnUnhandledErrorEnabled"),
        FIELD(IsUserPromptEnabled, "isUserPromptEnabled"),
        FIELD(IsDebugPanelEnabled, "isDebugPanelEnabled", SkipNull)
    )
};

struct SentryConfiguration : RecordOf<SentryConfiguration> {
    bool IsEnabled = true;
    // Empty by default and marked Secret below. Keep that flag when changing the entry, as it is
    // what sets this text apart from ordinary ones.
    QString ClientKey;
    double LoggingFrequency = 0.1;

    RECORD(
        FIELD(IsEnabled, "isEnabled"),
        FIELD(ClientKey, "clientKey", Secret),
        FIELD(LoggingFrequency, "loggingFrequency")
    )
};

// Has no FALLBACK, unlike FerrixFeatureType further down.
ENUM(LocationRequirements, None, Optional, Require)

struct SdkConfiguration : RecordOf<SdkConfiguration> {
    QString ClientId;
    QString ApiKey;
    QString Environment = "prod";
    bool IsDebugEnabled = false;
    // The member has the same name as its type. Inside the struct the bare name means the member,
    // so the type has to be reached through Config::.
    Config::LocationRequirements LocationRequirements = Config::LocationRequirements::None;
    bool IsHdrContentAvailable = true;
    bool IsSuspendResumeEnabled = true;

    RECORD(
        FIELD(ClientId, "clientId", SkipNull | Secret),
        FIELD(ApiKey, "apiKey", SkipNull | Secret),
        FIELD(Environment, "environment"),
        FIELD(IsDebugEnabled, "isDebugEnabled"),
        FIELD(LocationRequirements, "locationRequirements", SkipNull),
        FIELD(IsHdrContentAvailable, "isHdrContentAvailable"),
        FIELD(IsSuspendResumeEnabled, "isSuspendResumeEnabled")
    )
};

struct WebSocketConfiguration : RecordOf<WebSocketConfiguration> {
    TimeSpan ConnectionTimout = 20s;

    // The key is spelled exactly like the field, capital included, while the other records here
    // use keys that start in lower case. Documents name the value by this text, so renaming the
    // field is no reason to change it.
    RECORD(FIELD(ConnectionTimout, "ConnectionTimout"))
};

struct NotificationConfiguration : RecordOf<NotificationConfiguration> {
    TimeSpan RestartSubscriptionNotificationDuration = 3s;
    TimeSpan AddToWatchlistNotificationDuration = 3s;
    TimeSpan AccountVerifiedNotificationDuration = 3s;
    TimeSpan CtvActivationFailedNotificationDuration = 3s;
    TimeSpan CtvActivationSucceededNotificationDuration = 3s;
    TimeSpan EmailChangedNotificationDuration = 3s;
    TimeSpan PasswordChangedNotificationDuration = 3s;
    TimeSpan MediaFormatPreferRemasteredNotificationDuration = 3s;
    TimeSpan MediaFormatPreferOriginalNotificationDuration = 3s;
    TimeSpan TandroNotificationDuration = 3s;
    TimeSpan TandroHostNotificationDuration = 3s;
    // Reactions and controls stay for 10 seconds by default, in contrast to the 3 seconds of the
    // other notifications.
    TimeSpan TandroReactionsNotificationDuration = 10s;
    TimeSpan TandroControlsNotificationDuration = 10s;
    TimeSpan ProfilePinCreatedNotificationDuration = 3s;
    TimeSpan ProfileR21VerifiedNotificationDuration = 3s;
    TimeSpan OstrelPurchaseSuccessNotificationDuration = 3s;
    // Start and stop are both midnight at offset zero and lie 31 days apart, so the window is the
    // same instant in each listed country whatever its local time. Both are optional, so code that
    // reads them has to allow for an empty one. Whether the stop itself still counts is not
    // settled here.
    std::optional<DateTime> PriceIncrease2021Q1NotificationStartDate =
        DateTime::Parse(u"2021-02-24T00:00:00+00:00");
    std::optional<DateTime> PriceIncrease2021Q1NotificationStopDate =
        DateTime::Parse(u"2021-03-27T00:00:00+00:00");
    // Puerto Rico and the US Virgin Islands have country codes of their own, so "US" alone would
    // not match them.
    List<QString> PriceIncrease2021Q1NotificationCountryCodes{"US", "VI", "PR"};

    RECORD(
        FIELD(RestartSubscriptionNotificationDuration, "restartSubscriptionNotificationDuration"),
        FIELD(AddToWatchlistNotificationDuration, "addToWatchlistNotificationDuration"),
        FIELD(AccountVerifiedNotificationDuration, "accountVerifiedNotificationDuration"),
        FIELD(CtvActivationFailedNotificationDuration, "ctvActivationFailedNotificationDuration"),
        FIELD(CtvActivationSucceededNotificationDuration, "ctvActivationSucceededNotificationDuration"),
        FIELD(EmailChangedNotificationDuration, "emailChangedNotificationDuration"),
        FIELD(PasswordChangedNotificationDuration, "passwordChangedNotificationDuration"),
        FIELD(
            MediaFormatPreferRemasteredNotificationDuration, "mediaFormatPreferRemasteredNotificationDuration"
        ),
        FIELD(MediaFormatPreferOriginalNotificationDuration, "mediaFormatPreferOriginalNotificationDuration"),
        FIELD(TandroNotificationDuration, "tandroNotificationDuration"),
        FIELD(TandroHostNotificationDuration, "tandroHostNotificationDuration"),
        FIELD(TandroReactionsNotificationDuration, "tandroReactionsNotificationDuration"),
        FIELD(TandroControlsNotificationDuration, "tandroControlsNotificationDuration"),
        FIELD(ProfilePinCreatedNotificationDuration, "profilePinCreatedNotificationDuration"),
        FIELD(ProfileR21VerifiedNotificationDuration, "profileR21VerifiedNotificationDuration"),
        FIELD(OstrelPurchaseSuccessNotificationDuration, "ostrelPurchaseSuccessNotificationDuration"),
        FIELD(PriceIncrease2021Q1NotificationStartDate, "priceIncrease2021Q1NotificationStartDate", SkipNull),
        FIELD(PriceIncrease2021Q1NotificationStopDate, "priceIncrease2021Q1NotificationStopDate", SkipNull),
        FIELD(
            PriceIncrease2021Q1NotificationCountryCodes,
            "priceIncrease2021Q1NotificationCountryCodes",
            SkipNull | Replace
        )
    )
};

struct LocalizationSettingsConfiguration : RecordOf<LocalizationSettingsConfiguration> {
    QString DefaultKey = "default";
    QString OriginalLanguageKey = "originalLanguage";
    // A full language tag with its region, not just "en", so whatever is looked up by it has to be
    // filed under the same tag.
    QString FinalFallbackLanguage = "en-GB";
    QString DefaultDateFormat = "d MMMM yyyy";
    // Puts the day before the month: the fifth of March is 5/3. It has no year, so it suits only
    // dates whose year is clear from elsewhere.
    QString DefaultShortDateFormat = "d/M";
    QString DefaultTimeFormat = "t";
    // These placeholders are names in "${...}", not the numbered "{0}" used by templates in the
    // other configuration records. Two of them differ only in case, so whatever fills them in must
    // tell upper from lower case.
    QString DefaultCurrencyFormat = "${S}${P}${p}";
    // Has to differ from the thousand delimiter, or a formatted number becomes ambiguous. With the
    // two defaults, 1234567.5 is written 1,234,567.5.
    QString DefaultDecimalDelimiter = ".";
    QString DefaultThousandDelimiter = ",";
    QString Version = "1.1.0";
    bool IsFontFamilySwitchingEnabled = true;

    RECORD(
        FIELD(DefaultKey, "defaultKey", SkipNull),
        FIELD(OriginalLanguageKey, "originalLanguageKey", SkipNull),
        FIELD(FinalFallbackLanguage, "finalFallbackLanguage", SkipNull),
        FIELD(DefaultDateFormat, "defaultDateFormat", SkipNull),
        FIELD(DefaultShortDateFormat, "defaultShortDateFormat", SkipNull),
        FIELD(DefaultTimeFormat, "defaultTimeFormat", SkipNull),
        FIELD(DefaultCurrencyFormat, "defaultCurrencyFormat", SkipNull),
        FIELD(DefaultDecimalDelimiter, "defaultDecimalDelimiter", SkipNull),
        FIELD(DefaultThousandDelimiter, "defaultThousandDelimiter", SkipNull),
        FIELD(Version, "version", SkipNull),
        FIELD(IsFontFamilySwitchingEnabled, "isFontFamilySwitchingEnabled", SkipNull)
    )
};

struct AppStoreReviewConfiguration : RecordOf<AppStoreReviewConfiguration> {
    bool EnableReviewRequests = true;
    int NumberOfVideosBeforeRequest = 5;
    // Thirty days, written as hours because the standard duration literals have none for days: 30
    // * 24h is 720 hours.
    TimeSpan TimeToWaitBeforeAskingAgain = 30 * 24h;
    int MaxNumberOfRequests = 3;
    // Counts from 0 to 100 and is not a fraction: at 70, a video of 50 minutes reaches the
    // threshold after 35. A document that gave 0.7 would ask for less than one percent.
    double VideoCompletionThresholdPercent = 70;

    RECORD(
        FIELD(EnableReviewRequests, "enableReviewRequests", SkipNull),
        FIELD(NumberOfVideosBeforeRequest, "numberOfVideosBeforeRequest", SkipNull),
        FIELD(TimeToWaitBeforeAskingAgain, "timeToWaitBeforeAskingAgain", SkipNull),
        FIELD(MaxNumberOfRequests, "maxNumberOfRequests", SkipNull),
        FIELD(VideoCompletionThresholdPercent, "videoCompletionThresholdPercent", SkipNull)
    )
};

struct FerrixVariantConfiguration : RecordOf<FerrixVariantConfiguration> {
    QString Id;
    // Kept as raw JSON, so its kind can differ from one variant to the next. Code that uses it has
    // to check the kind before it reads a number, text or object out of it.
    Json Value;

    // Id is read from "variantId" here and from "featureId" in FerrixFeatureConfiguration; neither
    // record reads a plain "id".
    RECORD(FIELD(Id, "variantId", SkipNull), FIELD(Value, "value", SkipNull))
};

// Unknown is both the FALLBACK of this enum and the default of a feature's Type, so code that
// picks features by type has to expect it.
ENUM(FerrixFeatureType, Unknown, Media)
FALLBACK(FerrixFeatureType, Unknown)

struct FerrixFeatureConfiguration : RecordOf<FerrixFeatureConfiguration> {
    // Off by default, while the switch of the enclosing FerrixConfiguration is on. A feature that
    // is listed without "isEnabled" therefore starts out disabled.
    bool IsEnabled = false;
    QString Id = "";
    FerrixFeatureType Type = FerrixFeatureType::Unknown;
    QString Path = "";
    QString ConvivaTag = "";
    List<Ref<FerrixVariantConfiguration>> Variants;

    RECORD(
        FIELD(IsEnabled, "isEnabled"),
        FIELD(Id, "featureId", SkipNull),
        FIELD(Type, "type"),
        FIELD(Path, "path", SkipNull),
        FIELD(ConvivaTag, "convivaTag", SkipNull),
        FIELD(Variants, "variants", SkipNull | Replace)
    )
};

struct FerrixConfiguration : RecordOf<FerrixConfiguration> {
    bool IsEnabled = true;
    // A variant's name as text, of the same kind as FerrixVariantConfiguration::Id. Nothing here
    // checks that a feature really lists a variant of this name.
    QString ControlVariant = "control";
    // Empty by default, so there are no features until a document lists them, even though
    // IsEnabled is true.
    List<Ref<FerrixFeatureConfiguration>> Features;

    RECORD(
        FIELD(IsEnabled, "isEnabled"),
        FIELD(ControlVariant, "controlVariant"),
        FIELD(Features, "features", SkipNull | Replace)
    )
};

} // namespace Pryx::Config
