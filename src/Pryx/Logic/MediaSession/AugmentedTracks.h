#pragma once
// The engine's tracks with what the catalogue knows of them. Where it is silent, the playlist's word counts.

#include "Pryx/Logic/Content/Model/CommonRecords.h"
#include "Pryx/Media/Tracks.h"

namespace Pryx::Logic {

struct IAugmentedAudioTrack {
    virtual ~IAugmentedAudioTrack() = default;

    AudioTrackType TrackType = AudioTrackType::Unknown;
    bool IsAtmosSupported = false;
};

struct AugmentedAudioTrack : Pryx::Media::AudioTrack, IAugmentedAudioTrack {
    AugmentedAudioTrack(const Streaming::Rendition& track, int index, const Ref<AudioTrackModel>& known);
};

struct AugmentedTimedTextTrack : Pryx::Media::TimedTextTrack {
    AugmentedTimedTextTrack(
        const Streaming::Rendition& track, int index, const Ref<TimedTextTrackModel>& known
    );

    TimedTextTrackType TrackType = TimedTextTrackType::Unknown;
};

} // namespace Pryx::Logic
