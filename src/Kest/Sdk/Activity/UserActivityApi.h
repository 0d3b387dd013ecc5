#pragma once
// UserActivityApi: tells the service what the user does. Events go through the log to telemetry; that a user
// has seen an experiment goes out at once, through the event socket.

#include "Kest/Sdk/Environment/EnvironmentInfo.h"
#include "Kest/Sdk/Logging/MervoEvents.h"
#include "Kest/Sdk/Orchestration/Models/Session.h"
#include "Kest/Sdk/Socket/SocketMessageTypes.h"

namespace Kest::Sdk::UserActivity {

using Socket::ExperimentExposureMessageData;

// clang-format off
ENUM(BriscaEvent, AppLaunched, ViewLoaded, ContentSelected, SearchViewLoaded, PlaybackSelected, PlaybackExited,
    PurchaseCompleted, BackgroundPlaybackStarted, BackgroundPlaybackExited, PurchaseCompletedV2)
WIRE(BriscaEvent,
    "urn:pryx:brisca:event:app-lifecycle:app-launched",
    "urn:pryx:brisca:event:track-state:view-loaded",
    "urn:pryx:brisca:event:track-action:content-selected",
    "urn:pryx:brisca:event:track-action:search-view-loaded",
    "urn:pryx:brisca:event:track-action:playback-selected",
    "urn:pryx:brisca:event:track-action:playback-exited",
    "urn:pryx:brisca:event:track-action:purchase-completed",
    "urn:pryx:brisca:track-action:background-playback-started",
    "urn:pryx:brisca:track-action:background-playback-exited",
    "urn:pryx:event:fed:purchase:completed-v2")
// clang-format on

ENUM(PersonalizationEvent, ContentRecommendationReward)
WIRE(PersonalizationEvent, "urn:kesttech:mervo:kestsdk:app:content-recommendation-reward:v1")

ENUM(UserActivityAction, Click)
WIRE(UserActivityAction, "CLICK")

class IUserActivityApi {
public:
    virtual ~IUserActivityApi() = default;

    virtual void TrackEvent(const QString& eventUrn, const Json& parameters) = 0;
    void TrackEvent(BriscaEvent activityEvent, const Json& parameters);
    void TrackEvent(PersonalizationEvent activityEvent, const Json& parameters);

    // The user has taken up a recommendation.
    virtual void SendContentReward(
        const QString& rewardToken,
        const QString& contentId,
        UserActivityAction action,
        const QStringList& recommendedContentIds
    ) = 0;

    // Does nothing when the session takes no part in it. Fails only when cancelled.
    virtual Task<> TrackExperimentExposureAsync(QString featureId, CancellationToken cancellation = {}) = 0;
};

class UserActivityApi : public Object, public IUserActivityApi {
public:
    using StashedSession = std::function<Ref<Orchestration::Models::Session>()>; // absent before the first
    using SendSocketMessage = std::function<Task<>(Ref<ExperimentExposureMessageData>, CancellationToken)>;

    UserActivityApi(
        StashedSession stashedSession,
        SendSocketMessage sendSocketMessage,
        Ref<EnvironmentInfo> environment,
        Ref<Logger> logger
    );

    using IUserActivityApi::TrackEvent;
    void TrackEvent(const QString& eventUrn, const Json& parameters) override;
    void SendContentReward(
        const QString& rewardToken,
        const QString& contentId,
        UserActivityAction action,
        const QStringList& recommendedContentIds
    ) override;
    Task<> TrackExperimentExposureAsync(QString featureId, CancellationToken cancellation) override;

private:
    Ref<ExperimentExposureMessageData> FindExposure(const QString& featureId) const; // absent without a part
    Task<> SendExposureAsync(QString featureId, CancellationToken cancellation);

    StashedSession stashedSession_;
    SendSocketMessage sendSocketMessage_;
    Ref<EnvironmentInfo> environment_;
    Ref<Logger> logger_;
};

} // namespace Kest::Sdk::UserActivity
