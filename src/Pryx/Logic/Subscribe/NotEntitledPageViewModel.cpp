#include "NotEntitledPageViewModel.h"

#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/PaywallStrings.h"
#include "Pryx/Logic/Strings/PictureAddress.h"
#include "Pryx/Logic/Strings/SubscriptionsStrings.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"

namespace Pryx::Logic {

using Kest::Sdk::Subscription::BundleStatus;
using Kest::Sdk::Subscription::CancellationStatus;
using Kest::Sdk::Subscription::Subscription;

struct NotEntitledPageViewModel::Content {
    QString Header;
    QString SubHeader;
    QString Label;
    QString SpokenLabel;
    Ref<Ui::Command> Command;
    QString ImageId;
};

NotEntitledPageViewModel::NotEntitledPageViewModel(Needs needs)
    : ViewModelBase(needs.Page),
      needs_(std::move(needs)) {
    LogOutCommand()->SetCondition([identity = needs_.Identity] { return identity->IsLoggedIn(); });
}

void NotEntitledPageViewModel::OnInitialize() {
    ViewModelBase::OnInitialize();
    sessionChanges_ =
        needs_.Session->SessionChanged().Connect([this](const Kest::Sdk::SessionChangedEventArgs& change) {
            if (!IsAsking())
                Detach(
                    OnSessionChangedAsync(change.NewSession->IsSubscriber), "Unable to follow the session"
                );
        });
}

void NotEntitledPageViewModel::OnUninitialize() {
    ViewModelBase::OnUninitialize();
    sessionChanges_ = {};
}

// ---- What is shown

Task<> NotEntitledPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    return LoadPageAsync(
        [=, this] { return LoadAsync(cancellation); },
        {.ErrorEventName = NotEntitledPageUrns::UnexpectedErrorUrn}
    );
}

Task<> NotEntitledPageViewModel::LoadAsync(CancellationToken cancellation) {
    co_await needs_.Localization->ResetPreferredUiLanguageAndResourcesAsync(cancellation);
    co_await FollowPaywallAsync(cancellation);
    SetLogOutButtonLabel(needs_.PaywallStrings->btn_logout());
    SetupTracking();
}

Task<> NotEntitledPageViewModel::FollowPaywallAsync(CancellationToken cancellation) {
    const auto paywall = co_await needs_.Paywall->GetPaywallAsync(cancellation);
    context_ = paywall->AccountEntitlementContext;
    const auto& texts = needs_.PaywallStrings;
    texts->SetHash(paywall->PaywallHash);
    switch (context_) {
    case Context::AccountActiveEntitlement: co_await EnterAsync(); break;
    case Context::AccountNeverEntitled:
        Show({
            .Header = texts->complete_subscription_title(),
            .SubHeader = texts->complete_subscription_copy(),
            .Label = texts->btn_complete_subscription(),
            .SpokenLabel = needs_.AccessibilityStrings->completepurchase_cta(),
            .Command = CompleteBillingCommand(),
            .ImageId = texts->image_welcome_background_authenticated_unentitled_new_landscape(),
        });
        break;
    case Context::AccountOnBillingHold: {
        const QString subHeader = co_await GetOnHoldSubscriptionSubHeaderAsync(cancellation);
        if (context_ != Context::AccountOnBillingHold) // a newer paywall has come meanwhile
            break;
        Show({
            .Header = texts->account_hold_title(),
            .SubHeader = subHeader,
            .Label = texts->btn_refresh(),
            .SpokenLabel = texts->btn_refresh(),
            .Command = RefreshSubscriptionCommand(),
            .ImageId = texts->image_welcome_background_authenticated_unentitled_new_landscape(),
        });
        break;
    }
    default: Alert(QString("Unknown _accountEntitlementContext: %1.").arg(NameOf(context_))); [[fallthrough]];
    case Context::AccountExpiredEntitlement:
        Show({
            .Header = texts->restart_sub(),
            .SubHeader = texts->restart_sub_2(),
            .Label = texts->btn_restartsub(),
            .SpokenLabel = needs_.AccessibilityStrings->restartsubscription_cta(),
            .Command = RestartSubscriptionCommand(),
            .ImageId = texts->image_welcome_background_authenticated_unentitled_returning_landscape(),
        });
    }
}

