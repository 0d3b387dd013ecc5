/*
 * Fills in RegisterEvents, which CreateBriscaTracker in the base calls with a registrar that drops
 * the events disabled by the kill switch. The handlers get the variables of one event at a time,
 * so what must outlast an event, the state of a deep link, is kept in the two fields at the end.
 */
#pragma once
// BriscaTrackingMapper: turns what pages report into impressions and engagements. Which event becomes what
// stands in BriscaPages.cpp.

#include "BriscaHelper.h"
#include "BriscaTrackingMapperBase.h"

namespace Pryx::Logic {

struct BriscaPage;

class BriscaTrackingMapper final : public BriscaTrackingMapperBase {
public:
    explicit BriscaTrackingMapper(Needs needs);

private:
    void RegisterEvents(const Registrar& on) override;
    void RegisterAppStartupEvents(const Registrar& on);
    void RegisterPageEvents(const Registrar& on, const BriscaPage& page);
    void RegisterInputEvents(const Registrar& on);

    void TrackPageViewed(const QString& pageName, const Values& variables);
    void TrackContainerViewed(const QString& pageName, const Values& variables);
    void TrackEngagement(
        const QString& pageName, ElementType type, EngagementType engagement, const Values& variables
    );
    void TrackInput(const QString& pageName, ElementType type, const QString& value, const Values& variables);

    // Made anew for each call, so a helper always belongs to the variables of one event.
    BriscaHelper Helper(const Values& variables) const { return {Configuration(), variables}; }
    const Config::BriscaStringValues& Words() const { return *Configuration().StringValues; }

    bool isDeepLinkTracked_ = false;
    std::optional<Values> heldDeepLinkInteraction_; // until its container has been seen
};

} // namespace Pryx::Logic
