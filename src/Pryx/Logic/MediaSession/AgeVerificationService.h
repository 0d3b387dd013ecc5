#pragma once
// IAgeVerificationService: when a title is refused for want of a proved age or a PIN, leads the user through
// password, date of birth and PIN, and tells whether to ask for the title again.

#include "Pryx/Logic/Account/Profile.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/Parameters/ProfileParameters.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Shell/NotificationService.h"

namespace Pryx::Logic {

ENUM(
    VerifyAgeResult,
    Continue,
    BlockedSingapore, // the user is too young
    BlockedKorea,     // it cannot be done in this application
    GivenUp           // the user has left one of the steps
)

bool CallsForAgeVerification(const Caught& failure);

class IAgeVerificationService {
public:
    virtual ~IAgeVerificationService() = default;

    virtual Task<VerifyAgeResult> VerifyAsync(
        Ref<Profile> profile, Caught refusal, CancellationToken cancellation
    ) = 0;
};

class AgeVerificationService : public Object, public IAgeVerificationService {
public:
    AgeVerificationService(
        Ref<IMessageService> messageService,
        Ref<IModalService> modalService,
        Ref<INotificationService> notificationService
    );

    Task<VerifyAgeResult> VerifyAsync(Ref<Profile> profile, Caught refusal, CancellationToken cancellation)
        override;

private:
    using Result = VerifyAgeResult;

    Task<Result> TakeStepsAsync(Ref<Profile> profile, Caught refusal, CancellationToken cancellation);
    Task<Result> ConfirmAgeAsync(CancellationToken cancellation);
    Task<Result> VerifyPasswordAsync(List<AuthenticateReason> reasons, CancellationToken cancellation);
    Task<Result> VerifyAgeAsync(CancellationToken cancellation);
    Task<Result> VerifyPinAsync(Ref<Profile> profile, CancellationToken cancellation);
    Task<Result> CreatePinAsync(CancellationToken cancellation);
    Task<bool> ConfirmsAsync(MessageType question, CancellationToken cancellation);

    template <class Answer>
    Task<Answer> AskAsync(ModalView view, Value parameter, CancellationToken cancellation);

    Ref<IMessageService> messageService_;
    Ref<IModalService> modalService_;
    Ref<INotificationService> notificationService_;
};

} // namespace Pryx::Logic
