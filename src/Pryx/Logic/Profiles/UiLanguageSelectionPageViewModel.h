#pragma once
// UiLanguageSelectionPageViewModel: the languages of the interface. Its parameter is the code of the present
// one.

#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Logic/Strings/LocalizationService.h"

namespace Pryx::Logic {

// The first of the codes that is among the languages, else the first language.
Ref<LanguageModel> FindUiLanguage(const List<Ref<LanguageModel>>& languages, const QStringList& codes);

class UiLanguageSelectionPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    SNAPSHOT(List<Ref<Pryx::Logic::LanguageModel>>, Languages, languages)
    PROPERTY(QString, SelectedCode, selectedCode)
    COMMAND(
        LanguageSelectedCommand,
        languageSelectedCommand,
        &UiLanguageSelectionPageViewModel::HandleLanguageSelected
    )

public:
    UiLanguageSelectionPageViewModel(
        const Ref<PageServices>& services, Ref<ILocalizationService> localization
    )
        : ViewModelBase(services),
          localization_(std::move(localization)) {}

    Ref<LanguageModel> Result; // absent when none was chosen

protected:
    void OnInitialize() override;

private:
    void HandleLanguageSelected(QString code);

    const Ref<ILocalizationService> localization_;
};

} // namespace Pryx::Logic
