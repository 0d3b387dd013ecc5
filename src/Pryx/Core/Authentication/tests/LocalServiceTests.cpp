#include "LocalService/Server/Server.h"
#include "Outcome.h"
#include "Platform/System/Certificates.h"
#include "Platform/System/Machine.h"

#include <QTemporaryDir>

using namespace Pryx;
using namespace Pryx::Corvent;

namespace {
constexpr char Robin[] = "robin@quillon.example";
constexpr char Password[] = "lantern-harbour-7";
constexpr char NotLoggedIn[] =
    "InvalidOperation: Authentication token is null, indicating the user is not logged in.";

class IdentityService : public testing::Test {
protected:
    IdentityService() {
        Clock::Freeze(Clock::Now());
        System::SetAdditionalAuthority(service_->Certificate.Public);
    }

    ~IdentityService() override {
        System::SetAdditionalAuthority({});
        Clock::Thaw();
    }

    Ref<ICorventSignIn> Start() {
        const auto configuration = New<Config::CorventConfiguration>();
        configuration->ClientId = "TESTS";
        configuration->BaseUrls["baseUrl"] = service_->SecureOrigin() + "/vnq/v8/client";
        const auto client = New<CorventClient>(configuration, System::MakeHttpClient());
        return New<CorventService>(
            CorventService::Needs{client, configuration, machine_.Secrets, machine_.Settings}
        );
    }

    static List<Ref<MarketingStatus>> Subscribe(const QString& list) {
        const auto status = New<MarketingStatus>();
        status->Code = list;
        status->TextId = "marketing-updates";
        status->Subscribed = true;
        return {status};
    }

    // On the other device.
    void Decide(const CorventPairingData& pairing, bool declines) {
        const Json body =
            LocalService::Fields({{"pairingCode", pairing.RegistrationCode}, {"declined", declines}});
        const auto sent = machine_.Http->Send({"POST", service_->Url("/control/pairing"), {}, body.Write()});
        EXPECT_EQ(RunToEnd(sent)->Status, 204);
    }

    Ref<LocalService::Server> service_ = New<LocalService::Server>();
    System::Machine machine_ = System::MakeMachine();
    Ref<ICorventSignIn> corvent_ = Start();
};
} // namespace

