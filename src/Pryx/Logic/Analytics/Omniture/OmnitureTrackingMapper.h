#pragma once
// OmnitureTrackingMapper: turns the steps of signing in and subscribing into beacons. No other event has one.

#include "OmnitureContextData.h"
#include "OmnitureService.h"
#include "Pryx/Logic/Tracking/EventTransformTracker.h"

namespace Pryx::Logic {

class OmnitureTrackingMapper : public Object {
public:
    struct Needs {
        Ref<OmnitureService> Service;
        Ref<OmnitureContextData> ContextData;
        Ref<Config::AnalyticsConfiguration> Configuration;
    };
    explicit OmnitureTrackingMapper(Needs needs) : needs_(std::move(needs)) {}

    // It works as long as the mapper lives. Fails when the kill switch has a bad pattern.
    Ref<EventTransformTracker> CreateOmnitureTracker();

    struct Beacon;

private:
    Task<> SendAsync(const Beacon& beacon, const Values& variables) const;

    Needs needs_;
};

} // namespace Pryx::Logic
