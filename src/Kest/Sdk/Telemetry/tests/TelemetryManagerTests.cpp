/*
 * Drives TelemetryManager with a client that notes its batches, a cache in memory and a clock that
 * only the tests move. Report puts events in by their Urn; After moves the clock, lets the workers
 * finish and hands out the batches noted since the last look; Stored shows what the cache holds. A
 * new manager over the same client and cache plays the next run of the program. Answers have to be
 * queued before the batch that takes them. The last test looks at ConcurrentTimer alone.
 */
#include "Kest/Sdk/Telemetry/ConcurrentTimer.h"
#include "Kest/Sdk/Telemetry/TelemetryManager.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Services;
using namespace Testing;

namespace {
// Notes each batch as "mervo: a b". Answers as the test says, in turn, and then with success.
struct TestClient : Object, ITelemetryClient {
    Task<TelemetryResponse> PostEventsAsync(TelemetryBatch batch, CancellationToken) override {
        return PostAsync("samples:", batch);
    }
    Task<TelemetryResponse> PostMervoEventsAsync(TelemetryBatch batch, CancellationToken) override {
        return PostAsync("mervo:", batch);
    }
    Task<ValidatedTelemetryResponse> ValidateMervoEventsAsync(TelemetryBatch batch, CancellationToken)
        override {
        // A validation takes its turn in Answers like a post. A failure there passes on to the
        // caller; a response is ignored in favour of Results.
        co_await PostAsync("validate:", batch);
        co_return ValidatedTelemetryResponse{.Results = Results};
    }

    Task<TelemetryResponse> PostAsync(QString line, TelemetryBatch batch) {
        for (const Ref<ITelemetryPayload>& event : batch)
            line += u' ' + event->Urn();
        // Noted before the answer is awaited, so batches that fail or hang are in the list too.
        Batches += line;
        if (Answers.empty())
            co_return TelemetryResponse();
        // Copied and removed before the wait, so that a batch sent meanwhile takes the next answer
        // and not this one again.
        const Task<TelemetryResponse> answer = Answers.front();
        Answers.pop_front();
        co_return co_await answer;
    }

    void Answer(TelemetryResponse response) {
        const Completion<TelemetryResponse> answer;
        answer.Set(response);
        Answers.push_back(answer.Task());
    }

    template <class F>
    void Fail() {
        // Awaiting this answer throws, as when no response came at all. A refusal by the service
        // is instead a response with its Error set, given through Answer.
        const Completion<TelemetryResponse> answer;
        answer.Fail(F());
        Answers.push_back(answer.Task());
    }

    QStringList Batches;
    // A test may also push the task of a Completion that it has not finished yet, and so hold a
    // batch in flight for as long as it likes.
    std::deque<Task<TelemetryResponse>> Answers;
    std::vector<Json> Results;
};

// In memory, for tests whose time stands still. It outlasts the managers as a disk does.
struct TestCache : Object, ICache {
    Task<> SetItemAsync(CacheKey key, Json value, CancellationToken) override {
        // Thrown before the entry is touched, so a failed write leaves the old content.
        if (IsFull)
            throw System::FileFailure("No space left on device.");
        Items[key.Name] = value;
        co_return;
    }
    Task<Json> TryGetItemAsync(CacheKey key, CancellationToken) override {
        // Differs from a missing entry, which gives null: here something may be stored that could
        // not be read.
        if (IsUnreadable)
            throw System::FileFailure();
        const Json* item = Items.Find(key.Name);
        co_return item ? *item : Json();
    }
    Task<> TryDeleteItemAsync(CacheKey key, CancellationToken) override {
        Items.Remove(key.Name);
        co_return;
    }
    // The address of the object tells caches that live at the same time apart, while managers over
    // one cache get equal paths.
    QString PathOf(const CacheKey& key) const override {
        return QString("%1/%2").arg(quintptr(this)).arg(key.Name);
    }

    Dict<Json> Items;
    bool IsFull = false;
    bool IsUnreadable = false;
};

Ref<MervoTelemetryPayload> MakeEvent(const QString& urn) {
    const auto payload = New<MervoTelemetryPayload>();
    payload->Client = New<MervoClientData>();
    payload->Client->Event = urn;
    return payload;
}

Ref<StreamSampleTelemetryPayload> MakeSample() {
    const auto payload = New<StreamSampleTelemetryPayload>();
    payload->Client = New<StreamSampleClientData>();
    return payload;
}

class TelemetryManagerTest : public testing::Test {
protected:
    TelemetryManagerTest() {
        // Batches of at most three, and 10 s until the next one when an answer names no wait. The
        // tests that don't call Read count with these numbers.
        Read(R"({"bufferConfigurationDefault": {"batchLimit": 3, "replyAfterFallback": 10}})");
    }

