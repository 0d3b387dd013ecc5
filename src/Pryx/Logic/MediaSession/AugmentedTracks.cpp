/*
 * Builds audio and text tracks from the playlist's renditions and overlays what the catalogue
 * model, if there is one, says of them. The base constructor fills in the playlist's values first,
 * then known values replace them, and the rendition's own marks decide the type only while it is
 * still Unknown.
 */
#include "AugmentedTracks.h"

namespace Pryx::Logic {

// Gives the first text that is not blank, or a null string when all are blank.
static QString FirstText(std::initializer_list<QString> texts) {
    const auto found = std::ranges::find_if_not(texts, IsBlank);
    return found == texts.end() ? QString() : *found;
}

AugmentedAudioTrack::AugmentedAudioTrack(
    const Streaming::Rendition& track, int index, const Ref<AudioTrackModel>& known
)
    : AudioTrack(track, index) {
    if (known) {
        Label = FirstText({known->Name, Label, Name});
        TrackType = known->TrackType;
        IsAtmosSupported = Contains(known->Features, AudioTrackFeature::DolbyAtmos);
    }
    // Also reached when the catalogue knows the track but gives its type as Unknown.
    if (TrackType == AudioTrackType::Unknown &&
        track.Characteristics.contains("public.accessibility.describes-video"))
        TrackType = AudioTrackType::DescriptiveAudio;
}

AugmentedTimedTextTrack::AugmentedTimedTextTrack(
    const Streaming::Rendition& track, int index, const Ref<TimedTextTrackModel>& known
)
    : TimedTextTrack(track, index) {
    if (known) {
        // The order differs from audio: the playlist's Name goes before the catalogue's rendition
        // name, and the label set by the base comes last.
        Label = FirstText({known->Name, Name, known->RenditionName, Label});
        Language = FirstText({Language, known->Language}); // captions inside the picture do not tell it
        TrackType = known->TrackType;
    }
    if (TrackType != TimedTextTrackType::Unknown)
        return;
    // Forced is tested first, so a forced track that also describes music and sound becomes
    // Forced, not Sdh.
    if (track.IsForced || Name.contains("--forced--", Qt::CaseInsensitive))
        TrackType = TimedTextTrackType::Forced;
    else if (track.Characteristics.contains("public.accessibility.describes-music-and-sound"))
        TrackType = TimedTextTrackType::Sdh;
}

} // namespace Pryx::Logic
