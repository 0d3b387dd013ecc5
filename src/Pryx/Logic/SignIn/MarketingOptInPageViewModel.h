#pragma once
// MarketingOptInPageViewModel: asks the user who has just logged in whether we may write to them. Whatever
// becomes of the answer, it lets them in.

#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Core/Authentication/Corvent/ICorventService.h"
#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Strings/LocalizationService.h"
#include "SignInViewModelBase.h"

namespace Pryx::Logic {

class MarketingOptInPageViewModel : public Pryx::Logic::SignInViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, ConsentText, consentText)
    PROPERTY(QString, Subcopy, subcopy)
    PROPERTY(QString, DisclaimerText, disclaimerText)
    PROPERTY(bool, AcceptOffers, acceptOffers, false)
    COMMAND(ContinueCommand, continueCommand, &MarketingOptInPageViewModel::ContinueAsync)
    COMMAND(ViewPoliciesCommand, viewPoliciesCommand, &MarketingOptInPageViewModel::ViewPoliciesAsync)

public:
    struct Needs {
        Ref<SignInServices> SignIn;
        Ref<IQuillonAccountService> Account;
        Ref<Corvent::ICorventService> Corvent;
        Ref<ILocalizationService> Localization;
        Ref<Kest::Sdk::SdkSession> Session;
        Ref<IDrevikStringService> DrevikStrings;
    };
    explicit MarketingOptInPageViewModel(Needs needs)
        : SignInViewModelBase(needs.SignIn),
          needs_(std::move(needs)) {}

    Task<bool> OnBackRequestedAsync() override; // goes on without an answer

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }
    void SetActivationErrorViewModelFor(const Caught& failure) override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> ContinueAsync();
    Task<> RecordAnswerAsync();
    Task<> EnterAsync();
    Task<> ViewPoliciesAsync();

    const Needs needs_;
    QString email_;
    List<Ref<Corvent::LegalSiteDisclosure>> disclosures_;
    Ref<Corvent::MarketingEntityConfig> marketingEntity_;
};

} // namespace Pryx::Logic