    // Replaces the manager, so events that waited only in the memory of the old one don't reach
    // the new one. The cache stays, and batches noted so far are forgotten.
    void Read(const char* json) {
        configuration_ = FromJson<TelemetryManagerExtrasConfiguration>(Json::Parse(json));
        manager_ = New<TelemetryManager>(configuration_, client_, cache_, logger_);
        client_->Batches.clear();
    }

    void Report(const QString& urns) {
        for (const QString& urn : urns.split(u' '))
            manager_->ReportMervoEvent(MakeEvent(urn));
    }

    // What was sent until then. Workers need a moment of real time.
    QStringList After(TimeSpan span) {
        Clock::Advance(span);
        Settle();
        // Empties the list as it returns it, so each call tells only of its own span.
        return std::exchange(client_->Batches, {});
    }

    static void Settle() {
        // Work passes back and forth between the pool and this thread. Waiting for the pool ends
        // the one part, a turn of the loop takes up what follows from it, and the repetition
        // covers work that this starts in the pool again.
        for (int i = 0; i < 3; ++i) {
            QThreadPool::globalInstance()->waitForDone();
            RunToEnd(NextTurn());
        }
    }

    // A missing entry and an empty list both give an empty text. The clock doesn't move here, but
    // writes that are under way are finished first.
    QString Stored(const QString& key = "EventBuffer") {
        Settle();
        QStringList urns;
        if (const Json* list = cache_->Items.Find(key))
            for (const Json& event : list->Members())
                urns += event[u"client"][u"event"].ToText();
        return urns.join(u' ');
    }

    FrozenClock clock_;
    Ref<TestClient> client_ = New<TestClient>();
    Ref<TestCache> cache_ = New<TestCache>();
    Ref<Logger> logger_ = New<Logger>(LogLevel::Debug);
    Ref<TelemetryManagerExtrasConfiguration> configuration_;
    Ref<TelemetryManager> manager_;
};
} // namespace

TEST_F(TelemetryManagerTest, EventsGoOutInBatchesAtThePaceOfTheService) {
    // Five events make batches of three and two. The first waits for the fallback of 10 s, the
    // second for the 30 s that the first answer asks for.
    Report("a b c d e");
    EXPECT_EQ(After(9s), QStringList());
    client_->Answer({.ReplyAfter = 30s});
    EXPECT_EQ(After(1s), QStringList("mervo: a b c"));
    EXPECT_EQ(After(29s), QStringList());
    EXPECT_EQ(After(1s), QStringList("mervo: d e"));
    EXPECT_EQ(After(1h), QStringList()); // nothing left

    client_->Answer({.ReplyAfter = -1s}); // never faster than once a second
    Report("a b c d");
    // The answer to the batch "d e" named no wait, so the fallback of 10 s holds again.
    EXPECT_EQ(After(10s), QStringList("mervo: a b c"));
    EXPECT_EQ(After(900ms), QStringList());
    EXPECT_EQ(After(100ms), QStringList("mervo: d"));
}

TEST_F(TelemetryManagerTest, WhatCouldNotBeDeliveredGoesToTheEndOfTheQueue) {
    client_->Fail<NetworkException>(); // no network
    client_->Answer({.ReplyAfter = 60s, .Error = std::make_exception_ptr(ServerErrorException())}
    );                                                                          // its trouble
    client_->Answer({.Error = std::make_exception_ptr(BadRequestException())}); // our fault
    // The queue goes from a b c d e to d e a b c after the network failure, and to b c d e a after
    // the refusal with its wait of 60 s. The bad request then drops b c d for good, which leaves e
    // a.
    Report("a b c d e");
    EXPECT_EQ(After(10s), QStringList("mervo: a b c"));
    EXPECT_EQ(After(10s), QStringList("mervo: d e a"));
    EXPECT_EQ(After(59s), QStringList());
    EXPECT_EQ(After(1s), QStringList("mervo: b c d"));
    EXPECT_EQ(After(10s), QStringList("mervo: e a"));
    EXPECT_EQ(After(1h), QStringList()); // refused events are not sent again
}

