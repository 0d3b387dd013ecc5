/*
 * Exercises the helpers that share, cache or repeat asynchronous work, then those that read
 * tokens, heal them and convert enums. The stash, cache and timed retry tests freeze the clock,
 * start tasks and move time on by hand, so the order of calls and advances matters in each of
 * them. Counters of started work show whether callers shared one run. For the healing test one
 * object plays both managers and records the refresh token it was given.
 */
#include "Kest/Sdk/Helpers/EnumExtensions.h"
#include "Kest/Sdk/Helpers/JwtHelpers.h"
#include "Kest/Sdk/Helpers/RetryManager.h"
#include "Kest/Sdk/Helpers/Stash.h"
#include "Kest/Sdk/Helpers/TokenHealHelpers.h"

#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Testing;

namespace {
// Answers "1", "2" … after a second each; a cancelled population ends at once.
class StashTest : public testing::Test {
protected:
    StashTest() {
        // The number is taken when a population starts, not when it ends, so one that is dropped
        // halfway uses up its number and the next answers "2".
        stash_->SetStashPopulateTask([this](CancellationToken token) { return Answer(++started_, token); });
    }

    static Task<QString> Answer(int number, CancellationToken token) {
        co_await Delay(1s, token);
        co_return QString::number(number);
    }

    const FrozenClock clock_;
    int started_ = 0;
    Ref<ThreadSafeStash<QString>> stash_ = New<ThreadSafeStash<QString>>();
};
} // namespace

TEST_F(StashTest, OnePopulationServesAllWhoWait) {
    const CancellationSource impatient;
    const auto first = stash_->EnsureStashFreshnessAsync(impatient.Token());
    const auto second = stash_->EnsureStashFreshnessAsync();
    // Ends only the first wait; the population goes on for the second caller.
    impatient.Cancel();
    Clock::Advance(1s);
    EXPECT_TRUE(Throws<Cancelled>(first));
    RunToEnd(second);
    RunToEnd(stash_->EnsureStashFreshnessAsync());
    EXPECT_EQ(stash_->GetStashValue(), "1");
    EXPECT_EQ(started_, 1);
}

TEST_F(StashTest, AValueFromElsewhereBeatsTheRunningPopulation) {
    const auto waiting = stash_->EnsureStashFreshnessAsync();
    stash_->SetStashValue("outside");
    EXPECT_TRUE(waiting.IsCompleted());
    // Passes the moment at which the population would have answered "1", which must not replace
    // the outside value.
    Clock::Advance(1s);
    EXPECT_EQ(stash_->GetStashValue(), "outside");
    EXPECT_EQ(started_, 1);
}

TEST_F(StashTest, ClearingStartsTheRunningPopulationAnew) {
    const auto waiting = stash_->EnsureStashFreshnessAsync();
    // Population 1 would end at 1 s. Clearing at 0.5 s starts population 2, which ends at 1.5 s
    // with "2".
    Clock::Advance(500ms);
    stash_->ClearStash();
    Clock::Advance(500ms);
    EXPECT_FALSE(waiting.IsCompleted()); // the old population would have ended now
    Clock::Advance(500ms);
    RunToEnd(waiting);
    EXPECT_EQ(stash_->GetStashValue(), "2");
    stash_->ClearStash();
    EXPECT_EQ(stash_->GetStashValue(), QString());
}

TEST_F(StashTest, AFailureLeavesItStale) {
    EXPECT_TRUE(Throws<SdkMisconfiguredException>(New<ThreadSafeStash<QString>>()->EnsureStashFreshnessAsync()
    ));
    // Throws before there is a task at all, as the lambda is no coroutine. The second call fails
    // again, since a failure does not make the stash fresh.
    stash_->SetStashPopulateTask([](CancellationToken) -> Task<QString> { throw TimeoutFailure(); });
    EXPECT_TRUE(Throws<TimeoutFailure>(stash_->EnsureStashFreshnessAsync()));
    EXPECT_TRUE(Throws<TimeoutFailure>(stash_->EnsureStashFreshnessAsync()));
}

