#pragma once
// MediaItem: one title, ready to be played. Its playlists know the same stream on several networks and move
// on to the next one when a network fails.

#include "Kest/Sdk/Telemetry/QosEvents.h"
#include "MediaDescriptor.h"
#include "MediaPayload.h"

namespace Kest::Sdk::Media {

enum class PlaylistType { Complete, Slide };

ENUM(MediaAnalyticsKey, Conviva, Telemetry, QoS, AdEngine)
WIRE(MediaAnalyticsKey, "conviva", "telemetry", "qos", "adEngine")

// One playback, from the user's wish to its end. Telemetry joins its events by the identifier.
struct PlaybackContext : Object {
    explicit PlaybackContext(bool offline = false, QString interactionId = {});

    QString PlaybackSessionId;
    bool Offline;
    QString InteractionId;
};

struct FetchResult {
    QUrl RequestUri; // that answered
    QByteArray Data;
};

class Playlist : public Object {
public:
    using FetchMaster = std::function<Task<FetchResult>(const Playlist& playlist, CancellationToken)>;

    // Without a way to fetch it, the master playlist is for the player to load.
    Playlist(
        Media::PlaylistType type,
        List<Ref<PrioritizedUrl>> urls,
        TrackingInfo tracking,
        FetchMaster fetch = {}
    );

    const Media::PlaylistType PlaylistType;
    List<Ref<PlaybackVariant>> Variants;
    List<Ref<PlaybackAudioTrack>> AudioTracks;
    List<Ref<PlaybackSubtitleTrack>> SubtitleTracks;

    bool HasNetwork() const { return index_ < urls_.size(); }
    QUrl StreamUri() const { return Current().Url; }

    // On to the next network. False when there is none: then the playlist has no address any more.
    bool AdvanceNextUrl();

    // What analytics want to have said about this playback and its present network.
    Dict<Json> GetTrackingData(MediaAnalyticsKey key) const;
    Dict<Json> GetTrackingDataForPrioritizedUrl(MediaAnalyticsKey key) const;

    template <class Event>
    void PopulateCdnFallback(Event& event) const {
        const List<QString> names = CdnNames(MediaAnalyticsKey::QoS);
        SetCdnFallback(event, First(names, index_ + 1), First(names, index_), int(index_));
    }

    bool HasSubstitute() const { return index_ + 1 < urls_.size(); } // another network that may have it
    Task<FetchResult> FetchMasterPlaylistAsync(CancellationToken cancellation = {}) const;

private:
    const PrioritizedUrl& Current() const;
    List<QString> CdnNames(MediaAnalyticsKey key) const;
    static List<QString> First(const List<QString>& names, std::size_t count);

    std::vector<Ref<PrioritizedUrl>> urls_;
    TrackingInfo tracking_;
    FetchMaster fetch_;
    std::size_t index_ = 0; // of the network in use; also the number of those that have failed
};

class MediaItem : public Object {
public:
    MediaItem(
        Ref<MediaPayload> payload,
        MediaDescriptor descriptor,
        Ref<PlaybackContext> context, // may be absent
        PlaylistType preferred,
        const Playlist::FetchMaster& fetch
    );

    const Ref<MediaPayload> Payload;
    const Media::MediaDescriptor MediaDescriptor;
    const Ref<Media::PlaybackContext> PlaybackContext;
    const PlaylistType PreferredPlaylistType;

    Ref<MediaPlayhead> Playhead() const { return Payload->Playhead; }
    Ref<PlaybackAttributes> Attributes() const {
        return Payload->Stream ? Payload->Stream->Attributes : nullptr;
    }

    // Each absent when the service does not list them
    List<Ref<PlaybackVariant>> Variants() const;
    List<Ref<PlaybackAudioTrack>> AudioTracks() const;
    List<Ref<PlaybackSubtitleTrack>> SubtitleTracks() const;

    // Absent when the service gave no stream.
    Ref<Playlist> GetPreferredPlaylist() const;

private:
    Ref<Playlist> complete_;
    Ref<Playlist> slide_;
};

} // namespace Kest::Sdk::Media
