#pragma once
// ITrackingService: reports what happens in the application. Events are named
// "app:page:home:state:Activated".

#include "Platform/Ground/Ground.h"

namespace Pryx::Logic {

// A failure among the variables of an event.
struct TrackedFailure : Object {
    explicit TrackedFailure(Caught failure) : Failure(std::move(failure)) {}

    const Caught Failure;
};

class ITrackingService {
public:
    virtual ~ITrackingService() = default;
    virtual void TrackEvent(QString eventUrn, Values contextVariables) = 0; // never fails
};

} // namespace Pryx::Logic
