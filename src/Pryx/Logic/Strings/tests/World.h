#pragma once
// World: all services of languages and texts over answers that a test gives by hand.

#include "Platform/Testing/Testing.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Config/DictionaryConfiguration.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Core/ServiceFailures.h"
#include "Pryx/Logic/Strings/DisplayFormatter.h"
#include "Pryx/Logic/Strings/ResourceDictionaryService.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic::Tests {

struct Display : Object, IStringDisplayStorageService {
    explicit Display(StringDisplayOption option = StringDisplayOption::Normal) : Option(int(option)) {}
    int StringDisplay() const override { return Option; }
    void SetStringDisplay(int option) override { Option = option; }

    int Option;
};

struct Regions : Object, IUserRegions {
    bool IsLoggedIn() const override { return LoggedIn; }
    Task<QString> GetSessionLocationAsync(CancellationToken) override { co_return Session; }
    Task<QString> GetRegistrationLocationAsync(CancellationToken) override { co_return Registration; }

    bool LoggedIn = false;
    QString Session = "GB";
    QString Registration;
};

// Answers at once, until a test holds the answers back and gives them in its own order.
template <class Answer>
class Answers : public Object {
public:
    Task<Answer> Ask(QString language, Answer answer) {
        Asked += language;
        if (Fails.contains(language))
            throw Core::ContentException("No answer.");
        if (Held) {
            const Completion<> wait;
            Waiting[language] = wait;
            co_await wait.Task();
        }
        co_return answer;
    }

    QStringList Asked;
    QStringList Fails;
    bool Held = false;
    QMap<QString, Completion<>> Waiting;
};

struct Download : Object, IDictionaryDownload {
    Task<List<Ref<ResourceDictionary>>> GetDictionariesAsync(
        List<Ref<ResourceDictionaryQuery>> queries, QString, QString language, CancellationToken
    ) override {
        Queries = int(queries.size());
        List<Ref<ResourceDictionary>> dictionaries{};
        for (const auto& query : queries) {
            if (Missing.contains(query->ResourceKey))
                continue;
            const auto& dictionary = dictionaries.Add(New<ResourceDictionary>());
            dictionary->ResourceKey = query->ResourceKey.toUpper();
            dictionary->Version = HasOnlyOldOnes ? "1.0" : query->Version;
            dictionary->Entries = {{"BTN_OK", query->ResourceKey + " in " + language}};
        }
        return Language.Ask(language, dictionaries);
    }

    Answers<List<Ref<ResourceDictionary>>> Language;
    QStringList Missing;
    int Queries = 0;
    bool HasOnlyOldOnes = false; // as a copy has when there is no line
};

struct Formats : Object, IGlobalizationService {
    Formats();
    Task<Ref<Globalization>> GetGlobalizationConfigurationAsync(
        QString preferredLanguage, QString, CancellationToken
    ) override;

    Answers<Ref<Globalization>> Language;
    Json Document;
};

struct World {
    explicit World(QString language = "en");

    Task<> Choose(const QString& language) {
        return Localization->SetPreferredUiLanguageAndResourcesAsync(language, {});
    }

    Testing::AlertLog Alerts;
    Ref<Config::ApplicationLanguages> Languages;
    Ref<LanguageService> Language;
    Ref<Config::Configuration> Configuration = New<Config::Configuration>();
    ResourceServices Resources;
    StringServices Strings;
    Ref<Tests::Download> Download = New<Tests::Download>();
    Ref<Formats> Globalization = New<Formats>();
    Ref<Regions> Users = New<Regions>();
    Ref<ResourceDictionaryService> Dictionaries;
    Ref<LocalizationService> Localization;
    Ref<DisplayFormatter> Formatter;
};

} // namespace Pryx::Logic::Tests
