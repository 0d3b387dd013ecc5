#include "../AccountExceptions.h"
#include "Kest/Sdk/tests/LocalSession.h"

using namespace Kest::Sdk;

namespace {
struct Refusal {
    int Status;
    const char* Code;
    QString Failure;
};

class AccountTest : public LocalSessionTest {
protected:
    void SetUp() override {
        session_ = Start();
        LogIn(session_);
        api_ = session_->Account;
        profiles_ = session_->UserProfileApi;
        token_ = RunToEnd(session_->KestIdentity->AuthenticateAsync(Email, Password))->Token;
    }

    template <class T>
    static QString FailureOf(Task<T> task) {
        const Caught failure = RunToEnd(Settle(std::move(task))).Failure;
        return failure ? failure->Name() : QString();
    }

    void Show(const char* endpoint, int status, const char* code, bool isBroken = false) {
        LocalService::Fault fault;
        fault.IsBroken = isBroken;
        fault.Where = QString("account/") + endpoint;
        fault.Status = status;
        fault.Code = code;
        fault.Times = 1;
        service_->Faults.Add(fault);
    }

    // The call succeeds, fails in its own ways, and as all others do when the answer cannot be understood.
    template <class Call>
    void Check(
        const char* endpoint, Call call, std::initializer_list<Refusal> refusals, bool hasContent = true
    ) {
        SCOPED_TRACE(endpoint);
        for (const auto& [status, code, failure] : refusals) {
            Show(endpoint, status, code);
            EXPECT_EQ(FailureOf(call()), failure) << status << ' ' << code;
        }
        Show(endpoint, hasContent ? 0 : 299, "", hasContent);
        EXPECT_EQ(FailureOf(call()), "UnexpectedErrorException");
        Show(endpoint, 503, "");
        EXPECT_EQ(FailureOf(call()), "TemporarilyUnavailableException");
        EXPECT_EQ(FailureOf(call()), "");
    }

    QString ActiveProfile() { return RunToEnd(profiles_->GetActiveUserProfileAsync())->ProfileName; }

    Ref<SdkSession> session_;
    Ref<Account::AccountApi> api_;
    Ref<UserProfile::IUserProfileApi> profiles_;
    QString token_;
};
} // namespace

// clang-format off
TEST_F(AccountTest, EachOperationSucceedsOrFailsAsItIsKnownTo) {
    const auto profile = RunToEnd(profiles_->CreateUserProfileAsync("Ida", {{"kidsModeEnabled", true}}, {}));
    EXPECT_EQ(profile->Attributes.At("kidsModeEnabled").ToBool(), true);
    const auto account = RunToEnd(api_->GetAccountAsync());
    EXPECT_EQ(account->Identities.size(), 1u);
    const QString noAccount = "AccountNotFoundException";
    const QString noProfile = "UserProfileNotFoundException";

    Check("getCurrentAccount", [&] { return api_->GetAccountAsync(); }, {
        {401, "account.get.failed", noAccount}, {404, "account.not.found", noAccount},
        {401, "account.not.found", "UnexpectedErrorException"},
    });
    Check("updateAccountAttributes", [&] { return api_->UpdateAccountAsync(account); },
        {{400, "payload.fields.incorrect", "AttributeValidationException"}}, false);
    Check("createAccountGrant", [&] { return api_->AuthorizeAsync(token_, "kest"); }, {
        {400, "payload.id-token.validation.failed", "InvalidTokenException"},
        {403, "account.blocked", "AccountBlockedException"},
        {404, "account.not.found", noAccount},
    });
    RunToEnd(profiles_->SetActiveUserProfileAsync(profile));

    Check("getUserProfiles", [&] { return profiles_->GetUserProfilesAsync(); }, {
        {401, "account.get.failed", noAccount}, {404, "account.not.found", noAccount},
        {404, "account.profile.read.failed", "ProfileRetrievalErrorException"},
    });
    Check("getUserProfile", [&] { return profiles_->GetUserProfileAsync(profile->ProfileId); },
        {{404, "account.not.found", noAccount}, {400, "account.profile.not.found", noProfile}});
    Check("getActiveUserProfile", [&] { return profiles_->GetActiveUserProfileAsync(); },
        {{401, "account.get.failed", noAccount}, {404, "account.profile.not.found", noProfile}});
    Check("createUserProfile", [&] { return profiles_->CreateUserProfileAsync("Two", {}, {}); }, {
        {400, "account.profiles.max.exceeded", "MaximumProfilesReachedException"},
        {404, "account.not.found", noAccount},
    });
    Check("updateUserProfile", [&] { return profiles_->UpdateUserProfileAsync(profile); }, {
        {404, "account.not.found", noAccount}, {404, "account.profile.not.found", noProfile},
        {400, "account.profile.update.failed", "UpdateUserProfileException"},
    }, false);
    Check("setActiveUserProfile", [&] { return profiles_->SetActiveUserProfileAsync(profile); }, {
        {401, "account.get.failed", noAccount}, {404, "account.profile.not.found", noProfile},
        {400, "account.profile.pin.missing", "ProfilePinMissingException"},
        {400, "account.profile.pin.invalid", "ProfilePinInvalidException"},
    });
    Check("deleteUserProfile", [&] { return profiles_->DeleteUserProfileAsync(profile); }, {
        {404, "account.not.found", noAccount}, {404, "account.profile.not.found", noProfile},
        {400, "account.profile.delete.failed", "UserProfileDeleteFailedException"},
    }, false);
}

