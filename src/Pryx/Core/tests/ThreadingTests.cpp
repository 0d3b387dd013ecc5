/*
 * Checks messaging, the task queue and the helpers for cancelling, sharing and abandoning tasks.
 * Where time matters a FrozenClock holds it still, so a delay ends only when the test advances the
 * clock or cancels it, and the order of events is exact. Work leaves its traces in a text or list,
 * which is compared with the expected sequence. The queue tests share one fixture, whose Push
 * feeds the queue with pieces that log their start and their end.
 */
#include "Pryx/Core/AsyncExtensions.h"
#include "Pryx/Core/ConcurrentTaskManager.h"
#include "Pryx/Core/DeferrableOf.h"
#include "Pryx/Core/PropertyChangedMessage.h"
#include "Pryx/Core/TaskQueue.h"

#include "Platform/Testing/Testing.h"

using namespace Pryx::Core;
using namespace Testing;

// ---- Messenger

namespace {
struct Greeting {
    QString Text;
};

struct Farewell {};

struct Listener : Object {
    explicit Listener(Messenger& messenger) {
        // The handler captures a bare this, so it must not be called once the listener is gone.
        // Registering with the listener as recipient is what ties the two lifetimes together.
        messenger.Register<Greeting>(this, [this](Greeting& greeting) { Heard += greeting.Text; });
    }

    QStringList Heard;
};
} // namespace

TEST(Messenger, ReachesLivingRecipientsOfTheType) {
    const auto messenger = New<Messenger>();
    // A message without recipients is no error.
    messenger->Send(Greeting{"nobody"});
    const auto listener = New<Listener>(*messenger);
    auto gone = New<Listener>(*messenger);
    // The weak reference shows that the messenger does not keep its recipients alive: releasing
    // the last reference destroys the listener although it is still registered.
    const Weak<Listener> weak = gone;
    gone = {};
    EXPECT_FALSE(weak.Lock());
    messenger->Send(Greeting{"hello"});
    // Handlers are chosen by the type of the message, so the listener for Greeting hears nothing
    // of this one.
    messenger->Send(Farewell());
    EXPECT_EQ(listener->Heard, QStringList("hello"));
}

TEST(Messenger, HandlersMayRegisterAndLeaveWhileAMessageIsSent) {
    const auto messenger = New<Messenger>();
    QStringList heard;
    Connection late, leaving;
    // The first handler changes the list of handlers while it is being walked. What it removes is
    // no longer called in this round, and what it adds is not called yet, so only "first" is
    // heard.
    const Connection first = messenger->Register<Greeting>([&](Greeting&) {
        heard += "first";
        // Assigning an empty connection ends the registration before its turn has come.
        leaving = {};
        late = messenger->Register<Greeting>([&](Greeting&) { heard += "late"; });
    });
    leaving = messenger->Register<Greeting>([&](Greeting&) { heard += "leaving"; });
    messenger->Send(Greeting());
    EXPECT_EQ(heard, QStringList("first"));
}

// ---- TaskQueue

namespace {
class TaskQueueTest : public testing::Test {
protected:
    using Immediacy = TaskQueueImmediacy;
    using Priority = TaskQueuePriority;

    // A piece of a second, which logs how it ended.
    Task<bool> Push(QString name, Immediacy immediacy, Priority priority) {
        return queue_->PushAsync(
            [this, name](CancellationToken token) { return Work(name, token); }, immediacy, priority
        );
    }

    // Logs the name at the start and the outcome at the end, so log_ shows which pieces ran, in
    // what order and how they ended. A piece that was dropped while waiting leaves no trace.
    Task<> Work(QString name, CancellationToken token) {
        log_ += name;
        const Completion<> ended;
        // The coroutine gets its data as parameters, because these are copied into its frame.
        // Captures would live in the lambda object, which is destroyed at the end of this
        // statement while the coroutine still waits.
        return Async(
            [](QStringList* log, QString name, CancellationToken token) -> Task<> {
                // Settle keeps a cancellation from leaving the coroutine here, so that the outcome
                // can be logged first.
                const auto delay = co_await Settle(Delay(1s, token));
                *log += name + (delay.Failure ? " cancelled" : " done");
                // Passes the cancellation on to the queue after all; without this line a cancelled
                // piece would look like one that was done.
                co_await delay.Work;
            },
            &log_,
            name,
            token
        );
    }

    const FrozenClock clock_;
    // Declared before queue_ and so destroyed after it, since the pieces write here through a
    // pointer.
    QStringList log_;
    Ref<TaskQueue> queue_ = New<TaskQueue>();
};
} // namespace

