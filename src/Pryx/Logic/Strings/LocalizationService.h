#pragma once
// LocalizationService: which languages there are for the user interface, for sound and for subtitles, and how
// dates, times and prices are written where the user is. It follows the language of the application.

#include "Kest/Sdk/Orchestration/Models/Globalization.h"
#include "Pryx/Config/Configuration.h"
#include "Pryx/Config/LanguageService.h"

namespace Pryx::Logic {

using Kest::Sdk::Orchestration::Models::ContentMaturityRatingDisplayStyle;
using Kest::Sdk::Orchestration::Models::CurrencyFormat;
using Kest::Sdk::Orchestration::Models::Globalization;

FAILURE(CurrencyFormattingException, Failure, "Unable to format currency.")

ENUM(ApplicationFontFamily, Avenir, MXiangHeHeiSCStd, MXiangHeHeiTC, SeolSans, Tazugane)

struct LanguageModel : RecordOf<LanguageModel> {
    QString Code;
    QString Name;

    RECORD(FIELD(Code, "code"), FIELD(Name, "name"))
};

// The language service of this application: its texts have services of their own.
class LanguageService : public Config::LanguageServiceBase {
public:
    explicit LanguageService(Ref<Config::ApplicationLanguages> languages)
        : LanguageServiceBase(std::move(languages), "Pryx.UI") {}

protected:
    Task<Dict<QString>> TryGetCustomResourcesAsync(QString, CancellationToken) override {
        co_return Dict<QString>();
    }
};

class IGlobalizationService {
public:
    virtual ~IGlobalizationService() = default;
    virtual Task<Ref<Globalization>> GetGlobalizationConfigurationAsync(
        QString preferredLanguage, QString version, CancellationToken cancellation
    ) = 0; // a null version leaves it to the service
};

// What formats depend on beside the language.
class IUserRegions {
public:
    virtual ~IUserRegions() = default;
    virtual bool IsLoggedIn() const = 0;
    virtual Task<QString> GetSessionLocationAsync(CancellationToken cancellation) = 0; // country codes
    virtual Task<QString> GetRegistrationLocationAsync(CancellationToken cancellation) = 0;
};

class ILocalizationService {
public:
    virtual ~ILocalizationService() = default;

    // First of all. An empty language means the user's; the answer is the language to use.
    virtual Task<QString> InitializeAsync(QString preferredUiLanguage, CancellationToken cancellation) = 0;
    virtual Task<> ResetPreferredUiLanguageAndResourcesAsync(CancellationToken cancellation) = 0;
    virtual Task<> SetPreferredUiLanguageAndResourcesAsync(
        QString preferredUiLanguage, CancellationToken cancellation
    ) = 0;

    // In the order of preference. The original language is that of the title.
    virtual List<QString> GetAudioFallbackLanguages(const QString& language, const QString& originalLanguage)
        const = 0;
    virtual List<QString> GetTimedTextFallbackLanguages(
        const QString& language, const QString& originalLanguage
    ) const = 0;

    virtual List<Ref<LanguageModel>> GetSupportedUiLanguages() const = 0; // by their names
    virtual bool IsSupportedUiLanguage(const QString& language) const = 0;

    // Without a language: for that of the machine.
    virtual QString GetDefaultAudioLanguage(const QString& preferredLanguage = {}) const = 0;
    virtual QString GetDefaultUiLanguage(const QString& preferredLanguage = {}) const = 0;
    virtual QString GetDefaultTimedTextLanguage(const QString& preferredLanguage = {}) const = 0;

    virtual QString DateFormat() const = 0; // patterns for FormatDateTime
    virtual QString ShortDateFormat() const = 0;
    virtual QString ShortTimeFormat() const = 0;
    virtual Ref<Logic::CurrencyFormat> CurrencyFormat() const = 0;
    virtual QString GetCurrencySymbol(const QString& currencyCode) const = 0; // throws when there is none

