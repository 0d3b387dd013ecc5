#pragma once
// What can be played, and in which order.

#include "Hls/HlsPlaylist.h"
#include "Platform/Streaming/MediaProtection.h"
#include "PreferredMediaTrackProvider.h"

namespace Pryx::Media {

ENUM(TimedTextLayout, Toggle, List, None) // how the controls offer the choice

// What the sound is, and what the sound server calls it
ENUM(
    MediaPlayerAudioCategory,
    Other,
    Communications = 3,
    Alerts,
    SoundEffects,
    GameEffects,
    GameMedia,
    GameChat,
    Speech,
    Movie,
    Media
)
WIRE(
    MediaPlayerAudioCategory,
    "other",
    "phone",
    "event",
    "event",
    "game",
    "game",
    "phone",
    "a11y",
    "video",
    "music"
)

struct AdaptiveManifest {
    QUrl Uri; // which the manifest's own addresses are relative to
    Ref<IAdaptiveManifest> Manifest;
};
using FetchAdaptiveManifest = std::function<Task<AdaptiveManifest>(QUrl uri, CancellationToken cancellation)>;

struct MediaResource : Object {
    std::optional<TimeSpan> StartupPosition;
    QUrl SourceUri;             // empty: a placeholder, which is passed over
    bool HasSubstitute = false; // at another address, which is tried when this one refuses
    QString ContentType;        // decides between an adaptive source and a plain file
    Value UserData;             // a text names a state of the transport controls
    Ref<Streaming::MediaProtectionManager> ProtectionManager; // in place of the player's; may be absent
    bool SupportsKeyRotation = false;
    bool RemoveTimedTextStyle = false;
    Media::TimedTextSupportMode TimedTextSupportMode = TimedTextSupportMode::None;
    Media::TimedTextLayout TimedTextLayout = TimedTextLayout::None;
    MediaPlayerAudioCategory AudioCategory = MediaPlayerAudioCategory::Movie;
    Ref<IPreferredMediaTrackProvider> PreferredMediaTrackProvider = New<Media::PreferredMediaTrackProvider>();
    FetchAdaptiveManifest FetchAdaptiveManifestAsync; // in place of loading SourceUri
};

// The resources to play one after the other. Each is taken out as its turn comes.
class MediaPlaylist : public Object {
public:
    explicit MediaPlaylist(List<Ref<MediaResource>> resources);

    bool IsEmpty() const { return resources_.empty(); }
    Ref<MediaResource> TakeNext(); // throws InvalidOperation when there is none

private:
    List<Ref<MediaResource>> resources_;
};

} // namespace Pryx::Media
