#pragma once
// BriscaProvider: logs a finished event and hands it to the service's telemetry, which sends it with others.

#include "Kest/Sdk/Activity/UserActivityApi.h"
#include "Platform/System/HttpClient.h"
#include "Pryx/Config/AnalyticsConfiguration.h"

namespace Pryx::Logic {

using Kest::Sdk::UserActivity::BriscaEvent;

ENUM(BriscaTrackingCategory, Impression, Engagement, Legacy)

class BriscaProvider : public Object {
public:
    struct Needs {
        Ref<Kest::Sdk::UserActivity::IUserActivityApi> UserActivity;
        Ref<System::IHttpClient> Http;
        Ref<Config::AnalyticsConfiguration> Configuration;
    };
    explicit BriscaProvider(Needs needs) : needs_(std::move(needs)) {}

    // Where the configuration enables validation, each event is validated besides.
    void TrackEvent(BriscaEvent event, const Values& data);
    void TrackEvent(const QString& eventUrn, BriscaTrackingCategory category, const Values& data);

    // Tells developers what the back end thinks of an event. Never fails.
    Task<> TryValidateEventAsync(QString eventUrn, Values data);

private:
    void Validate(const QString& eventUrn, const Values& data);

    Needs needs_;
};

} // namespace Pryx::Logic