TEST(FetchAndCache, KeepsTheOutcomeUntilItIsCleared) {
    const FrozenClock clock;
    int runs = 0;
    const auto cache = New<FetchAndCache<int>>([&runs](CancellationToken token) {
        // Run and token are passed as arguments because a coroutine's captures live in the lambda
        // object, which may be gone when the delay ends.
        return Async(
            [](int run, CancellationToken token) -> Task<int> {
                co_await Delay(1s, token);
                if (run == 1)
                    throw TimeoutFailure();
                co_return run;
            },
            ++runs,
            token
        );
    });
    const CancellationSource impatient;
    const auto cancelled = cache->GetValueAsync(impatient.Token());
    impatient.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(cancelled));
    // Shares run 1 with the cancelled call, so runs is still 1 below.
    const auto shared = cache->GetValueAsync();
    Clock::Advance(1s);
    EXPECT_TRUE(Throws<TimeoutFailure>(shared));
    // The cache keeps a failure too: this call gets the stored one and starts no run.
    EXPECT_TRUE(Throws<TimeoutFailure>(cache->GetValueAsync()));
    EXPECT_EQ(runs, 1);
    cache->ClearCache();
    const auto fresh = cache->GetValueAsync();
    Clock::Advance(1s);
    EXPECT_EQ(RunToEnd(fresh), 2);
}

TEST(RetryAsync, WaitsLongerEachTimeAndGivesUp) {
    struct Case {
        TimeSpan Base;
        double Multiplier;
        int MaxAttempts;
        std::optional<TimeSpan> Longest;
        std::vector<int> AttemptsAt; // seconds
    };
    // Each wait is the one before times the multiplier, and from the second on it is cut to
    // Longest. Row one waits 2, 4, 5 and 5 s, for attempts at 0, 2, 6, 11 and 16. Row two keeps
    // its first wait of 10 s and then waits 5. A maximum of zero still allows one attempt.
    for (const Case& row : std::vector<Case>{
             {2s, 2, 5, 5s, {0, 2, 6, 11, 16}},
             {10s, 2, 3, 5s, {0, 10, 15}},
             {1s, 1, 3, {}, {0, 1, 2}},
             {3s, 0, 3, {}, {0, 3, 3}},
             {1s, 1e300, 2, {}, {0, 1}},
             {1s, 2, 0, {}, {0}},
         }) {
        const FrozenClock clock;
        const auto policy = New<RetryPolicy>();
        policy->RetryBasePeriod = row.Base;
        policy->RetryMultiplier = row.Multiplier;
        policy->RetryMaxAttempts = row.MaxAttempts;
        policy->RetryMaxPeriod = row.Longest;
        const TimeSpan start = Clock::Elapsed();
        std::vector<int> attempts;
        const auto attempt = [&](RetryState state, CancellationToken) -> Task<int> {
            // TotalAttempts counts the attempts already made, so it is 0 at the first.
            EXPECT_EQ(state.TotalAttempts, int(attempts.size()));
            attempts.push_back(int(ToSeconds(Clock::Elapsed() - start)));
            co_return 0;
        };
        const auto retried = RetryAsync(policy, attempt, [](int) { return true; });
        Clock::Advance(1min);
        EXPECT_TRUE(Throws<RetryFailedException>(retried));
        EXPECT_EQ(attempts, row.AttemptsAt);
    }
}

TEST(RetryAsync, ReturnsTheFirstResultThatIsGoodAndRetriesNoFailure) {
    const auto policy = New<RetryPolicy>();
    policy->RetryMaxAttempts = 9;
    int attempts = 0;
    const auto count = [&attempts](CancellationToken) -> Task<int> { co_return ++attempts; };
    EXPECT_EQ(RunToEnd(RetryAsync(policy, count, [](int result) { return result < 3; })), 3);
    const auto fail = [&attempts](CancellationToken) -> Task<int> {
        ++attempts;
        throw TimeoutFailure();
    };
    // A thrown failure passes through at once without a retry: three attempts from above and this
    // one make 4.
    EXPECT_TRUE(Throws<TimeoutFailure>(RetryAsync(policy, fail, [](int) { return true; })));
    EXPECT_EQ(attempts, 4);
}

