#include "LicensePlatePageViewModel.h"

#include "Platform/Foundation/DelayUntil.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Strings/OffDeviceStrings.h"
#include "Pryx/Logic/Strings/PictureAddress.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"

namespace Pryx::Logic {

using Core::Logger;

void LicensePlatePageViewModel::OnInitialize() {
    SignInViewModelBase::OnInitialize();
    acceptance_ = needs_.Socket->AcceptSignIns();
    refreshes_ = needs_.Socket->OffDeviceTokenRefreshed.Connect([this](auto& refreshed) {
        Detach(OnOffDeviceTokenRefreshedAsync(refreshed), "Unable to tell why the user cannot enter");
    });
}

void LicensePlatePageViewModel::OnUninitialize() {
    SignInViewModelBase::OnUninitialize();
    refreshes_ = {};
    acceptance_ = {};
}

Task<> LicensePlatePageViewModel::OnActivateAsync(CancellationToken cancellation) {
    return LoadPageAsync([=, this] { return LoadOrAlertAsync(cancellation); });
}

Task<> LicensePlatePageViewModel::LoadOrAlertAsync(CancellationToken cancellation) {
    const auto loaded = co_await Settle(LoadAsync(cancellation));
    if (loaded.Failure && !loaded.Failed<Cancelled>())
        Alert("Error during license plate page activation for " + PageModeForReporting(), loaded.Failure);
    co_await loaded.Work;
}

Task<> LicensePlatePageViewModel::LoadAsync(CancellationToken cancellation) {
    SetMode();
    needs_.Socket->Stop(); // a new connection tells the service who this device is now
    co_await needs_.Socket->ConnectAsync(cancellation);
    if (co_await needs_.Subscriptions->IsSubscriberAsync(cancellation))
        co_await NavigateIntoAppAsync(false);
    co_await SetLicensePlateCodeAsync(cancellation);
    SetPhoneIconUrl(PictureAddress(
        needs_.Crantle->CrantleLicensePlatePhoneIconUrlFormat,
        needs_.Crantle->CrantleBaseUrl,
        needs_.OffDeviceStrings->image_cd_off_device()
    ));
}

void LicensePlatePageViewModel::SetMode() {
    const auto wanted = Parameter().To<LicensePlateNavigation>();
    if (!wanted)
        Logger::Current()->Log(
            QString("Incorrect parameter type of %1 should be LicensePlateNavigation")
                .arg(Parameter().ToText()),
            LogCategories::DevAlert
        );
    isSignUp_ = wanted && wanted->IsSignUp;
    const IOffDeviceStringService& texts = *needs_.OffDeviceStrings;
    SetLicensePlateHeader(isSignUp_ ? texts.cd_sign_up_title() : texts.cd_log_in_title());
    SetLicensePlateCopy(isSignUp_ ? texts.cd_sign_up_copy() : texts.cd_log_in_copy());
    SetLicensePlateUrl(isSignUp_ ? texts.cd_sign_up_url() : texts.cd_log_in_url());
    SetLicensePlateSubcopy(isSignUp_ ? texts.cd_sign_up_subcopy() : texts.cd_log_in_subcopy());
}

// ---- The code

Task<> LicensePlatePageViewModel::SetLicensePlateCodeAsync(CancellationToken cancellation) {
    constexpr TimeSpan ShortestLifetime = 30s; // else an odd answer would have the service asked in a loop
    co_await needs_.Socket->ConnectAsync(cancellation); // the socket gives up after minutes offline
    const auto plate = co_await Services().Identity->RequestLicensePlateAsync(cancellation);
    ThrowIfCancelled(cancellation);
    const QString& code = plate->LicensePlate;
    SetLicensePlateCodeFirstFour(code.left(code.size() / 2));
    SetLicensePlateCodeLastFour(code.mid(code.size() / 2));
    const TimeSpan lifetime =
        std::max<TimeSpan>(std::chrono::seconds(plate->ExpiresInSeconds), ShortestLifetime);
    Detach(RenewAfterAsync(lifetime, cancellation), "Unable to leave the license plate page");
}

Task<> LicensePlatePageViewModel::RenewAfterAsync(TimeSpan lifetime, CancellationToken cancellation) {
    co_await DelayUntil(Clock::Now() + lifetime, cancellation);
    const QString mode = PageModeForReporting();
    Logger::Current()->Log(
        QString("License plate code expired after %1s for %2.").arg(qint64(ToSeconds(lifetime))).arg(mode),
        LogCategories::DevAlert
    );
    if (co_await HasSucceededAsync(
            SetLicensePlateCodeAsync(cancellation), "Error on license plate page for "
        ))
        co_return;
    ThrowIfCancelled(cancellation); // the code may have been entered while the message was open
    NavigationService()->NavigateToPage(NavigationPage::WelcomePage);
    NavigationService()->ClearNavigationHistory();
}

// ---- It was entered

Task<> LicensePlatePageViewModel::OnOffDeviceTokenRefreshedAsync(
    Kest::Sdk::Socket::OffDeviceTokenRefreshedEventArgs refreshed
) {
    if (refreshed.Error)
        co_return;
    const bool isNewSubscriber = refreshed.OffDeviceRedemptionFlow == "REGISTER";
    if (isNewSubscriber) { // the password was just chosen: setting up the profiles does not ask for it
        using enum AuthenticateReason;
        needs_.Grants->Set(
            refreshed.ActionGrant, {UpdateProfileMaturityRating, UpdateProfilePin, CreateProfile}
        );
    }
    co_await HasSucceededAsync(
        WithProgressAsync(NavigateIntoAppAsync(isNewSubscriber)),
        "Error during OffDeviceTokenRefreshed event on license plate page for "
    );
}

Task<> LicensePlatePageViewModel::NavigateIntoAppAsync(bool isNewSubscriber) {
    if (std::exchange(isNavigating_, true))
        co_return;
    auto allowAnother = qScopeGuard([this] { isNavigating_ = false; });
    const bool introducesLumra =
        co_await needs_.Account->IsLumraEligibleAsync(PageToken()) && isNewSubscriber;
    if (introducesLumra)
        needs_.Account->SetNewSubscriberLumraOnboarding();
    if (co_await needs_.Subscriptions->IsSubscriberAsync(PageToken())) {
        co_await StartupService()->NavigateIntoAppAsync(
            introducesLumra ? ModalState::TvConnectSuccess : ModalState::OffDeviceSuccess
        );
    } else {
        NavigationService()->NavigateToPage(NavigationPage::NotEntitledPage);
        NavigationService()->ClearNavigationHistory();
    }
    allowAnother.dismiss();
}

// Whoever has paid, or could not be let in at first, needs no code any more.
Task<> LicensePlatePageViewModel::OnRefreshAsync() {
    if (co_await needs_.Subscriptions->IsSubscriberAsync(PageToken()))
        co_await NavigateIntoAppAsync(false);
}

// A failure is reported to the developers and shown to the user.
Task<bool> LicensePlatePageViewModel::HasSucceededAsync(Task<> work, QString alert) {
    const auto tell = [this, alert](const Caught& failure) {
        Alert(alert + PageModeForReporting(), failure);
        return ErrorService()->HandleExceptionAsync(failure);
    };
    return TryActionAsync(work, When([](const Caught&) { return true; }, tell));
}

// ---- Reports

QString LicensePlatePageViewModel::PageLoadEventName() const {
    return LicensePlatePageUrns::PageActivatedUrn;
}

QString LicensePlatePageViewModel::ContainerViewEventName() const {
    return LicensePlatePageUrns::ContainerViewedUrn;
}

void LicensePlatePageViewModel::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    SignInViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    ReportSeen(licensePlateContainer_);
}

Values LicensePlatePageViewModel::CreateTrackingVariables(Values variables) const {
    variables[TrackingKeys::IsInSignUpMode] = isSignUp_;
    return SignInViewModelBase::CreateTrackingVariables(std::move(variables));
}

} // namespace Pryx::Logic

#include "moc_LicensePlatePageViewModel.cpp"
