#include "Platform/Testing/Testing.h"

#include <algorithm>

using namespace Testing;

namespace {
FAILURE(Boom, Failure, "boom", 0x80040002)

using Log = QStringList;

// A coroutine may start in the constructor, before anybody holds the object.
class Greeter : public Object {
public:
    explicit Greeter(Log& log) : log_(log), Started(Greet("early", 1s)) {}
    ~Greeter() override { log_ += "greeter gone"; }

    Task<QString> Greet(QString whom, TimeSpan after) {
        co_await Delay(after);
        co_return name_ + " greets " + whom;
    }

    Task<> LogLater() {
        return Async(this, [this]() -> Task<> {
            co_await Delay(1s);
            log_ += name_;
        });
    }

private:
    Log& log_;
    QString name_ = "greeter";

public:
    Task<QString> Started;
};

Task<> FailAfter(TimeSpan span) {
    co_await Delay(span);
    throw Boom();
}

Task<int> NumberAfter(TimeSpan span, int number) {
    co_await Delay(span);
    co_return number;
}
} // namespace

TEST(Task, MemberCoroutineKeepsItsObjectUntilItEnds) {
    const FrozenClock clock;
    Log log;
    auto greeting = New<Greeter>(log)->Greet("you", 2s);
    Clock::Advance(1s);
    EXPECT_EQ(log, Log());
    Clock::Advance(1s);
    EXPECT_EQ(log, Log("greeter gone"));
    EXPECT_EQ(RunToEnd(greeting), "greeter greets you");
}

TEST(Task, AsyncKeepsCapturesAndOwner) {
    const FrozenClock clock;
    Log log;
    auto captured = Async([text = QString("captured")]() -> Task<QString> {
        co_await Delay(2s);
        co_return text;
    });
    Detach(New<Greeter>(log)->LogLater(), "later");
    Clock::Advance(2s);
    EXPECT_EQ(log, Log({"greeter", "greeter gone"}));
    EXPECT_EQ(RunToEnd(captured), "captured");

    auto dangling = [text = QString("x")]() -> Task<> { co_return; };
    EXPECT_DEATH((void)dangling(), "would dangle");

    struct Careless : Object {
        Task<> Run() {
            return Async([this]() -> Task<> { co_await Delay(Span); });
        }
        TimeSpan Span = 1s;
    };
    EXPECT_DEATH((void)New<Careless>()->Run(), "give Async the owner");
}

TEST(Task, ResumesWaitersInOrderInsideSet) {
    Log log;
    Completion<int> number;
    auto waitAs = [&](QString name) {
        return Async([&log, number, name]() -> Task<> {
            log += name + QString::number(co_await number.Task());
        });
    };
    auto first = waitAs("a");
    auto second = waitAs("b");
    log += "set";
    EXPECT_TRUE(number.Set(7));
    log += "after";
    EXPECT_FALSE(number.Set(8));
    EXPECT_EQ(log, Log({"set", "a7", "b7", "after"}));
}

TEST(Task, OnlyFailuresNobodySawBecomeAlerts) {
    const FrozenClock clock;
    const AlertLog alerts;
    {
        auto awaited = FailAfter(1s);
        auto forgotten = FailAfter(1s);
        auto all = WhenAll({awaited, NumberAfter(5s, 1)});
        Clock::Advance(5s);
        EXPECT_TRUE(Throws<Boom>(all));
    }
    const CancellationSource cancelled;
    cancelled.Cancel();
    Detach(Delay(1s, cancelled.Token()), "a cancellation is no failure");
    Detach(FailAfter(1s), "Unable to fail");
    Clock::Advance(1s);
    const QString boom = "(anonymous namespace).Boom: boom";
    const QString unobserved = "TaskScheduler UnobservedTaskException occurred|" + boom;
    EXPECT_EQ(alerts.Lines, Log({unobserved, "Unable to fail|" + boom}));
}

TEST(Task, WhenAllTellsARealFailureBeforeACancellation) {
    const Completion<> cancelled, failed;
    cancelled.Cancel();
    failed.Fail(Boom());
    EXPECT_TRUE(Throws<Boom>(WhenAll({cancelled.Task(), failed.Task()})));
    EXPECT_TRUE(Throws<Cancelled>(WhenAll({cancelled.Task()})));
}

