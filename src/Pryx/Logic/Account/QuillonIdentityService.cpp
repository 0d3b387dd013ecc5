/*
 * Sends the steps of signing in and the changes of password and e-mail address as GraphQL requests
 * through IQueries. Typically a method fills an input object, pairs it with one of the request
 * constants and waits for the result that the constant names. The steps build on each other: a
 * confirmed pass code gives an action grant, which the caller then hands to LoginAsync or to one
 * of the updates. The two updates go through MakeSureAsync, which may send a change again when its
 * outcome is unknown and remembers that in unanswered_ between calls.
 */
#include "QuillonIdentityService.h"

#include "Kest/Sdk/Orchestration/Requests.h"
#include "Pryx/Core/ServiceFailures.h"
#include "Pryx/Logic/Diagnostics/Failures.h"

namespace Pryx::Logic {

using namespace Kest::Sdk::Orchestration::Models;
using Kest::Sdk::Orchestration::Request;
using Kest::Sdk::Orchestration::Requests::CheckVariables;

// These requests ask for less than those of the service client, which bring the whole account.
namespace {
const Request<CheckVariables, Operations> CheckEmailRequest{
    {.Name = "checkEmailRequest", .Result = "check", .Text = R"(
query Check($email: String!) { check(email: $email) { operations nextOperation } }
)"}
};

const Request<LoginInput, LoginResult> QuillonLoginRequest{
    {.Name = "quillonLoginRequest", .Result = "login", .Text = R"(
mutation login($input: LoginInput!) {
  login(login: $input) {
    actionGrant
    identity { flows { marketingPreferences { isOnboarded eligibleForOnboarding } } }
  }
}
)"}
};

const Request<LoginWithActionGrantInput, LoginResult> QuillonLoginWithActionGrantRequest{
    {.Name = "quillonLoginWithActionGrantRequest", .Result = "loginWithActionGrant", .Text = R"(
mutation loginWithActionGrant($input: LoginWithActionGrantInput!) {
  loginWithActionGrant(login: $input) { account { id } }
}
)"}
};

const Request<RequestOtpInput, RequestOtpResult> OneTimePasscodeRequest{
    {.Name = "oneTimePasscodeRequest", .Result = "requestOtp", .Text = R"(
mutation requestOtp($input: RequestOtpInput!) { requestOtp(requestOtp: $input) { accepted } }
)"}
};

const Request<AuthenticateWithOtpInput, AuthenticateWithOtpResult> AuthenticateWithOtpRequest{
    {.Name = "authenticateWithOtpRequest", .Result = "authenticateWithOtp", .Text = R"(
mutation authenticateWithOtp($input: AuthenticateWithOtpInput!) {
  authenticateWithOtp(authenticateWithOtp: $input) { actionGrant securityAction }
}
)"}
};

const Request<UpdateEmailWithActionGrantInput, UpdateEmailResult> UpdateEmailRequest{
    {.Name = "updateEmailRequest", .Result = "updateEmailWithActionGrant", .Text = R"(
mutation updateEmailWithActionGrant($input: UpdateEmailWithActionGrantInput!) {
  updateEmailWithActionGrant(updateEmail: $input) { accepted }
}
)"}
};

// GraphQL demands that some field of a returned object be named. The account id serves for that,
// and UpdatePasswordAsync does not read it.
const Request<UpdatePasswordWithActionGrantInput, UpdatePasswordResult> UpdatePasswordRequest{
    {.Name = "updatePasswordRequest", .Result = "updatePasswordWithActionGrant", .Text = R"(
mutation updatePasswordWithActionGrant($input: UpdatePasswordWithActionGrantInput!) {
  updatePasswordWithActionGrant(updatePassword: $input) { account { id } }
}
)"}
};

OtpReason Translate(IQuillonIdentityService::OtpRequestReason reason) {
    using enum Kest::Sdk::Identity::Kest::OneTimePasscodeRequestReason;
    switch (reason) {
    case Authenticate: return OtpReason::Login;
    case ForgotPassword: return OtpReason::ForgotPassword;
    case ChangeEmail: return OtpReason::ChangeEmail;
    case ChangePassword: return OtpReason::ChangePassword;
    }
    // Reached by a value outside the four, such as a number cast to the enum, as the switch has no
    // default.
    throw ArgumentFailure("reason", "Specified argument was out of the range of valid values.");
}
} // namespace

QuillonIdentityService::QuillonIdentityService(Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService)
    : orchestrationService_(std::move(orchestrationService)) {
    // Checks the member, as the parameter was moved from in the initialiser list and can no longer
    // be relied on.
    Require("orchestrationService", orchestrationService_);
}

// The strings are taken by value, here and in the methods below, because a coroutine then keeps
// its own copy while it is suspended. A reference could outlive the caller's string.
Task<Ref<Operations>> QuillonIdentityService::CheckAsync(QString email, CancellationToken cancellation) {
    const auto variables = New<CheckVariables>();
    variables->Email = email;
    co_return co_await orchestrationService_->QueryAsync(CheckEmailRequest, variables, cancellation);
}

// The answer also brings the user's token, which OrchestrationManager makes the active one.
Task<Ref<LoginResult>> QuillonIdentityService::LoginAsync(
    QString email, QString password, CancellationToken cancellation
) {
    const auto input = New<LoginInput>();
    input->Email = email;
    input->Password = password;
    input->Metadata = New<MetadataInput>();
    co_return co_await orchestrationService_->QueryAsync(QuillonLoginRequest, input, cancellation);
}

Task<QString> QuillonIdentityService::LoginAsync(QString actionGrant, CancellationToken cancellation) {
    const auto input = New<LoginWithActionGrantInput>();
    input->ActionGrant = actionGrant;
    input->Metadata = New<MetadataInput>();
    const auto result =
        co_await orchestrationService_->QueryAsync(QuillonLoginWithActionGrantRequest, input, cancellation);
    co_return result ? result->ActionGrant : QString();
}

Task<Ref<RequestLicensePlateResult>> QuillonIdentityService::RequestLicensePlateAsync(
    CancellationToken cancellation
) {
    using Kest::Sdk::Orchestration::Requests::RequestLicensePlateRequest;
    co_return co_await orchestrationService_->QueryAsync(RequestLicensePlateRequest, cancellation);
}

Task<> QuillonIdentityService::RequestOtpAsync(
    QString email, OtpRequestReason reason, CancellationToken cancellation
) {
    const auto input = New<RequestOtpInput>();
    input->Email = email;
    input->Reason = Translate(reason);
    const auto answer =
        co_await orchestrationService_->QueryAsync(OneTimePasscodeRequest, input, cancellation);
    // No answer counts like a refusal, so a caller that gets no exception knows that the service
    // has accepted the request.
    if (!answer || !answer->Accepted)
        throw Core::UnexpectedServiceException("The pass code was not sent.");
}

Task<Ref<AuthenticateWithOtpResult>> QuillonIdentityService::AuthenticateWithOtpAsync(
    QString email, QString otp, CancellationToken cancellation
) {
    const auto input = New<AuthenticateWithOtpInput>();
    input->Email = email;
    input->Passcode = otp;
    co_return co_await orchestrationService_->QueryAsync(AuthenticateWithOtpRequest, input, cancellation);
}

Task<> QuillonIdentityService::UpdatePasswordAsync(
    QString actionGrant, QString newPassword, bool logoutAllDevices, CancellationToken cancellation
) {
    const auto input = New<UpdatePasswordWithActionGrantInput>();
    input->ActionGrant = actionGrant;
    input->NewPassword = newPassword;
    input->LogoutAllDevices = logoutAllDevices;
    // This only packs the sending: MakeSureAsync may call it twice, and each call starts a new
    // task with the same input. The answer is not looked at, so the change counts as made when no
    // exception comes.
    const auto change = [=, this] {
        return Async(this, [=, this]() -> Task<> {
            co_await orchestrationService_->QueryAsync(UpdatePasswordRequest, input, cancellation);
        });
    };
    co_await MakeSureAsync(change, newPassword, logoutAllDevices);
}

Task<> QuillonIdentityService::UpdateEmailAsync(
    QString actionGrant, QString newEmail, bool logoutAllDevices, CancellationToken cancellation
) {
    const auto input = New<UpdateEmailWithActionGrantInput>();
    input->ActionGrant = actionGrant;
    input->NewEmail = newEmail;
    input->LogoutAllDevices = logoutAllDevices;
    const auto change = [=, this] {
        return Async(this, [=, this]() -> Task<> {
            const auto answer =
                co_await orchestrationService_->QueryAsync(UpdateEmailRequest, input, cancellation);
            // Unlike that of the password, this answer can say no. Throwing inside the change lets
            // MakeSureAsync see the refusal as the failure of that attempt.
            if (!answer || !answer->Accepted)
                throw Core::UnexpectedServiceException("The new e-mail address was not accepted.");
        });
    };
    co_await MakeSureAsync(change, newEmail, logoutAllDevices);
}

// The service may have acted all the same.
static bool IsUnanswered(const Caught& failure) {
    // An expired session and a GraphQL error are both answers, so they leave no doubt about the
    // outcome. Other ApiExceptions leave it open.
    return failure.As<Kest::Sdk::ApiException>() &&
        !failure.As<Kest::Sdk::ExpiredAuthenticationException>() &&
        !FindFailure<Kest::Sdk::Services::GraphQlServiceException>(failure);
}

// Both changes may be sent twice: the second answer tells what has become of the first. With "Log out of all
// devices", it is that this session is over.
Task<> QuillonIdentityService::MakeSureAsync(
    std::function<Task<>()> change, QString wanted, bool endsSession
) {
    // True if the last change to this same value ended without an answer, either just before the
    // recursion below or in an earlier call.
    const bool isAgain = unanswered_ == wanted;
    // Settle keeps the failure as a value, so that it can be weighed first. Awaiting sent.Work
    // later hands it to the caller.
    const auto sent = co_await Settle(change());
    if (FindFailure<System::NotSentFailure>(sent.Failure)) // tells nothing of the attempt before
        co_return co_await sent.Work;
    // Comes after the check for a request that was not sent, which must leave the earlier doubt
    // standing. From here on this attempt has its own outcome.
    unanswered_.clear();
    // Example: the first attempt with logoutAllDevices took effect but its answer was lost. The
    // second finds the session expired, which is taken as proof of the first, and the method ends
    // as a success. On a first attempt the same exception goes on to the caller.
    if (isAgain && endsSession && sent.Failed<Kest::Sdk::ExpiredAuthenticationException>())
        co_return;
    if (IsUnanswered(sent.Failure)) {
        unanswered_ = wanted; // also for the next press
        // A first attempt is repeated at once. The repeat finds isAgain true, so the recursion
        // ends after one step. A timeout is passed on instead, and the kept value makes the next
        // call with it count as the repeat.
        if (!isAgain && !FindFailure<Kest::Sdk::Services::NetworkTimeoutException>(sent.Failure))
            co_return co_await MakeSureAsync(change, wanted, endsSession);
    }
    co_await sent.Work;
}

} // namespace Pryx::Logic