TEST_F(TelemetryManagerTest, UrgentEventsWaitWhenTheyCannotGoOut) {
    Read(R"({"bufferConfigurationDefault": {"replyAfterFallback": 10}, "fastTrack": {"urns": ["fast"]}})");
    // One failure for the sending at once and one for the forced report. Each puts the event back,
    // and the third try comes with the regular batch after 10 s.
    client_->Fail<NetworkException>();
    client_->Fail<NetworkException>();
    Report("fast");
    RunToEnd(manager_->ForceMervoReportAsync({}));
    EXPECT_EQ(After(0s), QStringList({"mervo: fast", "mervo: fast"}));
    EXPECT_EQ(After(10s), QStringList("mervo: fast"));
}

TEST_F(TelemetryManagerTest, WithoutANetworkUrgentEventsDoNotOutgrowTheQueue) {
    Read(R"({
        "bufferConfigurationDefault": {"batchLimit": 9, "queueLimit": 3, "replyAfterFallback": 10},
        "fastTrack": {"urns": ["fast"]}
    })");
    // One failure for each urgent event, so all five come back to a queue that holds three.
    for (int i = 0; i < 5; ++i)
        client_->Fail<NetworkException>();
    Report("a b fast fast fast fast fast c");
    After(0s);
    // The oldest give way: of the eight events, a, b and three of the urgent ones are gone.
    EXPECT_EQ(After(10s), QStringList("mervo: fast fast c"));
}

TEST_F(TelemetryManagerTest, BatchesThatTakeTooLongShrinkAndGrowAgain) {
    for (int i = 0; i < 3; ++i)
        client_->Answer({.Error = std::make_exception_ptr(NetworkTimeoutException())});
    // The batch a b c times out, and the limit falls to two; d e times out, and it falls to one; f
    // times out alone and is dropped. Then g goes through, and the limit grows again for a b and c
    // d e.
    Report("a b c d e f g");
    QStringList sizes;
    // Two ticks more than the six batches need, so that a further one would show. Each event is
    // noted with a space before it, so the spaces give the size.
    for (int i = 0; i < 8; ++i)
        for (const QString& batch : After(10s))
            sizes += QString::number(batch.count(u' '));
    EXPECT_EQ(sizes.join(u' '), "3 2 1 1 2 3") << "one that takes too long alone is given up";
}

TEST_F(TelemetryManagerTest, TheConfigurationDecidesWhatWaitsAndWhatIsWanted) {
    Read(R"({
        "bufferConfigurationDefault": {"batchLimit": 3, "minimumBatchSize": 2, "queueLimit": 3, "replyAfterFallback": 10},
        "qosBufferConfiguration": {"disabled": true},
        "fastTrack": {"urns": ["FAST"]},
        "prohibited": {"urns": ["secret"]}
    })");
    // Case does not matter in either list: fast matches FAST and leaves at once without a, and
    // both spellings of secret are dropped.
    Report("a fast secret SECRET");
    EXPECT_EQ(After(0s), QStringList("mervo: fast"));
    // With a still waiting these make four, so a, the oldest, gives way to the limit of three.
    Report("b c d");
    EXPECT_EQ(After(10s), QStringList("mervo: b c d")); // no more than three wait
    // One event is below the minimum batch size of two, so the timer leaves it waiting. The forced
    // report further down sends it all the same.
    Report("e");
    EXPECT_EQ(After(1h), QStringList()); // alone
    manager_->ReportBriscaEvent(MakeEvent("f"));
    // Lost, because the buffer for these events is disabled; the forced dispatch finds nothing to
    // send.
    manager_->ReportQosEvent(MakeEvent("g"));
    RunToEnd(manager_->ForceQoSDispatchAsync({}));
    RunToEnd(manager_->ForceMervoReportAsync({}));
    EXPECT_EQ(After(0s), QStringList({"mervo: e", "mervo: f"}));

    Read("{}"); // without any, there is no telemetry
    Report("a");
    EXPECT_EQ(After(1h), QStringList());
    Read(R"({"bufferConfigurationDefault": {}})"); // one by one, every second
    Report("a b");
    EXPECT_EQ(After(1s), QStringList("mervo: a"));
}

