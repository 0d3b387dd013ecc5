#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Core/InMemoryLogSink.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"

using namespace Pryx;
using namespace Pryx::Logic;

TEST(DiagnosticsTest, MarksShowWhatTookLong) {
    const Testing::FrozenClock clock;
    EXPECT_THROW(Perf::Tag("early"), InvalidOperation);
    Perf::Start();
    EXPECT_THROW(Perf::Start(), InvalidOperation);
    Clock::Advance(1234400us);
    Perf::Tag("Loaded");
    Clock::Advance(765600us);
    Perf::Tag("Shown");
    EXPECT_EQ(
        Perf::GetResults(),
        "Since last (ms)\tSince start (ms)\r\n1,234\t\t1,234\tLoaded\r\n766\t\t2,000\tShown\r\n"
    );
    Perf::Start();
    EXPECT_EQ(Perf::GetResults(), "Since last (ms)\tSince start (ms)\r\n");
}

TEST(DiagnosticsTest, AlertsOfEachLevelAreReported) {
    struct Reports : Object, ISentryService {
        Task<> InitializeAsync() override { co_return; }
        Task<> UninitializeAsync() override { co_return; }
        Task<> LogEventAsync(Core::LogEntry entry) override {
            Sent += entry.Message;
            throw InvalidOperation("Offline.");
            co_return;
        }

        QStringList Sent;
    };
    const Testing::AlertLog alerts;
    const auto reports = New<Reports>();
    const auto logger = New<Core::Logger>();
    logger->AddSink(New<DevAlertSentryLogSink>(reports));
    logger->Log("one", LogCategories::DevAlert);
    logger->Log("two", "devalert", Core::LogLevel::Error);
    logger->Log("three", LogCategories::DevAlert, Core::LogLevel::Error);
    EXPECT_EQ(reports->Sent, (QStringList{"one", "three"}));
    EXPECT_EQ(alerts.Lines, QStringList()); // which would be reported again, without end
}
