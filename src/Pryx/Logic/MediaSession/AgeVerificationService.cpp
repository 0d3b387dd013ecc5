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
    const Result result = co_await TakeStepsAsync(profile, refusal, cancellation);
    if (result == Result::Continue)
        notificationService_->OpenNotification(NotificationType::R21AgeVerified);
    co_return result;
}

Task<VerifyAgeResult> AgeVerificationService::TakeStepsAsync(
    Ref<Profile> profile, Caught refusal, CancellationToken cancellation
) {
    const bool needsAge = IsSingaporeAgeNotVerified(*refusal.As<Refusal>());
    const bool needsNewPin = IsProfilePinMissing(*refusal.As<Refusal>());
    List<AuthenticateReason> reasons;
    if (needsAge)
        reasons.Add(AuthenticateReason::EnableProfileAge21Verified);
    if (needsNewPin)
        reasons.Add(AuthenticateReason::UpdateProfilePin);

    Result result = Result::Continue;
    if (needsAge)
        result = co_await ConfirmAgeAsync(cancellation);
    if (result == Result::Continue && !reasons.empty())
        result = co_await VerifyPasswordAsync(reasons, cancellation);
    if (result == Result::Continue && needsAge)
        result = co_await VerifyAgeAsync(cancellation);
    if (result == Result::Continue && needsNewPin)
        co_return co_await CreatePinAsync(cancellation);
    if (result == Result::Continue && IsProfilePinExpired(*refusal.As<Refusal>()))
        co_return co_await VerifyPinAsync(profile, cancellation);
    co_return result;
}

template <class Answer>
Task<Answer> AgeVerificationService::AskAsync(
    ModalView view, Value parameter, CancellationToken cancellation
) {
    const auto modal = co_await modalService_->OpenAsync<IModalResult<Answer>>(view, parameter, cancellation);
    co_return modal->Result();
}

Task<bool> AgeVerificationService::ConfirmsAsync(MessageType question, CancellationToken cancellation) {
    co_return co_await messageService_->ShowAsync(question, cancellation) ==
        MessagePageResult::PrimaryButtonClicked;
}

Task<VerifyAgeResult> AgeVerificationService::ConfirmAgeAsync(CancellationToken cancellation) {
    const auto answer = co_await messageService_->ShowAsync(MessageType::R21AgePrompt, cancellation);
    if (answer == MessagePageResult::PrimaryButtonClicked)
        co_return Result::Continue;
    if (answer == MessagePageResult::NoButtonClicked)
        co_return Result::GivenUp;
    co_await messageService_->ShowAsync(MessageType::R21UnderageError, cancellation);
    co_return Result::BlockedSingapore;
}

Task<VerifyAgeResult> AgeVerificationService::VerifyPasswordAsync(
    List<AuthenticateReason> reasons, CancellationToken cancellation
) {
    using Answer = PasswordLicensePlatePageResult;
    const auto parameter = New<PasswordLicensePlateNavigation>();
    parameter->PasswordLicensePlateState = PasswordLicensePlateState::R21;
    parameter->Reasons = reasons;
    const auto answer =
        co_await AskAsync<Answer>(ModalView::PasswordLicensePlatePage, parameter, cancellation);
    co_return answer == Answer::PasswordConfirmed ? Result::Continue : Result::GivenUp;
}

Task<VerifyAgeResult> AgeVerificationService::VerifyAgeAsync(CancellationToken cancellation) {
    using Answer = AgeVerificationPageResult;
    const auto parameter = New<AgeVerificationNavigation>();
    do {
        const auto answer =
            co_await AskAsync<Answer>(ModalView::AgeVerificationPage, parameter, cancellation);
        if (answer == Answer::VerifiedAge)
            co_return Result::Continue;
        if (answer == Answer::Underage) {
            co_await messageService_->ShowAsync(MessageType::R21UnderageError, cancellation);
            co_return Result::BlockedSingapore;
        }
    } while (co_await ConfirmsAsync(MessageType::R21CancelVerifyAge, cancellation));
    co_return Result::GivenUp;
}

Task<VerifyAgeResult> AgeVerificationService::VerifyPinAsync(
    Ref<Profile> profile, CancellationToken cancellation
) {
    using Answer = ProfilePinPageResult;
    const auto parameter = New<ProfilePinNavigation>();
    parameter->Profile = profile;
    parameter->State = ProfilePinState::R21;
    const auto answer = co_await AskAsync<Answer>(ModalView::ProfilePinPage, parameter, cancellation);
    co_return answer == Answer::PinCodeVerified ? Result::Continue : Result::GivenUp;
}

Task<VerifyAgeResult> AgeVerificationService::CreatePinAsync(CancellationToken cancellation) {
    using Answer = CreateProfilePinPageResult;
    const auto parameter = New<CreateProfilePinNavigation>();
    parameter->State = CreateProfilePinState::R21;
    do {
        const auto answer =
            co_await AskAsync<Answer>(ModalView::CreateProfilePinPage, parameter, cancellation);
        if (answer == Answer::PinCreated)
            co_return Result::Continue;
    } while (co_await ConfirmsAsync(MessageType::R21CancelCreatePin, cancellation));
    co_return Result::GivenUp;
}

} // namespace Pryx::Logic
