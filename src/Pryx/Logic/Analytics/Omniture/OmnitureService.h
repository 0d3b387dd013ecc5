#pragma once
// OmnitureService: sends beacons with the visitor's id. Its failures become alerts; a lost beacon stays lost.
// While the server of the ids is away, there is one alert, and only beacons ask it again and again.

#include "OmnitureProvider.h"

namespace Pryx::Logic {

class OmnitureService : public Object {
public:
    OmnitureService(Ref<OmnitureProvider> provider, const Ref<Config::AnalyticsConfiguration>& configuration);

    Task<> TrackPageViewAsync(QString pageName, Values contextData);
    Task<> TrackActionAsync(QString actionName, Values contextData);

    // Asks anew when the id has expired. After a failure it gives the one before, which may be none.
    Task<QString> GetMidAsync();
    // For what happens all the time: only the first request is waited for, and a failure is followed by a
    // pause.
    Task<QString> GetKnownMidAsync();

private:
    Task<bool> RefreshAsync();

    Ref<OmnitureProvider> provider_;
    Ref<Config::OmnitureConfiguration> configuration_;
    QString mid_;
    std::optional<DateTime> midExpiration_;
    bool hasAsked_ = false;
    std::optional<TimeSpan> failedAt_; // absent once it answers again
    SharedRun<bool> refresh_;
};

} // namespace Pryx::Logic
