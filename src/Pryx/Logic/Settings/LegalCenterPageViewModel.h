#pragma once
// LegalCenterPageViewModel: the legal documents for the user's country and language, one of them open. It is
// opened with nothing, with the code of the document to show first, or with a LegalCenterNavigation.

#include "Pryx/Core/Authentication/Corvent/ICorventService.h"
#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Logic/Strings/LocalizationService.h"

#include <map>

namespace Pryx::Logic {

class LegalCenterItemViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Title, title, "")
    PROPERTY(QString, Code, code, "")
    OBJECT(Ui::Command, Command, command) // shows the document that it is given
};

class LegalCenterPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    LIST(Pryx::Logic::LegalCenterItemViewModel, Documents, documents)
    OBJECT(Pryx::Logic::LegalCenterItemViewModel, SelectedDocument, selectedDocument) // its text may follow
    PROPERTY(QString, DocumentHeader, documentHeader)
    PROPERTY(QString, DocumentText, documentText)
    COMMAND(ShowDocumentCommand, showDocumentCommand, &LegalCenterPageViewModel::ShowDocument)

public:
    struct Needs {
        Ref<PageServices> Page;
        Ref<Corvent::ICorventService> Corvent;
        Ref<IQuillonAccountService> Account;
        Ref<IKestIdentityService> Identity;
        Ref<Kest::Sdk::SdkSession> Session;
        Ref<ILocalizationService> Localization;
    };

    explicit LegalCenterPageViewModel(Needs needs) : ViewModelBase(needs.Page), needs_(std::move(needs)) {}

    Task<bool> OnBackRequestedAsync() override;

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }
    Values CreateTrackingVariables(Values variables = {}) const override;

private:
    using Document = Ref<LegalCenterItemViewModel>;

    Task<> LoadAsync(CancellationToken cancellation);
    Task<List<Ref<Corvent::LegalSiteDisclosure>>> GetDisclosuresAsync(CancellationToken cancellation);
    Task<QString> GetCountryAsync(CancellationToken cancellation);
    void ShowDocument(Document document);
    Task<> TryShowDocumentAsync(Document document);
    Task<> SetSelectedDocumentAsync(Document document, CancellationToken cancellation);
    Task<QString> GetTextAsync(QString code, CancellationToken cancellation);

    const Needs needs_;
    std::map<QString, Task<QString>> texts_; // by code, also while they are on their way
};

} // namespace Pryx::Logic
