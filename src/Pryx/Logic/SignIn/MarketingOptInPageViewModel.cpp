#include "MarketingOptInPageViewModel.h"

#include "Kest/Sdk/Orchestration/Requests.h"
#include "Pryx/Logic/Navigation/Parameters/AccountParameters.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

Task<> MarketingOptInPageViewModel::LoadAsync(CancellationToken cancellation) {
    if (const auto wanted = Parameter().To<MarketingOptInNavigation>())
        email_ = wanted->Email;
    else
        email_ = co_await needs_.Account->GetEmailAsync(cancellation);
    needs_.Corvent->SetCountryCode(co_await needs_.Account->GetRegistrationLocationAsync(cancellation));
    needs_.Corvent->SetLanguagePreference(needs_.Localization->LocationUiLanguage());
    const auto site = co_await needs_.Corvent->GetConfigurationSiteAsync(cancellation);

    disclosures_ = site->AdultDisclosures();
    const auto entities = site->AdultMarketingEntities();
    const auto plain = std::ranges::find_if(disclosures_, [](const auto& each) {
        return each && each->Content && !each->RequiresActiveConsent && !each->RequiresActiveReview;
    });
    if (entities.empty() || !entities[0] || plain == disclosures_.end())
        throw InvalidOperation("The identity service has no texts for the marketing consent.");
    marketingEntity_ = entities[0];
    SetConsentText(marketingEntity_->Text);
    SetAcceptOffers(marketingEntity_->IsChecked);
    SetSubcopy(Replacer(StringService()->docomo_marketing_optin_subcopy()).Add("email", email_).Render());
    SetDisclaimerText((*plain)->Content->Text);
}

void MarketingOptInPageViewModel::SetActivationErrorViewModelFor(const Caught& failure) {
    SignInViewModelBase::SetActivationErrorViewModelFor(failure);
    OfferBesidesRetry(
        needs_.DrevikStrings->btn_notnow(), New<Ui::Command>(this, &MarketingOptInPageViewModel::EnterAsync)
    );
}

Task<> MarketingOptInPageViewModel::ContinueAsync() {
    if (!CanNavigateBack()) // which lets them in already
        co_return;
    if (const Caught failure = (co_await Settle(StayDuringAsync(RecordAnswerAsync()))).Failure)
        Alert("Failed to update marketing preferences", failure);
    co_await EnterAsync();
}

Task<> MarketingOptInPageViewModel::RecordAnswerAsync() {
    if (AcceptOffers()) {
        const auto status = New<Corvent::MarketingStatus>();
        status->Code = marketingEntity_->Code;
        status->Subscribed = true;
        status->TextId = marketingEntity_->TextId;
        const List<Ref<Corvent::MarketingStatus>> marketing{status};
        // The first that has a text, whichever of them the page shows.
        const auto disclosure = std::ranges::find_if(disclosures_, [](const auto& each) {
            return each && each->Content && !IsBlank(each->Content->Text);
        });
        if (disclosure == disclosures_.end())
            throw InvalidOperation("No disclosure of the identity service has a text.");
        const List<QString> assertions{(*disclosure)->DisclosureCode};
        co_await needs_.Corvent->UpdateMarketingAsync(email_, marketing, assertions);
    }
    co_await needs_.Session->Orchestration->QueryAsync(
        Kest::Sdk::Orchestration::Requests::OnboardMarketingPreferencesRequest, CancellationToken()
    );
}

Task<bool> MarketingOptInPageViewModel::OnBackRequestedAsync() {
    // Not awaited: when it fails, Back closes the message.
    Detach(WithProgressAsync(EnterAsync()), "Unable to go on without an answer about marketing");
    co_return false; // behind lies the log-in, or already the page before a link
}

Task<> MarketingOptInPageViewModel::EnterAsync() {
    co_await StayDuringAsync(TryActionAsync(StartupService()->LoggedInAsync({})));
}

Task<> MarketingOptInPageViewModel::ViewPoliciesAsync() {
    const auto parameter = New<LegalCenterNavigation>();
    parameter->Disclosures = disclosures_;
    co_await Services().Modals->OpenViewAsync(
        ModalContainer::MainContainer, ModalView::LegalCenterPage, parameter, {}, PageToken()
    );
}

} // namespace Pryx::Logic

#include "moc_MarketingOptInPageViewModel.cpp"
