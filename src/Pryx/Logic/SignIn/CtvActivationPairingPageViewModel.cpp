#include "CtvActivationPairingPageViewModel.h"

#include "Pryx/Logic/Strings/PaywallStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

Task<> CtvActivationPairingPageViewModel::OnActivateAsync(CancellationToken) {
    SetCautionText(needs_.PaywallStrings->ctv_activation_caution());
    return LoadPageAsync([this] { return AskNextDeviceAsync(); });
}

void CtvActivationPairingPageViewModel::OnUninitialize() {
    SignInViewModelBase::OnUninitialize();
    LeaveDevice();
    SendLoginResult(false);
}

QString CtvActivationPairingPageViewModel::PageLoadEventName() const {
    return CtvActivationPageUrns::PageActivatedUrn;
}

// ---- Asking

Ref<CtvActivationDevice> CtvActivationPairingPageViewModel::GetNextDevice() const {
    for (const auto& device : needs_.CtvActivation->Devices())
        if (!device->IsLoginDeclined)
            return device;
    return {};
}

// No companion is asked twice, not even when this modal opens again.
void CtvActivationPairingPageViewModel::LeaveDevice() {
    deviceEvents_ = {};
    if (currentDevice_)
        currentDevice_->IsLoginDeclined = true;
}

Task<> CtvActivationPairingPageViewModel::AskNextDeviceAsync() {
    constexpr qsizetype LongestName = 48;
    LeaveDevice();
    const auto device = GetNextDevice();
    if (!device) {
        Close();
        co_return;
    }
    currentDevice_ = device;
    const IPaywallStringService& texts = *needs_.PaywallStrings;
    const QString name = device->DeviceName.simplified().left(LongestName);
    SetOfferedAccount({});
    SetDeviceText(
        name.isEmpty() ? texts.ctv_activation_generic()
                       : Replacer(texts.ctv_activation()).Add("DEVICE_NAME", name).Render()
    );
    deviceEvents_ = {
        device->CredentialsRetrieved.Connect([this](auto& response) { HandleCredentialsRetrieved(response); }
        ),
        device->Disconnected.Connect([this] { AskNextDevice(); }),
    };

    const auto asked = co_await Settle(Wait(device->RequestCredentialsAsync(), PageToken()));
    if (!asked.Failure || asked.Failed<Cancelled>()) // the modal has closed, or the companion has gone
        co_return;
    Alert("Exception requesting credentials from CTV Activation device", asked.Failure);
    if (currentDevice_ == device && !granted_)
        co_await AskNextDeviceAsync();
}

void CtvActivationPairingPageViewModel::AskNextDevice() {
    Detach(AskNextDeviceAsync(), "Unable to ask the next CTV Activation device");
}

void CtvActivationPairingPageViewModel::HandleCredentialsRetrieved(
    const CtvActivationCredentialResponseEventArgs& response
) {
    if (response.Result != CredentialResult::Granted)
        return AskNextDevice();
    granted_ = response;
    SetOfferedAccount(response.Username);
    deviceEvents_ = {}; // the companion cannot change any more what the user confirms
}

void CtvActivationPairingPageViewModel::Refuse() {
    if (IsLoggingIn())
        return;
    SendLoginResult(false);
    AskNextDevice();
}

// The log-in does not wait for this message: its outcome is the same when the companion has gone.
void CtvActivationPairingPageViewModel::SendLoginResult(bool succeeded) {
    if (std::exchange(granted_, {}))
        Detach(
            currentDevice_->SendLoginResult(succeeded), "Unable to tell the CTV Activation device the result"
        );
}

// ---- Logging in

Task<> CtvActivationPairingPageViewModel::TryLoginAsync() {
    if (!granted_)
        co_return;
    const auto granted = *granted_;
    SetIsLoggingIn(true);
    Q_EMIT canNavigateBackChanged();
    const Caught failure =
        (co_await Settle(Services().Identity->LoginAsync(granted.Username, granted.Password, PageToken())))
            .Failure;
    if (failure) {
        ThrowIfCancelled(PageToken());
        Alert("CTV Activation login failed", failure);
        TrackFailure(CtvActivationPageUrns::LoginFailedUrn, failure);
        UserClosed = false;
    } else {
        TrackingService()->TrackEvent(OnboardingUrns::LogInSuccessUrn, {});
        TrackingService()->TrackEvent(CtvActivationPageUrns::LoginSuccessUrn, {});
        co_await Try(UseProfileLanguageAsync(), "Unable to use the language of the profile");
        RequestedProfileId = granted.ProfileId;
        LoginSucceeded = true;
    }
    SendLoginResult(LoginSucceeded);
    SetIsLoggingIn(false);
    Close();
}

Task<> CtvActivationPairingPageViewModel::UseProfileLanguageAsync() {
    const auto profile = co_await needs_.Profiles->GetActiveProfileAsync({});
    if (profile && !IsBlank(profile->ApplicationLanguage))
        co_await needs_.Localization->SetPreferredUiLanguageAndResourcesAsync(
            profile->ApplicationLanguage, {}
        );
}

} // namespace Pryx::Logic

#include "moc_CtvActivationPairingPageViewModel.cpp"
