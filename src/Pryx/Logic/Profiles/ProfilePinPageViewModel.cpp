#include "ProfilePinPageViewModel.h"

#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"

namespace Pryx::Logic {

ProfilePinPageViewModel::ProfilePinPageViewModel(const Ref<ProfilePageServices>& services)
    : ProfilePageViewModelBase(
          services, ProfilePinPageUrns::PageActivatedUrn, ProfilePinPageUrns::ContainerViewedUrn
      ) {
    CallToActionContainer =
        MakeContainer(TileContainerType::SettingsCallToAction, {TileElementType::PinCodeControl});
    const auto follow = &ProfilePinPageViewModel::isValidationCommandExecutingChanged;
    connect(this, follow, this, &ProfilePinPageViewModel::canNavigateBackChanged);
    SetPinCode(New<CodeField>(CodeField::PinLength));
    PinCode()->Edited.Connect(this, [this] {
        Detach(TryHandlePinCodeChangedAsync(), "Unable to check a PIN");
    });
}

Task<> ProfilePinPageViewModel::LoadAsync(CancellationToken cancellation) {
    const auto wanted = Parameter().To<ProfilePinNavigation>();
    if (!wanted)
        throw Ui::ActivationException("Unkown navigation parameter. Expected ProfilePinNavigation");
    if (!wanted->Profile)
        throw Ui::ActivationException(StringService()->message_error_unexpected());
    SetIsR21(wanted->State == ProfilePinState::R21);
    SetSpokenProfile(Replacer(Services().PconStrings->accessibility_whoswatching_selectprofile())
                         .Add("user_profile", wanted->Profile->Name)
                         .Render());
    Detach(
        ShowProfileAsync(wanted->Profile, cancellation), "Unable to show a profile"
    ); // the user may type the digits meanwhile
    co_return;
}

Task<> ProfilePinPageViewModel::TryHandlePinCodeChangedAsync() {
    if (IsValidationCommandExecuting() || result_ != ProfilePinPageResult::None)
        co_return;
    if (!PinCode()->IsComplete()) {
        PinCode()->ResetValidation();
        co_return;
    }
    SetIsValidationCommandExecuting(true);
    const auto refuse = [this] {
        PinCode()->Refuse(Services().PconStrings->sdk_error_profilepininvalid());
        Q_EMIT invalidPinCodeEntered();
    };
    const bool isRight = co_await TryActionAsync(
        Services().Profiles->SetActiveProfileAsync(Profile(), PinCode()->Code(), PageToken()),
        On<Kest::Sdk::UserProfile::ProfilePinInvalidException>(refuse)
    );
    if (isRight)
        result_ = ProfilePinPageResult::PinCodeVerified;
    SetIsValidationCommandExecuting(false);
    if (!isRight) {
        PinCode()->Clear(); // the same digits once more would be no edit
        co_return;
    }
    PinCode()->Accept();
    Q_EMIT validPinCodeEntered();
}

bool ProfilePinPageViewModel::tryDismissModal() {
    if (result_ == ProfilePinPageResult::PinCodeVerified)
        Close();
    return result_ == ProfilePinPageResult::PinCodeVerified;
}

Values ProfilePinPageViewModel::CreateTrackingVariables(Values variables) const {
    variables[TrackingKeys::ProfilePinState] = IsR21() ? ProfilePinState::R21 : ProfilePinState::Standard;
    return ProfilePageViewModelBase::CreateTrackingVariables(std::move(variables));
}

} // namespace Pryx::Logic

#include "moc_ProfilePinPageViewModel.cpp"
