// Whether all events arrive, with a real service, a real disk, and a process that is killed on its way.

#include "Kest/Sdk/Telemetry/TelemetryManager.h"
#include "Kest/Sdk/tests/TestAccess.h"
#include "LocalService/Server/Server.h"
#include "Platform/Testing/Testing.h"

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>

using namespace Kest::Sdk;

// Five batches at the limit of 2000 that the client's process sets.
static constexpr int EventCount = 10'000;

// A service that fails every second request.
class UploadService {
public:
    UploadService() {
        server_->Routes.Add(
            {.Endpoint = "telemetry/mervoEvent", .Method = "POST", .Path = "/telemetry"},
            [this](const LocalService::Request& request) { return Take(request); }
        );
    }

    QString Address() const { return server_->Url("/telemetry").toString(); }

    QHash<QString, int> Arrivals; // by the identifier of the event
    int Requests = 0;
    std::function<void()> BeforeTaking = [] {};
    std::function<void()> AfterTaking = [] {};

private:
    LocalService::Answer Take(const LocalService::Request& request) {
        // Runs before the count goes up, so the hook sees the number of earlier requests, while
        // AfterTaking below sees the current one included.
        BeforeTaking();
        // Odd requests are refused before their body is read: of the requests 1 to 4, only the
        // events of 2 and 4 enter Arrivals.
        if (++Requests % 2)
            throw LocalService::Refusal(503, "overloaded");
        const Json events = Json::Parse(request.Body);
        for (const Json& event : events.Members())
            ++Arrivals[event[u"client"][u"eventId"].ToText()];
        AfterTaking();
        return LocalService::Answer(204);
    }

    Ref<LocalService::Server> server_ = New<LocalService::Server>();
};

// The client's side. Its clock runs ahead as fast as the requests allow.
TEST(DISABLED_TelemetryProcess, Run) {
    // Time moves only in the loop at the end, so the waits between batches cost hardly any real
    // time.
    const Testing::FrozenClock clock;
    const auto endpoint = New<ServiceEndpoint>();
    endpoint->Method = "POST";
    endpoint->Href = qEnvironmentVariable("TELEMETRY_ADDRESS");
    // The loop at the end moves the clock by a second at each turn, so a day leaves room for a
    // request that spans many turns.
    endpoint->Timeout = 24h;
    endpoint->Headers = {{"Authorization", "Bearer {accessToken}"}};
    const auto client = New<ClientConfiguration>();
    client->Endpoints["mervoEvent"] = endpoint;
    const auto buffers = New<TelemetryManagerExtrasConfiguration>();
    buffers->DefaultBufferConfiguration = New<TelemetryBufferConfiguration>();
    buffers->DefaultBufferConfiguration->BatchLimit = 2000;

    const auto logger = New<Logger>(LogLevel::Info);
    const auto folder = System::OpenFolder(qEnvironmentVariable("TELEMETRY_FOLDER"));
    // The ServiceCaller gets a Logger of its own, so that nothing it logs reaches the sink below
    // and joins the counted events.
    const auto manager = New<TelemetryManager>(
        buffers,
        New<TelemetryClient>(New<ServiceCaller>(
            client, New<HttpStack>(System::MakeHttpClient()), New<TestAccess>(), New<Logger>()
        )),
        New<FileCache>(folder, System::MakeSecrets(), "telemetry"),
        logger
    );
    // Takes up what a killed process left in the folder. With a count of 0, nothing else is there
    // to send.
    RunToEnd(manager->ResumeAsync({}));
    logger->AddSink(New<MervoLogSink>(New<EnvironmentInfo>(), manager));
    for (int i = qEnvironmentVariableIntValue("TELEMETRY_COUNT"); i > 0; --i)
        LogMervoEvent(logger, logger.Get(), MervoKind::Api, "urn:test");
    RunToEnd(manager->SuspendAsync({})); // now all of them have a file, which is gone with the last one
    RunToEnd(manager->ResumeAsync({}));
    // Each turn gives a second to the timers but at most about 5 ms of real time to the network.
    // The undelivered events have their files in the folder, so an empty list means that all are
    // delivered.
    do {
        Clock::Advance(1s);
        QCoreApplication::processEvents(QEventLoop::AllEvents, 5);
    } while (!RunToEnd(folder->ListAsync("telemetry")).isEmpty());
}

