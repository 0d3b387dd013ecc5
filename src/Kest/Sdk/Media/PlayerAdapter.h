/*
 * Declares an adapter that loads a playlist into the platform's player and passes on its events,
 * and the failure thrown when a load goes wrong. SetSourceAsync brings in a source, the commands
 * for seeking and tracks act on it, and Clean ends the adapter's work. The fields up to loading_
 * serve the adapter as a whole, the rest a single source.
 */
#pragma once
// PlayerAdapter: the service client's own adapter, for programs that play through the platform's bare player.
// The application has another one, for its engine.

#include "Hls/HlsParser.h"
#include "IPlayerAdapter.h"
#include "Platform/Streaming/Player.h"
#include "Platform/System/Facts.h"

namespace Kest::Sdk::Media {

// LoadAsync reports ManifestDownloadFailure, ManifestParseFailure or UnknownFailure; a load that
// succeeds simply returns.
ENUM(
    AdaptiveMediaSourceCreationStatus,
    Success,
    ManifestDownloadFailure,
    ManifestParseFailure,
    UnsupportedManifestContentType,
    UnsupportedManifestVersion,
    UnsupportedManifestProfile,
    UnknownFailure
)

struct SetSourceException : Failure {
    // Text and code are the same for each failure; only Status tells them apart.
    explicit SetSourceException(AdaptiveMediaSourceCreationStatus status)
        : Failure("Error setting the adaptive media source.", {}, 0x80040015),
          Status(status) {}

    AdaptiveMediaSourceCreationStatus Status;
};

struct MediaSourceEventArgs {
    Ref<Streaming::AdaptiveSource> Source;
};

class PlayerAdapter : public Object, public IPlayerAdapter {
public:
    PlayerAdapter(
        Ref<Streaming::IPlayer> player,
        Ref<System::IHttpClient> http,
        Ref<IPlatformMetricsProvider> metrics, // may be absent
        System::Version version
    );

    QString VideoPlayerName() const override { return "UWP Native player"; }
    QString VideoPlayerVersion() const override { return version_.ToText(3); }

    Task<> SetSourceAsync(
        Ref<Playlist> playlist, std::vector<Ref<IDrmProvider>> drmProviders, CancellationToken cancellation
    ) override;
    PlaybackMetrics GetPlaybackMetrics() const override;
    void Clean() override;

    // In place of the player's own, so that telemetry hears of them
    void SeekTo(TimeSpan position, PlaybackSeekedCause reason);
    void SelectAudio(qsizetype index);
    void ShowSubtitles(qsizetype index); // -1: none
    // Leaves the source in place; the next SetSourceAsync or Clean takes it down.
    void Close();

    Event<MediaSourceEventArgs> MediaLoading; // may still be adjusted
    // Raised before the player and the source are closed.
    Event<MediaSourceEventArgs> MediaUnloading;

private:
    Task<> LoadAsync(
        Ref<Playlist> playlist, std::vector<Ref<IDrmProvider>> drmProviders, CancellationToken cancellation
    );
    void Watch(const Ref<Streaming::AdaptiveSource>& source, const Ref<IEncryptionKeyProvider>& keys);
    void TearDown();

    void OnStateChanged();
    void OnOpened();
    void OnPositionChanged();
    void End(EndedEventArgs args);
    void Report(const Streaming::DownloadFinished& download);
    void ReportPlaylist(const QUrl& address, const Ref<ServerRequest>& request);
    Ref<ServerRequest> DescribeRequest(const Streaming::DownloadFinished& download) const;
    qint64 Bitrate() const;
    Ref<PlaybackVariant> CurrentVariant() const;

    Ref<Streaming::IPlayer> player_;
    Ref<System::IHttpClient> http_;
    Ref<IPlatformMetricsProvider> metrics_;
    System::Version version_;
    std::vector<Connection> playerEvents_;
    LatestOnly loading_;

    // Of one source
    Ref<Streaming::AdaptiveSource> source_;
    Ref<Playlist> playlist_;
    Ref<Hls::MasterPlaylist> masterPlaylist_;
    std::vector<Connection> sourceEvents_;
    std::optional<qsizetype> audio_; // chosen; else the source's default
    qsizetype subtitles_ = -1;
    Streaming::PlayerState previousState_ = Streaming::PlayerState::None;
    // The last figure known at the playhead, kept to notice a change; 0 until OnOpened.
    qint64 bitrate_ = 0;
    bool hasStarted_ = false;
    // Keeps Close from raising a second Ended: set by the first end, cleared by the next load.
    bool hasEnded_ = false;
    // Set by SeekTo together with the reason, and emptied when a seek completes.
    std::optional<TimeSpan> seekOrigin_;
    std::optional<PlaybackSeekedCause> seekReason_;
};

} // namespace Kest::Sdk::Media
