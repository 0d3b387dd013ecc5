#include "Diagnostics.h"

#include <csignal>
#include <QFile>
#include <QLocale>

namespace Pryx::Logic {

using Core::LogEntry;
using Core::Logger;
using Core::LogLevel;

// ---- Alerts

void DevAlertSink::ProcessLogEntry(const LogEntry& entry) {
    if (entry.Category == LogCategories::DevAlert)
        HandleAlert(entry);
}

// A failure becomes no further alert, which would come back here.
void DevAlertSentryLogSink::HandleAlert(const LogEntry& alert) {
    auto send = [service = sentryService_, alert]() -> Task<> {
        const auto sent = co_await Settle(service->LogEventAsync(alert));
        if (sent.Failure)
            qWarning("An alert could not be reported: %s", qUtf8Printable(sent.Failure.Text()));
    };
    Detach(Async(std::move(send)), "Unable to report an alert");
}

void DevAlertLogSink::BreakIntoDebugger() {
    QFile status("/proc/self/status");
    if (!status.open(QIODevice::ReadOnly))
        return;
    for (const QByteArray& line : status.readAll().split('\n'))
        if (line.startsWith("TracerPid:") && line.mid(10).trimmed() != "0")
            std::raise(SIGTRAP);
}

// ---- Marks

static std::optional<TimeSpan> started;
static std::vector<std::pair<QString, TimeSpan>> marks; // since the start

static TimeSpan SinceStart(const char* caller) {
    if (!started)
        throw InvalidOperation(QString("Must call Start() before calling %1().").arg(caller));
    return Clock::Elapsed() - *started;
}

void Perf::Start() {
    if (started)
        throw InvalidOperation("Perf class was already started!");
    started = Clock::Elapsed();
}

void Perf::Tag(const QString& description) {
    marks.emplace_back(description, SinceStart("Tag"));
}

QString Perf::GetResults(bool reset) {
    SinceStart("GetResults");
    const auto milliseconds = [](TimeSpan span) {
        return QLocale(QLocale::English).toString(ToSeconds(span) * 1000, 'f', 0);
    };
    QString results = "Since last (ms)\tSince start (ms)\r\n";
    TimeSpan last{};
    for (const auto& [description, sinceStart] : marks) {
        results +=
            milliseconds(sinceStart - last) + "\t\t" + milliseconds(sinceStart) + '\t' + description + "\r\n";
        last = sinceStart;
    }
    if (reset) {
        started.reset();
        marks.clear();
    }
    return results;
}

void Perf::LogResults(bool reset) {
    Logger::Current()->Log(GetResults(reset), "PERF");
}

// ---- Requests

void HttpLoggingStrategy::OnAttempting(const System::HttpRequest& request) {
    url_ = request.Url;
    Logger::Current()->Log("Attempting '" + url_.toString() + "'", LogCategories::Network);
}

HttpLoggingStrategy::Answer HttpLoggingStrategy::Report(QString message) const {
    Logger::Current()->Log(message.arg(url_.toString()), LogCategories::Network, LogLevel::Error);
    co_return Core::FailureInstruction::Continue;
}

} // namespace Pryx::Logic
