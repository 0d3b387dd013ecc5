#include "Kest/Sdk/tests/LocalSession.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::Services;
using namespace Testing;

namespace {
class RefreshManagerTest : public testing::Test {
protected:
    static Ref<RetryPolicy> Policy() {
        const auto policy = New<RetryPolicy>();
        policy->RetryBasePeriod = 2s;
        policy->RetryMultiplier = 2;
        policy->RetryMaxPeriod = 30s;
        return policy;
    }

    // Each refresh takes a second and ends like this.
    void Answer(std::exception_ptr failure = {}) { failure_ = failure; }

    Task<> Refresh() {
        ++refreshes_;
        return Async([failure = failure_]() -> Task<> {
            co_await Delay(1s);
            if (failure)
                std::rethrow_exception(failure);
        });
    }

    const FrozenClock clock_;
    int refreshes_ = 0;
    std::exception_ptr failure_;
    Ref<RefreshManager> manager_ = New<RefreshManager>(Policy(), [this](QString) { return Refresh(); });
};
} // namespace

TEST_F(RefreshManagerTest, WaitsLongerAfterEachFailureOfTheServer) {
    const auto isAsked = [this] {
        const int before = refreshes_;
        const auto refresh = manager_->RefreshAsync(false);
        Clock::Advance(1s);
        EXPECT_TRUE(refresh.IsCompleted());
        EXPECT_EQ(bool(refresh.Failure()), bool(failure_)); // the same one again when it is not asked
        return refreshes_ > before;
    };
    Answer(std::make_exception_ptr(ServerErrorException()));
    EXPECT_TRUE(isAsked());
    for (const TimeSpan wait : {4s, 8s, 16s, 30s, 30s}) {
        Clock::Advance(wait - 2s);
        EXPECT_FALSE(isAsked());
        Clock::Advance(1s);
        EXPECT_TRUE(isAsked());
    }
    Answer();
    Clock::Advance(30s);
    EXPECT_TRUE(isAsked());
    Answer(std::make_exception_ptr(ServerErrorException()));
    EXPECT_TRUE(isAsked());
    Clock::Advance(4s);
    EXPECT_TRUE(isAsked());

    Answer(std::make_exception_ptr(NetworkException()));
    Clock::Advance(8s);
    EXPECT_TRUE(isAsked());
    EXPECT_TRUE(isAsked()); // without a network there is nobody to spare
}

TEST_F(RefreshManagerTest, ARefusalLastsUntilAForcedRefreshSucceeds) {
    Answer(std::make_exception_ptr(UnauthorizedException()));
    const auto refused = manager_->RefreshAsync(false);
    Clock::Advance(1h);
    EXPECT_TRUE(Throws<UnauthorizedException>(refused));
    EXPECT_TRUE(Throws<UnauthorizedException>(manager_->RefreshAsync(false)));
    EXPECT_EQ(refreshes_, 1);
    Answer();
    for (const bool force : {true, false}) {
        const auto refresh = manager_->RefreshAsync(force);
        Clock::Advance(1s);
        RunToEnd(refresh);
    }
    EXPECT_EQ(refreshes_, 3);
}

TEST_F(RefreshManagerTest, ACallerWhoLeavesTakesNobodyAlong) {
    const CancellationSource first;
    const auto cancelled = manager_->RefreshAsync(false, {}, first.Token());
    const auto joined = manager_->RefreshAsync(true);
    first.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(cancelled));
    EXPECT_FALSE(joined.IsCompleted());
    Clock::Advance(1s);
    RunToEnd(joined);
    EXPECT_EQ(refreshes_, 1);
}

namespace {
class TokenTest : public LocalSessionTest {
protected:
    Ref<AccessContext> Active() const {
        return session_->Core.Tokens->StoredAccessToken().As<AccessContext>();
    }

    Ref<Access> Stored() const {
        return RunToEnd(New<AccessStorage>(session_->Core.Platform.Cache, AccessKey)->GetAsync());
    }

    Ref<SdkSession> session_ = Start();
    Ref<TokenManager> tokens_ = session_->Core.Tokens;
};
} // namespace

TEST_F(TokenTest, IsRefreshedWhenItIsDue) {
    struct Case {
        TimeSpan Age;
        std::optional<TimeSpan> Lifetime;
        bool IsInvalid;
        bool IsDue;
    };
    for (const Case& row : {
             Case{47min + 59s, 1h, false, false}, // four fifths of it
             Case{48min + 1s, 1h, false, true},
             Case{0s, 1h, true, true},
             Case{-1s, 1h, false, true}, // the clock was set back
             Case{1000h, {}, true, false},
         }) {
        SCOPED_TRACE(ToText(row.Age).toStdString());
        outside_->Requests.clear();
        const auto token = Active();
        token->IssuedAt = Clock::Now() - row.Age;
        token->ExpiresIn = row.Lifetime;
        token->IsInvalid = row.IsInvalid;
        const auto fresh = RunToEnd(tokens_->GetAccessTokenAsync());
        EXPECT_EQ(fresh != token, row.IsDue);
        EXPECT_EQ(outside_->Count("/token"), int(row.IsDue));
    }
}

// The service may take the refresh token of the old one no more.
TEST_F(TokenTest, IsKeptBeforeAnyoneHasIt) {
    Clock::Advance(service_->Options.AccessLifetime);
    const auto fresh = RunToEnd(tokens_->GetAccessTokenAsync());
    Kill();
    EXPECT_EQ(Create()->Core.Tokens->StoredAccessToken()->Token, fresh->Token);
}

