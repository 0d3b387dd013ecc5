/*
 * Stands between a media player, the adaptive manager of the media that is open, and an element
 * whose transport controls may or may not be there. What the player and the manager report comes
 * in through the private handlers, which bring the flags up to date and then call the protected
 * virtual methods that raise the public events. What the viewer asks for goes the other way, to
 * the player, to the manager or into a reload. Player, element, manager and resource are shared by
 * all these paths and may be absent, so they are looked up again after an event instead of being
 * remembered.
 */
#pragma once
// MediaController: plays media, in any order of commands and at any moment.
//
// Whatever the controller raises or waits for may lead back into it: a handler of MediaClosed loads the next
// film, a load is overtaken by an unload. So each load, reload, advance and unload takes a new turn, and an
// operation that finds after an event or a wait that the turn has passed on leaves everything as it is.

#include "ContentKeys.h"
#include "IMediaController.h"
#include "ScreenSaverManager.h"

namespace Pryx::Media {

class MediaController : public Object, public IMediaController {
public:
    MediaController(
        Ref<Config::MediaConfiguration> adaptiveManagerConfig,
        Ref<System::IHttpClient> http,
        Ref<IScreenSaverManager> screenSaverManager
    );
    ~MediaController() override;

    bool IsInitialized() const override { return isInitialized_; }
    Media::MediaMode MediaMode() const override { return mediaMode_; }
    const Ref<MediaResource>& CurrentResource() const override { return currentResource_; }
    const Ref<IMediaPlayer>& MediaPlayer() const override { return mediaPlayer_; }
    const Ref<IMediaPlayerElement>& MediaPlayerElement() const override { return element_; }
    std::optional<TimeSpan> LastGoodPosition() const override { return lastGoodPosition_; }

    // Without a manager this and the three answers below are false, so ResumePlaybackAsync simply
    // plays and GoLiveAsync does not reload.
    bool IsLive() const override { return manager_ && manager_->IsLive(); }
    bool IsInsideLiveThreshold() const override { return manager_ && manager_->IsInsideLiveThreshold(); }
    bool IsInsideLeftEdgeThreshold() const override {
        return manager_ && manager_->IsInsideLeftEdgeThreshold();
    }
    bool IsOutsideLeftEdge() const override { return manager_ && manager_->IsOutsideLeftEdge(); }
    // Zero stands both for media that begins at zero and for no manager at all, so a caller cannot
    // tell the two apart by this value.
    TimeSpan MinimumTime() const override { return manager_ ? manager_->MinimumTime : TimeSpan(); }
    TimeSpan MaximumTime() const override { return manager_ ? manager_->MaximumTime() : TimeSpan(); }
    std::optional<TimeSpan> BeginningTime() const override { return beginningTime_; }
    void SetBeginningTime(std::optional<TimeSpan> time) override;
    quint32 Bitrate() const override { return manager_ ? manager_->Bitrate() : 0; }
    std::optional<quint32> MinimumBitrate() const override { return minimumBitrate_; }
    void SetMinimumBitrate(std::optional<quint32> bitrate) override;
    std::optional<quint32> MaximumBitrate() const override { return maximumBitrate_; }
    void SetMaximumBitrate(std::optional<quint32> bitrate) override;

    void Initialize(Ref<IMediaPlayer> mediaPlayer, Ref<IMediaPlayerElement> element = {}) override;
    void Uninitialize(MediaClosedReason reason = MediaClosedReason::User) override;
    void AttachMediaPlayerElement(Ref<IMediaPlayerElement> element) override;
    void DetachMediaPlayerElement() override;

    Task<> LoadMediaAsync(Ref<MediaPlaylist> mediaPlaylist, CancellationToken cancellation = {}) override;
    Task<> ReloadMediaAsync(std::optional<TimeSpan> resumePosition = {}, CancellationToken cancellation = {})
        override;
    void UnloadMedia(MediaClosedReason reason = MediaClosedReason::User) override;
    void FailOpening(Caught why); // of a load that still waits for its playlist