// clang-format on

TEST_F(AccountTest, AProtectedProfileOpensWithItsPinOnly) {
    const auto all = RunToEnd(profiles_->GetUserProfilesAsync());
    RunToEnd(profiles_->SetActiveUserProfileAsync(all[0]));
    EXPECT_EQ(ActiveProfile(), "Robin");
    EXPECT_EQ(FailureOf(profiles_->SetActiveUserProfileAsync(all[1], "  ")), "ProfilePinMissingException");
    EXPECT_EQ(FailureOf(profiles_->SetActiveUserProfileAsync(all[1], "1111")), "ProfilePinInvalidException");
    EXPECT_EQ(ActiveProfile(), "Robin");
    RunToEnd(profiles_->SetActiveUserProfileAsync(all[1], "2468"));
    EXPECT_EQ(ActiveProfile(), "Noor");
    EXPECT_EQ(RunToEnd(api_->GetAccountAsync())->ActiveUserProfile->ProfileName, "Noor");
    EXPECT_TRUE(session_->IsAuthorized("kest"));
}

TEST_F(AccountTest, AnIdentityFindsOrGetsItsAccount) {
    const QString email = "new@quillon.example";
    const QString token =
        RunToEnd(session_->KestIdentity->CreateIdentityAsync(email, "harbour-9", {{"a", 1}}))->Token;
    RunToEnd(session_->ResetAsync());
    RunToEnd(api_->CreateAndAuthorizeAsync(token, "kest", {}));
    EXPECT_EQ(RunToEnd(api_->GetAccountAsync())->Attributes.At("email").ToText(), email);
    EXPECT_TRUE(session_->IsAuthorized("kest"));

    Show("createAccount", 409, "identity.already.used");
    RunToEnd(api_->CreateAndAuthorizeAsync(token, "kest", {}));
    const int grants = outside_->Count("/account/grant");
    Show("createAccount", 409, "other");
    EXPECT_EQ(FailureOf(api_->CreateAndAuthorizeAsync(token, "kest", {})), "UnexpectedErrorException");
    EXPECT_EQ(outside_->Count("/account/grant"), grants);
}

TEST_F(AccountTest, NoIdentifierChangesWhatIsAskedFor) {
    EXPECT_EQ(FailureOf(profiles_->GetUserProfileAsync("active?x#y")), "UserProfileNotFoundException");
}

TEST_F(AccountTest, APartlyLinkedSubscriptionTellsWhatIsMissing) {
    struct Copying : Object, Account::ISubscriptionManager {
        Task<> LinkSubscriptionsFromDeviceAsync(CancellationToken) override {
            Services::Subscription::PartialCopyException partial;
            partial.Read(Json::Parse(Answer));
            throw partial;
            co_return;
        }

        QByteArray Answer;
    };
    const auto& core = session_->Core;
    const auto copying = New<Copying>();
    const auto api =
        New<Account::AccountApi>(core.CallerOf(core.Configuration->Services->Account), core.Tokens, copying);
    copying->Answer = R"({"errors":[{"code":"other"},{"code":"copy.limit.reached","limit":3}]})";
    const auto linked = RunToEnd(Settle(api->LinkSubscriptionsFromDeviceAsync()));
    const auto* partial = linked.Failed<Account::LinkSubscriptionPartialException>();
    ASSERT_TRUE(partial);
    EXPECT_EQ(partial->Errors[1]->Limit, 3);
    copying->Answer = R"({"errors":[{"code":"other"}]})";
    EXPECT_EQ(FailureOf(api->LinkSubscriptionsFromDeviceAsync()), "UnexpectedErrorException");
}