TEST_F(TokenTest, TheOldOneServesWhileTheServiceCannotBeReached) {
    const auto old = Active();
    Clock::Advance(service_->Options.AccessLifetime);
    AddFault(R"({"where": "token/exchange", "status": 503, "times": 1})");
    EXPECT_EQ(RunToEnd(tokens_->GetAccessTokenAsync()), old);
    AddFault(R"({"where": "token/exchange", "drop": true})");
    Clock::Advance(1min);
    EXPECT_EQ(RunToEnd(tokens_->GetAccessTokenAsync()), old);

    // One that had to be renewed counts as invalid from then on; everybody hears it once.
    int told = 0;
    const auto connection = tokens_->AccessTokenChanged.Connect([&](AccessTokenChangedEventArgs& change) {
        EXPECT_TRUE(change.IsInvalid);
        ++told;
    });
    EXPECT_TRUE(Throws<NetworkException>(tokens_->RefreshAccessTokenAsync(true)));
    EXPECT_TRUE(Throws<NetworkException>(tokens_->RefreshAccessTokenAsync(true)));
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(Stored()->Context->IsInvalid);
}

TEST_F(TokenTest, ASignInDuringARefreshWins) {
    const char* const answers[]{
        R"({"where": "token/exchange", "times": 1, "delay": 1})",
        R"({"where": "token/exchange", "times": 1, "delay": 1,
            "status": 400, "code": "invalid_grant", "description": "expired-token"})",
    };
    for (const char* answer : answers) {
        SCOPED_TRACE(answer);
        RunToEnd(session_->ResetAsync());
        AddFault(answer);
        const auto refresh = tokens_->RefreshAccessTokenAsync(true);
        LogIn(session_);
        const auto signedIn = Active();
        Clock::Advance(1s);
        RunToEnd(refresh);
        EXPECT_EQ(Active(), signedIn);
        EXPECT_EQ(Stored()->Context->Token, signedIn->Token);
    }
}

TEST_F(TokenTest, ARefreshDoesNotBringBackWhoIsJustRemovedFromTheDisk) {
    LogIn(session_);
    outside_->MayDelete.emplace();
    outside_->Written.clear();
    const auto secrets = outside_->Secrets.size();
    const auto refresh = tokens_->RefreshAccessTokenAsync(true);
    const auto signedOut = tokens_->SetActiveTokenAsync(New<AccessContext>(*Active()), false);
    while (outside_->Secrets.size() == secrets)
        RunToEnd(NextTurn());
    for (int turn = 0; turn < 10; ++turn) // the answer is being read
        RunToEnd(NextTurn());
    outside_->MayDelete->Set();
    RunToEnd(signedOut);
    RunToEnd(refresh);
    EXPECT_EQ(outside_->Written.filter("Access").size(), 1);
}

TEST_F(TokenTest, EachKindOfExchangeSaysWhatTheTokenIsFor) {
    const auto grant = RunToEnd(session_->Core.Devices->GetCachedDeviceGrantAsync());
    const auto before = Active();
    const auto anonymous = RunToEnd(tokens_->GetAnonymousTokenAsync(grant));
    EXPECT_EQ(Active(), before);

    struct Case {
        std::function<Task<>()> Exchange;
        QStringList Modes;
    };
    for (const Case& row : {
             Case{[&] { return tokens_->ExchangeGrantAsync(grant, "kest"); }, {"kest"}},
             Case{[&] { return tokens_->ExchangeGrantAsync(grant); }, {"kest"}},
             Case{[&] { return tokens_->ExchangeGrantAsync(grant, "other"); }, {"kest", "other"}},
             Case{[&] { return tokens_->ResetAsync(grant); }, {}},
             Case{
                 [&] { return tokens_->ExchangeOffDeviceTokenAsync(anonymous->RefreshToken, "phone"); },
                 {"phone"}
             },
             Case{[&] { return tokens_->HealConfusedTokenAsync(anonymous->RefreshToken); }, {"kest"}},
             Case{[&] { return tokens_->SetActiveTokenAsync(anonymous, false); }, {}},
             Case{[&] { return tokens_->SetActiveTokenAsync(anonymous, true); }, {"kest"}},
         }) {
        RunToEnd(row.Exchange());
        const List<QString> modes = Stored()->Modes;
        EXPECT_EQ(QStringList(modes.begin(), modes.end()), row.Modes);
        EXPECT_EQ(tokens_->IsAccessModeSet(), !row.Modes.isEmpty());
    }
}

TEST_F(TokenTest, WithoutATokenThereIsNothingToRefresh) {
    Kill();
    machine_ = System::MakeMachine();
    Kill();
    const auto tokens = Create()->Core.Tokens;
    EXPECT_TRUE(Throws<InvalidOperation>(tokens->RefreshAccessTokenAsync(false)));
    EXPECT_TRUE(Throws<InvalidOperation>(tokens->HealConfusedTokenAsync("r")));
    EXPECT_THROW(tokens->GetAccessState(), InvalidOperation);
    EXPECT_FALSE(RunToEnd(tokens->GetAccessTokenAsync()));
}

TEST_F(TokenTest, AnUnreadableAnswerTellsNoSecret) {
    AddFault(R"({"where": "token/exchange", "broken": true, "times": 1})");
    EXPECT_TRUE(Throws<UnexpectedErrorException>(session_->ReauthorizeAsync()));
    for (const char* answer : {R"({"access_token": ["hidden"]})", R"({"access_token": {"value": "hidden"}})"})
        try {
            FromJson<AccessContext>(Json::Parse(answer));
            ADD_FAILURE() << answer;
        } catch (const JsonFailure& failure) {
            EXPECT_FALSE(failure.Message.contains("hidden")) << failure.what();
        }
}
