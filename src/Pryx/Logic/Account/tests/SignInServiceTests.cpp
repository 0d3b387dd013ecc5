/*
 * Signs in against a local service by password, passcode and licence plate, and checks how
 * consents and account attributes are read from JSON. The fixture builds its identity and socket
 * services from one session, so a login through identity_ shows in IsSignedIn. Tests arrange or
 * inspect the other side through service_, finish a task with RunToEnd and hand one that must fail
 * to Throws. Tests that need no session use plain TEST, with a stub for queries or bare JSON.
 */
#include "Kest/Sdk/tests/LocalSession.h"
#include "LocalService/Accounts/Devices.h"
#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Logic/Account/AccountAttributes.h"
#include "Pryx/Logic/Account/CorventExtensions.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Account/QuendaSocketService.h"
#include "Pryx/Logic/Account/QuillonIdentityService.h"

using namespace Pryx;
using namespace Pryx::Logic;
using namespace Kest::Sdk::Identity::Kest;
using Kest::Sdk::Socket::SocketConnectionState;
using Testing::Throws;
namespace Graph = Kest::Sdk::Orchestration::Models;

namespace {
class SignInServices : public LocalSessionTest {
protected:
    static constexpr char Mika[] = "mika@quillon.example";

    bool IsSignedIn() const { return session_->IsAuthorized(KestAuthorizationProvider); }

    // Tries a wrong code before the real one, which it reads from the service, so each use also
    // shows that one failed attempt does not spend the code. The result carries the ActionGrant
    // that later calls need.
    Ref<Graph::AuthenticateWithOtpResult> ProveByPasscode(const QString& email) {
        RunToEnd(identity_->RequestOtpAsync(email, OneTimePasscodeRequestReason::Authenticate, {}));
        EXPECT_TRUE(Throws<InvalidPasscodeException>(identity_->AuthenticateWithOtpAsync(email, "x", {})));
        return RunToEnd(identity_->AuthenticateWithOtpAsync(email, service_->Passcodes.At(email), {}));
    }

    // Declared before identity_ and socket_, because members are initialised in order and both are
    // built from it.
    Ref<Kest::Sdk::SdkSession> session_ = Start();
    Ref<IQuillonIdentityService> identity_ = New<QuillonIdentityService>(session_->Orchestration);
    Ref<IQuendaSocketService> socket_ =
        New<QuendaSocketService>(session_, New<Config::WebSocketConfiguration>());
};
} // namespace

TEST_F(SignInServices, AnAddressSaysHowToGoOn) {
    using enum Graph::Operation;
    // The three answers an address can get here: password or passcode, passcode alone, or
    // registration for an unknown one.
    const std::pair<const char*, List<Graph::Operation>> cases[] = {
        {Email, {Login, OTP}}, {Mika, {OTP}}, {"nobody@quillon.example", {Register}}
    };
    for (const auto& [email, operations] : cases)
        EXPECT_EQ(RunToEnd(identity_->CheckAsync(email, {}))->OperationsCollection, operations) << email;
    // Text that is no address ends in an exception, not in an empty list of operations.
    EXPECT_TRUE(Throws<Kest::Sdk::Account::AttributeValidationException>(identity_->CheckAsync("robin", {})));

    EXPECT_TRUE(Throws<InvalidCredentialsException>(identity_->LoginAsync(Email, "wrong", {})));
    // Shows that the refused password left no session behind; without it the check after the good
    // login would prove less.
    EXPECT_FALSE(IsSignedIn());
    const auto login = RunToEnd(identity_->LoginAsync(Email, Password, {}));
    EXPECT_TRUE(IsSignedIn());
    // The grant from the login also authorises the change of address. The result is read from the
    // service's own state, not from the reply.
    RunToEnd(identity_->UpdateEmailAsync(login->ActionGrant, "r@quillon.example", false, {}));
    EXPECT_EQ(service_->State.Accounts[0]->Email, "r@quillon.example");
}

TEST(PassCodes, OneThatWasNotSentIsAFailure) {
    struct Refusing : Object, Kest::Sdk::Orchestration::IQueries {
        Task<Ref<Kest::Sdk::Orchestration::GraphQl::GraphQlResponse>> SendAsync(
            Kest::Sdk::Orchestration::RequestRow request, Ref<Record>, CancellationToken
        ) override {
            const auto response = New<Kest::Sdk::Orchestration::GraphQl::GraphQlResponse>();
            // The reply itself is well formed, so the failure has to come from accepted being
            // false.
            response->Data = Json::Parse(R"({"requestOtp": {"accepted": false}})");
            ReadResult(request, *response);
            co_return response;
        }
    };
    const auto identity = New<QuillonIdentityService>(New<Refusing>());
    EXPECT_TRUE(Throws<Core::UnexpectedServiceException>(
        identity->RequestOtpAsync("r@quillon.example", OneTimePasscodeRequestReason::Authenticate, {})
    ));
}

