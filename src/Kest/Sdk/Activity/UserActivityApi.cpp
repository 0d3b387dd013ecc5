/*
 * Turns typed activity events into their wire names and logs them with their parameters as Mervo
 * events. An experiment exposure takes another path: it is built from the stashed session and goes
 * out through the socket callback. Nothing is remembered between calls, so asking twice for the
 * same feature sends two exposures.
 */
#include "UserActivityApi.h"

namespace Kest::Sdk::UserActivity {

// The value must be a declared member, because the entry found is dereferenced at once.
template <class E>
static QString WireTextOf(E value) {
    return InfoOf<E>().Find(int(value))->Wire;
}

void IUserActivityApi::TrackEvent(BriscaEvent activityEvent, const Json& parameters) {
    TrackEvent(WireTextOf(activityEvent), parameters);
}

void IUserActivityApi::TrackEvent(PersonalizationEvent activityEvent, const Json& parameters) {
    TrackEvent(WireTextOf(activityEvent), parameters);
}

UserActivityApi::UserActivityApi(
    StashedSession stashedSession,
    SendSocketMessage sendSocketMessage,
    Ref<EnvironmentInfo> environment,
    Ref<Logger> logger
)
    : stashedSession_(std::move(stashedSession)),
      sendSocketMessage_(std::move(sendSocketMessage)),
      environment_(std::move(environment)),
      logger_(std::move(logger)) {}

void UserActivityApi::TrackEvent(const QString& eventUrn, const Json& parameters) {
    // Personalization events come through here too, so they are also logged under the Brisca kind;
    // SendContentReward alone uses the UserActivity kind.
    LogMervoEvent(logger_, this, MervoKind::Brisca, eventUrn, parameters);
}

void UserActivityApi::SendContentReward(
    const QString& rewardToken,
    const QString& contentId,
    UserActivityAction action,
    const QStringList& recommendedContentIds
) {
    Json reward = Json::Object();
    reward.Add("rewardToken", rewardToken);
    reward.Add("rewardedContentId", contentId);
    reward.Add("action", WireTextOf(action));
    reward.Add(
        "recommendedContentIds", Json::Array({recommendedContentIds.begin(), recommendedContentIds.end()})
    );
    LogMervoEvent(logger_, this, MervoKind::UserActivity, "content-recommendation-reward:v1", reward);
}

Task<> UserActivityApi::TrackExperimentExposureAsync(QString featureId, CancellationToken cancellation) {
    // Settle keeps the failure as a value, so an ordinary one, such as a closed socket, ends here
    // and does not disturb the caller.
    const auto sent = co_await Settle(SendExposureAsync(featureId, cancellation));
    if (sent.Failure.IsFatalOrCanceled())
        sent.Failure.Throw();
}

Task<> UserActivityApi::SendExposureAsync(QString featureId, CancellationToken cancellation) {
    if (const auto exposure = FindExposure(featureId))
        co_await sendSocketMessage_(exposure, cancellation);
}

Ref<ExperimentExposureMessageData> UserActivityApi::FindExposure(const QString& featureId) const {
    const auto session = stashedSession_();
    if (!session)
        return {};
    const auto exposure = New<ExperimentExposureMessageData>();
    // The account goes before the device: account "a" with device "d" reports "a", and "d" counts
    // only when there is no account id.
    exposure->ParticipantId = session->Account ? session->Account->Id : QString();
    if (exposure->ParticipantId.isNull() && session->Device)
        exposure->ParticipantId = session->Device->Id;
    if (exposure->ParticipantId.isNull())
        return {};
    // The first match wins, and case matters: "Tiles" does not answer for "tiles".
    for (const auto& experiment : session->Experiments)
        if (experiment->FeatureId == featureId) {
            exposure->FeatureId = featureId;
            exposure->FeatureVersion = experiment->Version;
            exposure->VariantId = experiment->VariantId;
            exposure->SessionId = session->SessionId;
            exposure->ExposureTimestamp = Clock::Now();
            exposure->OriginatingSource = environment_->SocketSourcePlatformUrn();
            return exposure;
        }
    return {};
}

} // namespace Kest::Sdk::UserActivity