// A bundle goes before a single subscription.
static Ref<Subscription> FindOnHold(const List<Ref<Subscription>>& subscriptions) {
    for (const BundleStatus bundle : {BundleStatus::Bundle, BundleStatus::NotBundle})
        for (const Ref<Subscription>& each : subscriptions)
            if (each->Bundle() == bundle && each->SubscriptionCancellation &&
                each->SubscriptionCancellation->Status == CancellationStatus::BillingHold)
                return each;
    return {};
}

// Says where to mend the payment, as exactly as the dictionaries can.
Task<QString> NotEntitledPageViewModel::GetOnHoldSubscriptionSubHeaderAsync(CancellationToken cancellation) {
    const auto onHold = FindOnHold(co_await needs_.Subscriptions->GetSubscriptionsAsync(cancellation));
    const QString provider = onHold ? onHold->Source->Provider.toLower() : QString();
    const QString key = "account_hold_copy_" + provider;
    QString text;
    if (!provider.isEmpty() && !Contains(needs_.Providers->SubscriptionProvidersForPartnerKeys, provider))
        text = needs_.PaywallStrings->GetResource(key);
    else if (!provider.isEmpty() && !onHold->Products.empty())
        text = needs_.SubscriptionsStrings->GetResource(key + u'_' + onHold->Products[0]->Partner.toLower());
    co_return text.isEmpty() ? needs_.PaywallStrings->account_hold_copy() : text;
}

void NotEntitledPageViewModel::Show(const Content& content) {
    SetHeader(content.Header);
    SetSubHeader(content.SubHeader);
    SetCallToActionLabel(content.Label);
    SetCallToActionAccessibilityText(content.SpokenLabel);
    SetCallToActionCommand(content.Command);
    try {
        SetBackgroundImageUri(PictureAddress(
            needs_.Content->OnBoarding->UrlFormat, needs_.Crantle->CrantleBaseUrl, content.ImageId
        ));
    } catch (const Failure& failure) {
        Alert("Unable to get image from dictionary - " + failure.Message, Caught::Current());
    }
}

// ---- The buttons

Task<> NotEntitledPageViewModel::CompleteBillingAsync() {
    TrackClick(
        NotEntitledPageUrns::CompleteClickedUrn, callToActionContainer_, TileElementType::CompleteSubscription
    );
    co_await TryActionAsync(LeadToShopAsync(needs_.Welcome->CompletePurchaseWebUrl));
}

Task<> NotEntitledPageViewModel::RestartSubscriptionAsync() {
    TrackClick(
        NotEntitledPageUrns::RestartClickedUrn, callToActionContainer_, TileElementType::RestartSubscription
    );
    co_await TryActionAsync(LeadToShopAsync(needs_.Welcome->RestartSubscriptionWebUrl));
}

Task<> NotEntitledPageViewModel::LeadToShopAsync(QString webUrl) {
    pressedAt_ = Clock::Elapsed();
    if (Core::EnvironmentHelper::DeviceType() != Core::DeviceType::Desktop) {
        const auto parameter = New<LicensePlateNavigation>();
        parameter->IsSignUp = true;
        NavigationService()->NavigateToPage(NavigationPage::LicensePlatePage, parameter);
        co_return;
    }
    SetRemark(ContinueInBrowser(QUrl(webUrl)));
    if (!needs_.Launcher->Open(QUrl(webUrl)))
        throw Kest::Sdk::UnexpectedErrorException(
            Caught(std::make_exception_ptr(InvalidOperation("Unable to open " + webUrl)))
        );
}

Task<> NotEntitledPageViewModel::TryRefreshAsync() {
    return TellIfFailedAsync(ReauthorizeAsync());
}

Task<> NotEntitledPageViewModel::ReauthorizeAsync() {
    pressedAt_ = Clock::Elapsed();
    SetRemark({});
    co_await WithProgressAsync(AskAgainAsync());
    if (context_ == Context::AccountOnBillingHold && !IsLeaving())
        SetRemark(StringService()->account_hold_remains());
}

Task<> NotEntitledPageViewModel::OnRefreshAsync() {
    if (!IsLeaving() && !RefreshSubscriptionCommand()->IsExecuting())
        co_await AskAgainAsync();
}

// Then the answer decides, and not the change of the session that comes with it.
bool NotEntitledPageViewModel::IsAsking() const {
    return RefreshCommand()->IsExecuting() || RefreshSubscriptionCommand()->IsExecuting();
}

