/*
 * Sends events through a Logger and looks at what its sinks receive: which levels pass, which
 * correlation identifiers an event keeps, and in what order events arrive when one sink replaces
 * another. Recorder is the sink for the first two tests, the third buffers telemetry events and
 * hands them over, and the last one compares a telemetry payload with its exact JSON text.
 */
#include "Kest/Sdk/Logging/LoggingApi.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;

namespace {
struct Recorder : Object, ILogSink {
    void Log(const Ref<LogEvent>& event) override {
        Messages += event->Message;
        Events.push_back(event);
    }

    QStringList Messages;
    std::vector<Ref<LogEvent>> Events;
};
} // namespace

TEST(LoggerTest, PassesOnWhatTheLevelLetsThrough) {
    const struct {
        LogLevel Base;
        QStringList Expected;
    } cases[]{
        {LogLevel::None, {}},
        {LogLevel::Trace, {"plain", "info", "error"}},
        {LogLevel::Info, {"info", "error"}},
        {LogLevel::Error, {"error"}},
    };
    for (const auto& [base, expected] : cases) {
        const auto logger = New<Logger>(base);
        const auto sink = New<Recorder>();
        logger->AddSink(sink);
        // Adding the same sink again must change nothing: each message is expected once.
        logger->AddSink(sink);
        // The short form logs below Info: it passes at Trace here and at Debug in the next test.
        logger->Log(logger.Get(), "plain");
        logger->Log(New<LogEvent>(logger.Get(), "info", Json(), LogLevel::Info));
        logger->Log(New<LogEvent>(logger.Get(), "error", Json(), LogLevel::Error));
        EXPECT_EQ(sink->Messages, expected);
    }
}

TEST(LoggerTest, EventsKeepTheIdentifiersOfTheirMoment) {
    const auto logger = New<Logger>(LogLevel::Debug);
    const auto sink = New<Recorder>();
    const auto api = New<LoggingApi>(logger, false);
    api->AddLogSink(sink);
    api->RegisterCorrelationId("1", "tracking");
    logger->Log(logger.Get(), "first");
    // A key in use cannot be overwritten; it must be deregistered first. The event logged before
    // that keeps "1", while the api goes on to "2".
    EXPECT_THROW(api->RegisterCorrelationId("2", "tracking"), ArgumentFailure);
    api->DeregisterCorrelationId("tracking");
    api->RegisterCorrelationId("2", "tracking");
    EXPECT_EQ(sink->Events[0]->CorrelationIds.At("tracking"), "1");
    EXPECT_EQ(sink->Events[0]->Source.Name(), "Kest::Sdk::Logger");
    EXPECT_EQ(api->CorrelationIds().At("tracking"), "2");

    api->LogMervoEvent(New<MervoLogEvent>(logger.Get(), MervoKind::UserActivity, "urn:app"));
    EXPECT_EQ(
        sink->Messages, QStringList("first")
    ); // the configuration does not permit events of the application
}

TEST(LoggerTest, ALaterSinkTakesOverWithoutAGap) {
    const auto logger = New<Logger>(LogLevel::Info);
    const auto buffer = New<BufferLogSink<MervoLogEvent>>();
    logger->AddSink(buffer);
    const auto log = [&](const char* event) {
        logger->Log(New<MervoLogEvent>(logger.Get(), MervoKind::Api, event));
    };
    log("1");
    // The buffer takes only MervoLogEvent, so this one never reaches the new sink, which uses the
    // result of As unchecked.
    logger->Log(New<LogEvent>(logger.Get(), "no telemetry", Json(), LogLevel::Error));
    log("2");

    struct Telemetry : Object, ILogSink {
        void Log(const Ref<LogEvent>& event) override {
            Seen += event.As<MervoLogEvent>()->Event;
            // Event 3 is logged while event 1 is being handed over, yet it has to wait behind 2,
            // which comes from the buffer.
            if (Seen.size() == 1) // while the others are still on their way
                Source->Log(New<MervoLogEvent>(this, MervoKind::Api, "3"));
        }

        Logger* Source = nullptr;
        QStringList Seen;
    };
    const auto telemetry = New<Telemetry>();
    telemetry->Source = logger.Get();
    logger->TakeOver(buffer, telemetry);
    log("4");
    EXPECT_EQ(telemetry->Seen, QStringList({"1", "2", "3", "4"}));
}

TEST(LoggerTest, TelemetryHasItsFormOnTheWire) {
    const Testing::FrozenClock clock;
    // Of each version three parts are sent: 10.0.19041.5 becomes 10.0.19041. The round trip of
    // 0.0025 s below is 2.5 ms and is written as 2.
    const EnvironmentInfo environment(
        {.SystemVersion = {10, 0, 19041, 5}}, {.Id = "app", .Version = {1, 22, 3, 4}}
    );
    const auto server = New<MervoServerData>();
    server->Method = "GET";
    server->RoundTripTime = FromSeconds(0.0025);
    const auto event = New<MervoLogEvent>(server.Get(), MervoKind::Service, "urn:x", Json(), server);
    const auto payload = event->GetPayload(environment, "Model", {});
    // Without an EventId the member is missing from the text, unlike host and path, which appear
    // as null.
    payload->Client->EventId = QString();
    EXPECT_EQ(payload->Urn(), "urn:x");
    EXPECT_EQ(
        ToJson(*payload).Write(),
        R"({"server":{"method":"GET","host":null,"path":null,"statusCode":0,"requestId":null,"roundTripTime":2},)"
        R"("client":{"device":{"os":"10.0.19041","model":"Model","brand":null},)"
        R"("application":{"id":"app","version":"1.22.3","name":"QuillonPlus"},)"
        R"("sdk":{"version":"12.5.1","platform":"uwp"},"timestamp":"0001-01-01T00:00:00.0000000Z",)"
        R"("category":"urn:kesttech:mervo:kestsdk:event:service","event":"urn:x","correlationIds":{},"data":{}}})"
    );
}
