#pragma once
// The texts that come with the application, and the language in which they are read.
//     ResourceLoader texts(languages, "Pryx.UI/PaywallResources");
//     QString title = texts.GetString("btn_ok");
// They are stored in "ms-appx:///Strings/{language}/{map}.json", one object of keys and texts. A language has
// the texts of its own file, then those of the shorter tag ("pt-BR", "pt"), then those in English.

#include "Platform/System/Settings.h"

namespace Pryx::Config {

// Languages by their tags: "en-GB", "zh-Hant". The chosen one outlasts the process.
class ApplicationLanguages : public Object {
public:
    static constexpr const char* LastResort = "en";

    // The second argument is what the user has set on this machine, the preferred one first.
    explicit ApplicationLanguages(
        Ref<System::ISettings> settings, const QStringList& ofUser = LanguagesOfUser()
    );

    QString PrimaryLanguageOverride() const; // empty until a language was chosen
    void SetPrimaryLanguageOverride(const QString& languageTag);

    QString Current() const; // the chosen one, else the user's first that the application has texts in
    static QStringList LanguagesOfUser();

    Event<> Changed;

private:
    Ref<System::ISettings> settings_;
    QString ofUser_;
};

bool IsWellFormedLanguageTag(const QString& languageTag);

class ResourceLoader {
public:
    ResourceLoader(Ref<ApplicationLanguages> languages, QString map);

    QString GetString(const QString& key) const; // empty when no language has it

private:
    void ReadAll(const QString& languageTag) const;

    Ref<ApplicationLanguages> languages_;
    QString map_;
    mutable QString readFor_;
    mutable QHash<QString, QString> texts_;
};

} // namespace Pryx::Config