Task<> NotEntitledPageViewModel::AskAgainAsync() {
    co_await needs_.Session->ReauthorizeAsync(PageToken());
    co_await FollowAsync(co_await needs_.QuendaSubscriptions->IsSubscriberAsync(PageToken()));
}

Task<> NotEntitledPageViewModel::TryLogoutAsync() {
    if (std::exchange(isLoggingOut_, true))
        co_return;
    TrackClick(NotEntitledPageUrns::LogOutClickedUrn, callToActionContainer_, TileElementType::LogOutButton);
    co_await TryActionAsync(
        StartupService()->HandleLogoutResetAppAsync(),
        When(
            [](auto&) { return true; },
            [this](const Caught& failure) {
                isLoggingOut_ = false;
                TrackFailure(NotEntitledPageUrns::LogoutErrorUrn, failure);
                return ErrorService()->HandleExceptionAsync(failure);
            }
        )
    );
}

Task<bool> NotEntitledPageViewModel::OnBackRequestedAsync() {
    TrackEvent(NotEntitledPageUrns::BackClickedUrn);
    co_return true;
}

// ---- When the account has changed

Task<> NotEntitledPageViewModel::OnSessionChangedAsync(bool isSubscriber) {
    const CancellationToken cancellation = PageToken();
    co_await NextTurn(); // entering changes the session again, while its listeners still hear of this change
    if (cancellation.stop_requested() || IsLeaving() || !needs_.Identity->IsLoggedIn())
        co_return;
    co_await TellIfFailedAsync(FollowAsync(isSubscriber));
    while (isSubscriber && !IsLeaving() && !cancellation.stop_requested()) { // no button leads in from here
        co_await Try(EnterAsync(), "Unable to let a subscriber in");
        co_await Delay(5s, cancellation);
    }
}

Task<> NotEntitledPageViewModel::FollowAsync(bool isSubscriber) {
    if (isSubscriber)
        co_return co_await EnterAsync();
    const Ref<Ui::Command> before = CallToActionCommand();
    co_await FollowPaywallAsync(PageToken());
    if (CallToActionCommand() == before)
        co_return;
    SetupTracking();
    if (Reports.WasPageLoadTracked) // else the page load reports the button
        ReportSeen(callToActionContainer_);
}

Task<> NotEntitledPageViewModel::TellIfFailedAsync(Task<> following) {
    co_await TryActionAsync(
        following,
        When(
            [](auto&) { return true; },
            [this](const Caught& failure) {
                TrackFailure(NotEntitledPageUrns::RefreshErrorUrn, failure);
                Alert("Unable to refresh account - " + failure.Text(), failure);
                return ErrorService()->HandleExceptionAsync(failure);
            }
        )
    );
}

Task<> NotEntitledPageViewModel::EnterAsync() {
    if (IsLeaving())
        co_return;
    isEntering_ = true;
    const auto entered =
        co_await Settle(WithProgressAsync(StartupService()->NavigateIntoAppAsync(ModalState::None)));
    isEntering_ = !entered.Failure;
    if (!isLoggingOut_) // else nobody waits for it any more
        co_await entered.Work;
}

// ---- Reports

QString NotEntitledPageViewModel::PageLoadEventName() const {
    return NotEntitledPageUrns::PageActivatedUrn;
}

QString NotEntitledPageViewModel::ContainerViewEventName() const {
    return NotEntitledPageUrns::ContainerViewedUrn;
}

Values NotEntitledPageViewModel::CreateTrackingVariables(Values variables) const {
    variables = ViewModelBase::CreateTrackingVariables(std::move(variables));
    variables[TrackingKeys::NotEntitledContext] = context_;
    return variables;
}

void NotEntitledPageViewModel::SetupTracking() {
    std::vector<TileElementType> buttons;
    if (CallToActionCommand() == CompleteBillingCommand())
        buttons.push_back(TileElementType::CompleteSubscription);
    if (CallToActionCommand() == RestartSubscriptionCommand())
        buttons.push_back(TileElementType::RestartSubscription);
    buttons.push_back(TileElementType::LogOutButton);
    callToActionContainer_ = MakeContainer(TileContainerType::OnboardingCta, buttons);
}

void NotEntitledPageViewModel::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    ViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    if (callToActionContainer_)
        ReportSeen(callToActionContainer_);
}

} // namespace Pryx::Logic

#include "moc_NotEntitledPageViewModel.cpp"