    Task<> ResumePlaybackAsync(CancellationToken cancellation = {}) override;
    Task<> GoLiveAsync() override;
    void Skip(TimeSpan delta) override;
    void Seek(TimeSpan position) override;
    // In this class suspending and resuming do no more than raise their events; playback is not
    // touched here.
    void Suspend() override { OnSuspending(); }
    void Resume() override { OnResuming(); }

protected:
    // Each raises the event of its name. Derived controllers add to them.
    virtual void OnMediaLoading() { MediaLoading.Raise(); }
    virtual void OnMediaLoaded();
    virtual void OnMediaLoadCancelled() { MediaLoadCancelled.Raise(); }
    virtual void OnMediaReady();
    virtual void OnMediaStarted() { MediaStarted.Raise(); }
    virtual void OnMediaEnded() { MediaEnded.Raise(); }
    virtual void OnBeforeMediaError(MediaErrorEventArgs& args) { BeforeMediaError.Raise(args); }
    // The arguments go by reference because OnPlayerFailed reads IsCdnFallbackRequested from them
    // after the handlers have run. An override that works on a copy would lose that answer.
    virtual void OnMediaError(MediaErrorEventArgs& args);
    virtual void OnMediaFailed(MediaFailedEventArgs args);
    virtual void OnMediaClosed(MediaClosedEventArgs args);
    virtual void OnMediaReadyTimeoutReached() { MediaReadyTimeoutReached.Raise(); }
    virtual void OnBufferingTimeoutReached() { BufferingTimeoutReached.Raise(); }
    virtual void OnMediaPaused(MediaPausedEventArgs args) { MediaPaused.Raise(args); }
    virtual void OnMediaResumed(MediaResumedEventArgs args) { MediaResumed.Raise(args); }
    virtual void OnMediaBufferingStarted() { MediaBufferingStarted.Raise(); }
    virtual void OnMediaBufferingEnded() { MediaBufferingEnded.Raise(); }
    virtual void OnMediaPositionChanged(MediaPositionChangedEventArgs args) {
        MediaPositionChanged.Raise(args);
    }
    virtual void OnMediaScrubbingStarted(ScrubEventArgs args) { MediaScrubbingStarted.Raise(args); }
    virtual void OnMediaScrubbingEnded(ScrubCompletedEventArgs args) { MediaScrubbingCompleted.Raise(args); }
    // These are the arguments of the player's own event, handed through by reference, so a change
    // made by a handler can be seen by whoever raised it.
    virtual void OnBeforeSeek(SeekEventArgs& args) { BeforeSeek.Raise(args); }
    virtual void OnSeeked(SeekEventArgs& args) { Seeked.Raise(args); }
    virtual void OnSeekCompleted() { SeekCompleted.Raise(); }
    virtual void OnBitrateChanged() { BitrateChanged.Raise(); }
    virtual void OnIsLiveChanged() { IsLiveChanged.Raise(); }
    virtual void OnIsInsideLiveThresholdChanged() { IsInsideLiveThresholdChanged.Raise(); }
    virtual void OnIsInsideLeftEdgeThresholdChanged() { IsInsideLeftEdgeThresholdChanged.Raise(); }
    virtual void OnIsOutsideLeftEdgeChanged() { IsOutsideLeftEdgeChanged.Raise(); }
    virtual void OnSuspending() { Suspending.Raise(); }
    virtual void OnResuming() { Resuming.Raise(); }
    virtual void OnDetachingMediaPlayerElement() { DetachingMediaPlayerElement.Raise(); }
    virtual void OnAttachedMediaPlayerElement() { AttachedMediaPlayerElement.Raise(); }

    // What a press of play/pause does, and whether the media goes on when a fast search has ended by itself
    // or was given up. Derived controllers may know better than the player.
    virtual void TogglePlayPause();
    // Answers from the flag taken when the search began. The search itself pauses the player, so
    // isPaused_ can no longer tell what the viewer had before.
    virtual bool PlaysAfterTrickPlay() const { return !pausedPriorToTrickPlayStart_; }
    void PlayOrPause(bool plays); // as the viewer wants it

private:
    using Turn = quint64;

    // Loading
    Turn TakeTurn(); // ends the fetches of the turn before
    void ThrowIfOvertaken(Turn turn) const;
    Task<> LoadNextMediaResourceAsync(
        Turn turn, MediaClosedReason reason, Caught error, CancellationToken cancellation
    );
    Task<> DequeueMediaResourceAsync(Turn turn, CancellationToken cancellation);
    Task<> OpenMediaAsync(Turn turn, TimeSpan startupPosition, CancellationToken cancellation);
    // Decides, after a failure as after an ending, whether the controller moves on to the next
    // resource or reports the outcome.
    bool HasNextResource() const { return mediaPlaylist_ && !mediaPlaylist_->IsEmpty(); }
    void CloseMedia(Turn turn, MediaClosedReason reason, const Caught& error);
    // Returns the turn it has taken. A caller compares it with turn_ to learn whether a handler
    // started something else during the unload, as HandleMediaFailedAsync does.
    Turn UnloadCurrentMedia(MediaClosedReason reason, const Caught& error = {});
    void EndPlayback(); // of the current turn: nothing plays, and nothing will
    void ResetFlags();
    void DropAdaptiveManager();

