// What the player reports, and what becomes of it.
#include "MediaController.h"

namespace Pryx::Media {

void MediaController::WireMediaPlayer() {
    // Connections from an earlier wiring go first, or each event would be handled twice.
    playerConnections_.clear();
    auto follow = [this](auto& event, auto handler) {
        playerConnections_.push_back(event.Connect(std::move(handler)));
    };
    // The player must be set before this is called; there is no check.
    IMediaPlayer& player = *mediaPlayer_;
    follow(player.CurrentStateChanged, [this](CurrentStateChangedEventArgs& e) { OnCurrentStateChanged(e); });
    follow(player.MediaEnded, [this] { OnPlayerEnded(); });
    follow(player.MediaFailed, [this](MediaFailureEventArgs& e) { OnPlayerFailed(e.Error); });
    // A search or simulated scrub ends as if the viewer had ended it, so the timeline does not go
    // on searching after the rate was reset.
    follow(player.ResetPlaybackRate, [this] { EndSimulatedScrub(); });
    follow(player.VolumeChanged, [this](VolumeChangedEventArgs& e) {
        if (const auto settings = Settings())
            settings->SetVolume(e.Volume);
    });
    // Connected at the opening, not when the media has opened, so that downloads made in between
    // are followed too.
    follow(player.MediaOpening, [this] { FollowDownloads(); });
    follow(player.MediaOpened, [this] { OnMediaOpened(); });
    follow(player.AudioTracksInitialized, [this](AudioTracksInitializedEventArgs& e) {
        OnAudioTracksInitialized(e);
    });
    follow(player.TimedTextTrackInserted, [this](TimedTextTrackInsertedEventArgs& e) {
        OnTimedTextTrackInserted(e);
    });
    follow(player.SelectedAudioTrackChanging, [this](SelectedAudioTrackChangingEventArgs& e) {
        OnSelectedAudioTrackChanging(e);
    });
    follow(player.SelectedAudioTrackChanged, [this] { OnSelectedAudioTrackChanged(); });
    follow(player.BeforeSeek, [this](SeekEventArgs& e) { OnBeforeSeek(e); });
    follow(player.Seeked, [this](SeekEventArgs& e) { OnSeeked(e); });
    follow(player.SeekCompleted, [this] { OnSeekCompleted(); });
}

// ---- The first frame

void MediaController::OnMediaOpened() {
    // Both selecting a track and raising MediaReady can lead to another load, so the turn is
    // compared after each of them.
    const Turn turn = turn_;
    if (!currentResource_)
        return;
    UpdateTimeline(); // the position may not change for long
    const bool hasSubtitles = currentResource_->TimedTextSupportMode == TimedTextSupportMode::Subtitles;
    // Only subtitles are chosen here. Closed captions turn up one by one and are handled in
    // OnTimedTextTrackInserted.
    if (hasSubtitles)
        mediaPlayer_->SetSelectedTimedTextTrack(PreferredTimedTextTrack());
    if (turn != turn_)
        return;
    OnMediaReady();
    if (turn != turn_)
        return;
    // Comes after the second check, so an opening that was overtaken does not mark the tracks of
    // its successor as known.
    haveTimedTextTracksInitialized_ |= hasSubtitles;
    // The controls are looked up only now, since a handler of MediaReady may have attached or
    // detached the element.
    if (const auto controls = Controls()) {
        controls->SetAudioTrackSource(mediaPlayer_->AudioTracks());
        controls->SetSelectedAudioTrack(mediaPlayer_->SelectedAudioTrack());
        if (hasSubtitles)
            ShowTimedTextTracks(*controls);
    }
}

// ---- States

void MediaController::OnCurrentStateChanged(const CurrentStateChangedEventArgs& args) {
    const MediaPlayerState state = mediaPlayer_->CurrentState();
    // The timeout is settled before any event is raised, so it is right even if a handler below
    // starts another load and the rest is skipped.
    FollowBuffering(state == MediaPlayerState::Buffering || state == MediaPlayerState::Opening);

    const Turn turn = turn_;
    const bool isBuffering = state == MediaPlayerState::Buffering;
    // The new value is stored before the event, so a state change raised from within a handler
    // compares against the current state and does not report the same change twice.
    if (std::exchange(isBuffering_, isBuffering) != isBuffering) {
        if (isBuffering)
            OnMediaBufferingStarted();
        else
            OnMediaBufferingEnded();
        if (turn != turn_)
            return;
    }

    if (state == MediaPlayerState::Playing) {
        screenSaverManager_->DisableScreenSaver();
        // Both flags are exchanged before either event. From Paused this raises MediaResumed, from
        // a fresh start MediaStarted, and after mere buffering neither, because isPlaying_ was
        // still true.
        const bool wasPaused = std::exchange(isPaused_, false);
        const bool wasPlaying = std::exchange(isPlaying_, true);
        if (wasPaused)
            OnMediaResumed({args.ResumedReason});
        else if (!wasPlaying)
            OnMediaStarted();
    } else if (state == MediaPlayerState::Paused) {
        const auto controls = Controls();
        // A search pauses the player while the picture is still being watched, so the screen saver
        // stays off until TrickPlayEnded decides.
        if (!controls || !controls->Timeline()->IsInTrickPlay())
            screenSaverManager_->EnableScreenSaver();
        // Only media that was playing is reported as paused. Media that comes up in Paused raises
        // no event and leaves isPaused_ as it was.
        if (std::exchange(isPlaying_, false)) {
            isPaused_ = true;
            OnMediaPaused({args.PausedReason});
        }
    }
}

void MediaController::FollowBuffering(bool isBusy) { // one timer for a whole stretch of opening and buffering
    // Moving from Opening to Buffering changes nothing here and the timer runs on. With a timeout
    // of 10 seconds, 6 seconds of opening followed by buffering report it after 4 more.
    if (std::exchange(wasBufferingOrOpening_, isBusy) == isBusy)
        return;
    // This also stops the timer when the stretch is over. Without a configured timeout none is
    // started.
    bufferingTimer_ = {};
    if (isBusy && Configuration && Configuration->BufferingTimeout)
        bufferingTimer_ =
            Timer(*Configuration->BufferingTimeout, Guarded("Unable to report a timeout", [this] {
                // Holds the controller while the handlers run, as one of them may release the last
                // other reference.
                const Ref<MediaController> self(this);
                OnBufferingTimeoutReached();
            }));
}

void MediaController::StartMediaReadyTimer() {
    // Each call starts the waiting time from the beginning.
    mediaReadyTimer_ = {};
    if (Configuration && Configuration->MediaReadyTimeout)
        mediaReadyTimer_ =
            Timer(*Configuration->MediaReadyTimeout, Guarded("Unable to report a timeout", [this] {
                const Ref<MediaController> self(this);
                OnMediaReadyTimeoutReached();
            }));
}

// ---- The end of a media

void MediaController::ReportError(const Caught& error) {
    // The error is wrapped in a MediaFailedException for the handlers. What they set in the
    // arguments is not read here, unlike in OnPlayerFailed.
    MediaErrorEventArgs args{std::make_exception_ptr(MediaFailedException::Create(error))};
    OnMediaError(args);
}

void MediaController::OnPlayerFailed(const Caught& error) {
    const Turn turn = turn_;
    MediaErrorEventArgs args{error};
    OnMediaError(args);
    // A handler may already have loaded something else, which this older failure must not unload.
    if (turn != turn_)
        return;
    // When a handler asks for a fallback, the media is unloaded with the failure as its reason,
    // but the next resource is not tried and OnMediaFailed is not called from here.
    if (args.IsCdnFallbackRequested)
        UnloadCurrentMedia(MediaClosedReason::Failure, error);
    else
        Detach(HandleMediaFailedAsync(error), "Unable to go on after a failure");
}

Task<> MediaController::HandleMediaFailedAsync(Caught error) {
    if (HasNextResource()) {
        // The error travels along as the reason for which the failed media is closed.
        co_await AdvanceAsync(MediaClosedReason::Failure, error);
        co_return;
    }
    const Turn turn = UnloadCurrentMedia(MediaClosedReason::Failure, error);
    if (turn != turn_)
        co_return;
    // The position is taken out before the event, so a handler that loads again does not find the
    // position of the failed media. AdvanceAsync leaves it in place.
    const TimeSpan last = std::exchange(lastGoodPosition_, {}).value_or(TimeSpan());
    OnMediaFailed({last, error});
}

void MediaController::OnPlayerEnded() {
    if (HasNextResource()) {
        Detach(AdvanceAsync(MediaClosedReason::Ended, {}), "Unable to play the next media");
        return;
    }
    // Reached only when the playlist has nothing left; between two media the screen saver is not
    // switched on here.
    screenSaverManager_->EnableScreenSaver();
    OnMediaEnded();
}

Task<> MediaController::AdvanceAsync(MediaClosedReason reason, Caught error) {
    const Turn turn = TakeTurn();
    // Settle hands a failure back as a value, so it can be weighed against the turn instead of
    // being thrown.
    const auto advanced = co_await Settle(LoadNextMediaResourceAsync(turn, reason, error, {}));
    // After a cancellation or a newer turn the state belongs to another operation. Only a real
    // failure of this very turn is reported.
    if (!advanced.Failure || advanced.Failed<Cancelled>() || turn != turn_)
        co_return;
    // Playback is ended before the event, so handlers of MediaFailed find the controller at rest
    // and may load at once.
    EndPlayback();
    OnMediaFailed({lastGoodPosition_.value_or(TimeSpan()), advanced.Failure});
}

// ---- Downloads and keys

void MediaController::FollowDownloads() {
    // The cast yields nothing for a source that is not adaptive, and then there are no downloads
    // to follow.
    const auto adaptive = mediaPlayer_->CurrentSource().As<AdaptiveMediaSourceResult>();
    if (!adaptive)
        return;
    // A key from which no PlayReady header can be made raises nothing.
    contentKeys_ = New<ContentKeys>(
        [this](const Ref<Hls::IKey>& key) {
            if (const auto header = Hls::CreatePlayReadyContentHeader(*key))
                DrmKeyRotationRequested.Raise({header});
        },
        [this] { return mediaPlayer_->GetProgramDateTime(); }
    );
    Streaming::Downloader& downloads = adaptive->AdaptiveMediaSource->Downloads();
    sourceConnections_.push_back(downloads.Requested.Connect([this](Streaming::DownloadRequested& e) {
        if (e.Kind == Streaming::ResourceKind::Key)
            OnKeyRequested(e);
    }));
    sourceConnections_.push_back(downloads.Finished.Connect([this](Streaming::DownloadFinished& e) {
        OnDownloadFinished(e);
    }));
}

void MediaController::OnKeyRequested(Streaming::DownloadRequested& request) {
    MediaKeyRequestedEventArgs args{request.Url, {}};
    MediaKeyRequested.Raise(args);
    // Without a key from the handlers the request stays unanswered. With one, the task takes its
    // own copy, because args ends with this method, and a failed key becomes an empty array
    // instead of an exception.
    if (args.Key)
        request.Answer = Async([key = *args.Key]() -> Task<QByteArray> {
            const auto loaded = co_await Settle(key);
            co_return loaded.Failure ? QByteArray() : co_await loaded.Work;
        });
}

void MediaController::OnDownloadFinished(const Streaming::DownloadFinished& download) {
    // Keeps the keys alive while they are processed, even if a handler of the rotation event opens
    // other media.
    const Ref<ContentKeys> keys = contentKeys_;
    // The status of an answer is no error.
    Caught error = download.Failure.As<Streaming::MediaRefused>() ? Caught() : download.Failure;
    // Manifests are searched for keys only if the resource supports rotation and somebody listens,
    // which spares the parsing otherwise.
    const bool mayHaveKeys = download.Kind == Streaming::ResourceKind::Manifest && !download.Failure &&
        keys && currentResource_ && currentResource_->SupportsKeyRotation &&
        DrmKeyRotationRequested.HasHandlers();
    if (mayHaveKeys) {
        try {
            // If the keys cannot be processed, the download is still reported, with that failure
            // as its error although the data arrived.
            keys->ProcessKeys(QString::fromUtf8(download.Data));
        } catch (const Failure&) {
            error = Caught::Current();
        }
    }
    ResourceDownloaded.Raise(
        {download.Kind,
         download.Url,
         download.Response,
         error,
         download.UntilLastByte,
         download.UntilFirstByte}
    );
}

} // namespace Pryx::Media
