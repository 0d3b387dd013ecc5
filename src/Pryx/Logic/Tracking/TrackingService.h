#pragma once
// ITrackingService: reports what happens in the application. Events are named
// "app:page:home:state:Activated": see EventNames.h.

#include "TrackingVariable.h"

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

// Takes events to a service that counts them.
class ITracker {
public:
    virtual ~ITracker() = default;
    virtual void TrackEvent(const QString& eventUrn, const Values& eventVariables) = 0;
};

// Adds to each event what the application knows by itself. What fails is left out, with an alert.
class TrackingService : public Object, public ITrackingService {
public:
    void TrackEvent(QString eventUrn, Values contextVariables) override;

    void RegisterTracker(Ref<ITracker> tracker) { trackers_.push_back(std::move(tracker)); }
    void UnregisterTracker(const Ref<ITracker>& tracker);

    // For all events whose names begin with these segments. The more exact ones win, and what the event
    // itself brings wins over all.
    void RegisterVariables(const QString& trackingUrn, const Dict<TrackingVariable>& trackingVariables);
    void RegisterVariable(const QString& trackingUrn, const QString& name, TrackingVariable variable);
    bool UnregisterVariables(const QString& trackingUrn); // false when there were none
    bool UnregisterVariable(const QString& trackingUrn, const QString& name);
    std::optional<TrackingVariable> GetVariable(const QString& trackingUrn, const QString& name) const;

private:
    Task<> TrackAsync(QString eventUrn, Values contextVariables);
    Dict<TrackingVariable> VariablesOf(const QString& eventUrn) const;

    Dict<Dict<TrackingVariable>> variables_{};
    std::vector<Ref<ITracker>> trackers_;
};

} // namespace Pryx::Logic
