#include "AgeVerificationService.h"

#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Logic/Navigation/ModalResults.h"

namespace Pryx::Logic {

using Refusal = Kest::Sdk::Media::MediaNotAllowedException;

bool CallsForAgeVerification(const Caught& failure) {
    const auto* refusal = failure.As<Refusal>();
    return refusal &&
        (IsKoreaAgeNotVerified(*refusal) || IsSingaporeAgeNotVerified(*refusal) ||
         IsProfilePinMissing(*refusal) || IsProfilePinExpired(*refusal));
}

AgeVerificationService::AgeVerificationService(
    Ref<IMessageService> messageService,
    Ref<IModalService> modalService,
    Ref<INotificationService> notificationService
)
    : messageService_(std::move(messageService)),
      modalService_(std::move(modalService)),
      notificationService_(std::move(notificationService)) {
    REQUIRE(messageService_, modalService_, notificationService_);
}

Task<VerifyAgeResult> AgeVerificationService::VerifyAsync(
    Ref<Profile> profile, Caught refusal, CancellationToken cancellation
) {
    if (!refusal.As<Refusal>())
        refusal.Throw();
    if (IsKoreaAgeNotVerified(*refusal.As<Refusal>())) {
        co_await messageService_->ShowAsync(MessageType::KoreaVerifyAgeMessage, cancellation);
        co_return VerifyAgeResult::BlockedKorea;
    }
    if (!co_await TakeStepsAsync(profile, refusal, cancellation))
        co_return VerifyAgeResult::BlockedSingapore;
    notificationService_->OpenNotification(NotificationType::R21AgeVerified);
    co_return VerifyAgeResult::Continue;
}

Task<bool> AgeVerificationService::TakeStepsAsync(
    Ref<Profile> profile, Caught refusal, CancellationToken cancellation
) {
    const bool needsAge = IsSingaporeAgeNotVerified(*refusal.As<Refusal>());
    const bool needsNewPin = IsProfilePinMissing(*refusal.As<Refusal>());
    if (needsAge && !co_await ConfirmsAsync(MessageType::R21AgePrompt, cancellation)) {
        co_await messageService_->ShowAsync(MessageType::R21UnderageError, cancellation);
        co_return false;
    }
    List<AuthenticateReason> reasons;
    if (needsAge)
        reasons.Add(AuthenticateReason::EnableProfileAge21Verified);
    if (needsNewPin)
        reasons.Add(AuthenticateReason::UpdateProfilePin);
    if (!reasons.empty() && !co_await VerifyPasswordAsync(reasons, cancellation))
        co_return false;
    if (needsAge && !co_await VerifyAgeAsync(cancellation))
        co_return false;
    if (needsNewPin)
        co_return co_await CreatePinAsync(cancellation);
    if (IsProfilePinExpired(*refusal.As<Refusal>()))
        co_return co_await VerifyPinAsync(profile, cancellation);
    co_return true;
}

template <class Result>
Task<Result> AgeVerificationService::AskAsync(
    ModalView view, Value parameter, CancellationToken cancellation
) {
    const auto modal = co_await modalService_->OpenAsync<IModalResult<Result>>(view, parameter, cancellation);
    co_return modal->Result();
}

Task<bool> AgeVerificationService::ConfirmsAsync(MessageType question, CancellationToken cancellation) {
    co_return co_await messageService_->ShowAsync(question, cancellation) ==
        MessagePageResult::PrimaryButtonClicked;
}

Task<bool> AgeVerificationService::VerifyPasswordAsync(
    List<AuthenticateReason> reasons, CancellationToken cancellation
) {
    using Result = PasswordLicensePlatePageResult;
    const auto parameter = New<PasswordLicensePlateNavigation>();
    parameter->PasswordLicensePlateState = PasswordLicensePlateState::R21;
    parameter->Reasons = reasons;
    const auto result =
        co_await AskAsync<Result>(ModalView::PasswordLicensePlatePage, parameter, cancellation);
    co_return result == Result::PasswordConfirmed;
}

Task<bool> AgeVerificationService::VerifyAgeAsync(CancellationToken cancellation) {
    using Result = AgeVerificationPageResult;
    const auto parameter = New<AgeVerificationNavigation>();
    do {
        const auto result =
            co_await AskAsync<Result>(ModalView::AgeVerificationPage, parameter, cancellation);
        if (result == Result::Underage)
            co_await messageService_->ShowAsync(MessageType::R21UnderageError, cancellation);
        if (result != Result::None)
            co_return result == Result::VerifiedAge;
    } while (co_await ConfirmsAsync(MessageType::R21CancelVerifyAge, cancellation));
    co_return false;
}

Task<bool> AgeVerificationService::VerifyPinAsync(Ref<Profile> profile, CancellationToken cancellation) {
    using Result = ProfilePinPageResult;
    const auto parameter = New<ProfilePinNavigation>();
    parameter->Profile = profile;
    parameter->State = ProfilePinState::R21;
    const auto result = co_await AskAsync<Result>(ModalView::ProfilePinPage, parameter, cancellation);
    co_return result == Result::PinCodeVerified;
}

Task<bool> AgeVerificationService::CreatePinAsync(CancellationToken cancellation) {
    using Result = CreateProfilePinPageResult;
    const auto parameter = New<CreateProfilePinNavigation>();
    parameter->State = CreateProfilePinState::R21;
    do {
        const auto result =
            co_await AskAsync<Result>(ModalView::CreateProfilePinPage, parameter, cancellation);
        if (result == Result::PinCreated)
            co_return true;
    } while (co_await ConfirmsAsync(MessageType::R21CancelCreatePin, cancellation));
    co_return false;
}

} // namespace Pryx::Logic