class DeliveryTest : public testing::Test {
protected:
    // Starts this same test program again, with a filter for the client's side alone; its name
    // keeps that test out of ordinary runs. Each start gets the same folder, so the second process
    // finds the files of the first.
    void Start(int count) {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("TELEMETRY_ADDRESS", service_.Address());
        environment.insert("TELEMETRY_FOLDER", folder_.path());
        environment.insert("TELEMETRY_COUNT", QString::number(count));
        process_.setProcessEnvironment(environment);
        process_.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        process_.start(
            QCoreApplication::applicationFilePath(),
            {"--gtest_also_run_disabled_tests", "--gtest_filter=DISABLED_TelemetryProcess.Run"}
        );
    }

    // The event loop must keep turning here, because the service in this process has to answer the
    // child meanwhile. Gives -1 after a kill or a crash, and otherwise the exit code, which is 0
    // when the child's test has passed.
    int WaitForEnd() {
        while (process_.state() != QProcess::NotRunning)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        return process_.exitStatus() == QProcess::CrashExit ? -1 : process_.exitCode();
    }

    // Counts events, not deliveries: one that arrived three times adds 1.
    int CountTwice() const {
        return int(std::count_if(service_.Arrivals.begin(), service_.Arrivals.end(), [](int n) {
            return n > 1;
        }));
    }

    UploadService service_;
    QTemporaryDir folder_;
    QProcess process_;
};

TEST_F(DeliveryTest, EachEventArrivesOnceAlthoughTheClientIsKilled) {
    // The kill comes with the fifth request. Until then 1 and 3 were refused and 2 and 4 taken,
    // which makes the 4000 arrivals below. The fifth is odd and refused too, so none of its events
    // counts.
    service_.BeforeTaking = [this] {
        if (service_.Requests == 4)
            process_.kill();
    };
    Start(EventCount);
    EXPECT_EQ(WaitForEnd(), -1);
    EXPECT_EQ(service_.Arrivals.size(), 4000);
    service_.BeforeTaking = [] {};
    // Logs nothing new. The requests go on at 6, and with 6, 8 and 10 taken, the remaining 6000
    // events arrive.
    Start(0);
    EXPECT_EQ(WaitForEnd(), 0);
    EXPECT_EQ(service_.Arrivals.size(), EventCount);
    EXPECT_EQ(CountTwice(), 0);
}

// Nobody can know whether a batch has arrived whose answer has not. It comes again, and the service knows its
// events by their identifiers.
TEST_F(DeliveryTest, OnlyABatchWithoutAnswerComesTwice) {
    // Request 2 has been counted, but its answer is not yet sent when the client dies, so the
    // client's files still hold that batch. The second process sends all 4000 with the requests 4
    // and 6, and the 2000 of request 2 arrive again. The count has passed 2 by then, so the hook
    // spares that process.
    service_.AfterTaking = [this] {
        if (service_.Requests == 2)
            process_.kill();
    };
    Start(4000);
    EXPECT_EQ(WaitForEnd(), -1);
    Start(0);
    EXPECT_EQ(WaitForEnd(), 0);
    EXPECT_EQ(service_.Arrivals.size(), 4000);
    EXPECT_EQ(CountTwice(), 2000);
}

TEST(TelemetryFigures, LoggingOneEvent) {
    const auto buffers = New<TelemetryManagerExtrasConfiguration>();
    buffers->DefaultBufferConfiguration = New<TelemetryBufferConfiguration>();
    // An hour between uploads, so that none falls into the measurement.
    buffers->DefaultBufferConfiguration->ReplyAfterFallback = 3600;
    const auto logger = New<Logger>(LogLevel::Info);
    const auto manager = New<TelemetryManager>(
        buffers,
        New<TelemetryClient>(New<ServiceCaller>(
            New<ClientConfiguration>(), New<HttpStack>(System::MakeHttpClient()), New<TestAccess>(), logger
        )),
        New<FileCache>(System::MakeFolder(), System::MakeSecrets(), "telemetry"),
        logger
    );
    logger->AddSink(New<MervoLogSink>(New<EnvironmentInfo>(), manager));
    constexpr int Rounds = 10; // the quickest counts: other programs may hold up the rest
    double each = std::numeric_limits<double>::max();
    for (int round = 0; round < Rounds; ++round) {
        QElapsedTimer time;
        time.start();
        for (int i = 0; i < EventCount / Rounds; ++i)
            LogMervoEvent(logger, logger.Get(), MervoKind::Api, ApiEvents::GetAccount);
        // A round logs 1000 events, and the result is in microseconds for each: 20,000,000 ns for
        // a round give 20.
        each = std::min(each, double(time.nsecsElapsed()) * Rounds / EventCount / 1000);
    }
    if (qEnvironmentVariableIsSet("FIGURES"))
        qInfo("logging one event: %.2f µs", each);
    EXPECT_LT(each, __has_feature(address_sanitizer) ? 500 : 100); // 10 are the aim, in an optimised build
}
