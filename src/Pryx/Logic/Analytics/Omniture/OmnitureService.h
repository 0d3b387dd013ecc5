#pragma once
// OmnitureService: sends beacons with the visitor's id. Its failures become alerts; a lost beacon stays lost.

#include "OmnitureProvider.h"

namespace Pryx::Logic {

class OmnitureService : public Object {
public:
    OmnitureService(Ref<OmnitureProvider> provider, const Ref<Config::AnalyticsConfiguration>& configuration);

    Task<> TrackPageViewAsync(QString pageName, Values contextData);
    Task<> TrackActionAsync(QString actionName, Values contextData);

    // Asks anew when the id has expired. After a failure it gives the one before, which may be none.
    Task<QString> GetMidAsync();
    // The same, but only the first request is waited for: a silent server must not delay every event.
    Task<QString> GetKnownMidAsync();

private:
    Task<bool> RefreshAsync();

    Ref<OmnitureProvider> provider_;
    Ref<Config::OmnitureConfiguration> configuration_;
    QString mid_;
    std::optional<DateTime> midExpiration_;
    bool hasAsked_ = false;
    SharedRun<bool> refresh_;
};

} // namespace Pryx::Logic
