/*
 * Fills the viewer's audio and text tracks from the renditions of a playlist, and gives a text
 * track with a blank name a label that follows from its kind.
 */
#include "Tracks.h"

namespace Pryx::Media {

static void Describe(Rendition& rendition, const Streaming::Rendition& track, int index) {
    rendition.Name = rendition.Label = track.Name;
    rendition.Language = track.Language;
    rendition.Index = index;
}

AudioTrack::AudioTrack(const Streaming::Rendition& track, int index) {
    Describe(*this, track, index);
}

static QString DefaultLabelOf(Streaming::TimedMetadataKind kind) {
    switch (kind) {
    case Streaming::TimedMetadataKind::Caption: return "Closed Caption";
    case Streaming::TimedMetadataKind::Description: return "Audio Description";
    // Leaving the switch lets one return serve subtitles and any value outside the cases.
    case Streaming::TimedMetadataKind::Subtitle: break;
    }
    return "Subtitle";
}

TimedTextTrack::TimedTextTrack(const Streaming::Rendition& track, int index) : Kind(track.TextKind()) {
    Describe(*this, track, index);
    if (IsBlank(Label))
        Label = DefaultLabelOf(Kind);
}

const Ref<TimedTextTrack>& TimedTextTrack::Off() {
    // Made on the first call and shared by later ones, so this choice can be recognised by
    // comparing references.
    static const Ref<TimedTextTrack> off = New<TimedTextTrack>(-1);
    return off;
}

} // namespace Pryx::Media
