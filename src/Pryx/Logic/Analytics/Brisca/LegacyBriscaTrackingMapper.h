#pragma once
// LegacyBriscaTrackingMapper: the first generation of events, which still tells of the launch, of failures
// around the account and purchases, and of the end of a playback.

#include "BriscaTrackingMapperBase.h"

namespace Pryx::Logic {

class LegacyBriscaTrackingMapper final : public BriscaTrackingMapperBase {
public:
    explicit LegacyBriscaTrackingMapper(Needs needs) : BriscaTrackingMapperBase(std::move(needs)) {}

private:
    void RegisterEvents(const Registrar& on) override;
    void TrackAppLaunched(const Values& variables);
    void TrackPlaybackExited(bool hasFailed, const Values& variables);
    Values GlobalVariables(const Values& variables) const;
};

} // namespace Pryx::Logic