// One after another, as one user would.
TEST_F(IdentityService, EveryOperationAndItsRefusals) {
    ICorventSignIn& c = *corvent_;
    const Dict<Json> bag{{"platform", "test"}};
    const char* const updates = "quillon-plus-updates";
    QString session;
    Ref<RedeemedOtpData> redeemed;
    CorventPairingData pairing;
    const auto keep = [](auto& result, auto call) {
        result = RunToEnd(call);
        return call;
    };
    const auto mailed = [&] { return service_->Passcodes.At(Robin); };

#define STEP(Call_, Outcome_) {#Call_, [&]() -> AnyTask { return Call_; }, Outcome_}
    const struct {
        const char* Name;
        std::function<AnyTask()> Call;
        const char* Outcome;
    } steps[] = {
        STEP(c.GetConfigurationSiteAsync(), "ok"),
        STEP(c.GetDisclosureDocumentTextAsync("privacy-policy"), "ok"),
        STEP(c.GetDisclosureDocumentTextAsync("none"), "UNABLE_TO_GET_LEGAL_DOCUMENTS"),
        STEP(c.UpdateMarketingAsync(Robin, Subscribe(updates), {"terms-of-use"}), "ok"),
        STEP(c.UpdateMarketingAsync(Robin, Subscribe("none"), {}), "MARKETING_LIST_INVALID"),
        STEP(c.UpdateMarketingAsync(Robin, {}, {"none"}), "UNABLE_TO_RECORD_LEGAL"),
        STEP(c.CreateNrtAccountAsync("reader@quillon.example", false), "ok"),
        STEP(c.CreateNrtAccountAsync("reader", false), "INVALID_VALUE"),
        STEP(c.GetCorventAccountTypeAsync("reader"), "INVALID_VALUE"),
        STEP(c.GetGuestFlowAsync(""), "INVALID_OR_MALFORMED_REQUEST"),

        STEP(c.GetGuestProfileAsync(), NotLoggedIn),
        STEP(c.CheckAuthorizationAsync(), NotLoggedIn),
        STEP(c.UpdateGuestAsync({}, {"terms-of-use"}), NotLoggedIn),
        STEP(c.LogoutAsync(), NotLoggedIn),
        STEP(c.RefreshAuthenticationAsync(), "AuthenticationRefreshException: Authentication refresh"),
        STEP(c.LoginAsync(Robin, "wrong"), "AUTHORIZATION_CREDENTIALS"),
        STEP(c.LoginAsync("mika@quillon.example", "paper-compass-4"), "PROFILE_SECURITY_FLAGGED"),
        STEP(c.LoginAsync(Robin, Password), "ok"),
        STEP(c.CheckAuthorizationAsync(), "ok"),
        STEP(c.GetGuestProfileAsync(), "ok"),
        STEP(c.UpdateGuestAsync(Subscribe(updates), {}), "ok"),
        STEP(c.UpdateGuestAsync(Subscribe("none"), {}), "MARKETING_LIST_INVALID"),
        STEP(
            c.UpdateGuestAsync({}, {}),
            "ArgumentFailure: Either marketing or legalAssertions must contain something."
        ),
        STEP(
            (Clock::Advance(25h), c.CheckAuthorizationAsync()),
            "UnexpectedServiceException: Request failed, response code 401"
        ),
        STEP(c.RefreshAuthenticationAsync(), "ok"),
        STEP(c.CheckAuthorizationAsync(), "ok"),
        STEP(
            (Clock::Advance(25h), ++service_->State.Accounts[0]->Era, c.RefreshAuthenticationAsync()),
            "AUTHORIZATION_INVALID_REFRESH_TOKEN"
        ),
        STEP(c.LogoutAsync(), "ok"),
        STEP(c.CheckAuthorizationAsync(), NotLoggedIn),

        STEP(c.SendOneTimePasscodeEmailAsync("nobody@quillon.example"), "PROFILE_NOT_FOUND"),
        STEP(
            (session = RunToEnd(c.SendOneTimePasscodeEmailAsync(Robin))->SessionId,
             c.VerifyOneTimePasscodeAsync(session, "x")),
            "NOTIFICATION_OTP_CODE_INVALID"
        ),
        STEP(keep(redeemed, c.VerifyOneTimePasscodeAsync(session, mailed())), "ok"),
        STEP(c.ChangePasswordAndLoginAsync(redeemed, Robin, "abc"), "INVALID_VALUE_PASSWORD_SIZE"),
        STEP(
            c.ChangePasswordAndLoginAsync(redeemed, "sam@quillon.example", "second-word"),
            "EMAIL_AUTHORIZATION_FAILED"
        ),
        STEP(c.ChangePasswordAndLoginAsync(redeemed, Robin, "second-word"), "ok"),
        STEP(c.CheckAuthorizationAsync(), "ok"),
        STEP(
            c.ChangePasswordAndLoginAsync(redeemed, Robin, "once-more"),
            "UnexpectedServiceException: Request failed, response code 401"
        ),

        STEP(c.ChangeGuestPasswordAsync(Robin, Password, "third-word"), "AUTHORIZATION_CREDENTIALS"),
        STEP(c.ChangeGuestPasswordAsync(Robin, "second-word", "abc"), "INVALID_VALUE_PASSWORD_SIZE"),
        STEP(c.ChangeGuestPasswordAsync(Robin, "second-word", "third-word"), "ok"),
        STEP(c.ChangeGuestEmailAsync(Robin, "third-word", "sam@quillon.example"), "INUSE_VALUE"),
        STEP(c.ChangeGuestEmailAsync(Robin, "third-word", "r@quillon.example"), "ok"),
        STEP(c.LoginAsync("r@quillon.example", "third-word"), "ok"),

        STEP(c.CreateAccountAsync("r@quillon.example", "fourth-word", true), "INUSE_VALUE"),
        STEP(c.CreateAccountAsync("new@quillon.example", "abc", true), "INVALID_VALUE_PASSWORD_SIZE"),
        STEP(c.CreateAccountAsync("new@quillon.example", "fourth-word", true), "ok"),
        STEP(c.LogoutAsync(), "ok"),

        STEP(keep(pairing, c.GetRegistrationCodeAsync(bag)), "ok"),
        STEP(
            (Decide(pairing, true), c.WaitForAuthenticationAsync(pairing)),
            "VeliskLoginFailedException: The user declined."
        ),
        STEP(
            (Clock::Advance(1h), c.WaitForAuthenticationAsync(pairing)),
            "VeliskLoginGoneException: The code has run out."
        ),
        STEP(
            (pairing.VeliskTopic = "none", c.WaitForAuthenticationAsync(pairing)),
            "VeliskLoginNotFoundException: Unknown topic."
        ),
        STEP(
            (pairing.VeliskProfileId = 0, c.WaitForAuthenticationAsync(pairing)),
            "VeliskLoginBadRequestException: Unknown profile."
        ),
        STEP(c.DeviceLinkViaEmailAsync("nobody@quillon.example", "Den", {}, bag), "PROFILE_NOT_FOUND"),
        STEP(keep(pairing, c.DeviceLinkViaEmailAsync("sam@quillon.example", "Den", {}, bag)), "ok"),
    };
#undef STEP
    for (const auto& step : steps)
        ASSERT_EQ(OutcomeOf(step.Call()), step.Outcome) << step.Name;

    const auto waiting = c.WaitForAuthenticationAsync(pairing);
    EXPECT_EQ(RunToEnd(c.GetCorventAccountTypeAsync("new@quillon.example")), CorventAccountType::Account);
    EXPECT_EQ(
        RunToEnd(c.GetCorventAccountTypeAsync("reader@quillon.example")),
        CorventAccountType::NonRegisteredTransactorAccount
    );
    EXPECT_EQ(RunToEnd(c.GetCorventAccountTypeAsync("free@quillon.example")), CorventAccountType::None);
    EXPECT_EQ(
        RunToEnd(c.GetGuestFlowAsync("mika@quillon.example"))->GuestFlowType, GuestFlowType::RecoveryFlow
    );
    EXPECT_FALSE(waiting.IsCompleted());
    Decide(pairing, false);
    EXPECT_EQ(OutcomeOf(waiting), "ok");
    EXPECT_EQ(RunToEnd(c.GetGuestProfileAsync())->Email, "sam@quillon.example");

    EXPECT_TRUE(service_->State.Consents.At("new@quillon.example").At(updates));
    EXPECT_FALSE(service_->State.Consents.At("reader@quillon.example").At(updates));
    EXPECT_TRUE(service_->State.Consents.At("reader@quillon.example").At("privacy-policy"));
}

