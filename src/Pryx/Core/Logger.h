#pragma once
// The application's log. Entries and diagnostic values go to every sink at once, in the order of the sinks.
//     Logger::Current()->Log("Configuration loaded", "Application");

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

ENUM(LogLevel, Information, Warning, Error)

struct LogEntry {
    QString Message;
    QString Category; // null without one
    LogLevel Level = LogLevel::Information;
    Value ExtraData; // usually what was at hand, by name
    DateTime Time = Clock::Now();
};

// A diagnostic value that a sink shows in one place and updates there: "Version", "CPU Usage".
struct ReportProperty {
    QString Name;
    Foundation::Value Value;
    QString Category;
};

class ILogSink {
public:
    virtual ~ILogSink() = default;
    virtual int MaxLogEntries() const = 0; // negative: no limit
    virtual void SetMaxLogEntries(int count) = 0;
    virtual void ProcessLogEntry(const LogEntry& entry) = 0;
    virtual void ProcessReportProperty(const ReportProperty& property) = 0;
    virtual void Clear() = 0;
};

class ILogger {
public:
    virtual ~ILogger() = default;

    // What a sink throws reaches the caller, and the sinks after it get nothing.
    virtual void Log(const LogEntry& entry) = 0;
    virtual void ReportProperty(const Core::ReportProperty& property) = 0;

    void Log(
        QString message, QString category, LogLevel level = LogLevel::Information, Value extraData = {}
    ) {
        Log(LogEntry{std::move(message), std::move(category), level, std::move(extraData)});
    }
    void Log(QString message, LogLevel level = LogLevel::Information) { Log(std::move(message), {}, level); }

    virtual void AddSink(const Ref<ILogSink>& sink) = 0;
    virtual void RemoveSink(const Ref<ILogSink>& sink) = 0;
    virtual const List<Ref<ILogSink>>& Sinks() const = 0;

    bool IsEnabled = true;
};

class Logger final : public Object, public ILogger {
public:
    static const Ref<ILogger>& Current();

    using ILogger::Log;
    void Log(const LogEntry& entry) override;
    void ReportProperty(const Core::ReportProperty& property) override;
    void AddSink(const Ref<ILogSink>& sink) override;
    void RemoveSink(const Ref<ILogSink>& sink) override;
    const List<Ref<ILogSink>>& Sinks() const override { return sinks_; }

private:
    void Deliver(std::function<void(ILogSink&)> item);

    List<Ref<ILogSink>> sinks_{};
};

// From now on the failures that nobody handles are errors of the category "DevAlert", which become reports.
// Failures that pass by themselves are warnings.
void LogAlerts(const Ref<ILogger>& logger);

} // namespace Pryx::Core
