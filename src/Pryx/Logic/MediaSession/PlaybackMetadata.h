#pragma once
// What the service and its reports are told about a title.

#include "Kest/Sdk/Telemetry/QosEvents.h"
#include "PlaybackRequest.h"

namespace Pryx::Logic {

struct PlaybackMetadata {
    QString PlaybackUrl;   // null when the title has none
    bool IsLinear = false; // a channel, whose keys change while it plays
};

PlaybackMetadata GetPlaybackMetadata(const KavoMedia& media);
QString GetStreamType(const KavoMedia& media);
Kest::Sdk::PlaybackIntent GetPlaybackIntent(MediaPlaybackIntent intent);

} // namespace Pryx::Logic
