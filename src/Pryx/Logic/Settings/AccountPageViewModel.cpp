/*
 * Fills the account page and runs the actions that start from it. Activation loads the address,
 * the subscription and the price notice side by side. Verifying, changing the address and changing
 * the password each ask for a pass code first, using the loaded Email, and then act on the result;
 * a result that asks for a log-out of all devices is left to LogoutAllDevicesIfChosenAsync. A new
 * address comes back from its page through UpdatedEmail, which the next load takes.
 */
#include "AccountPageViewModel.h"

#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

using namespace AccountVerification;

AccountPageViewModel::AccountPageViewModel(Needs needs)
    : SettingsViewModelBase(needs.Settings),
      needs_(std::move(needs)) {
    using enum TileElementType;
    // The parameter has been moved from by now, so the body has to read needs_.
    SetShowAccountLogo(needs_.AccountImage->IsEnabled);
    CallToAction = MakeContainer(
        TileContainerType::AccountCallToAction,
        {ChangeEmailButton, ChangePasswordButton, LogOutAllDevicesButton}
    );
    CallToAction->PositionIndex = 0;
}

QString AccountPageViewModel::PageLoadEventName() const {
    return AccountSettingsPageUrns::PageActivatedUrn;
}

QString AccountPageViewModel::ContainerViewEventName() const {
    return AccountSettingsPageUrns::ContainerViewedUrn;
}

// ---- What it shows

Task<> AccountPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    // The subscription load keeps its failure to itself, while a failure of one of the other two
    // reaches LoadPageAsync.
    return LoadPageAsync([=, this] {
        return WhenAll(
            {LoadAccountInformationAsync(cancellation),
             TryLoadSubscriptionAsync(cancellation),
             LoadPotentialPriceIncreaseInformationAsync(cancellation)}
        );
    });
}

void AccountPageViewModel::OnUninitialize() {
    SettingsViewModelBase::OnUninitialize();
    // The exchange empties the member as it closes the notification, so a second call finds null
    // and closes nothing.
    if (accountVerifiedNotification_)
        Services().Notifications->CloseNotification(std::exchange(accountVerifiedNotification_, nullptr));
}

Task<> AccountPageViewModel::LoadAccountInformationAsync(CancellationToken cancellation) {
    const Ref<AccountAttributes> attributes = co_await Services().Account->GetAttributesAsync(cancellation);
    // Anything but true counts as unverified. In kids mode the state is left alone, whatever the
    // attributes say.
    if (!needs_.Profiles->IsInKidsMode())
        SetAccountVerificationState(attributes->UserVerified == true ? AccountVerified : AccountUnverified);
    // The address that was just saved on the change page wins, in case the attributes still carry
    // the old one.
    const QString updated = Services().UpdatedEmail->Take();
    SetEmail(IsBlank(updated) ? attributes->Email : updated);
}

Task<> AccountPageViewModel::TryLoadSubscriptionAsync(CancellationToken cancellation) {
    const auto texts = co_await Try(
        needs_.Subscription->DescribeAsync(cancellation), "Unable to load subscription information.", {}
    );
    // Title and message keep what they had if the description could not be loaded.
    if (!texts)
        co_return;
    SetSubscriptionTitle(texts->Title);
    SetSubscriptionMessage(texts->Message);
}

Task<> AccountPageViewModel::LoadPotentialPriceIncreaseInformationAsync(CancellationToken cancellation) {
    const Ref<Profile> profile = co_await needs_.Profiles->GetActiveProfileAsync(cancellation);
    SetShowPriceIncreaseNotification(
        co_await needs_.Prices->IsPriceIncreaseNotification2021Q1ActiveAsync(profile, cancellation)
    );
    // The message is fetched only if the notice is shown, so the flag has to be set first.
    if (ShowPriceIncreaseNotification())
        SetPriceIncreaseMessage(co_await needs_.Prices->GetPriceNotificationMessage(profile, cancellation));
}

// ---- What the user can do

Task<> AccountPageViewModel::VerifyAccountAsync() {
    const auto proof = co_await AskForPassCodeAsync(Email(), OneTimePasscodeRequestReason::Authenticate);
    if (!proof)
        co_return;
    // Every result but None counts as proof, not just PassCodeVerified: with PasswordUpdated, for
    // example, an unverified account becomes verified too. An account that is already verified
    // gets no second message or notification.
    if (proof->Result() != OneTimePassCodeResult::None && AccountVerificationState() == AccountUnverified) {
        Messenger()->Send(AccountVerifiedMessage());
        SetAccountVerificationState(AccountVerified);
        accountVerifiedNotification_ =
            Services().Notifications->OpenNotification(NotificationType::AccountVerified);
    }
    co_await LogoutAllDevicesIfChosenAsync(Email(), proof);
}

Task<> AccountPageViewModel::ChangeEmailAsync() {
    TrackEntry(AccountSettingsPageUrns::ChangeEmailClickedUrn, TileElementType::ChangeEmailButton);
    const auto proof = co_await AskForPassCodeAsync(Email(), OneTimePasscodeRequestReason::ChangeEmail);
    // Only a verified pass code leads to the next page; every other result ends here.
    if (proof->Result() != OneTimePassCodeResult::PassCodeVerified)
        co_return co_await LogoutAllDevicesIfChosenAsync(Email(), proof);
    // The grant travels in the parameter, which saves the user a second pass code on the next
    // page.
    const auto parameter = New<AccountChangeEmailNavigation>();
    parameter->ActionGrant = proof->ActionGrant();
    NavigationService()->NavigateToPage(NavigationPage::AccountChangeEmailPage, parameter);
}

Task<> AccountPageViewModel::ChangePasswordAsync() {
    using enum OneTimePassCodeResult;
    TrackEntry(AccountSettingsPageUrns::ChangePasswordClickedUrn, TileElementType::ChangePasswordButton);
    const auto proof = co_await AskForPassCodeAsync(Email(), OneTimePasscodeRequestReason::ChangePassword);
    // LogoutAllDevices counts as a changed password here as well, so the notification opens for
    // both results before the log-out is handled.
    if (proof->Result() == PasswordUpdated || proof->Result() == LogoutAllDevices)
        Services().Notifications->OpenNotification(NotificationType::PasswordChanged);
    co_await LogoutAllDevicesIfChosenAsync(Email(), proof);
}

// Logs nobody out by itself; the page it opens asks for the password and does that.
void AccountPageViewModel::NavigateToLogoutDevicesPasswordPage() {
    TrackEntry(AccountSettingsPageUrns::LogOutAllDevicesClickedUrn, TileElementType::LogOutAllDevicesButton);
    NavigationService()->NavigateToPage(NavigationPage::LogoutAllDevicesPasswordPage);
}

} // namespace Pryx::Logic

#include "moc_AccountPageViewModel.cpp"
