// What the viewer chooses and sees: tracks, transport controls and their timeline.
#include "MediaController.h"

namespace Pryx::Media {

Ref<IUserSettings> MediaController::Settings() const {
    // May be empty. Callers either check the result or pass it on to the provider as it is.
    return Configuration ? Configuration->UserSettings : Ref<IUserSettings>();
}

Ref<IPreferredMediaTrackProvider> MediaController::TrackProvider() const {
    return currentResource_ ? currentResource_->PreferredMediaTrackProvider
                            : Ref<IPreferredMediaTrackProvider>();
}

Ref<IMediaTransportControls> MediaController::Controls() const {
    // Asked anew each time instead of being kept, as the element can be attached and detached
    // during playback.
    return element_ ? element_->TransportControls() : Ref<IMediaTransportControls>();
}

// ---- Tracks of the player

void MediaController::OnAudioTracksInitialized(const AudioTracksInitializedEventArgs& args) {
    // Without a provider, or without tracks, the player's own selection stands.
    const auto provider = TrackProvider();
    if (!provider || args.AudioTracks.empty())
        return;
    // The provider chooses among renditions, so the tracks go in as their base type and the answer
    // is cast back. An answer that is no AudioTrack selects nothing.
    List<Ref<Rendition>> candidates;
    for (const Ref<AudioTrack>& track : args.AudioTracks)
        candidates.Add(track);
    const List<QString> fallbacks = Configuration ? Configuration->FallbackAudioLanguages : List<QString>();
    if (const auto track =
            provider->GetPreferredAudioTrack(candidates, fallbacks, Settings()).As<AudioTrack>())
        mediaPlayer_->SetSelectedAudioTrack(track);
}

Ref<TimedTextTrack> MediaController::PreferredTimedTextTrack() const {
    const auto provider = TrackProvider();
    if (!provider)
        return {};
    // The selected audio track is part of the question, so the answer can change with it. That is
    // why OnSelectedAudioTrackChanged asks again.
    return provider->GetPreferredTimedTextTrack(
        mediaPlayer_->TimedTextTracks(),
        mediaPlayer_->SelectedAudioTrack(),
        Configuration ? Configuration->FallbackTimedTextLanguages : List<QString>(),
        Settings()
    );
}

Ref<TimedTextTrack> MediaController::SelectableOrOff(const Ref<TimedTextTrack>& track) const {
    const auto provider = TrackProvider();
    // No track and no provider count as not selectable, so the result is never empty for a missing
    // track but Off.
    const bool isSelectable = track && provider && provider->IsTimedTextTrackSelectable(track);
    return isSelectable ? track : TimedTextTrack::Off();
}

List<Ref<TimedTextTrack>> MediaController::SelectableTimedTextTracks() const {
    // Off comes first and is there even if nothing else is. With one selectable and one
    // unselectable track the list holds two entries, Off and the selectable one.
    List<Ref<TimedTextTrack>> tracks{TimedTextTrack::Off()};
    for (const Ref<TimedTextTrack>& track : mediaPlayer_->TimedTextTracks())
        if (SelectableOrOff(track) == track)
            tracks.Add(track);
    return tracks;
}

void MediaController::OnTimedTextTrackInserted(const TimedTextTrackInsertedEventArgs& args) {
    // Subtitles are chosen together when the media opens; only captions are handled track by
    // track.
    if (!currentResource_ || currentResource_->TimedTextSupportMode != TimedTextSupportMode::ClosedCaptions)
        return;
    const Ref<TimedTextTrack> track = args.TimedTextTrack;
    const Ref<TimedTextTrack> selected = mediaPlayer_->SelectedTimedTextTrack();
    // A caption track that is already selected is kept. Later insertions then only refresh the
    // list in the controls.
    if (!selected || selected == TimedTextTrack::Off()) {
        const auto provider = TrackProvider();
        const bool isPreferred = provider && provider->IsPreferredClosedCaptionTrack(track, Settings());
        mediaPlayer_->SetSelectedTimedTextTrack(isPreferred ? track : TimedTextTrack::Off());
    }
    if (const auto controls = Controls())
        ShowTimedTextTracks(*controls);
}

void MediaController::OnSelectedAudioTrackChanging(SelectedAudioTrackChangingEventArgs& args) {
    if (args.Cancel || !args.OldValue) // the first selection
        return;
    // With no media there is nothing whose sound could change, so the change is refused.
    if (!currentResource_) {
        args.Cancel = true;
        return;
    }
    const auto provider = TrackProvider();
    // The provider stores the choice and its answer decides the way: if true, the player switches
    // by itself; if false, the change is cancelled and the media opened again.
    if (!provider || provider->UpdateUserAudioSettings(Settings(), args.OldValue, args.NewValue))
        return;
    args.Cancel = true;
    // Posted so that the reload begins after the player's event has returned with its
    // cancellation. The weak reference lets the controller go in the meantime, and the turn drops
    // the reload if other media has been loaded since.
    Post([weak = Weak<MediaController>(this), turn = turn_] {
        const auto self = weak.Lock();
        if (self && self->turn_ == turn) // opened again, the media takes its sound from the new settings
            Detach(self->ReloadOrAdvanceAsync(self->lastGoodPosition_, {}), "Unable to change the language");
    });
}

void MediaController::OnSelectedAudioTrackChanged() {
    const auto settings = Settings();
    // Subtitles follow the sound only while the viewer has not enabled captions; an explicit
    // choice is left alone. Missing settings count as not enabled.
    const bool follows = haveTimedTextTracksInitialized_ && currentResource_ &&
        currentResource_->TimedTextSupportMode == TimedTextSupportMode::Subtitles &&
        !(settings && settings->AreCaptionsEnabled());
    if (!follows)
        return;
    const Ref<TimedTextTrack> track = PreferredTimedTextTrack();
    mediaPlayer_->SetSelectedTimedTextTrack(track);
    // The player may now show a track the viewer cannot select, for which the controls show Off.
    if (const auto controls = Controls())
        controls->SetSelectedTimedTextTrack(SelectableOrOff(track));
}

Task<> MediaController::ReloadOrAdvanceAsync(
    std::optional<TimeSpan> resumePosition, CancellationToken cancellation
) {
    const auto reloaded = co_await Settle(ReloadMediaAsync(resumePosition, cancellation));
    // Only a source that could not be created is treated like a failure of the player, which tries
    // the next resource or reports MediaFailed. Other failures, cancellation included, are thrown
    // on to the caller.
    if (reloaded.Failed<MediaSourceCreationFailureException>())
        co_await HandleMediaFailedAsync(reloaded.Failure);
    else if (reloaded.Failure)
        reloaded.Failure.Throw();
}

// ---- Choices of the viewer

void MediaController::OnTimedTextTrackClicked(const Ref<TimedTextTrack>& track) {
    if (!currentResource_)
        return;
    const TimedTextSupportMode mode = currentResource_->TimedTextSupportMode;
    const auto provider = TrackProvider();
    const auto settings = Settings();
    // The settings are stored first, because PreferredTimedTextTrack below passes them to the
    // provider and has to see the new choice.
    if (provider && settings)
        provider->UpdateUserTimedTextSettings(settings, track, mode);
    // Switched off, forced subtitles may still be shown.
    const bool isOff = mode == TimedTextSupportMode::Subtitles && track == TimedTextTrack::Off();
    if (mode != TimedTextSupportMode::None)
        mediaPlayer_->SetSelectedTimedTextTrack(isOff ? PreferredTimedTextTrack() : track);
}

Task<> MediaController::ResumePlaybackAsync(CancellationToken cancellation) {
    // Live media paused for so long that its position has left the window cannot go on from there,
    // so it is loaded again without a position.
    if (IsLive() && IsOutsideLeftEdge())
        co_await ReloadOrAdvanceAsync({}, cancellation);
    else
        mediaPlayer_->Play(MediaResumedReason::User);
}

Task<> MediaController::GoLiveAsync() {
    // A running search would otherwise go on moving the position after the jump.
    EndSimulatedScrub();
    if (IsLive() && IsOutsideLeftEdge()) {
        const auto reloaded = co_await Settle(ReloadMediaAsync(TimeSpan(), {})); // live, 0 means the edge
        if (reloaded.Failed<MediaSourceCreationFailureException>()) {
            co_await HandleMediaFailedAsync(reloaded.Failure);
            co_return;
        }
        // A cancelled reload is no error here; the method goes on to the check below, which plays
        // only if the player is paused.
        if (reloaded.Failure && !reloaded.Failed<Cancelled>())
            reloaded.Failure.Throw();
    } else if (manager_) {
        manager_->SeekToLive();
    }
    // The player is checked because it may have been taken away during the wait.
    if (mediaPlayer_ && mediaPlayer_->CurrentState() == MediaPlayerState::Paused)
        mediaPlayer_->Play(MediaResumedReason::User);
}

void MediaController::Skip(TimeSpan delta) {
    if (manager_)
        manager_->Skip(delta);
}

void MediaController::Seek(TimeSpan position) {
    // The manager serves as the sign that media is open; the position is passed on as it is,
    // without limiting it to the seekable range.
    if (manager_)
        mediaPlayer_->Seek(position, SeekReason::Seek);
}

void MediaController::TogglePlayPause() {
    // Has to come before isPaused_ is read. If a search paused a playing film, ending it by the
    // viewer's command leaves it paused, so the same press then resumes playback.
    EndSimulatedScrub();
    PlayOrPause(isPaused_);
}

void MediaController::PlayOrPause(bool plays) {
    // Goes through ResumePlaybackAsync, not straight to the player, as live media may need a
    // reload first.
    if (plays)
        Detach(ResumePlaybackAsync(), "Unable to resume playback");
    else
        mediaPlayer_->Pause(MediaPausedReason::User);
}

void MediaController::ScrubTo(TimeSpan time) {
    const auto controls = Controls();
    // The player is told whether the position comes from a search or from dragging; without
    // controls it counts as dragging.
    const bool isInTrickPlay = controls && controls->Timeline()->IsInTrickPlay();
    mediaPlayer_->ScrubTo(time, isInTrickPlay ? SeekReason::TrickPlay : SeekReason::Scrub);
}

// ---- Transport controls

void MediaController::WireTransportControls() {
    const auto controls = Controls();
    if (!controls)
        return;
    auto follow = [this](auto& event, auto handler) {
        controlsConnections_.push_back(event.Connect(std::move(handler)));
    };
    follow(controls->GoLive, [this] { Detach(GoLiveAsync(), "Unable to go live"); });
    follow(controls->Replay, [this] { Skip(-10s); });
    follow(controls->Resume, [this] { Detach(ResumePlaybackAsync(), "Unable to resume playback"); });
    follow(controls->PlayPauseToggle, [this] { TogglePlayPause(); });
    follow(controls->FastForward, [this] { element_->FastForward(); });
    follow(controls->Rewind, [this] { element_->Rewind(); });
    follow(controls->AudioTrackClicked, [this](AudioTrackClickedEventArgs& e) {
        if (e.AudioTrack)
            mediaPlayer_->SetSelectedAudioTrack(e.AudioTrack);
    });
    follow(controls->TimedTextTrackClicked, [this](TimedTextTrackClickedEventArgs& e) {
        OnTimedTextTrackClicked(e.TimedTextTrack);
    });

    // The handler of TrickPlayEnded keeps this reference, so the connections must be dropped
    // before the timeline goes.
    IMediaTimeline& timeline = *controls->Timeline();
    timeline.SetDownloadProgress(0);
    follow(timeline.ScrubStarted, [this](ScrubEventArgs& e) {
        // Without this setting the player stays where it is during the scrub and seeks once, when
        // it is completed.
        if (Configuration && Configuration->SeekWhileScrubbing)
            ScrubTo(e.Time);
        OnMediaScrubbingStarted(e);
    });
    follow(timeline.Scrub, [this](ScrubEventArgs& e) {
        if (Configuration && Configuration->SeekWhileScrubbing)
            ScrubTo(e.Time);
    });
    follow(timeline.ScrubCompleted, [this](ScrubCompletedEventArgs& e) {
        // A cancelled scrub seeks nowhere, but listeners are still told that it has ended.
        if (!e.Canceled)
            ScrubTo(e.Time);
        OnMediaScrubbingEnded(e);
    });
    follow(timeline.TrickPlayStarted, [this] {
        // Must be read before the pause below, which itself sets isPaused_ when the media was
        // playing.
        pausedPriorToTrickPlayStart_ = isPaused_;
        mediaPlayer_->Pause(MediaPausedReason::User);
        screenSaverManager_->DisableScreenSaver();
    });
    follow(timeline.TrickPlayEnded, [this, &timeline](TrickPlayEndedEventArgs& e) {
        // After the viewer's own command, playback stays paused until the next one. So it does while the
        // search waits at the film's end.
        const bool isDone = e.Reason != TrickPlayEndedReason::UserInteraction && !timeline.IsScrubbing();
        // If playback does not go on, the screen saver is given back here, since
        // OnCurrentStateChanged left it off for a pause during the search.
        if (isDone && PlaysAfterTrickPlay())
            mediaPlayer_->Play(MediaResumedReason::User);
        else if (mediaPlayer_->CurrentState() == MediaPlayerState::Paused)
            screenSaverManager_->EnableScreenSaver();
    });
}

void MediaController::WireAdaptiveManager() {
    // Drops the handlers of the previous manager, whose late events would otherwise change the
    // controls of the new media.
    managerConnections_.clear();
    auto follow = [this](auto& event, auto handler) {
        managerConnections_.push_back(event.Connect(std::move(handler)));
    };
    // Handlers of our event may have unloaded the media.
    auto show = [this](void (MediaController::*raise)(), auto update) {
        // The event is raised through a pointer to a virtual method, so an override in a derived
        // controller runs. Controls and manager are looked up afterwards, and the update reads the
        // value of the manager that is there then.
        return [=, this] {
            (this->*raise)();
            if (const auto controls = Controls(); controls && manager_)
                update(*controls, *manager_);
        };
    };
    using Controls = IMediaTransportControls;
    using Manager = AdaptiveManager;
    follow(
        manager_->IsLiveChanged,
        show(
            &MediaController::OnIsLiveChanged,
            [](Controls& controls, Manager& manager) { controls.SetIsLive(manager.IsLive()); }
        )
    );
    follow(
        manager_->IsInsideLiveThresholdChanged,
        show(
            &MediaController::OnIsInsideLiveThresholdChanged,
            [](Controls& controls, Manager& manager) {
                // Inside the threshold there is nothing to catch up with, so the button is enabled
                // only outside it.
                controls.SetIsGoLiveEnabled(!manager.IsInsideLiveThreshold());
            }
        )
    );
    follow(
        manager_->IsInsideLeftEdgeThresholdChanged,
        show(
            &MediaController::OnIsInsideLeftEdgeThresholdChanged,
            [](Controls& controls, Manager& manager) {
                controls.SetIsAtLeftEdge(manager.IsInsideLeftEdgeThreshold());
            }
        )
    );
    follow(
        manager_->IsOutsideLeftEdgeChanged,
        show(
            &MediaController::OnIsOutsideLeftEdgeChanged,
            [](Controls& controls, Manager& manager) {
                // Once the position has left the window, the timeline has no place for it and is
                // disabled.
                controls.Timeline()->SetIsEnabled(!manager.IsOutsideLeftEdge());
            }
        )
    );
    follow(manager_->BitrateChanged, [this] { OnBitrateChanged(); });
    follow(manager_->SeekableRangeChanged, [this] { UpdateTimeline(); });
    follow(manager_->CurrentTimeChanged, [this](CurrentTimeChangedEventArgs& e) {
        // Stored before the event, so a handler that asks for LastGoodPosition gets the time it is
        // being told about.
        lastGoodPosition_ = e.Time;
        UpdateTimeline();
        OnMediaPositionChanged({e.Time});
    });
}

void MediaController::InitializeMediaPlayerElementWithMedia() {
    const auto controls = Controls();
    // Past this check manager_ is used without another, so it must exist before this is called
    // with controls and a resource in place.
    if (!controls || !currentResource_)
        return;
    // User data of any other type than a string is ignored and the controls keep their state.
    if (const auto state = currentResource_->UserData.As<QString>())
        controls->GoToState(*state);
    // Sets the starting values by hand. The handlers in WireAdaptiveManager run only on a change,
    // so controls attached later would otherwise show nothing of the present state.
    controls->SetIsGoLiveEnabled(!manager_->IsInsideLiveThreshold());
    controls->SetIsLive(manager_->IsLive());
    controls->Timeline()->SetIsEnabled(!manager_->IsOutsideLeftEdge());
    InitializeTransportControlTimedTextLayout();
    ShowTracks();
}

void MediaController::InitializeTransportControlTimedTextLayout() {
    if (const auto controls = Controls(); controls && currentResource_)
        controls->SetTimedTextLayout(currentResource_->TimedTextLayout);
}

// For controls that come after the tracks.
void MediaController::ShowTracks() {
    // Used without a check; the caller has made sure that there are controls.
    const auto controls = Controls();
    // Only a list that is still missing is filled in, so controls that already show their tracks
    // are not reset.
    if (!controls->AudioTrackSource() && !mediaPlayer_->AudioTracks().empty()) {
        controls->SetAudioTrackSource(mediaPlayer_->AudioTracks());
        controls->SetSelectedAudioTrack(mediaPlayer_->SelectedAudioTrack());
    }
    // Opened media with subtitles may have no text tracks at all. The flag tells this from tracks
    // not yet found, and the viewer then sees a list with Off alone.
    const bool areKnown = haveTimedTextTracksInitialized_ || !mediaPlayer_->TimedTextTracks().empty();
    if (!controls->TimedTextTrackSource() && areKnown)
        ShowTimedTextTracks(*controls);
}

void MediaController::ShowTimedTextTracks(IMediaTransportControls& controls) const {
    // The list is set before the selection, so that the selected track is already among its
    // entries.
    controls.SetTimedTextTrackSource(SelectableTimedTextTracks());
    controls.SetSelectedTimedTextTrack(SelectableOrOff(mediaPlayer_->SelectedTimedTextTrack()));
}

void MediaController::UpdateTimeline() {
    const auto controls = Controls();
    if (!controls || !manager_)
        return;
    IMediaTimeline& timeline = *controls->Timeline();
    // The range is set before the current time, so the position is placed within the new limits
    // and not within the old ones.
    timeline.SetStartTime(manager_->MinimumTime);
    timeline.SetEndTime(manager_->MaximumPerceivableTime());
    timeline.SetMaximumTime(manager_->MaximumTime());
    timeline.SetCurrentTime(manager_->CurrentTime());
}

void MediaController::EndSimulatedScrub() {
    const auto controls = Controls();
    if (!controls)
        return;
    // The reference keeps the timeline alive while the handlers of the ending run, even if they
    // detach the element.
    const Ref<IMediaTimeline> timeline = controls->Timeline();
    // A search is ended in the viewer's name, and for that reason the handler of TrickPlayEnded
    // does not resume playback.
    if (timeline->IsInTrickPlay())
        timeline->EndTrickPlay(TrickPlayEndedReason::UserInteraction);
    else if (timeline->IsSimulatingScrub())
        timeline->EndManualScrub(false);
}

} // namespace Pryx::Media
