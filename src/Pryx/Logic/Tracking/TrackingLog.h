#pragma once
// TrackingLog: shows developers what is reported.

#include "Pryx/Core/Logger.h"
#include "TrackingKeys.h"
#include "TrackingService.h"

namespace Pryx::Logic {

class TrackingLog : public Object, public ITracker {
public:
    explicit TrackingLog(Ref<Core::ILogger> logger = Core::Logger::Current()) : logger_(std::move(logger)) {}

    void TrackEvent(const QString& eventUrn, const Values& eventVariables) override {
        Values shown = eventVariables;
        // Long, the same with every event, and in part personal.
        for (const char* name :
             {TrackingKeys::Configuration,
              TrackingKeys::ContentConfiguration,
              TrackingKeys::SessionInfo,
              TrackingKeys::Profiles})
            shown.Remove(name);
        logger_->Log(eventUrn, "Tracking", Core::LogLevel::Information, std::move(shown));
    }

private:
    Ref<Core::ILogger> logger_;
};

} // namespace Pryx::Logic