TEST(Task, RefusesOtherThreads) {
    EXPECT_DEATH(RunToEnd(OnWorker([] { (void)Delay(1s); })), "Tasks belong to the main thread");
}

TEST(Guard, TryFallsBackAndSettleTellsWhy) {
    const FrozenClock clock;
    const AlertLog alerts;
    auto plain = Try(FailAfter(1s), "plain");
    auto withFallback =
        Try(Async([]() -> Task<int> {
                throw Boom();
                co_return 1;
            }),
            "with fallback",
            5);
    auto settled = Settle(Async([]() -> Task<> {
        try {
            throw Boom();
        } catch (const Failure&) {
            throw InvalidOperation(Caught::Current());
        }
        co_return;
    }));
    Clock::Advance(1s);
    EXPECT_FALSE(RunToEnd(plain));
    EXPECT_EQ(RunToEnd(withFallback), 5);
    EXPECT_EQ(alerts.Lines.size(), 2);

    auto outcome = RunToEnd(settled);
    ASSERT_TRUE(outcome.Failed<InvalidOperation>());
    EXPECT_EQ(outcome.Failure->FullName(), "Foundation.InvalidOperation");
    EXPECT_EQ(outcome.Failure->Inner.As<Boom>()->Code, 0x80040002);
}

TEST(Guard, CancellationsPassThroughTryUnlessAskedFor) {
    const CancellationSource source;
    source.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(Try(Delay(1h, source.Token()), "")));
    EXPECT_FALSE(RunToEnd(Try(Delay(1h, source.Token()), "", Also::Cancellations)));
}

TEST(Guard, OutOfMemoryIsNeverSwallowedHoweverDeep) {
    const auto wrap = [](auto failure) {
        return Caught(std::make_exception_ptr(InvalidOperation(Caught(std::make_exception_ptr(failure)))));
    };
    EXPECT_FALSE(Swallow(wrap(std::bad_alloc()), "Unable"));
    const Testing::AlertLog alerts;
    EXPECT_TRUE(Swallow(wrap(Boom()), "Unable"));
}

TEST(Cancellation, EndsTheWaitBeforeCancelReturns) {
    const FrozenClock clock;
    Log log;
    const CancellationSource page;
    const CancellationSource linked(page.Token());
    auto work = Async([&log, token = linked.Token()]() -> Task<> {
        auto delay = co_await Settle(Delay(1h, token));
        log += "ending";
        delay.Failure.Throw();
    });
    log += "cancel";
    page.Cancel();
    log += "after";
    EXPECT_EQ(log, Log({"cancel", "ending", "after"}));
    EXPECT_TRUE(Throws<Cancelled>(work));
}

TEST(Cancellation, RunningOutOfTimeIsNoCancellation) {
    const FrozenClock clock;
    auto work = NumberAfter(1h, 7);
    auto waiting = Wait(work, {}, 10s);
    const CancellationSource source;
    source.CancelAfter(5s);
    auto cancelled = Delay(1h, source.Token());
    Clock::Advance(10s);
    EXPECT_TRUE(Throws<TimeoutFailure>(waiting));
    EXPECT_TRUE(Throws<Cancelled>(cancelled));
    Clock::Advance(1h);
    EXPECT_EQ(RunToEnd(work), 7); // the work went on
}

TEST(AsyncLock, AdmitsInOrderAndSkipsThoseWhoGaveUp) {
    const FrozenClock clock;
    Log log;
    AsyncLock lock;
    const CancellationSource impatient;
    auto useAs = [&](QString name, CancellationToken cancellation = {}) {
        return Async([&log, lock, name, cancellation]() -> Task<> {
            auto held = co_await lock.Enter(cancellation);
            log += name;
            co_await Delay(1s);
        });
    };
    auto first = useAs("a");
    auto second = useAs("b", impatient.Token());
    auto third = useAs("c");
    EXPECT_EQ(log, Log("a"));
    impatient.Cancel();
    Clock::Advance(2s);
    EXPECT_EQ(log, Log({"a", "c"}));
    EXPECT_TRUE(Throws<Cancelled>(second));
    EXPECT_TRUE(lock.Enter().IsCompleted());
    const auto settled = RunToEnd(Settle(lock.Enter()));
    EXPECT_FALSE(lock.Enter().IsCompleted()); // the settled task still holds it
}

