#pragma once
// BriscaTrackingMapperBase: what both generations of events need, and the kill switch that they share.

#include "BriscaProvider.h"
#include "BriscaStateService.h"
#include "Pryx/Logic/Analytics/KillSwitch.h"
#include "Pryx/Logic/Tracking/EventTransformTracker.h"

namespace Pryx::Logic {

class BriscaTrackingMapperBase : public Object {
public:
    struct Needs {
        Ref<BriscaProvider> Provider;
        Ref<BriscaStateService> State;
        Ref<IDeepLinkService> DeepLinks;
        Ref<Config::AnalyticsConfiguration> Configuration;
    };

    // It works as long as the mapper lives. Fails when the kill switch has a bad pattern.
    Ref<EventTransformTracker> CreateBriscaTracker() {
        const KillSwitch killSwitch(*Configuration().AnalyticsKillswitches);
        const auto tracker = New<EventTransformTracker>();
        RegisterEvents([&](const char* eventUrn, Handler handler) {
            if (!killSwitch.Disables(eventUrn))
                tracker->Connect(this, eventUrn, std::move(handler));
        });
        return tracker;
    }

protected:
    using Handler = std::function<void(const Values& variables)>;
    using Registrar = std::function<void(const char* eventUrn, Handler handler)>;

    explicit BriscaTrackingMapperBase(Needs needs) : needs_(std::move(needs)) {}

    virtual void RegisterEvents(const Registrar& on) = 0;

    const Config::BriscaConfiguration& Configuration() const { return *needs_.Configuration->Brisca; }

    const Needs needs_;
};

} // namespace Pryx::Logic
