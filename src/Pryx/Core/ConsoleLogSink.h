#pragma once
// ConsoleLogSink: writes the log where the program was started.

#include "Logger.h"

#include <cstdio>

namespace Pryx::Core {

class ConsoleLogSink final : public Object, public ILogSink {
public:
    explicit ConsoleLogSink(LogLevel least) : least_(least) {}

    int MaxLogEntries() const override { return -1; }
    void SetMaxLogEntries(int) override {}
    void Clear() override {}
    void ProcessReportProperty(const ReportProperty&) override {}

    void ProcessLogEntry(const LogEntry& entry) override {
        if (entry.Level < least_)
            return;
        QString line = entry.Category + ": " + entry.Message;
        if (const QString extra = entry.ExtraData.ToText(); !extra.isEmpty())
            line += " {" + extra + '}';
        std::fprintf(stderr, "%s\n", qUtf8Printable(line));
    }

private:
    LogLevel least_;
};

} // namespace Pryx::Core