// The first piece starts at once, even though it is optional. While it runs, b waits and gives way
// to newer pieces, whereas the mandatory c stays. Three pieces of 1 s each fill the 3 s.
TEST_F(TaskQueueTest, PatientPiecesWaitAndOptionalOnesAreDroppedForNewerOnes) {
    const auto a = Push("a", Immediacy::Patient, Priority::Optional);
    const auto b = Push("b", Immediacy::Patient, Priority::Optional);
    const auto c = Push("c", Immediacy::Patient, Priority::Mandatory);
    const auto d = Push("d", Immediacy::Patient, Priority::Optional);
    EXPECT_TRUE(queue_->IsTaskRunning());
    Clock::Advance(3s);
    EXPECT_EQ(log_, QStringList({"a", "a done", "c", "c done", "d", "d done"}));
    EXPECT_TRUE(RunToEnd(a));
    // A dropped piece reports false to its caller instead of throwing.
    EXPECT_FALSE(RunToEnd(b));
    EXPECT_TRUE(RunToEnd(c));
    EXPECT_TRUE(RunToEnd(d));
    EXPECT_FALSE(queue_->IsTaskRunning());
}

// A greedy piece cancels the one before it, even a mandatory one, but starts only when that one
// has ended, as "a cancelled" ahead of "b" shows. Only c uses up time, so 1 s is enough.
TEST_F(TaskQueueTest, TheNewestGreedyPieceWins) {
    const auto a = Push("a", Immediacy::Greedy, Priority::Mandatory);
    const auto b = Push("b", Immediacy::Greedy, Priority::Mandatory);
    const auto c = Push("c", Immediacy::Greedy, Priority::Mandatory);
    Clock::Advance(1s);
    EXPECT_EQ(log_, QStringList({"a", "a cancelled", "b", "b cancelled", "c", "c done"}));
    EXPECT_FALSE(RunToEnd(a));
    EXPECT_FALSE(RunToEnd(b));
    EXPECT_TRUE(RunToEnd(c));
}

TEST_F(TaskQueueTest, FailuresReachOnlyTheirOwnCaller) {
    // Fails after 1 s and must neither stop the queue nor spoil the next piece, which needs the
    // second of the 2 s.
    const auto failing = queue_->PushAsync([](CancellationToken) -> Task<> {
        co_await Delay(1s);
        throw TimeoutFailure();
    });
    const auto next = Push("next", Immediacy::Patient, Priority::Mandatory);
    // This piece throws Cancelled by itself, without the queue having asked for it. Its caller
    // therefore gets the exception and not the false that stands for a piece the queue gave up.
    const auto ownCancellation =
        queue_->PushAsync([](CancellationToken) -> Task<> { throw Cancelled(); }, {}, Priority::Mandatory);
    Clock::Advance(2s);
    EXPECT_TRUE(Throws<TimeoutFailure>(failing));
    EXPECT_TRUE(RunToEnd(next));
    EXPECT_TRUE(Throws<Cancelled>(ownCancellation));
}

TEST_F(TaskQueueTest, PurgingLeavesNothingBehind) {
    // Purging an empty queue simply ends.
    RunToEnd(queue_->PurgeAsync());
    const auto a = Push("a", Immediacy::Patient, Priority::Optional);
    const auto b = Push("b", Immediacy::Patient, Priority::Optional);
    // The clock stands still, so the purge can end only by cancelling the running a. The waiting b
    // is dropped without having started; both callers get false.
    RunToEnd(queue_->PurgeAsync(Immediacy::Greedy));
    EXPECT_FALSE(RunToEnd(a));
    EXPECT_FALSE(RunToEnd(b));
    EXPECT_EQ(log_, QStringList({"a", "a cancelled"}));
}

// ---- Others

TEST(CancelAsync, WaitsForTheEndAndPassesOnRealFailures) {
    const FrozenClock clock;
    const CancellationSource source;
    const auto slow = Delay(1s);
    // The first delay listens to the token and ends at once, while slow does not and takes its
    // full second. The result has to wait for both, and the cancellation it caused itself does not
    // count as a failure.
    const auto ended = CancelAsync(source, {Delay(5s, source.Token()), slow});
    EXPECT_FALSE(ended.IsCompleted());
    Clock::Advance(1s);
    RunToEnd(ended);
    const Completion<> failed;
    failed.Fail(TimeoutFailure());
    // The source is cancelled already, so this delay ends right away. The timeout is not a
    // cancellation and must not be swallowed along with it.
    EXPECT_TRUE(Throws<TimeoutFailure>(CancelAsync(source, {Delay(5s, source.Token()), failed.Task()})));
}

