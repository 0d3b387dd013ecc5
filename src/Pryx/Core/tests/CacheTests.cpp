#include "Pryx/Core/Cache.h"

#include "Platform/Testing/Testing.h"

using namespace Pryx::Core;
using namespace Testing;

namespace {
class CacheTest : public testing::Test {
protected:
    int Get(Cache<int>& cache, CacheOptions options = {}) {
        return RunToEnd(cache.GetValueAsync([this](CancellationToken) { return Make(); }, options));
    }

    Task<int> Make() {
        const Completion<int> made;
        if (fails_)
            made.Fail(TimeoutFailure());
        made.Set(made_ + 1);
        made_ += !fails_;
        return made.Task();
    }

    const FrozenClock clock_;
    const AlertLog alerts_;
    int made_ = 0;
    bool fails_ = false;
};
} // namespace

TEST_F(CacheTest, RenewsWhatHasGrownOld) {
    struct Case {
        std::optional<TimeSpan> TimeToLive;
        TimeSpan After;
        int Value;
    };
    for (const auto& [timeToLive, after, value] : std::vector<Case>{
             {{}, 0s, 2},
             {0s, 0s, 2},
             {-1s, 0s, 2},
             {1min, 59s, 1},
             {1min, 60s, 2},
             {1min, -1s, 2},
             {Forever, 24h * 9999, 1}
         }) {
        made_ = 0;
        Cache<int> cache(timeToLive);
        EXPECT_EQ(Get(cache), 1);
        Clock::Advance(after);
        EXPECT_EQ(Get(cache), value);
        EXPECT_EQ(Get(cache, {.CheckMostRecent = true}), value + 1);
    }
}

TEST_F(CacheTest, FallsBackOnlyToAnEarlierValue) {
    const CacheOptions withFallback{.FallbackOnFailure = true};
    Cache<int> cache;
    fails_ = true;
    EXPECT_THROW(Get(cache, withFallback), TimeoutFailure);
    fails_ = false;
    EXPECT_EQ(Get(cache), 1);
    const auto stored = cache.TimeStamp;
    Clock::Advance(1s);
    fails_ = true;
    EXPECT_EQ(Get(cache, withFallback), 1);
    EXPECT_EQ(cache.TimeStamp, stored);
    EXPECT_THROW(Get(cache), TimeoutFailure);

    const CancellationSource cancelled;
    cancelled.Cancel();
    const auto wait = [](CancellationToken token) -> Task<int> {
        co_await Delay(1s, token);
        co_return 0;
    };
    EXPECT_TRUE(Throws<Cancelled>(cache.GetValueAsync(wait, withFallback, cancelled.Token())));
}

TEST_F(CacheTest, EntriesKeepTheirFirstTimeToLive) {
    Dict<Ref<Cache<int>>> entries;
    const auto get = [&](TimeSpan timeToLive) {
        const auto make = [this](CancellationToken) { return Make(); };
        return RunToEnd(GetCacheValueAsync(entries, "a", timeToLive, make));
    };
    EXPECT_EQ(get(1min), 1);
    Clock::Advance(30s);
    EXPECT_EQ(get(1s), 1);
    Clock::Advance(30s);
    EXPECT_EQ(get(1s), 2);
}

TEST(CacheKey, TellsTextsNumbersAndNullsApart) {
    EXPECT_EQ(CreateCacheKey(5, "abc", Value()), "5_'abc'_{NULL}");
    EXPECT_EQ(CreateCacheKey(Value::Items{1, 2}), "1,2");
    EXPECT_EQ(CreateCacheKey(), "");
}
