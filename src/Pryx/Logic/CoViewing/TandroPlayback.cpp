/*
 * Answers a playback's questions about its co-viewing group by asking the API, and makes the
 * add-in that ties a player to the group. It holds nothing but the two references it is built
 * with, and hands both on to each add-in.
 */
#include "TandroPlayback.h"

#include "Pryx/Media/Tandro/TandroAddIn.h"

namespace Pryx::Logic {

using namespace Pryx::Media::Tandro;

TandroPlayback::TandroPlayback(Ref<ITandroApi> api, Ref<Config::TandroConfiguration> configuration)
    : api_(std::move(api)),
      configuration_(std::move(configuration)) {}

std::optional<TandroPosition> TandroPlayback::GetPosition(const QUuid& groupId) const {
    const Ref<Playhead> playhead = api_->GetPlayhead(groupId);
    // Without a play head there is no position at all, which callers can tell from a position of
    // zero.
    if (!playhead)
        return {};
    return TandroPosition{
        playhead->CurrentPlayheadPosition(), playhead->IsPlaying(), playhead->TimeSinceCreation()
    };
}

TimeSpan TandroPlayback::GetWeightedLatency() const {
    return api_->GetWeightedLatency();
}

Ref<Pryx::Media::IMediaAddIns> TandroPlayback::CreateAddIn(
    const TandroMembership& member, bool hasNegativeStereotypeAdvisory, std::function<Task<>()> prepare
) {
    return New<TandroAddIn>(member, api_, configuration_, hasNegativeStereotypeAdvisory, std::move(prepare));
}

} // namespace Pryx::Logic
