/*
 * Reads a title's metadata once, on construction, into flags: the picture formats from the title's
 * own features, the sound formats from its audio tracks.
 */
#pragma once
// MediaFormatParameters: the formats that one title offers.

#include "Pryx/Logic/Content/Model/KavoAsset.h"

namespace Pryx::Logic {

struct MediaFormatParameters {
    explicit MediaFormatParameters(const KavoMedia& media) {
        const auto features = MemberOf(media.MediaMetadata, &MediaMetadata::Features);
        // Each flag stands for its own feature: a title marked with Hdr alone does not count as
        // Hdr10.
        MediaSupportsHdr = Contains(features, MediaFeature::Hdr);
        MediaSupportsHdr10 = Contains(features, MediaFeature::Hdr10);
        MediaSupportsDolbyVision = Contains(features, MediaFeature::DolbyVision);
        // One track with the format is enough, since |= keeps an earlier true. Without tracks both
        // sound flags stay false.
        for (const auto& track : MemberOf(media.MediaMetadata, &MediaMetadata::AudioTracks)) {
            MediaSupportsDolbyAtmos |= Contains(track->Features, AudioTrackFeature::DolbyAtmos);
            MediaSupportsDolby51 |= Contains(track->Features, AudioTrackFeature::Dolby51);
        }
    }

    bool MediaSupportsHdr = false;
    bool MediaSupportsHdr10 = false;
    bool MediaSupportsDolbyVision = false;
    bool MediaSupportsDolbyAtmos = false;
    bool MediaSupportsDolby51 = false;
};

} // namespace Pryx::Logic
