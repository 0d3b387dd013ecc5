/*
 * Implements IMediaPlayer around one Streaming::IPlayer. Position, volume and mute are read from
 * and written to that player directly, so no second copy of them exists here. The current source,
 * the track lists, the selected tracks, the reasons for pausing and resuming and the progress
 * flags are kept in the adapter itself.
 */
#pragma once
// MediaPlayerAdapter: the engine's player over the platform's.

#include "MediaPlayer.h"

namespace Pryx::Media {

class MediaPlayerAdapter : public Object, public IMediaPlayer {
public:
    // Another IPlayer can be passed in, but MediaPlayerElementAdapter casts what Player() returns
    // to Streaming::Player before giving it to its view.
    explicit MediaPlayerAdapter(Ref<Streaming::IPlayer> player = New<Streaming::Player>());

    const Ref<Streaming::IPlayer>& Player() const override { return player_; }
    const Ref<MediaSourceResult>& CurrentSource() const override { return currentSource_; }
    MediaPlayerState CurrentState() const override;

    const Ref<Streaming::MediaProtectionManager>& ProtectionManager() const override { return protection_; }
    // Only stores the reference. Nothing is passed on to player_ at this point.
    void SetProtectionManager(Ref<Streaming::MediaProtectionManager> manager) override {
        protection_ = std::move(manager);
    }

    void SetAudioCategory(MediaPlayerAudioCategory category) override;

    void OpenMedia(Ref<MediaSourceResult> source, std::optional<TimeSpan> startPosition) override;
    void CloseMedia() override;
    void Play(std::optional<MediaResumedReason> reason = {}) override;
    void Pause(std::optional<MediaPausedReason> reason = {}) override;
    void OnFailure(const Caught& error) override;

    std::optional<TimeSpan> Duration() const override;
    TimeSpan Position() const override { return player_->Position(); }
    Streaming::TimeRange GetSeekableRange() const override;
    TimeSpan GetBufferedAmount() const override;
    void SkipTo(TimeSpan position, TimeSpan requestedDelta) override;
    void Seek(TimeSpan position, SeekReason reason) override;
    void Seek(DateTime programDateTime, SeekReason reason) override;
    void ScrubTo(TimeSpan position, SeekReason reason) override;

    std::optional<DateTime> GetProgramDateTime() const override;
    std::optional<DateTime> GetSeekableRangeEndProgramDateTime() const override;
    std::optional<DateTime> GetLiveEdgeProgramDateTime() const override;
    std::optional<TimeSpan> GetLiveOffset() const override;

    double Volume() const override { return player_->Volume(); }
    // The value is forwarded without clamping, and Volume() reads back whatever the player has
    // kept.
    void SetVolume(double volume) override { player_->SetVolume(volume); }
    bool IsMuted() const override { return player_->IsMuted(); }
    void SetIsMuted(bool muted) override { player_->SetMuted(muted); }
    // This and the other list getter return the member itself, so a caller who needs a stable list
    // has to copy it.
    const List<Ref<AudioTrack>>& AudioTracks() const override { return audioTracks_; }
    const Ref<AudioTrack>& SelectedAudioTrack() const override { return selectedAudioTrack_; }
    void SetSelectedAudioTrack(const Ref<AudioTrack>& track) override;
    const List<Ref<TimedTextTrack>>& TimedTextTracks() const override { return timedTextTracks_; }
    const Ref<TimedTextTrack>& SelectedTimedTextTrack() const override { return selectedTimedTextTrack_; }
    void SetSelectedTimedTextTrack(const Ref<TimedTextTrack>& track) override;
    void HideTimedText() override;
    void ShowTimedText() override;

private:
    void OnPlayerStateChanged();
    // SkipTo is the one public way of moving that carries a requestedDelta; the empty default
    // serves those without one.
    void SeekOperation(TimeSpan to, SeekReason reason, std::optional<TimeSpan> requestedDelta = {});
    void CreateTracks(const Ref<MediaSourceResult>& source);
    void InsertTimedTextTracks();
    void PresentTimedText();
    Ref<Streaming::AdaptiveSource> AdaptiveSource() const; // absent for plain files

    // The inline accessors dereference this without a check, so it must stay non-null as long as
    // they can be called.
    Ref<Streaming::IPlayer> player_;
    Ref<Streaming::MediaProtectionManager> protection_;
    Ref<MediaSourceResult> currentSource_;
    List<Ref<AudioTrack>> audioTracks_;
    List<Ref<TimedTextTrack>> timedTextTracks_;
    // A reference of its own, not an index into audioTracks_: replacing the list leaves the old
    // track selected until this is assigned too. The same goes for the timed text pair.
    Ref<AudioTrack> selectedAudioTrack_;
    Ref<TimedTextTrack> selectedTimedTextTrack_;
    // Empty means that no reason was given, which keeps that case apart from every value of the
    // enum.
    std::optional<MediaPausedReason> pausedReason_;
    std::optional<MediaResumedReason> resumedReason_;
    bool isHidingTimedText_ = false;
    bool isClosing_ = false;
    bool hasFailed_ = false;
    bool hasPlaybackStarted_ = false;
};

} // namespace Pryx::Media
