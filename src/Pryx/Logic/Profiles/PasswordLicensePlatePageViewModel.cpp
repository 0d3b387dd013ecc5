/*
 * Obtains a grant for a protected change, either from the password typed here or from a code that
 * is confirmed on another device. LoadAsync must have stored the reasons and the e-mail address
 * before a password can be checked. The password path sets result_ and closes the page. The other
 * path runs a loop that requests, shows and replaces codes while a socket event waits to store the
 * grant and close the page. Both views share this one object, and IsInLicensePlateSubView tells
 * which is open.
 */
#include "PasswordLicensePlatePageViewModel.h"

#include "Platform/Foundation/DelayUntil.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"

namespace Pryx::Logic {

PasswordLicensePlatePageViewModel::PasswordLicensePlatePageViewModel(
    const Ref<ProfilePageServices>& services,
    Ref<Kest::Sdk::SdkSession> session,
    Ref<IQuendaSocketService> socket
)
    : ProfilePageViewModelBase(
          services,
          PasswordLicensePlatePageUrns::PageActivatedUrn,
          PasswordLicensePlatePageUrns::ContainerViewedUrn
      ),
      session_(std::move(session)),
      socket_(std::move(socket)) {
    using enum TileElementType;
    CallToActionContainer = MakeContainer(
        TileContainerType::LicensePlatePasswordConfirmation,
        {PasswordInput, ConfirmButton, ForgotPasswordButton}
    );
    CallToActionContainer->ElementsPerWidth = 1;
    // The two can share an index, as down_ is reported with the password view and plate_ with the
    // code view.
    down_->PositionIndex = plate_->PositionIndex = 1;
    SetPassword(FormField::Required(StringService()->enter_your_password()));
}

Task<> PasswordLicensePlatePageViewModel::LoadAsync(CancellationToken cancellation) {
    const auto wanted = Parameter().To<PasswordLicensePlateNavigation>();
    if (!wanted)
        throw InvalidOperation("Parameter is not of type PasswordLicensePlateNavigation");
    // A caller that names no reasons gets those for creating a profile, which include its rating
    // and its PIN.
    reasons_ = wanted->Reasons.empty() ? ProofForCreation().Reasons : wanted->Reasons;
    const auto email = Services().Account->GetEmailAsync(cancellation);
    // Called ahead of showing the profile, because it settles ShowProfileAvatar, which
    // ShowProfileAsync reads.
    const auto texts = SetTextsAsync(wanted->PasswordLicensePlateState, cancellation);
    co_await WhenAll({email, texts, ShowProfileOrActiveOneAsync(wanted->Profile, cancellation)});
    // The task is done by now; this second await just takes its value, as WhenAll is used for
    // waiting alone.
    email_ = co_await email;
}

Task<> PasswordLicensePlatePageViewModel::SetTextsAsync(
    PasswordLicensePlateState state, CancellationToken cancellation
) {
    const auto& pcon = *Services().PconStrings;
    using enum PasswordLicensePlateState;
    const bool isR21 = state == R21;
    SetConfirmPasswordText(
        isR21 ? pcon.r21_password_continue() : StringService()->btn_pcon_save_changes_confirm()
    );
    SetForgotPasswordAccessibilityText(
        isR21 ? pcon.r21_password_forgot() : Services().AccessibilityStrings->login_forgotpassword_uwp()
    );
    if (isR21) {
        SetOnDevicePasswordTitle(pcon.r21_password_enter());
        SetOnDevicePasswordCopy(pcon.r21_password_2step());
    } else if (state == ProfileCreationProtected || state == ProfileDeletionProtected) {
        SetOnDevicePasswordTitle(StringService()->enter_your_password());
        SetOnDevicePasswordCopy(
            state == ProfileCreationProtected ? pcon.auth_password_add_profile_body()
                                              : pcon.auth_password_delete_profile_body()
        );
        // For creating and deleting, no picture is shown, so ShowProfileAsync passes an empty
        // avatar id and none is fetched.
        SetShowProfileAvatar(false);
    } else {
        SetOnDevicePasswordTitle(Services().DrevikStrings->confirm_with_password_title());
        SetIsLicensePlateFallbackEnabled(Services().Lumra->IsLicensePlateFallbackEnabled);
        HideAvatarFromNewSubscribers();
    }
    // UpdatedMaturityRating has taken the last branch above for its title. Its copy comes last
    // because the highest rating must be awaited first.
    if (state != UpdatedMaturityRating)
        co_return;
    const QString highest = co_await Services().Account->GetMaxRatingSystemValueAsync(cancellation);
    SetOnDevicePasswordCopy(Replacer(Services().DrevikStrings->confirm_with_password_copy())
                                .Add("highest_rating_value_text", highest)
                                .Render());
}

// ---- On this device

Task<> PasswordLicensePlatePageViewModel::ConfirmPasswordAsync() {
    TrackButton(PasswordLicensePlatePageUrns::ConfirmClickedUrn, TileElementType::ConfirmButton);
    // A password that stands refused is not sent again; the old message is simply put back.
    if (Password()->IsRefused()) // and says so again
        co_return Password()->Refuse(Password()->ValidationText());
    if (!Password()->Validate())
        co_return;
    // Wrong credentials become an error at the field, and the focus returns to it. Other failures
    // are left to TryActionAsync.
    co_await TryActionAsync(
        AuthenticateAsync(Password()->Text()),
        On<Kest::Sdk::Identity::Kest::InvalidCredentialsException>([this] {
            Password()->RefuseSecret(StringService()->current_password_error());
            Q_EMIT moveFocusToPassword();
        })
    );
}

Task<> PasswordLicensePlatePageViewModel::AuthenticateAsync(QString password) {
    // A blank grant leaves result_ at None, though the page still closes. An exception skips
    // Close, so the user can try again.
    if (!IsBlank(co_await Services().Grants->AuthenticateForActionGrantAsync(
            email_, password, reasons_, PageToken()
        )))
        result_ = PasswordLicensePlatePageResult::PasswordConfirmed;
    Close();
}

Task<> PasswordLicensePlatePageViewModel::ForgotPasswordAsync() {
    TrackButton(
        PasswordLicensePlatePageUrns::ForgotPasswordClickedUrn, TileElementType::ForgotPasswordButton
    );
    const auto parameter = New<OneTimePassCodeNavigation>(email_);
    parameter->Reason = OneTimePasscodeRequestReason::ForgotPassword;
    parameter->IsResetPasswordRequired = true;
    const auto code = co_await OpenAsync<IOneTimePassCodeResult>(ModalView::OneTimePassCodePage, parameter);
    // A dialog that was dismissed, or that ended in another way than these two, changes nothing
    // here.
    if (code && code->Result() == OneTimePassCodeResult::PasswordUpdated) {
        Password()->Empty(); // it may be the new one, which was refused before
        // The new password is used at once, so the user need not type it a second time.
        co_await TryActionAsync(AuthenticateAsync(code->Password()));
    } else if (code && code->Result() == OneTimePassCodeResult::LogoutAllDevices)
        co_await TryLogoutAllDevicesAsync(email_, code->Password(), LogoutAllDevicesReason::PasswordChanged);
}

// ---- On another one

void PasswordLicensePlatePageViewModel::ShowOnDevicePasswordView() {
    SetIsInLicensePlateSubView(false);
    TrackClick(PasswordLicensePlatePageUrns::UpArrowClickedUrn, up_, TileElementType::ArrowUpButton);
}

void PasswordLicensePlatePageViewModel::ShowLicensePlateSubView() {
    SetIsInLicensePlateSubView(true);
    // A live connection means that the loop of an earlier visit still runs. Starting another would
    // request codes twice over.
    if (!confirmations_)
        Detach(
            ShowCodesAsync(PageToken()),
            "Error on in license plate subview of PasswordLicensePlatePageViewModel"
        );
    TrackClick(PasswordLicensePlatePageUrns::DownArrowClickedUrn, down_, TileElementType::ArrowDownButton);
    // Only the first visit counts as a page load; later ones report just the click on the arrow.
    if (std::exchange(wasLicensePlatePageTracked_, true))
        return;
    // Calls the root version on purpose: the overrides would report the controls of the password
    // view as seen once more.
    ViewModelBase::TrackPageLoad(Clock::Now(), 0s);
    ReportSeen(up_);
    ReportSeen(plate_);
}

// Shows a new code whenever one expires. The user is told only of the first of several failures in a row, and
// the pauses between the attempts grow.
Task<> PasswordLicensePlatePageViewModel::ShowCodesAsync(CancellationToken cancellation) {
    constexpr TimeSpan FirstPause = 2s, LongestPause = 1min;
    const AnyRef acceptance = socket_->AcceptSignIns();
    // Serves two ends: it hears the confirmation, and ShowLicensePlateSubView takes it as the sign
    // that this loop runs.
    confirmations_ = socket_->OffDeviceTokenRefreshed.Connect([this](auto& refreshed) {
        OnOffDeviceTokenRefreshed(refreshed.Error, refreshed.ActionGrant);
    });
    // Clears the sign on every way out, a thrown cancellation included; otherwise no later visit
    // could start the loop again.
    const auto codesEnd = qScopeGuard([this] { confirmations_.reset(); });
    TimeSpan pause = FirstPause;
    // Leaving the view is noticed only here, after the current wait. A user who returns sooner
    // finds the same loop still at work.
    while (IsInLicensePlateSubView()) {
        const auto shown = co_await Settle(RequestCodeAsync(cancellation));
        // Settle has caught the failure, whatever it was. Without this check a cancelled request
        // would go on to be reported as an error.
        ThrowIfCancelled(cancellation);
        // The pause has its first value only before the first failure in a row, so it doubles as
        // the mark for reporting.
        if (shown.Failure && pause == FirstPause)
            co_await ErrorService()->HandleExceptionAsync(shown.Failure, cancellation);
        // After a failure the task has no lifetime to give, and awaiting it would throw, so the
        // pause takes its place.
        const TimeSpan lifetime = shown.Failure ? pause : co_await shown.Work;
        co_await DelayUntil(Clock::Now() + lifetime, cancellation);
        if (!shown.Failure)
            Core::Logger::Current()->Log(
                QString("License plate code expired after %1s for PasswordLicensePlatePageViewModel.")
                    .arg(qint64(ToSeconds(lifetime))),
                LogCategories::DevAlert
            );
        // Repeated failures wait 2, 4, 8, 16 and 32 seconds, then 60, since 64 is over the limit.
        // One success returns to 2, and the next failure is reported again.
        pause = shown.Failure ? std::min(2 * pause, LongestPause) : FirstPause;
        // Takes the expired code off the screen before the next one is requested.
        ShowCode({});
    }
}

// The confirmation comes over the event socket, which gives up after minutes without a connection.
Task<TimeSpan> PasswordLicensePlatePageViewModel::RequestCodeAsync(CancellationToken cancellation) {
    namespace Requests = Kest::Sdk::Orchestration::Requests;
    // Comes before the request, so no code is shown unless the connection could be made.
    co_await socket_->ConnectAsync(cancellation);
    const auto plate =
        co_await session_->Orchestration->QueryAsync(Requests::RequestLicensePlateRequest, cancellation);
    // A lifetime of zero would let the loop ask again without any wait. As a failure it gets the
    // growing pauses instead.
    if (!plate || plate->ExpiresInSeconds <= 0)
        throw InvalidOperation("The code has expired before it could be shown.");
    ShowCode(plate->LicensePlate);
    co_return std::chrono::seconds(plate->ExpiresInSeconds);
}

// Splits by half the length: eight characters give four and four, seven give three and four. An
// empty code clears both parts.
void PasswordLicensePlatePageViewModel::ShowCode(const QString& code) {
    SetLicensePlateCodeFirstFour(code.left(code.size() / 2));
    SetLicensePlateCodeLastFour(code.mid(code.size() / 2));
}

// The caller does not repeat its change by itself: the grant serves the next attempt.
void PasswordLicensePlatePageViewModel::OnOffDeviceTokenRefreshed(const Caught& error, const QString& grant) {
    // The page stays open and the code stays visible, so a failed confirmation does not end the
    // wait.
    if (error || IsBlank(grant))
        return;
    Services().Grants->Set(grant, ProofForCreation().Reasons);
    Close();
}

// ---- Reports

void PasswordLicensePlatePageViewModel::TrackPageLoad(
    DateTime startTime, TimeSpan loadTime, Values variables
) {
    ProfilePageViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    if (Services().Lumra->IsLicensePlateFallbackEnabled)
        ReportSeen(down_);
}

Values PasswordLicensePlatePageViewModel::CreateTrackingVariables(Values variables) const {
    variables = ProfilePageViewModelBase::CreateTrackingVariables(std::move(variables));
    variables[TrackingKeys::IsInLicensePlateSubView] = IsInLicensePlateSubView();
    // Reports made while the code view is open carry an id of their own instead of the one of the
    // password view.
    if (IsInLicensePlateSubView())
        variables[TrackingKeys::PageViewId] = licensePlateViewId_;
    return variables;
}

} // namespace Pryx::Logic

#include "moc_PasswordLicensePlatePageViewModel.cpp"
