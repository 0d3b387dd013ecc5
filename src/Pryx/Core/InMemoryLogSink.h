#pragma once
// InMemoryLogSink: keeps the latest entries for sinks that come later, such as a debug panel.

#include "Logger.h"

#include <deque>

namespace Pryx::Core {

class InMemoryLogSink final : public Object, public ILogSink {
public:
    explicit InMemoryLogSink(int maxLogEntries = -1) : maxLogEntries_(maxLogEntries) {}

    int MaxLogEntries() const override { return maxLogEntries_; }
    void SetMaxLogEntries(int count) override;
    void ProcessLogEntry(const LogEntry& entry) override;
    void ProcessReportProperty(const ReportProperty& property) override;
    void Clear() override;

    // Replays everything, the oldest first; of a property its latest value, in the order of first reports.
    void CopyTo(ILogSink& target) const;

private:
    int maxLogEntries_;
    std::deque<LogEntry> entries_;
    Dict<ReportProperty> properties_;
};

} // namespace Pryx::Core
