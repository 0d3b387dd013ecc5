#pragma once
// TrackingLog: shows developers what is reported.

#include "Pryx/Core/Logger.h"
#include "TrackingService.h"

namespace Pryx::Logic {

class TrackingLog : public Object, public ITracker {
public:
    explicit TrackingLog(Ref<Core::ILogger> logger = Core::Logger::Current()) : logger_(std::move(logger)) {}

    void TrackEvent(const QString& eventUrn, const Values& eventVariables) override {
        logger_->Log(eventUrn, "Tracking", Core::LogLevel::Information, eventVariables);
    }

private:
    Ref<Core::ILogger> logger_;
};

} // namespace Pryx::Logic
