#pragma once
// PlayerAdapter: the media controller as the service client sees it. It tells the client what happens, brings
// the client's keys to the player, and carries back the client's decision to try another network.

#include "Kest/Sdk/Media/IPlayerAdapter.h"
#include "Pryx/Media/IMediaController.h"

namespace Pryx::Media::Sdk {

class PlayerAdapter : public Object, public Kest::Sdk::Media::IPlayerAdapter {
    using Playlist = Kest::Sdk::Media::Playlist;
    using IDrmProvider = Kest::Sdk::Media::IDrmProvider;

public:
    // The controller is initialized. Hardware is preferred only where there is some.
    explicit PlayerAdapter(
        Ref<IMediaController> mediaController,
        bool preferHardwareDrm = false,
        bool hardwareDrmRequiresSetup = false
    );

    QString VideoPlayerName() const override { return "KestTech Media Player"; }
    QString VideoPlayerVersion() const override;

    // Loads nothing: the owner of the controller does that.
    Task<> SetSourceAsync(
        Ref<Playlist> playlist, std::vector<Ref<IDrmProvider>> drmProviders, CancellationToken cancellation
    ) override;
    Kest::Sdk::Media::PlaybackMetrics GetPlaybackMetrics() const override;
    void Clean() override;

private:
    template <class Args, class Handler>
    void Follow(Event<Args>& event, Handler handler) {
        connections_.push_back(event.Connect(std::move(handler)));
    }

    template <class Provider>
    Ref<Provider> FindProvider() const;

    void FollowPlayback();
    void FollowEnds();
    void FollowTracks();
    void FollowDownloads();
    void FollowKeys();
    void SetUpProtection();
    void OnKeyRotationRequested(const Ref<Hls::PlayReadyContentHeader>& header);
    void OnMediaReady();
    void OnBufferingStarted();
    void OnSeeked(const SeekEventArgs& seek);
    void OnBeforeMediaError(MediaErrorEventArgs& error);
    void ReportSubtitles(const Ref<TimedTextTrack>& track, bool areVisible);
    void ReportVariantPlaylist(const ResourceDownloadedEventArgs& download);

    std::optional<qint64> AverageBitrate() const;
    Ref<Kest::Sdk::Media::PlaybackVariant> CurrentVariant() const;
    Ref<Kest::Sdk::Media::PlaybackAudioTrack> Find(const Ref<AudioTrack>& track) const;
    Ref<Kest::Sdk::Media::PlaybackSubtitleTrack> Find(const Ref<TimedTextTrack>& track) const;

    Ref<IMediaController> controller_;
    Ref<IMediaPlayer> player_;
    bool preferHardwareDrm_;
    bool hardwareDrmRequiresSetup_;
    std::vector<Connection> connections_;

    // Of one source
    std::vector<Ref<IDrmProvider>> drmProviders_;
    Ref<Streaming::PlayReadyLicenseSession> licenseSession_; // when its keys rotate
    Ref<Playlist> playlist_;
    Ref<Hls::HlsPlaylist> hlsPlaylist_; // absent when the engine has fetched the master playlist itself
    bool startedPlayback_ = false;
    bool isRebuffering_ = false;
    Timer stall_; // after a jump
    bool initializedRaised_ = false;
};

// Of what the player has open; absent unless the application has handed it in.
Ref<Hls::HlsPlaylist> MasterPlaylistOf(const IMediaPlayer& player);
Ref<Hls::Variant> FindVariant(const Ref<Hls::HlsPlaylist>& playlist, qint64 bandwidth);

} // namespace Pryx::Media::Sdk