TEST_F(TelemetryManagerTest, NothingIsLostOrSentTwiceAcrossASuspension) {
    Report("a b c d");
    // Holds the first batch in flight until the test sets the answer.
    const Completion<TelemetryResponse> answer;
    client_->Answers.push_back(answer.Task());
    EXPECT_EQ(After(10s), QStringList("mervo: a b c"));
    const auto suspended = manager_->SuspendAsync({});
    EXPECT_FALSE(suspended.IsCompleted()); // the answer may still come
    answer.Set();
    // The answer was a success, so a b c are settled, and only d is kept.
    RunToEnd(suspended);
    EXPECT_EQ(Stored(), "d");
    Report("e");
    // A suspended manager still takes events and stores them, but sends none, however long it
    // lasts.
    EXPECT_EQ(After(1h), QStringList());
    EXPECT_EQ(Stored(), "d e");

    RunToEnd(manager_->ResumeAsync({}));
    EXPECT_EQ(After(10s), QStringList("mervo: d e"));
    // What is delivered must leave the cache too, or the next run would send it again.
    EXPECT_EQ(cache_->Items.size(), 0);
}

TEST_F(TelemetryManagerTest, UrgentEventsOfASuspensionGoOutAtItsEnd) {
    Read(R"({"bufferConfigurationDefault": {"batchLimit": 3}, "fastTrack": {"urns": ["fast"]}})");
    RunToEnd(manager_->SuspendAsync({}));
    // Even an urgent event only waits now. At the resume it goes out without a delay, while a and
    // b keep to the timer.
    Report("a fast b");
    EXPECT_EQ(After(1h), QStringList());
    RunToEnd(manager_->ResumeAsync({}));
    EXPECT_EQ(After(0s), QStringList("mervo: fast"));
}

TEST_F(TelemetryManagerTest, ANewRunSendsWhatTheLastOneLeft) {
    manager_->ReportStreamSample(MakeSample());
    manager_->ReportQosEvent(MakeEvent("q"));
    Report("a b");
    // A second is enough for the buffers to write their events without being told to.
    After(1s); // without a suspension: it has crashed
    EXPECT_EQ(Stored(), "a b");
    EXPECT_EQ(Stored("QosBuffer"), "q");

    manager_ = New<TelemetryManager>(configuration_, client_, cache_, logger_);
    // Reported before the resume. If it were written without a look at the cache, it would replace
    // a and b there; instead they are read and put behind it.
    Report("c");
    After(1s); // the old events are read before the new ones are written
    EXPECT_EQ(Stored(), "c a b");
    RunToEnd(manager_->ResumeAsync({}));
    EXPECT_EQ(After(0s), QStringList("samples: urn:kesttech:api:stream-sample")); // of whoever was active
    // Both buffers are due at the same time and nothing fixes their order, hence the sorting.
    QStringList sent = After(10s);
    sent.sort();
    EXPECT_EQ(sent, QStringList({"mervo: c a b", "mervo: q"}));
    EXPECT_EQ(cache_->Items.size(), 0);
}

TEST_F(TelemetryManagerTest, APlaceOfAnotherViewerIsForgottenWhereverItIs) {
    const Completion<TelemetryResponse> answer;
    client_->Answers.push_back(answer.Task());
    manager_->ReportStreamSample(MakeSample());
    // The first sample is now in flight, and the second, reported after it, waits in the buffer
    // and the cache.
    const Task<> sent = manager_->ForceStreamSampleDispatchAsync();
    manager_->ReportStreamSample(MakeSample());
    After(1s);
    EXPECT_EQ(cache_->Items.size(), 1);
    manager_->DropStreamSamples();
    // A network failure would normally put the batch back into the queue. After the drop it must
    // not, or the old viewer's place would be sent after all.
    answer.Fail(NetworkException());
    RunToEnd(sent);
    EXPECT_EQ(After(1h), QStringList());
    EXPECT_EQ(cache_->Items.size(), 0);
}

TEST_F(TelemetryManagerTest, WhatCannotBeReadNowStaysForTheNextResume) {
    const AlertLog alerts;
    Report("a");
    After(1s);
    manager_ = New<TelemetryManager>(configuration_, client_, cache_, logger_);
    // The resume has to end without an exception, and the manager has to remember that it has not
    // seen the stored events.
    cache_->IsUnreadable = true;
    RunToEnd(manager_->ResumeAsync({}));
    Report("b");
    RunToEnd(manager_->SuspendAsync({}));
    // Writing b here would overwrite a, which nobody has read yet, so b stays in memory until the
    // next resume has read the entry.
    EXPECT_EQ(Stored(), "a");
    cache_->IsUnreadable = false;
    RunToEnd(manager_->ResumeAsync({}));
    EXPECT_EQ(After(10s), QStringList("mervo: b a"));
}