TEST(AsyncLock, ServesAnyNumberOfWaiters) {
    constexpr int Count = 20'000; // one inside the other they would fill the stack
    const AsyncLock lock;
    std::vector<int> order;
    {
        auto held = RunToEnd(lock.Enter());
        for (int i = 0; i < Count; ++i)
            Detach(
                Async([&order, lock, i]() -> Task<> {
                    auto mine = co_await lock.Enter();
                    order.push_back(i);
                }),
                "waiter"
            );
    }
    EXPECT_EQ(order.size(), Count);
    EXPECT_TRUE(std::ranges::is_sorted(order));
}

// Where Qt or the clock is the caller, a failure must not reach it.
TEST(Guard, FailuresOutsideCoroutinesBecomeAlerts) {
    const FrozenClock clock;
    const AlertLog alerts;
    const Timer timer(1s, [] { throw Boom(); });
    Clock::Advance(1s);
    const CancellationSource source;
    const OnCancelled cancelled(source.Token(), [] { throw Boom(); });
    source.Cancel();
    Post([] { throw Boom(); });
    RunToEnd(NextTurn());
    const QString boom = "|(anonymous namespace).Boom: boom";
    EXPECT_EQ(
        alerts.Lines,
        Log({"A timer failed" + boom, "Unable to cancel" + boom, "A posted function failed" + boom})
    );
}

TEST(LatestOnly, NewerRunStartsAfterTheOlderHasEnded) {
    const FrozenClock clock;
    Log log;
    LatestOnly latest;
    auto runAs = [&](QString name) {
        return latest.Run({}, [&log, name](CancellationToken cancellation) -> Task<> {
            log += name;
            auto work = co_await Settle(Delay(1s, cancellation));
            log += name + (work.Failure ? " cancelled" : " done");
        });
    };
    auto first = runAs("a");
    auto second = runAs("b");
    Clock::Advance(1s);
    EXPECT_EQ(log, Log({"a", "a cancelled", "b", "b done"}));
}

TEST(SharedRun, CallersCancelOnlyTheirOwnWait) {
    const FrozenClock clock;
    int starts = 0;
    auto start = [&starts](CancellationToken cancellation) -> Task<int> {
        const int number = ++starts;
        co_await Delay(1s, cancellation);
        co_return number;
    };
    SharedRun<int> shared(Unwatched::Stops);
    const CancellationSource one;
    const CancellationSource two;
    auto first = shared.Join(one.Token(), start);
    auto second = shared.Join(two.Token(), start);
    one.Cancel();
    EXPECT_TRUE(shared.IsRunning());
    two.Cancel();
    EXPECT_FALSE(shared.IsRunning());
    auto third = shared.Join({}, start); // comes just after the last one left: a new run
    Clock::Advance(1s);
    EXPECT_EQ(RunToEnd(third), 2);
    EXPECT_TRUE(Throws<Cancelled>(first));
    EXPECT_TRUE(Throws<Cancelled>(second));

    auto beaten = shared.Join({}, start);
    shared.Set(9);
    EXPECT_EQ(RunToEnd(beaten), 9);
}

TEST(Timer, OneThatRenewsItselfAtOnceLeavesTheEventLoopItsTurn) {
    const Completion<> turn;
    Timer timer;
    const std::function<void()> renew = [&] {
        Post([turn] { turn.Set(); });
        timer = Timer(0s, renew);
    };
    timer = Timer(0s, renew);
    RunToEnd(turn.Task());
}

TEST(OnWorker, ReturnsToTheMainThread) {
    auto threads = Async([]() -> Task<bool> {
        const bool workerIsMain = co_await OnWorker([] { return IsMainThread(); });
        co_return !workerIsMain && IsMainThread();
    });
    EXPECT_TRUE(RunToEnd(threads));
    EXPECT_TRUE(Throws<Boom>(OnWorker([] { throw Boom(); })));
}