TEST_F(SignInServices, APasswordIsRenewedBeforeSigningInWithTheSameGrant) {
    using Kest::Sdk::Account::AccountSecurityFlaggedException;
    // Agrees with CheckAsync, which offers this account a passcode but no password login.
    EXPECT_TRUE(Throws<AccountSecurityFlaggedException>(identity_->LoginAsync(Mika, "paper-compass-4", {})));
    // Kept from the first proof to show below that it no longer signs in after the password
    // change, while the grant used for that change still does.
    const QString earlier = ProveByPasscode(Mika)->ActionGrant;
    Clock::Advance(1s);
    const auto proof = ProveByPasscode(Mika);
    EXPECT_EQ(proof->SecurityAction, Graph::SecurityAction::ChangePassword);
    // The same grant is used again right after this refusal, so a password that is turned down
    // must not use it up.
    EXPECT_TRUE(
        Throws<PasswordRequiredException>(identity_->UpdatePasswordAsync(proof->ActionGrant, "abc", true, {}))
    );
    RunToEnd(identity_->UpdatePasswordAsync(proof->ActionGrant, "a-new-word", true, {}));
    outside_->Secrets += "a-new-word";
    EXPECT_FALSE(IsSignedIn());
    EXPECT_TRUE(Throws<Kest::Sdk::Account::ActionGrantRejectedException>(identity_->LoginAsync(earlier, {})));
    RunToEnd(identity_->LoginAsync(proof->ActionGrant, {}));
    EXPECT_TRUE(IsSignedIn());

    // Logs in afresh on each call, because the flows come with the login reply and a stored one
    // would still show the state before onboarding.
    const auto isAsked = [&] {
        const auto flows = RunToEnd(identity_->LoginAsync(Mika, "a-new-word", {}))->Identity->Flows;
        return flows->MarketingPreferences->EligibleForOnboarding &&
            !flows->MarketingPreferences->IsOnboarded;
    };
    EXPECT_TRUE(isAsked());
    RunToEnd(session_->Orchestration->QueryAsync(
        Kest::Sdk::Orchestration::Requests::OnboardMarketingPreferencesRequest
    ));
    EXPECT_FALSE(isAsked());
}

TEST_F(SignInServices, ACodeOnTheScreenIsConfirmedThroughTheSocket) {
    RunToEnd(socket_->ConnectAsync({}));
    const QString plate = RunToEnd(identity_->RequestLicensePlateAsync({}))->LicensePlate;
    const AnyRef acceptance = socket_->AcceptSignIns();
    // Asked for before the sign-in is announced, so that the event cannot pass before anything
    // waits for it.
    const auto refreshed = socket_->OffDeviceTokenRefreshed.Next();
    TellSignedIn(*service_, DeviceWithPlate(*service_, plate), *service_->State.Accounts[0]);
    EXPECT_FALSE(RunToEnd(refreshed).Error);
    socket_->Stop();
    EXPECT_EQ(socket_->CurrentConnectionState(), SocketConnectionState::Closed);
}

// Without the event loop nothing connects.
TEST_F(SignInServices, ConnectingHasATimeLimit) {
    // Cancelling the first caller must not end the second, which waits with an empty token and
    // fails only by timeout once the clock has moved 20 seconds.
    const CancellationSource page;
    const auto left = socket_->ConnectAsync(page.Token());
    const auto late = socket_->ConnectAsync({});
    page.Cancel();
    Clock::Advance(20s);
    EXPECT_TRUE(Throws<Cancelled>(left));
    EXPECT_TRUE(Throws<Core::NetworkTimeoutException>(late));
    socket_->Stop();
}

TEST(Consents, AreReadFromErrorsAndFromTheSite) {
    const auto of = [](const QByteArray& errors) {
        return GetPpuAssertions(FromJson<Corvent::VannicError>(Json::Parse(R"({"errors": [)" + errors + "]}"))
        );
    };
    // One disclosure with two links yields two legal assertions, so index 1 below is link "b",
    // with its label as the title.
    const QByteArray legal = R"({"type": "LegalPPUErrorData", "disclosures": [{"disclosureCode": "terms",
        "content": {"links": [{"documentCode": "a", "label": "A"}, {"documentCode": "b", "label": "B"}]}}]})";
    const auto asked = of(R"({"code": "PPU_LEGAL", "data": )" + legal + "}");
    EXPECT_EQ(
        ToJson(*asked->LegalAssertions[1]).Write(),
        R"({"disclosureCode":"terms","documentCode":"b","title":"B"})"
    );
    EXPECT_TRUE(of(R"({"code": "PPU_SECURITY"})")->ShouldShowPpuSecurity);

    const Testing::AlertLog alerts;
    // Legal data under a marketing code gives no assertions at all, and the mismatch is reported
    // as an alert.
    EXPECT_FALSE(of(R"({"code": "PPU_MARKETING", "data": )" + legal + "}"));
    EXPECT_TRUE(alerts.Lines.join(' ').contains("Error Data is not of type MarketingSite"));

    const auto site = FromJson<Corvent::SiteConfigData>(
        Json::Parse(R"({"marketing": {"ADULT": {"entities": [{"code": "news", "checked": true}]}}})")
    );
    // Marketing entities alone are not enough. Fill then adds the legal part to the same object,
    // and the marketing part read before it must survive.
    EXPECT_THROW(GetPpuAssertions(*site), ArgumentFailure);
    Fill(*site, Json::Parse(R"({"legal": {"ADULT": )" + legal + "}}"));
    EXPECT_TRUE(GetPpuAssertions(*site)->MarketingAssertions[0]->IsChecked);
    EXPECT_EQ(GetPpuAssertions(*site)->LegalAssertions.size(), 2);
}

TEST(AccountAttributes, OfAnotherKindCountAsMissing) {
    // Values are not converted: the number 1 leaves the email null, and the text "true" counts as
    // false. The well-formed location beside them is still read.
    const auto read = ReadAccountAttributes(
        {{"email", 1},
         {"userVerified", "true"},
         {"locations", Json::Parse(R"({"purchase": {"country": "DE"}})")}}
    );
    EXPECT_TRUE(read->Email.isNull());
    EXPECT_EQ(read->UserVerified, false);
    EXPECT_EQ(read->Locations->Purchase->Country, "DE");
}
