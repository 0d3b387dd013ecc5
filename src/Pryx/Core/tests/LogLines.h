#pragma once
// LogLines: what the application logs while this lives, each line after its level: "Warning: …".

#include "Pryx/Core/Logger.h"

namespace Pryx {

class LogLines {
public:
    explicit LogLines(Core::LogLevel least = Core::LogLevel::Information) {
        sink_->Least = least;
        Core::Logger::Current()->AddSink(sink_);
    }
    ~LogLines() { Core::Logger::Current()->RemoveSink(sink_); }

    const QStringList& Lines() const { return sink_->Lines; }

private:
    struct Sink : Object, Core::ILogSink {
        int MaxLogEntries() const override { return -1; }
        void SetMaxLogEntries(int) override {}
        void ProcessReportProperty(const Core::ReportProperty&) override {}
        void Clear() override {}
        void ProcessLogEntry(const Core::LogEntry& entry) override {
            if (entry.Level >= Least)
                Lines += NameOf(entry.Level) + ": " + entry.Message;
        }

        Core::LogLevel Least = Core::LogLevel::Information;
        QStringList Lines;
    };

    Ref<Sink> sink_ = New<Sink>();
};

} // namespace Pryx
