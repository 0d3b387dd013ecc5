/*
 * Holds the globalization data of one language and answers from it which languages to offer and
 * how to write dates, times and prices. InitializeAsync must finish first, since the public
 * getters go through Get, which throws while there is no data. After that, a change in the
 * language service triggers a new fetch, and a late answer for a language no longer wanted is
 * dropped. Lookups go from the exact language to its first part and often on to a default entry;
 * times and prices also depend on the region, which follows the login state.
 */
#include "LocalizationService.h"

#include "LanguageTag.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Core/TextExtensions.h"
#include "Replacer.h"

#include <QCollator>

namespace Pryx::Logic {

namespace Models = Kest::Sdk::Orchestration::Models;
using Core::AreEqualIgnoringCase;

// The first entry whose member has this text; absent when there is none.
template <class T>
static Ref<T> Find(const List<Ref<T>>& entries, QString T::* member, const QString& text) {
    // Null entries are skipped and case is ignored. The member pointer lets one search serve
    // languages, origins and currency codes.
    for (const Ref<T>& entry : entries)
        if (entry && AreEqualIgnoringCase(entry.Get()->*member, text))
            return entry;
    return {};
}

static QString FirstFormat(const List<Ref<Models::OriginToDateFormat>>& formats, const QString& fallback) {
    // Only the first entry counts: if it is null or blank, later ones aren't tried.
    return formats.empty() || !formats[0] || IsBlank(formats[0]->Format) ? fallback : formats[0]->Format;
}

LocalizationService::LocalizationService(
    Ref<Config::ILanguageService> languageService,
    Ref<IUserRegions> userRegions,
    Ref<IGlobalizationService> globalizationService,
    Ref<Config::LocalizationSettingsConfiguration> configuration,
    QStringList languagesOfUser
)
    : languageService_(std::move(languageService)),
      userRegions_(std::move(userRegions)),
      globalizationService_(std::move(globalizationService)),
      configuration_(std::move(configuration)),
      languagesOfUser_(std::move(languagesOfUser)) {
    REQUIRE(languageService_, userRegions_, globalizationService_, configuration_);
    languageService_->LanguageChanged.Connect(this, [this](Config::LanguageChangedEventArgs& args) {
        // The tag is mapped as in CurrentLanguage, so the data is requested under the name by
        // which its formats are later looked up.
        const auto fetched = FetchGlobalizationAsync(GetPryxLanguageTag(args.Language), args.Cancellation);
        args.Defer(fetched);
        Detach(fetched, "Unable to update globalization when the language changed.");
    });
}

const Globalization& LocalizationService::Get(const char* caller) const {
    // Null until the first fetch has succeeded. The reference returned belongs to the current
    // data, which a later fetch replaces, so don't keep it across a co_await.
    if (!globalization_)
        throw InvalidOperation(
            QStringLiteral("InitializeAsync must be called on ILocalizationService prior to calling %1.")
                .arg(QLatin1String(caller))
        );
    return *globalization_;
}

QString LocalizationService::SystemLanguage() const {
    // With an empty list, value(0) gives a null string instead of failing; the callers check for
    // blank.
    return GetPryxLanguageTag(languagesOfUser_.value(0));
}

QString LocalizationService::CurrentLanguage() const {
    return GetPryxLanguageTag(languageService_->Language());
}

// --- The language of the user interface

Task<QString> LocalizationService::InitializeAsync(
    QString preferredUiLanguage, CancellationToken cancellation
) {
    QString language = preferredUiLanguage;
    // Without a preference, a logged-in user gets the application's language, others that of the
    // system. The configured language is the last resort.
    if (IsBlank(language))
        language = userRegions_->IsLoggedIn() ? CurrentLanguage() : SystemLanguage();
    if (IsBlank(language))
        language = configuration_->FinalFallbackLanguage;
    globalizationLanguage_.clear(); // fetched anew each time
    co_await FetchGlobalizationAsync(language, cancellation);
    // The language is only named here, not applied: that takes
    // SetPreferredUiLanguageAndResourcesAsync, which also loads the locations.
    co_return userRegions_->IsLoggedIn() ? GetDefaultUiLanguage(language) : LocationUiLanguage();
}

// Of several fetches at once, only the one for the language wanted last counts.
Task<> LocalizationService::FetchGlobalizationAsync(QString language, CancellationToken cancellation) {
    // Set before the early return on purpose. If "de" is held, "fr" is under way and "de" is
    // wanted again, this call ends at once, but the answer for "fr" then finds itself unwanted and
    // is dropped.
    wantedLanguage_ = language;
    if (AreEqualIgnoringCase(globalizationLanguage_, language))
        co_return;
    const auto fetched = co_await globalizationService_->GetGlobalizationConfigurationAsync(
        language, configuration_->Version, cancellation
    );
    // While nothing is held, even an outdated answer is kept, so that Get has something to return
    // until the wanted one arrives.
    if (globalization_ && language != wantedLanguage_)
        co_return;
    globalization_ = fetched;
    globalizationLanguage_ = language;
}

Task<> LocalizationService::SetPreferredUiLanguageAndResourcesAsync(
    QString preferredUiLanguage, CancellationToken cancellation
) {
    // Called for its check alone, so that a call made too early fails before any state changes.
    Get("SetPreferredUiLanguageAndResourcesAsync");
    // A ticket for this call: after the wait below, a higher changes_ shows that a newer choice
    // has been made.
    const int change = ++changes_;
    const QString previous = CurrentLanguage();
    // A supported language is taken as given. Any other is replaced by the interface language its
    // format names, or by the final fallback.
    const QString language = IsSupportedUiLanguage(preferredUiLanguage)
        ? preferredUiLanguage
        : GetDefaultUiLanguage(preferredUiLanguage);
    // The same language is applied again if the last change failed or is still running, because
    // its resources may not be complete.
    if (!isChangeComplete_ || !AreEqualIgnoringCase(language, previous)) {
        // Must come before the wait, or a second call for the same language in the meantime would
        // take the change for finished.
        isChangeComplete_ = false;
        // Settle hands the failure over as a value. The revert below has to co_await, which C++
        // doesn't allow inside a catch block.
        const auto updated =
            co_await Settle(languageService_->UpdateLanguageAndResourcesAsync(language, cancellation));
        const bool isLatest = change == changes_; // a newer choice stands
        if (isLatest)
            isChangeComplete_ = !updated.Failure;
        if (updated.Failure) {
            // Only the latest call may go back, or it would undo a newer choice. The empty token
            // keeps the caller's cancellation from stopping the revert. The first failure is still
            // thrown afterwards, and isChangeComplete_ stays false, so the next request applies
            // its language in full.
            if (isLatest && !updated.Failure.IsFatalOrCanceled())
                co_await Try(
                    languageService_->UpdateLanguageAndResourcesAsync(previous, {}),
                    "Unable to revert LanguageService to previous language.",
                    Also::Cancellations
                );
            updated.Failure.Throw();
        }
    }
    // Also reached when the language stayed the same, so each successful call brings the locations
    // up to date.
    co_await RefreshCachedLocationsAsync(cancellation);
}

Task<> LocalizationService::ResetPreferredUiLanguageAndResourcesAsync(CancellationToken cancellation) {
    Get("ResetPreferredUiLanguageAndResourcesAsync");
    // Blank when the user's list of languages is empty; the configured fallback then takes its
    // place.
    const QString ofSystem = SystemLanguage();
    co_await SetPreferredUiLanguageAndResourcesAsync(
        IsBlank(ofSystem) ? configuration_->FinalFallbackLanguage : ofSystem, cancellation
    );
}

List<Ref<LanguageModel>> LocalizationService::GetSupportedUiLanguages() const {
    std::vector<Ref<LanguageModel>> languages;
    for (const QString& code : Get("GetSupportedUiLanguages").SupportedUiLanguages) {
        const auto format = FindFormat(code);
        const auto language = New<LanguageModel>();
        language->Code = code;
        // A language without a format or a name stays in the list with an empty name.
        language->Name = format && format->Name ? format->Name->Primary : "";
        languages.push_back(language);
    }
    // Sorted by the rules of the current language, not by character codes. The stable sort keeps
    // the service's order among equal names.
    const QCollator names{QLocale(CurrentLanguage())};
    std::ranges::stable_sort(languages, [&](const Ref<LanguageModel>& left, const Ref<LanguageModel>& right) {
        return names.compare(left->Name, right->Name) < 0;
    });
    List<Ref<LanguageModel>> sorted{};
    for (const auto& language : languages)
        sorted.Add(language);
    return sorted;
}

bool LocalizationService::IsSupportedUiLanguage(const QString& language) const {
    const Globalization& globalization = Get("IsSupportedUiLanguage");
    // A blank language is refused here, even if the service's list should hold a blank entry.
    return !IsBlank(language) &&
        std::ranges::any_of(globalization.SupportedUiLanguages, [&](const QString& supported) {
            return AreEqualIgnoringCase(supported, language);
        });
}

QString LocalizationService::LocationUiLanguage() const {
    return Get("LocationUiLanguage").UiLanguage;
}

// --- Formats by language

Ref<LocalizationService::Format> LocalizationService::FindFormat(const QString& language) const {
    // Reads globalization_ without the check in Get, so each public method that leads here must
    // call Get first. The result is null when the language is unknown.
    const auto found = Find(globalization_->Formats, &Models::LanguageToFormat::Language, language);
    return found ? found->Format : nullptr;
}

Ref<LocalizationService::Format> LocalizationService::GetLocalizationFormatByLanguageCode(QString languageCode
) const {
    // Null and empty differ: null, the default argument in the interface, stands for the system's
    // language, while an empty text leads to the default entry.
    if (languageCode.isNull())
        languageCode = SystemLanguage();
    if (IsBlank(languageCode))
        return FindFormat(configuration_->DefaultKey);
    const auto exact = FindFormat(languageCode);
    // "de-AT" falls back to "de". If that is missing too, the result is null and the caller picks
    // its own default.
    return exact ? exact : FindFormat(languageCode.section(u'-', 0, 0));
}

Ref<LocalizationService::Format> LocalizationService::CurrentFormat() const {
    const auto ofLanguage = GetLocalizationFormatByLanguageCode(CurrentLanguage());
    // Unlike the GetDefault methods, which end at FinalFallbackLanguage, the patterns end at the
    // default entry.
    return ofLanguage ? ofLanguage : FindFormat(configuration_->DefaultKey);
}

QString LocalizationService::GetDefaultUiLanguage(const QString& preferredLanguage) const {
    Get("GetDefaultUiLanguage");
    const auto format = GetLocalizationFormatByLanguageCode(preferredLanguage);
    return format && !format->Ui.isNull() ? format->Ui : configuration_->FinalFallbackLanguage;
}

QString LocalizationService::GetDefaultAudioLanguage(const QString& preferredLanguage) const {
    Get("GetDefaultAudioLanguage");
    const auto format = GetLocalizationFormatByLanguageCode(preferredLanguage);
    // The list is in order of preference, so its first entry is the default.
    return format && !format->Audio.empty() ? *format->Audio.begin() : configuration_->FinalFallbackLanguage;
}

QString LocalizationService::GetDefaultTimedTextLanguage(const QString& preferredLanguage) const {
    Get("GetDefaultTimedTextLanguage");
    const auto format = GetLocalizationFormatByLanguageCode(preferredLanguage);
    return format && !format->TimedText.empty() ? *format->TimedText.begin()
                                                : configuration_->FinalFallbackLanguage;
}

List<QString> LocalizationService::GetAudioFallbackLanguages(
    const QString& language, const QString& originalLanguage
) const {
    Get("GetAudioFallbackLanguages");
    if (const auto format = GetLocalizationFormatByLanguageCode(language))
        return ReplaceOriginalLanguage(format->Audio, originalLanguage);
    // An unknown language gets the list of the default entry, or an empty one if there is none.
    const auto byDefault = FindFormat(configuration_->DefaultKey);
    return byDefault ? byDefault->Audio : List<QString>{};
}

List<QString> LocalizationService::GetTimedTextFallbackLanguages(
    const QString& language, const QString& originalLanguage
) const {
    Get("GetTimedTextFallbackLanguages");
    const auto format = GetLocalizationFormatByLanguageCode(language);
    // No default entry is tried here: an unknown language means no subtitle fallbacks at all.
    return format ? ReplaceOriginalLanguage(format->TimedText, originalLanguage) : List<QString>{};
}

List<QString> LocalizationService::ReplaceOriginalLanguage(
    List<QString> languages, const QString& originalLanguage
) const {
    for (std::size_t i = 0; i < languages.size(); ++i) {
        // Looks for the entry that stands for the title's original language. If "en" follows it,
        // an original language of "ja" gives "ja", "en", while a null one leaves just "en".
        if (!languages[i].contains(configuration_->OriginalLanguageKey, Qt::CaseInsensitive))
            continue;
        if (originalLanguage.isNull())
            languages.RemoveAt(i);
        else
            languages[i] =
                Replacer(languages[i]).Add(configuration_->OriginalLanguageKey, originalLanguage).Render();
        // Only the first such entry is handled. Leaving the loop also means that the index isn't
        // used again after RemoveAt has shifted the rest.
        break;
    }
    return languages;
}

QString LocalizationService::DateFormat() const {
    Get("DateFormat");
    // A missing format and a blank first pattern both end at the configured default.
    const auto format = CurrentFormat();
    return format ? FirstFormat(format->Date, configuration_->DefaultDateFormat)
                  : configuration_->DefaultDateFormat;
}

QString LocalizationService::ShortDateFormat() const {
    Get("ShortDateFormat");
    const auto format = CurrentFormat();
    return format ? FirstFormat(format->ShortDate, configuration_->DefaultShortDateFormat)
                  : configuration_->DefaultShortDateFormat;
}

// --- Formats by region

// The entry of the region, else the one for all.
template <class T>
static Ref<T> OfRegion(const List<Ref<T>>& formats, const QString& region, const QString& defaultKey) {
    const auto ofRegion = Find(formats, &T::Origin, region);
    // An entry whose format is unset, an empty text for times or a null reference for prices,
    // counts as missing, so the default entry gets its turn.
    if (ofRegion && ofRegion->Format != decltype(T::Format)())
        return ofRegion;
    return Find(formats, &T::Origin, defaultKey);
}

QString LocalizationService::ShortTimeFormat() const {
    Get("ShortTimeFormat");
    const auto format = CurrentFormat();
    const auto ofRegion = format ? OfRegion(format->Time, RegionCode(), configuration_->DefaultKey) : nullptr;
    if (!ofRegion || IsBlank(ofRegion->Format))
        return configuration_->DefaultTimeFormat;
    // "h:mm a" becomes "h:mm tt", as FormatDateTime expects. The copy matters because replace
    // edits in place and would change the shared data.
    return QString(ofRegion->Format).replace("a", "tt"); // the service writes the half of the day as "a"
}

Ref<CurrencyFormat> LocalizationService::CurrencyFormat() const {
    Get("CurrencyFormat");
    const auto format = CurrentFormat();
    const auto ofRegion =
        format ? OfRegion(format->Currency, RegionCode(), configuration_->DefaultKey) : nullptr;
    if (ofRegion && ofRegion->Format)
        return ofRegion->Format;
    // Built anew on each call. Delimiters must be filled in as well, since DisplayFormatter reads
    // them without a check.
    const auto byDefault = New<Models::CurrencyFormat>();
    byDefault->Format = configuration_->DefaultCurrencyFormat;
    byDefault->Delimiters = New<Models::Delimiters>();
    byDefault->Delimiters->Decimal = configuration_->DefaultDecimalDelimiter;
    byDefault->Delimiters->Thousand = configuration_->DefaultThousandDelimiter;
    return byDefault;
}

QString LocalizationService::GetCurrencySymbol(const QString& currencyCode) const {
    const auto& currency = Get("GetCurrencySymbol").Currency;
    const auto found = currency
        ? Find(currency->CodesToSymbol, &Models::CodesToSymbol::CurrencyCode, currencyCode)
        : nullptr;
    // An entry with a blank symbol is treated like a missing one. TryFormatCurrency in
    // DisplayFormatter catches this exception.
    if (!found || IsBlank(found->Symbol))
        throw CurrencyFormattingException("Unable to find a currency symbol for code " + currencyCode);
    return found->Symbol;
}

QString LocalizationService::RegionCode() const {
    Get("RegionCode");
    if (!userRegions_->IsLoggedIn())
        return sessionLocation_;
    // The fallback is logged on every call for as long as the registration location is blank.
    if (IsBlank(registrationLocation_)) {
        Core::Logger::Current()->Log(
            "Failed to retrieve registration region for logged in account. Falling back to session location.",
            "DevAlert"
        );
        return sessionLocation_;
    }
    return registrationLocation_;
}

QString LocalizationService::CachedSessionLocation() const {
    Get("CachedSessionLocation");
    return sessionLocation_;
}

QString LocalizationService::CachedAccountRegistrationLocation() const {
    Get("CachedAccountRegistrationLocation");
    return registrationLocation_;
}

Task<> LocalizationService::RefreshCachedLocationsAsync(CancellationToken cancellation) {
    // The only place that fills the two locations, so they are empty until a language has been set
    // or reset. RegionCode and the formats by region depend on them.
    sessionLocation_ = co_await userRegions_->GetSessionLocationAsync(cancellation);
    // After a logout the old registration location remains, but RegionCode then reads only the
    // session's.
    if (userRegions_->IsLoggedIn())
        registrationLocation_ = co_await userRegions_->GetRegistrationLocationAsync(cancellation);
}

// --- The look

ContentMaturityRatingDisplayStyle LocalizationService::RatingsDisplayStyle() const {
    return Get("RatingsDisplayStyle").ContentMaturityRatingDisplayStyle;
}

ApplicationFontFamily LocalizationService::GetApplicationFontFamily(const QString& uiLanguage) const {
    Get("GetApplicationFontFamily");
    if (!configuration_->IsFontFamilySwitchingEnabled || !globalization_->Formats)
        return ApplicationFontFamily::Avenir;
    // An exact match only: "de-AT" isn't shortened to "de" here, but reported and shown in the
    // standard font.
    const auto format = FindFormat(uiLanguage);
    if (!format) {
        Alert("The specified uiLanguage " + uiLanguage + " was not found in supported language formats.");
        return ApplicationFontFamily::Avenir;
    }
    // The keys must match the service's font names exactly, including case. A name without a row
    // here ends up as Avenir, so a new font needs a row as well as a value in the enum.
    static const QHash<QString, ApplicationFontFamily> families{
        {"M XiangHe Hei SC Std", ApplicationFontFamily::MXiangHeHeiSCStd},
        {"MXiangHeHeiTC", ApplicationFontFamily::MXiangHeHeiTC},
        {"Seol Sans", ApplicationFontFamily::SeolSans},
        {"Tazugane", ApplicationFontFamily::Tazugane},
    };
    return families.value(format->FontFamily, ApplicationFontFamily::Avenir);
}

} // namespace Pryx::Logic