TEST_F(IdentityService, ARefusalWithATokenLogsIn) {
    service_->State.Accounts[0]->MustConsent = true;
    const AuthenticationResult result = RunToEnd(corvent_->LoginAsync(Robin, Password));
    EXPECT_TRUE(RunToEnd(corvent_->IsAuthenticatedAsync()));
    EXPECT_EQ(result.Error->GetKeyError()->Data.Marketing->Entities[0]->Code, "quillon-plus-updates");
    EXPECT_TRUE(machine_.Settings->Names().empty()) << "no identifier of the device comes with a refusal";
}

TEST_F(IdentityService, ALogInThatIsOvertakenByASignOutStoresNothing) {
    const auto login = corvent_->LoginAsync(Robin, Password);
    corvent_->ForgetUser();
    EXPECT_TRUE(RunToEnd(Settle(login)).Failed<Cancelled>());
    EXPECT_FALSE(RunToEnd(corvent_->IsAuthenticatedAsync()));
}

TEST_F(IdentityService, TokensOutlastTheProcessAsSecretsOnly) {
    int changes = 0;
    corvent_->LoginStatusChanged.Connect(service_.Get(), [&] { ++changes; });
    const QString idToken = RunToEnd(corvent_->LoginAsync(Robin, Password)).IdentityToken;
    EXPECT_EQ(changes, 1);
    ASSERT_EQ(machine_.Settings->Names().size(), 1);
    const QString key = machine_.Settings->Names()[0];
    EXPECT_TRUE(key.startsWith("corvent-tokens-DeviceId-"));
    const QString device = *machine_.Settings->Get(key).As<QString>();

    corvent_ = Start();
    EXPECT_EQ(RunToEnd(corvent_->GetRazeAsync()), service_->State.Accounts[0]->Id);
    Clock::Advance(22h + 59min);
    EXPECT_EQ(RunToEnd(corvent_->RefreshAuthenticationAsync()).IdentityToken, idToken);
    Clock::Advance(2min);
    EXPECT_NE(RunToEnd(corvent_->RefreshAuthenticationAsync()).IdentityToken, idToken);
    Clock::Advance(24h);
    EXPECT_FALSE(RunToEnd(corvent_->IsAuthenticatedAsync()));
    Clock::Advance(24h * 180);
    EXPECT_TRUE(Testing::Throws<AuthenticationRefreshException>(corvent_->RefreshAuthenticationAsync()));
    EXPECT_TRUE(RunToEnd(machine_.Secrets->GetAsync("corvent-tokens")).isNull());

    const Testing::AlertLog alerts;
    RunToEnd(machine_.Secrets->SetAsync("corvent-tokens", R"({"ttl": "hush-hush"})"));
    EXPECT_FALSE(RunToEnd(corvent_->IsAuthenticatedAsync()));
    EXPECT_FALSE(alerts.Lines.join(' ').contains("hush"));
    EXPECT_EQ(OutcomeOf(corvent_->LoginAsync(Robin, Password)), "ok");
    EXPECT_EQ(*machine_.Settings->Get(key).As<QString>(), device) << "it was sent, so the service kept it";
}

