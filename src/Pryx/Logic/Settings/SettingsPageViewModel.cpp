/*
 * Fills the settings page and carries out its entries. The constructor sets what is known at once
 * and builds the list of entries for the mode in use. Activation then runs LoadAsync, which gives
 * the two badges half a second before it lets the page go on. The handlers of the listed entries
 * first report the click through TrackEntry, and then navigate, open a modal or start the log-out.
 */
#include "SettingsPageViewModel.h"

#include "Platform/System/Machine.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

static std::vector<TileElementType> EntriesFor(bool isKidsMode) {
    using enum TileElementType;
    if (isKidsMode)
        return {AppSettingsButton, LegalButton, LogOutButton};
    return {AppSettingsButton, AccountSettingsButton, HelpButton, LegalButton, LogOutButton};
}

// The base is initialized before needs_, so it reads needs.Settings before the struct is moved
// from. The body must use needs_, since needs has been emptied by then.
SettingsPageViewModel::SettingsPageViewModel(Needs needs)
    : SettingsViewModelBase(needs.Settings),
      needs_(std::move(needs)) {
    SetIsKidsMode(needs_.Profiles->IsInKidsMode());
    SetIsTestHarnessButtonVisible(needs_.ApplicationSettings->IsTestHarnessEnabled);
    SetIsDataSaverEnabled(needs_.Media->DataUsage->IsEnabled);
    const QString version = System::Machine::Current().Package.Version.ToText();
    SetAppVersion(Replacer(StringService()->app_version_number())
                      .Add("app_version_number_build_number", version)
                      .Render());
    // SetIsKidsMode must have run by now: the property starts as false, and EntriesFor would
    // otherwise list the account and help entries for a child too.
    CallToAction = MakeContainer(TileContainerType::SettingsCallToAction, EntriesFor(IsKidsMode()));
    CallToAction->ElementsPerWidth = 1;
}

QString SettingsPageViewModel::PageLoadEventName() const {
    return SettingsPageUrns::PageActivatedUrn;
}

QString SettingsPageViewModel::ContainerViewEventName() const {
    return SettingsPageUrns::ContainerViewedUrn;
}

// A badge may follow: the entries do not wait for it.
Task<> SettingsPageViewModel::LoadAsync(CancellationToken cancellation) {
    constexpr TimeSpan Patience = 500ms;
    // The inner Settle keeps a failed badge, and the outer one a failed wait, from failing the
    // load; both outcomes are dropped on purpose.
    co_await Settle(Wait(Settle(ShowBadgesAsync(cancellation)), cancellation, Patience));
}

Task<> SettingsPageViewModel::ShowBadgesAsync(CancellationToken cancellation) {
    using namespace AccountVerification;
    static const QString noBadge = "Unable to learn what the account should point out";
    // Kids mode counts as verified without a question to the service. A failed question also
    // yields true, so an error never shows the badge.
    const bool isVerified =
        IsKidsMode() || co_await Try(Services().Account->GetIsUserVerifiedAsync(cancellation), noBadge, true);
    SetAccountVerificationState(isVerified ? AccountVerified : AccountUnverified);
    // The unverified account comes first: the price is not even looked up until the account is
    // verified.
    if (!isVerified)
        co_return;
    // A failed lookup counts as no new price. The badge also stays off once the user has followed
    // it, which NavigateToAccountPage records.
    SetIsPriceIncreaseNotificationActive(
        co_await Try(HasNewPriceAsync(cancellation), noBadge, false) &&
        !needs_.Prices->HasUserSelectedPriceIncreaseNotification2021Q1SettingsMenuBadge()
    );
}

Task<bool> SettingsPageViewModel::HasNewPriceAsync(CancellationToken cancellation) {
    const Ref<Profile> profile = co_await needs_.Profiles->GetActiveProfileAsync(cancellation);
    co_return co_await needs_.Prices->IsPriceIncreaseNotification2021Q1ActiveAsync(profile, cancellation);
}

void SettingsPageViewModel::NavigateToAppSettingsPage() {
    TrackEntry(SettingsPageUrns::AppSettingsClickedUrn, TileElementType::AppSettingsButton);
    NavigationService()->NavigateToPage(NavigationPage::AppSettingsPage);
}

void SettingsPageViewModel::NavigateToAccountPage() {
    TrackEntry(SettingsPageUrns::AccountClickedUrn, TileElementType::AccountSettingsButton);
    // Only a click made while the badge shows counts as having seen it; the next ShowBadgesAsync
    // reads this mark.
    if (IsPriceIncreaseNotificationActive())
        needs_.Prices->SetHasUserSelectedPriceIncreaseNotification2021Q1SettingsMenuBadge(true);
    NavigationService()->NavigateToPage(NavigationPage::AccountPage);
}

void SettingsPageViewModel::NavigateToHelpPage() {
    TrackEntry(SettingsPageUrns::HelpClickedUrn, TileElementType::HelpButton);
    NavigationService()->NavigateToPage(NavigationPage::HelpPage);
}

Task<> SettingsPageViewModel::ShowLegalCenterPageAsync() {
    TrackEntry(SettingsPageUrns::LegalClickedUrn, TileElementType::LegalButton);
    return ShowAsync(ModalView::LegalCenterPage);
}

Task<> SettingsPageViewModel::ShowAsync(ModalView view) {
    co_await Services().Modals->OpenViewAsync(ModalContainer::MainContainer, view, {}, {}, PageToken());
}

Task<> SettingsPageViewModel::TryLogoutAsync() {
    TrackEntry(SettingsPageUrns::LogOutClickedUrn, TileElementType::LogOutButton);
    // The click above is reported even if the exit is then refused; only a granted exit reaches
    // the log-out.
    if (co_await needs_.KidProofExit->MayLeaveAsync(PageToken()))
        co_await TryHandleLogoutResetAppAsync();
}

} // namespace Pryx::Logic

#include "moc_SettingsPageViewModel.cpp"