TEST(ConcurrentTaskManager, SharesAFetchUntilTheLastCallerHasGivenUp) {
    const FrozenClock clock;
    QList<CancellationToken> fetches;
    // Each fetch returns its own number, so a result tells which fetch it came from, and the kept
    // tokens tell whether a fetch was asked to stop.
    const auto manager = New<ConcurrentTaskManager<int>>([&fetches](CancellationToken token) {
        fetches += token;
        return Async(
            [](int number) -> Task<int> {
                co_await Delay(1s); // deaf to its token
                co_return number;
            },
            int(fetches.size())
        );
    });
    const CancellationSource first, second;
    const auto a = manager->GetValueAsync(first.Token());
    const auto b = manager->GetValueAsync(second.Token());
    // Both callers share fetch 1. When the first gives up, only its own wait is cancelled; the
    // fetch is asked to stop once the second has left too.
    first.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(a));
    EXPECT_FALSE(fetches[0].stop_requested());
    second.Cancel();
    EXPECT_TRUE(fetches[0].stop_requested());
    EXPECT_TRUE(Throws<Cancelled>(b));

    // Fetch 1 is still sleeping at this point, so the 2 proves that a new fetch was started.
    const auto late = manager->GetValueAsync(); // does not inherit the cancelled fetch
    Clock::Advance(1s);
    EXPECT_EQ(RunToEnd(late), 2);
    // A finished result is not kept: asking again starts fetch 3.
    const auto again = manager->GetValueAsync();
    Clock::Advance(1s);
    EXPECT_EQ(RunToEnd(again), 3);
}

TEST(Messenger, ChoosesRecipientsByTokenClassAndRegistration) {
    struct Special : Object {};
    using Changed = PropertyChangedMessage<int>;
    const auto messenger = New<Messenger>();
    const auto plain = New<Object>();
    const auto special = New<Special>();
    QString heard;
    messenger->Register<Changed>(plain.Get(), [&] { heard += 'p'; });
    messenger->Register<Changed>(plain.Get(), [&] { heard += 't'; }, "token");
    // Registered for the base class of the message, so it also hears the derived Changed. It is
    // expected ahead of the exact registration, as "sp" shows.
    messenger->RegisterForDerived<MessageBase>(special.Get(), [&] { heard += 's'; });
    const Changed message(1, 2, "Count");
    messenger->Send(message);
    EXPECT_EQ(std::exchange(heard, {}), "sp");
    // With a token only the registration under that token is reached, not the two without one.
    // SendTo then picks by the class of the recipient, which leaves out plain.
    messenger->Send(message, "token");
    messenger->SendTo<Special>(message);
    EXPECT_EQ(std::exchange(heard, {}), "ts");
    // Removes only the registration under the token, so plain keeps its other one. The call for
    // special names no message type and takes away all it had.
    messenger->Unregister<Changed>(plain.Get(), "token");
    messenger->Unregister(special.Get());
    messenger->Send(message, "token");
    messenger->Send(message);
    EXPECT_EQ(heard, "p");
}

TEST(NoAwait, HandsWhatIsNotToleratedToTheApplication) {
    const FrozenClock clock;
    const AlertLog alerts;
    QStringList failures;
    const Connection told = System::Application::Instance().Failed.Connect([&](Caught& failure) {
        failures += failure.As<Failure>()->Name();
    });
    const auto fail = []() -> Task<> { co_return throw InvalidOperation("No."); };
    // The same failure is thrown twice: here it is named as tolerated and stays silent, on the
    // next line it is not and reaches the application.
    NoAwait<InvalidOperation>(Async(fail));
    NoAwait(Async(fail));
    // Nobody waits for this task, so its timeout after 1 s would go unnoticed if it were not
    // handed to the application.
    TimeoutAsync([](CancellationToken token) { return Delay(1h, token); }, 1s);
    Clock::Advance(1s);
    EXPECT_EQ(failures, (QStringList{InvalidOperation("").Name(), TimeoutFailure().Name()}));
}

TEST(InvokeAsync, GivesTheResultsInTheOrderOfTheHandlers) {
    Event<DeferrableOf<int>> asked;
    const Completion<int> first, second;
    const Connection one = asked.Connect([&](DeferrableOf<int>& e) { e.Defer(first.Task()); });
    const Connection two = asked.Connect([&](DeferrableOf<int>& e) { e.Defer(second.Task()); });
    const auto results = InvokeAsync<int>(asked, {});
    // The second handler's value arrives first, yet the results are expected as 1, 2: the order of
    // connection decides, not the order of completion.
    second.Set(2);
    first.Set(1);
    EXPECT_EQ(RunToEnd(results), (std::vector{1, 2}));
}
