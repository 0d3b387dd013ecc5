#pragma once
// LoggingApi: what the application may do with the log of the service client.

#include "MervoEvents.h"

namespace Kest::Sdk {

class LoggingApi : public Object {
public:
    LoggingApi(Ref<Logger> logger, bool permitAppMervoEvents)
        : PermitAppMervoEvents(permitAppMervoEvents),
          logger_(std::move(logger)) {}

    const bool PermitAppMervoEvents; // else its events are dropped

    const Dict<QString>& CorrelationIds() const { return logger_->CorrelationIds(); }

    void RegisterCorrelationId(const QString& id, const QString& forProvider) {
        REQUIRE(forProvider, id);
        logger_->AddCorrelationId(forProvider, id);
    }

    void DeregisterCorrelationId(const QString& forProvider) {
        REQUIRE(forProvider);
        logger_->RemoveCorrelationId(forProvider);
    }

    void AddLogSink(const Ref<ILogSink>& sink) { logger_->AddSink(sink); }
    void RemoveLogSink(const Ref<ILogSink>& sink) { logger_->RemoveSink(sink); }

    void LogMervoEvent(const Ref<MervoLogEvent>& event) {
        if (PermitAppMervoEvents)
            logger_->Log(event);
    }

private:
    Ref<Logger> logger_;
};

} // namespace Kest::Sdk
