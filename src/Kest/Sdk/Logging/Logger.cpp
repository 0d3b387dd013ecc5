#include "Logger.h"

namespace Kest::Sdk {

LogEvent::LogEvent(LogSource source, QString message, Json extraData, LogLevel level, bool isPublic)
    : Source(source),
      Message(std::move(message)),
      ExtraData(std::move(extraData)),
      Level(level),
      IsPublic(isPublic) {
    Require("source", Source);
    Require("message", Message);
}

void Logger::Log(const Ref<LogEvent>& event) {
    Require("logEvent", event);
    if (BaseLogLevel == LogLevel::None || event->Level < BaseLogLevel)
        return;
    event->CorrelationIds = correlationIds_;
    const auto sinks = sinks_; // a sink may log itself, or add and remove others
    for (const Ref<ILogSink>& sink : sinks)
        sink->Log(event);
}

void Logger::Log(LogSource source, QString message, Json extraData, bool isPublic) {
    Log(New<LogEvent>(source, std::move(message), std::move(extraData), LogLevel::Debug, isPublic));
}

void Logger::AddSink(const Ref<ILogSink>& sink) {
    REQUIRE(sink);
    if (!Contains(sinks_, sink))
        sinks_.push_back(sink);
}

void Logger::RemoveSink(const Ref<ILogSink>& sink) {
    REQUIRE(sink);
    std::erase(sinks_, sink);
}

void Logger::AddCorrelationId(const QString& provider, const QString& id) {
    REQUIRE(provider);
    if (correlationIds_.Find(provider))
        throw ArgumentFailure("provider", "This provider has an identifier already: " + provider);
    correlationIds_[provider] = id;
}

void Logger::RemoveCorrelationId(const QString& provider) {
    REQUIRE(provider);
    correlationIds_.Remove(provider);
}

} // namespace Kest::Sdk