    virtual QString LocationUiLanguage() const = 0;
    virtual ContentMaturityRatingDisplayStyle RatingsDisplayStyle() const = 0;
    virtual QString CachedSessionLocation() const = 0;
    virtual QString CachedAccountRegistrationLocation() const = 0;
    virtual QString RegionCode() const = 0;
    virtual ApplicationFontFamily GetApplicationFontFamily(const QString& uiLanguage) const = 0;
};

class LocalizationService : public Object, public ILocalizationService {
public:
    LocalizationService(
        Ref<Config::ILanguageService> languageService,
        Ref<IUserRegions> userRegions,
        Ref<IGlobalizationService> globalizationService,
        Ref<Config::LocalizationSettingsConfiguration> configuration,
        QStringList languagesOfUser = Config::ApplicationLanguages::LanguagesOfUser()
    );

    Task<QString> InitializeAsync(QString preferredUiLanguage, CancellationToken cancellation) override;
    Task<> ResetPreferredUiLanguageAndResourcesAsync(CancellationToken cancellation) override;
    Task<> SetPreferredUiLanguageAndResourcesAsync(
        QString preferredUiLanguage, CancellationToken cancellation
    ) override;
    List<QString> GetAudioFallbackLanguages(const QString& language, const QString& originalLanguage)
        const override;
    List<QString> GetTimedTextFallbackLanguages(const QString& language, const QString& originalLanguage)
        const override;
    List<Ref<LanguageModel>> GetSupportedUiLanguages() const override;
    bool IsSupportedUiLanguage(const QString& language) const override;
    QString GetDefaultAudioLanguage(const QString& preferredLanguage) const override;
    QString GetDefaultUiLanguage(const QString& preferredLanguage) const override;
    QString GetDefaultTimedTextLanguage(const QString& preferredLanguage) const override;
    QString DateFormat() const override;
    QString ShortDateFormat() const override;
    QString ShortTimeFormat() const override;
    Ref<Logic::CurrencyFormat> CurrencyFormat() const override;
    QString GetCurrencySymbol(const QString& currencyCode) const override;
    QString LocationUiLanguage() const override;
    ContentMaturityRatingDisplayStyle RatingsDisplayStyle() const override;
    QString CachedSessionLocation() const override;
    QString CachedAccountRegistrationLocation() const override;
    QString RegionCode() const override;
    ApplicationFontFamily GetApplicationFontFamily(const QString& uiLanguage) const override;

private:
    using Format = Kest::Sdk::Orchestration::Models::Format;

    const Globalization& Get(const char* caller) const; // throws before InitializeAsync
    QString SystemLanguage() const;
    QString CurrentLanguage() const;
    Ref<Format> FindFormat(const QString& language) const; // exactly this one
    Ref<Format> GetLocalizationFormatByLanguageCode(QString languageCode) const;
    Ref<Format> CurrentFormat() const; // of the current language, else the default one; may be absent
    Task<> FetchGlobalizationAsync(QString language, CancellationToken cancellation);
    Task<> RefreshCachedLocationsAsync(CancellationToken cancellation);
    List<QString> ReplaceOriginalLanguage(List<QString> languages, const QString& originalLanguage) const;

    Ref<Config::ILanguageService> languageService_;
    Ref<IUserRegions> userRegions_;
    Ref<IGlobalizationService> globalizationService_;
    Ref<Config::LocalizationSettingsConfiguration> configuration_;
    QStringList languagesOfUser_;

    Ref<Globalization> globalization_;
    QString globalizationLanguage_; // for which it was fetched
    QString wantedLanguage_;        // for which it is being fetched, else the same
    int changes_ = 0;               // of the language, asked for here
    bool isChangeComplete_ = true;  // the last one has brought all that belongs to its language
    QString sessionLocation_;
    QString registrationLocation_;
};

} // namespace Pryx::Logic
