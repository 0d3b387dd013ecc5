/*
 * Lets the user pick an interface language: OnInitialize marks the present or default one, and
 * HandleLanguageSelected leaves the pick in Result and closes.
 */
#include "UiLanguageSelectionPageViewModel.h"

#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Logic/Diagnostics/Failures.h"

namespace Pryx::Logic {

Ref<LanguageModel> FindUiLanguage(const List<Ref<LanguageModel>>& languages, const QStringList& codes) {
    // The codes form the outer loop, so their order beats that of the languages: codes fr, de
    // against languages de, fr give fr.
    for (const QString& code : codes)
        for (const Ref<LanguageModel>& language : languages)
            if (Core::AreEqualIgnoringCase(language->Code, code))
                return language;
    LogDevAlertAssert(!languages.empty(), "ILocalizationService does not have any supported UI languages.");
    // With no languages at all the result is null, which callers must expect.
    return languages.empty() ? nullptr : languages[0];
}

void UiLanguageSelectionPageViewModel::OnInitialize() {
    ViewModelBase::OnInitialize();
    SetLanguages(localization_->GetSupportedUiLanguages());
    const QString code = Parameter().As<QString>().value_or(localization_->GetDefaultUiLanguage());
    SetSelectedCode(MemberOf(FindUiLanguage(Languages(), {code}), &LanguageModel::Code));
}

void UiLanguageSelectionPageViewModel::HandleLanguageSelected(QString code) {
    Result = FindUiLanguage(Languages(), {code});
    Close();
}

} // namespace Pryx::Logic

#include "moc_UiLanguageSelectionPageViewModel.cpp"
