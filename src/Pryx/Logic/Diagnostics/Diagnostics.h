#pragma once
// What helps developers: alerts on their way to the crash reports or to a debugger, the time that things
// take, and requests in the log.

#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Core/Logger.h"

namespace Pryx::Logic {

namespace LogCategories {
inline constexpr char Application[] = "Application";
inline constexpr char UnhandledException[] = "UnhandledException";
inline constexpr char Navigation[] = "Navigation";
inline constexpr char DevAlert[] = "DevAlert"; // a fault in the program or in its data
inline constexpr char Network[] = "Network";
inline constexpr char Sdk[] = "Sdk";
inline constexpr char Tandro[] = "Tandro";
} // namespace LogCategories

// Sends reports of crashes and faults.
class ISentryService {
public:
    virtual ~ISentryService() = default;
    virtual Task<> InitializeAsync() = 0;
    virtual Task<> UninitializeAsync() = 0;
    virtual Task<> LogEventAsync(Core::LogEntry entry) = 0;
};

// Hands every alert of the log to a function.
class DevAlertSink : public Object, public Core::ILogSink {
public:
    int MaxLogEntries() const override { return -1; }
    void SetMaxLogEntries(int) override {}
    void ProcessLogEntry(const Core::LogEntry& entry) override;
    void ProcessReportProperty(const Core::ReportProperty&) override {}
    void Clear() override {}

protected:
    virtual void HandleAlert(const Core::LogEntry& alert) = 0;
};

class DevAlertSentryLogSink final : public DevAlertSink {
public:
    explicit DevAlertSentryLogSink(Ref<ISentryService> sentryService)
        : sentryService_(std::move(sentryService)) {}

private:
    void HandleAlert(const Core::LogEntry& alert) override;

    Ref<ISentryService> sentryService_;
};

// Stops in the debugger, if there is one.
class DevAlertLogSink final : public DevAlertSink {
    void HandleAlert(const Core::LogEntry&) override { BreakIntoDebugger(); }

public:
    static void BreakIntoDebugger();
};

// Marks on one stopwatch of the process.
//     Perf::Start();   …   Perf::Tag("Configuration loaded");   …   Perf::LogResults();
class Perf {
public:
    static void Start();
    static void Tag(const QString& description);
    static QString GetResults(bool reset = true); // a table: since the mark before, since the start, mark
    static void LogResults(bool reset = true);
};

// Logs each attempt and each failure of one request. It asks for no further attempt.
class HttpLoggingStrategy final : public Object, public Core::IRetryStrategy {
public:
    void OnAttempting(const System::HttpRequest& request) override;
    Answer OnTimeoutAsync(CancellationToken) override { return Report("Timeout for '%1'"); }
    Answer OnNetworkConnectionFailureAsync(CancellationToken) override {
        return Report("No internet for '%1'");
    }
    Answer OnHttpFailureAsync(Ref<System::HttpResponse> response, CancellationToken) override {
        return Report(QString("HTTP %1 for '%2'").arg(response->Status));
    }

private:
    Answer Report(QString message) const;

    QUrl url_; // of the last attempt
};

} // namespace Pryx::Logic
