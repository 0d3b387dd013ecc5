#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/MediaSession/AgeVerificationService.h"
#include "Pryx/Logic/MediaSession/PlaybackFailureHandler.h"
#include "Pryx/Logic/Navigation/ModalResults.h"
#include "Pryx/Media/MediaFailures.h"
#include "Pryx/Testing/FakeServices.h"

using namespace Pryx::Logic;
using Reason = Kest::Sdk::Media::MediaNotAllowedErrors;

namespace {
Caught Refusal(const std::vector<Reason>& reasons) {
    Kest::Sdk::Media::MediaNotAllowedException refusal(Kest::Sdk::Media::Refused::Payload, {});
    for (const Reason reason : reasons)
        refusal.Errors.push_back({reason, ""});
    return std::make_exception_ptr(refusal);
}

template <class R>
struct Answered : Ui::PageViewModel, IModalResult<R> {
    explicit Answered(int answer) : Answer(R(answer)) {}
    R Result() const override { return Answer; }
    R Answer;
};

// Gives each message and each modal the next of its answers, as the number of a result.
struct User : Testing::FakeModals, IMessageService, INotificationService {
    explicit User(QList<int> answers = {1}) : Answers(std::move(answers)) {}

    QList<int> Answers;
    QStringList Seen;

    Task<MessagePageResult> ShowAsync(MessageType type, QString, AnyRef, CancellationToken) override {
        Seen += NameOf(type);
        co_return MessagePageResult(Answers.takeFirst());
    }

    Task<Ref<Ui::PageViewModel>> OpenViewAsync(
        ModalContainer, ModalView view, Value parameter, ModalViewOptions, CancellationToken
    ) override {
        const int answer = Answers.takeFirst();
        if (const auto password = parameter.To<PasswordLicensePlateNavigation>()) {
            Seen += QString("Password(%1)").arg(password->Reasons.size());
            co_return New<Answered<PasswordLicensePlatePageResult>>(answer);
        }
        Seen += NameOf(view);
        if (view == ModalView::AgeVerificationPage)
            co_return New<Answered<AgeVerificationPageResult>>(answer);
        if (view == ModalView::ProfilePinPage)
            co_return New<Answered<ProfilePinPageResult>>(answer);
        co_return New<Answered<CreateProfilePinPageResult>>(answer);
    }

    Ref<INotification> OpenNotification(NotificationType type, QString) override {
        Seen += NameOf(type);
        return {};
    }
    void CloseNotification(const Ref<INotification>&) override {}
};

struct Online : Object, System::IConnectivity {
    System::ConnectionKind Kind() const override { return System::ConnectionKind::Wired; }
};
} // namespace

TEST(AgeVerification, TakesTheStepsThatTheRefusalCallsFor) {
    using enum Kest::Sdk::Media::MediaNotAllowedErrors;
    const struct {
        std::vector<Reason> Reasons;
        QList<int> Answers;
        const char* Steps;
    } cases[]{
        {{AgeNotVerified, AgeNotVerifiedKr}, {1}, "KoreaVerifyAgeMessage BlockedKorea"},
        {{AgeNotVerified, ProfilePinMissing},
         {1, 1, 2, 1},
         "R21AgePrompt Password(2) AgeVerificationPage CreateProfilePinPage R21AgeVerified Continue"},
        {{PinExpired, AgeNotVerified},
         {1, 1, 0, 1, 2, 0},
         "R21AgePrompt Password(1) AgeVerificationPage R21CancelVerifyAge AgeVerificationPage ProfilePinPage "
         "GivenUp"},
        {{AgeNotVerified}, {2, 1}, "R21AgePrompt R21UnderageError BlockedSingapore"},
        {{AgeNotVerified}, {0}, "R21AgePrompt GivenUp"},
        {{AgeNotVerified},
         {1, 1, 1, 1},
         "R21AgePrompt Password(1) AgeVerificationPage R21UnderageError BlockedSingapore"},
        {{ProfilePinMissing}, {0}, "Password(1) GivenUp"},
        {{ProfilePinMissing}, {1, 0, 2}, "Password(1) CreateProfilePinPage R21CancelCreatePin GivenUp"},
        {{PinExpired}, {1}, "ProfilePinPage R21AgeVerified Continue"},
    };
    for (const auto& each : cases) {
        const auto user = New<User>(each.Answers);
        const auto service = New<AgeVerificationService>(user, user, user);
        const auto result = RunToEnd(service->VerifyAsync({}, Refusal(each.Reasons), {}));
        EXPECT_EQ(user->Seen.join(' ') + ' ' + NameOf(result), each.Steps);
    }
}

TEST(PlaybackFailures, EachHasItsMessageAndItsWayOut) {
    using namespace Pryx::Media;
    const auto drm = [](DrmErrorType type) -> Caught {
        return std::make_exception_ptr(MediaFailedException::Create(type, "", "", true));
    };
    const Caught other = std::make_exception_ptr(MediaFailedException::Create(QString("other")));
    const struct {
        Caught Failure;
        Caught OfTheService;
        const char* Outcome;
    } cases[]{
        {drm(DrmErrorType::IncidentalHdcp), {}, ": Back"},
        {drm(DrmErrorType::Other), Refusal({Reason::Blackout}), "DrmError: Back"},
        {other,
         Refusal({Reason::Blackout, Reason::NotEntitled}),
         "NotEntitledError: Replace by NotEntitledPage, Clear history"},
        {other,
         Refusal({Reason::ParentalControlsRestricted}),
         "PconRestrictedError: Navigate HomePage, Clear history"},
        {other, std::make_exception_ptr(Kest::Sdk::NetworkConnectionException()), "PlaybackNetworkError: Back"
        },
        {other,
         std::make_exception_ptr(Kest::Sdk::ExpiredAuthenticationException()),
         ": Log out and begin anew"},
        {other, {}, "PlaybackError: Back"},
        {std::make_exception_ptr(
             MediaFailedException::Create(std::make_exception_ptr(Streaming::MediaCodecNotSupported("av01")))
         ),
         {},
         "DrmError: Back"},
    };
    const Testing::AlertLog alerts;
    for (const auto& each : cases) {
        const Testing::FakeServices services;
        const auto user = New<User>(QList{2}); // does not try again
        const auto handler = New<PlaybackFailureHandler>(PlaybackFailureHandler::Needs{
            user, services.Navigation, services.Application, services.Application, New<Online>()
        });
        RunToEnd(handler->HandleAsync(each.Failure, each.OfTheService, {}, {}, {}));
        EXPECT_EQ(user->Seen.join(' ') + ": " + services.Calls(), each.Outcome);
    }
}
