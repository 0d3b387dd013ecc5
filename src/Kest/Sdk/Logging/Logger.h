#pragma once
// Logger: the log of the service client, one for each session. It hands events to its sinks, which decide
// what becomes of them: telemetry, the application's own log.

#include "Platform/Foundation/ClassName.h"
#include "Platform/Foundation/Foundation.h"

#include <deque>

namespace Kest::Sdk {

ENUM(LogLevel, None, Trace, Debug, Info, Warn, Error)

// On whose behalf an event is logged: the class of the object, which the event may outlive.
class LogSource {
public:
    LogSource(const Object* object) : type_(object ? &typeid(*object) : nullptr) {}
    LogSource(const std::type_info& type) : type_(&type) {}

    explicit operator bool() const { return type_; }
    QString Name() const { return type_ ? ClassName(*type_) : QString(); }

private:
    const std::type_info* type_;
};

class LogEvent : public Object {
public:
    LogEvent(LogSource source, QString message, Json extraData, LogLevel level, bool isPublic = false);

    const LogSource Source;
    const QString Message;
    const Json ExtraData;
    const LogLevel Level;
    const bool IsPublic;
    bool TellsOfCancellation = false; // an error for telemetry, but not in the application's log
    Dict<QString> CorrelationIds;     // by provider; absent until it is logged
};

class ILogSink {
public:
    virtual ~ILogSink() = default;
    virtual void Log(const Ref<LogEvent>& event) = 0;
};

// Keeps events of one kind for a sink that is not there yet: see Logger::TakeOver.
template <class T>
class BufferLogSink : public Object, public ILogSink {
public:
    void Log(const Ref<LogEvent>& event) override {
        if (const Ref<T> wanted = event.As<T>())
            Queue.push_back(wanted);
    }

    std::deque<Ref<T>> Queue;
};

class Logger : public Object {
public:
    explicit Logger(LogLevel baseLogLevel = LogLevel::None) : BaseLogLevel(baseLogLevel) {}

    LogLevel BaseLogLevel; // events below it are dropped; None drops all

    void Log(const Ref<LogEvent>& event);
    void Log(LogSource source, QString message, Json extraData = {}, bool isPublic = false); // for debugging

    void AddSink(const Ref<ILogSink>& sink); // once, however often it is added
    void RemoveSink(const Ref<ILogSink>& sink);

    // Hands over what a buffer has kept, and puts the sink in its place. No event is lost on the way, none
    // overtakes.
    template <class T>
    void TakeOver(const Ref<BufferLogSink<T>>& buffer, const Ref<ILogSink>& sink) {
        while (!buffer->Queue.empty()) {
            const Ref<T> event = buffer->Queue.front();
            buffer->Queue.pop_front();
            sink->Log(event);
        }
        RemoveSink(buffer);
        AddSink(sink);
    }

    // Identifiers of other systems, written into every later event. A provider has one at a time.
    const Dict<QString>& CorrelationIds() const { return correlationIds_; }
    void AddCorrelationId(const QString& provider, const QString& id);
    void RemoveCorrelationId(const QString& provider);

private:
    std::vector<Ref<ILogSink>> sinks_;
    Dict<QString> correlationIds_{std::initializer_list<Dict<QString>::Entry>()};
};

} // namespace Kest::Sdk