    // Player events
    void WireMediaPlayer();
    void OnCurrentStateChanged(const CurrentStateChangedEventArgs& args);
    void OnMediaOpened();
    void OnPlayerFailed(const Caught& error);
    void OnPlayerEnded();
    Task<> HandleMediaFailedAsync(Caught error);
    Task<> AdvanceAsync(MediaClosedReason reason, Caught error);
    void FollowBuffering(bool isBusy);
    void StartMediaReadyTimer();
    void ReportError(const Caught& error);

    // Downloads
    void FollowDownloads();
    void OnDownloadFinished(const Streaming::DownloadFinished& download);
    void OnKeyRequested(Streaming::DownloadRequested& request);

    // Tracks
    Ref<IUserSettings> Settings() const;
    Ref<IPreferredMediaTrackProvider> TrackProvider() const;
    Ref<TimedTextTrack> PreferredTimedTextTrack() const;
    // Gives the controls something they can show: a track the provider does not call selectable is
    // shown as Off, even while the player has it selected.
    Ref<TimedTextTrack> SelectableOrOff(const Ref<TimedTextTrack>& track) const;
    List<Ref<TimedTextTrack>> SelectableTimedTextTracks() const;
    void OnAudioTracksInitialized(const AudioTracksInitializedEventArgs& args);
    void OnTimedTextTrackInserted(const TimedTextTrackInsertedEventArgs& args);
    void OnSelectedAudioTrackChanging(SelectedAudioTrackChangingEventArgs& args);
    void OnSelectedAudioTrackChanged();
    void OnTimedTextTrackClicked(const Ref<TimedTextTrack>& track);
    Task<> ReloadOrAdvanceAsync(std::optional<TimeSpan> resumePosition, CancellationToken cancellation);

    // Transport controls
    Ref<IMediaTransportControls> Controls() const; // absent without an element or without any
    // Must run anew for each manager, as its connections belong to that one manager.
    void WireAdaptiveManager();
    void WireTransportControls();
    void InitializeMediaPlayerElementWithMedia();
    void InitializeTransportControlTimedTextLayout();
    void ShowTracks();
    void ShowTimedTextTracks(IMediaTransportControls& controls) const;
    void UpdateTimeline();
    void EndSimulatedScrub();
    void ScrubTo(TimeSpan time);

    Ref<Config::MediaConfiguration> config_;
    Ref<System::IHttpClient> http_;
    Ref<IScreenSaverManager> screenSaverManager_;

    Ref<IMediaPlayer> mediaPlayer_;
    Ref<IMediaPlayerElement> element_;
    Ref<AdaptiveManager> manager_; // one for each open
    Ref<MediaPlaylist> mediaPlaylist_;
    Ref<MediaResource> currentResource_;
    // Made anew whenever an adaptive source opens. OnDownloadFinished works on its own reference,
    // so replacing this one meanwhile does no harm.
    Ref<ContentKeys> contentKeys_;
    // The handlers behind these connections capture a bare this, so no connection may outlive the
    // controller. They are grouped by the object they listen to, so that one can be replaced
    // without disturbing the others.
    std::vector<Connection> playerConnections_;
    std::vector<Connection> managerConnections_;
    std::vector<Connection> sourceConnections_;
    std::vector<Connection> controlsConnections_;

    // Saved before an event or a wait and compared afterwards. Any code that touches the fields
    // after raising an event needs the same check, or it may change media that was loaded
    // meanwhile.
    Turn turn_ = 0;
    CancellationSource fetching_;
    Caught openingFailure_;
    // Assigning an empty timer drops the running one; both timers are restarted in this way.
    Timer mediaReadyTimer_;
    Timer bufferingTimer_;

    // The time of the latest CurrentTimeChanged of the manager. A change of language resumes from
    // it, and a failure reports it to MediaFailed, with zero if there is none.
    std::optional<TimeSpan> lastGoodPosition_;
    std::optional<Streaming::Slot> liveSlot_; // of the current resource, see AdaptiveSource::Earlier
    std::optional<TimeSpan> beginningTime_;
    std::optional<quint32> minimumBitrate_;
    std::optional<quint32> maximumBitrate_;
    Media::MediaMode mediaMode_ = Media::MediaMode::None;
    bool isInitialized_ = false;
    // With isPaused_ this tells starting from resuming. Buffering changes neither flag, so
    // Playing, Buffering, Playing raises MediaStarted once and MediaResumed not at all.
    bool isPlaying_ = false;
    bool isPaused_ = false;
    // True in Buffering only and drives the buffering events, whereas wasBufferingOrOpening_ also
    // covers Opening and drives the timeout.
    bool isBuffering_ = false;
    bool wasBufferingOrOpening_ = false;
    // Set once the subtitles of an opened media have been chosen and MediaReady has been raised.
    // Until then a change of the audio track does not choose subtitles again.
    bool haveTimedTextTracksInitialized_ = false;
    bool pausedPriorToTrickPlayStart_ = false;
};

} // namespace Pryx::Media