// ---- Tokens

namespace {
QString Token(const char* payload) {
    const auto options = QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals;
    // Base64url without padding, as in a JWT; the fourth part shows that more than three do no
    // harm.
    return "header." + QByteArray(payload).toBase64(options) + ".signature.more";
}

struct Grant : Object {
    QString Assertion;
};

struct StoredToken : Object {
    QString Token;
    bool HasCorrectDeviceId = false;
};

struct Context : Object {
    QString RefreshToken = "fresh";
};

struct Managers : Object {
    Task<Ref<Grant>> GetCachedDeviceGrantAsync(CancellationToken) { co_return CachedGrant; }
    Ref<StoredToken> StoredAccessToken() const { return Stored; }
    Task<Ref<Context>> GetAnonymousTokenAsync(Ref<Grant>, CancellationToken) { co_return New<Context>(); }
    Task<> HealConfusedTokenAsync(QString refreshToken, CancellationToken) {
        HealedWith = refreshToken;
        co_return;
    }

    Ref<Grant> CachedGrant = New<Grant>();
    Ref<StoredToken> Stored = New<StoredToken>();
    QString HealedWith;
};
} // namespace

TEST(JwtHelpers, ReadsTheSecondPart) {
    // The quote and ÿ are the bytes 22 C3 BF, whose last six bits are all ones: _ in Base64url but
    // / in plain Base64. The JSON member device is read into SessionInfo.
    const auto payload =
        GetJwtPayloadParsed<AccessTokenPayload>(Token(R"({"context":{"device":{"id":"ÿ?>d"}}})"));
    EXPECT_EQ(payload->Context->SessionInfo->Id, "ÿ?>d");
    EXPECT_FALSE(GetJwtPayloadParsed<AccessTokenPayload>(Token("{}"))->Context);
    EXPECT_FALSE(GetJwtPayloadParsed<AccessTokenPayload>(Token("null")));
    for (const char* token : {"", "abc", "a.b.c", "a.!!!!.c"})
        EXPECT_THROW(GetJwtPayloadParsed<AccessTokenPayload>(token), JsonFailure) << token;
}

TEST(TokenHealHelpers, HealsOnlyATokenOfAnotherDevice) {
    const QString here = Token(R"({"context":{"device":{"id":"here"}}})");
    const QString there = Token(R"({"context":{"device":{"id":"there"}}})");
    const QString grant = Token(R"({"sub":"here"})");
    struct Case {
        QString Stored;
        bool IsKnownCorrect;
        QString Grant;
        HealTokenResult Result;
    };
    // The device id in the token is compared with sub in the grant. HasCorrectDeviceId wins over a
    // different id, and an unreadable grant or a token without an id gives Failed, with nothing
    // healed.
    for (const Case& row : std::vector<Case>{
             {"", false, grant, HealTokenResult::NotNecessary},
             {there, true, grant, HealTokenResult::NotNecessary},
             {here, false, grant, HealTokenResult::NotNecessary},
             {there, false, grant, HealTokenResult::Success},
             {there, false, "no token", HealTokenResult::Failed},
             {Token("{}"), false, grant, HealTokenResult::Failed},
         }) {
        const AlertLog alerts;
        const auto managers = New<Managers>();
        managers->Stored->Token = row.Stored;
        managers->Stored->HasCorrectDeviceId = row.IsKnownCorrect;
        managers->CachedGrant->Assertion = row.Grant;
        EXPECT_EQ(RunToEnd(TryHealTokenAsync(managers, managers)), row.Result);
        EXPECT_EQ(managers->HealedWith, row.Result == HealTokenResult::Success ? "fresh" : "");
    }
}

namespace {
// On is 4 here and the first value of Model, so a conversion by number would go wrong; Off has no
// namesake there and throws.
ENUM(Wire, Off, On = 4)
ENUM(Model, On, Standby)
} // namespace

TEST(EnumExtensions, ConvertsByName) {
    EXPECT_EQ(ConvertByName<Model>(Wire::On), Model::On);
    EXPECT_THROW(ConvertByName<Model>(Wire::Off), InvalidOperation);
}