TEST_F(TelemetryManagerTest, AFullDiskLosesNothing) {
    const AlertLog alerts;
    cache_->IsFull = true;
    Report("a b");
    // The write fails, but the suspension still ends normally and the events stay in memory.
    RunToEnd(manager_->SuspendAsync({}));
    Report("c");
    After(1s);
    EXPECT_EQ(alerts.Lines.size(), 1); // not at every event
    cache_->IsFull = false;
    // Suspending again tries the write again, and now all three events find room.
    RunToEnd(manager_->SuspendAsync({}));
    EXPECT_EQ(Stored(), "a b c");
    RunToEnd(manager_->ResumeAsync({}));
    EXPECT_EQ(After(10s), QStringList("mervo: a b c"));
}

TEST_F(TelemetryManagerTest, ADisturbedFileDoesNotStopTheStart) {
    const AlertLog alerts;
    // Valid JSON, but a number stands where the client's data should be, so no event can be made
    // from it.
    cache_->Items["EventBuffer"] = Json::Parse(R"([{"client": 1}])");
    RunToEnd(manager_->ResumeAsync({}));
    EXPECT_EQ(alerts.Lines.size(), 1);
}

TEST_F(TelemetryManagerTest, TheLogFeedsTheBuffers) {
    struct Recorder : Object, ILogSink {
        void Log(const Ref<LogEvent>& event) override {
            if (event->IsPublic)
                Lines += event->Message + u' ' + event->ExtraData.Write();
        }
        QStringList Lines;
    };
    const auto recorder = New<Recorder>();
    logger_->AddSink(recorder);
    // Connects the log to the manager, so that the Mervo events below reach the buffers without a
    // Report call.
    logger_->AddSink(New<MervoLogSink>(New<EnvironmentInfo>(), manager_));
    // A proper result, null, and an object without _type. The last two can't be matched to a kind
    // and are logged as Other, without spoiling the first.
    client_->Results = {
        Json::Parse(R"({"_type": "com.vadirizizodidezi.sdp.http.Success"})"), Json(), Json::Parse("{}")
    };
    // Sends the batches of this buffer to validation, so b is noted with "validate:" instead of
    // "mervo:".
    manager_->BriscaBuffer()->EnableValidation = true;
    logger_->Log(logger_.Get(), "plain");
    LogMervoEvent(logger_, logger_.Get(), MervoKind::Qos, "q");
    LogMervoEvent(logger_, logger_.Get(), MervoKind::Brisca, "b");
    LogMervoEvent(logger_, logger_.Get(), MervoKind::ApiError, "e");
    // Each kind went to a buffer of its own, which makes three batches, and "plain" is in none
    // because it is no Mervo event.
    EXPECT_EQ(After(10s), QStringList({"mervo: q", "validate: b", "mervo: e"}));
    EXPECT_EQ(
        recorder->Lines,
        QStringList(
            {R"(Success {"result":{"_type":"com.vadirizizodidezi.sdp.http.Success"}})",
             R"(Other {"result":null})",
             R"(Other {"result":{}})"}
        )
    );
}

TEST(ConcurrentTimerTest, TicksUntilItIsStopped) {
    const FrozenClock clock;
    ConcurrentTimer timer(10s);
    int ticks = 0;
    const Connection counting = timer.Tick.Connect([&] { ++ticks; });
    const auto after = [&](TimeSpan span) {
        Clock::Advance(span);
        return std::exchange(ticks, 0);
    };
    timer.Start(FirstTick::AtOnce);
    // Ticks at 0, 10 and 20 s.
    EXPECT_EQ(after(25s), 3);
    timer.Start();
    timer.Update(10s, FirstTick::AtOnce); // neither disturbs it
    // The next tick stays due at 30 s: a second start and an update to the same interval neither
    // tick at once nor begin the interval anew.
    EXPECT_EQ(after(5s), 1);
    timer.Update(4s);
    // The new interval counts from the update at 30 s, which gives ticks at 34 and 38 s.
    EXPECT_EQ(after(8s), 2);
    timer.Update(0s); // an endless loop otherwise
    EXPECT_EQ(after(1h), 0);
    timer.Stop();
    // An update sets the interval but does not start a timer that was stopped.
    timer.Update(1s);
    EXPECT_EQ(after(1h), 0);
}