TEST_F(IdentityService, LegalTextsComeInTheUsersLanguage) {
    for (const auto& [language, beginning] :
         {std::pair{"en-GB", "This agreement"}, {"de", "Dieser Vertrag"}}) {
        corvent_->SetLanguagePreference(language);
        const auto content = RunToEnd(corvent_->GetDisclosuresAsync())[0]->Content;
        const auto link = content->Links[0];
        EXPECT_EQ(content->Text.indexOf(link->Label), link->LabelStartIndex);
        EXPECT_TRUE(
            RunToEnd(corvent_->GetDisclosureDocumentTextAsync(link->DocumentCode)).startsWith(beginning)
        );
    }
}

TEST_F(IdentityService, ACertificateOfAnotherAuthorityIsRefused) {
    for (const QByteArray& trusted : {LocalService::Certificate::Make().Public, QByteArray()}) {
        System::SetAdditionalAuthority(trusted);
        EXPECT_TRUE(Testing::Throws<Core::NetworkFailedException>(Start()->LoginAsync(Robin, Password)));
    }
    const auto plain = machine_.Http->Send({.Url = service_->Url("/vnq/v8/client/TESTS/configuration/site")});
    EXPECT_EQ(RunToEnd(plain)->Status, 403);

    const QTemporaryDir folder;
    const QByteArray first = LocalService::Certificate::In(folder.path()).Public;
    service_ = New<LocalService::Server>(LocalService::Options{.Folder = folder.path()});
    System::SetAdditionalAuthority(first);
    EXPECT_EQ(OutcomeOf(Start()->LoginAsync(Robin, Password)), "ok") << "a later start keeps its certificate";
}
