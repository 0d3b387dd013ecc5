#include "World.h"

namespace Pryx::Logic::Tests {

static const char* const GlobalizationDocument = R"({
    "uiLanguage": "de",
    "supportedUiLanguages": ["ja", "en", "ko", "de"],
    "currency": {"codesToSymbol": [
        {"currencyCode": "EUR", "symbol": "€"}, {"currencyCode": "GBP", "symbol": "£"},
        {"currencyCode": "JPY", "symbol": "¥"}, {"currencyCode": "KRW", "symbol": "₩"}
    ]},
    "formats": [
        {"language": "en", "format": {
            "ui": "en", "name": {"primary": "English"}, "audio": ["en"], "timedText": ["en"],
            "date": [{"origin": "default", "format": "d MMMM yyyy"}],
            "shortDate": [{"origin": "default", "format": "d/M"}],
            "time": [{"origin": "default", "format": "HH:mm"}, {"origin": "US", "format": "h:mm a"}],
            "currency": [{"origin": "default", "format":
                {"format": "${S}${P}${p}", "delimiters": {"decimal": ".", "thousand": ","}}}]
        }},
        {"language": "de", "format": {
            "ui": "de", "name": {"primary": "Deutsch"}, "audio": ["de", "${originalLanguage}", "en"],
            "date": [{"origin": "default", "format": "d. MMMM yyyy"}],
            "shortDate": [{"origin": "default", "format": "d.M."}],
            "time": [{"origin": "default", "format": "HH:mm"}],
            "currency": [{"origin": "default", "format":
                {"format": "${P}${p} ${S}", "delimiters": {"decimal": ",", "thousand": "."}}}]
        }},
        {"language": "ja", "format": {
            "ui": "ja", "name": {"primary": "日本語"}, "fontFamily": "Tazugane",
            "date": [{"origin": "default", "format": "yyyy年M月d日"}],
            "shortDate": [{"origin": "default", "format": "M月d日"}],
            "time": [{"origin": "default", "format": "H:mm"}],
            "currency": [{"origin": "default", "format":
                {"format": "${S}${P}${p}", "delimiters": {"decimal": "", "thousand": ","}}}]
        }},
        {"language": "ko", "format": {
            "ui": "ko", "name": {"primary": "한국어"}, "fontFamily": "Seol Sans",
            "date": [{"origin": "default", "format": "yyyy년 M월 d일"}],
            "shortDate": [{"origin": "default", "format": "M월 d일"}],
            "time": [{"origin": "default", "format": "a h:mm"}],
            "currency": [{"origin": "default", "format":
                {"format": "${S}${P}${p}", "delimiters": {"decimal": "", "thousand": ","}}}]
        }},
        {"language": "default", "format": {"audio": ["${originalLanguage}", "en"]}}
    ]
})";

Formats::Formats() : Document(Json::Parse(GlobalizationDocument)) {}

Task<Ref<Globalization>> Formats::GetGlobalizationConfigurationAsync(
    QString preferredLanguage, QString, CancellationToken
) {
    const auto answer = FromJson<Logic::Globalization>(Document);
    answer->UiLanguage = preferredLanguage; // tells a test for which language it was fetched
    return Language.Ask(preferredLanguage, answer);
}

World::World(QString language)
    : Languages(New<Config::ApplicationLanguages>(System::MakeSettings(), QStringList{language})),
      Language(New<LanguageService>(Languages)),
      Resources(Languages, New<Display>()),
      Strings(Resources, New<Config::PconConfiguration>(), New<Config::CrantleConfiguration>()) {
    Dictionaries = New<ResourceDictionaryService>(Language, Download, Resources, Configuration);
    Localization = New<LocalizationService>(
        Language,
        Users,
        Globalization,
        New<Config::LocalizationSettingsConfiguration>(),
        QStringList{language}
    );
    Formatter = New<DisplayFormatter>(Strings.App, Language, Localization);
    RunToEnd(Localization->InitializeAsync({}, {}));
    RunToEnd(Choose(language));
}

} // namespace Pryx::Logic::Tests
