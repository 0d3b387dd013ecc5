#include "InMemoryLogSink.h"

#include "FixedSizeObservableCollection.h"

namespace Pryx::Core {

void InMemoryLogSink::SetMaxLogEntries(int count) {
    maxLogEntries_ = count;
    TrimExcessItems(entries_, maxLogEntries_);
}

void InMemoryLogSink::ProcessLogEntry(const LogEntry& entry) {
    entries_.push_back(entry);
    TrimExcessItems(entries_, maxLogEntries_);
}

void InMemoryLogSink::ProcessReportProperty(const ReportProperty& property) {
    properties_[property.Name] = property;
}

void InMemoryLogSink::Clear() {
    entries_.clear();
    properties_.Clear();
}

void InMemoryLogSink::CopyTo(ILogSink& target) const {
    target.SetMaxLogEntries(maxLogEntries_);
    const auto entries = entries_; // the target may log
    for (const LogEntry& entry : entries)
        target.ProcessLogEntry(entry);
    const auto properties = properties_;
    for (const auto& property : properties)
        target.ProcessReportProperty(property.Value);
}

} // namespace Pryx::Core
