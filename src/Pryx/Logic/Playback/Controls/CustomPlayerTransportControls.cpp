/*
 * Turns presses, a group's events, the player's state and the passing time into what is shown over
 * the film and what the screen reader says. A press goes through TakePlayPress or Skip, a group's
 * event directly to OnPlay or OnPause; these set the state, raise events and show the controls.
 * Changed properties come back through OnPropertyChanged, which does what follows from them,
 * whoever set them. An open menu or volume flyout keeps ShowQuietly from acting, so methods close
 * or open them in a fixed order around it. In a group most narration is left out.
 */
#include "CustomPlayerTransportControls.h"

#include "Narration.h"
#include "Platform/System/Machine.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/DisplayFormatter.h"
#include "Pryx/Logic/Strings/MediaStrings.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic {

using namespace Narration;
using Layout = CustomPlayerTransportControlsLayoutType;
using Pryx::Media::MediaPlayerState;
using Pryx::Media::TrackChoice;

CustomPlayerTransportControls::CustomPlayerTransportControls() : Base(New<CustomTimelineSlider>()) {
    const bool isTenFoot = System::Machine::Current().Device.Family == System::DeviceFamily::TenFoot;
    SetInputMode(
        isTenFoot ? TransportControlInputMode::ConnectedDevice : TransportControlInputMode::DesktopTablet
    );
    SetShowAndHideAutomatically(false);
    SetGoBackCommand(New<Ui::Command>(this, &CustomPlayerTransportControls::OnBack));
    SetIsBackButtonVisible(true);
    // The base was given a CustomTimelineSlider above, so the cast succeeds and the view gets the
    // derived type.
    SetCustomTimeline(TimelineSlider().As<CustomTimelineSlider>());
    SetRatingsOverlay(New<RatingsOverlayControl>());
    SetToast(New<TandroToast>());
    SetTimedTextOffString(StringServices::Current().App->toggle_off());

    // There must be something to choose. OnPropertyChanged announces a change of these same four
    // properties, so a condition added here has to be added there too.
    OpenMenuCommand()->SetCondition([this] {
        return IsAudioMenuVisible() || IsTimedTextMenuVisible() || IsTimedTextToggleVisible() ||
            AreBroadcastOptionsVisible();
    });

    // ShowPlay instead of OnPlay, so that the screen reader hears that it is at live and not also
    // the sentence for play with its time.
    GoLive.Connect(this, [this] {
        if (IsPaused())
            ShowPlay(PlayReason::Resuming);
        if (!IsInTandro())
            Narrate(StringServices::Current().Media->indicator_at_live());
    });
    Resume.Connect(this, [this] {
        if (IsPaused())
            OnPlay(PlayReason::Resuming);
    });
    // The remaining time depends on both the position and the length, so both events lead to the
    // same method.
    Timeline()->CurrentTimeChanged.Connect(this, [this] { OnCurrentTimeChanged(); });
    Timeline()->DurationChanged.Connect(this, [this] { OnCurrentTimeChanged(); });
    Timeline()->ScrubStarted.Connect(this, [this] { OnScrubStarted(); });
    RatingsOverlay()->Closed.Connect(this, [this] { RatingsOverlayControlClosed.Raise(); });
}

// The base goes first, then at most one branch runs, so a property that needs two reactions must
// have them in one branch. SkipSeconds is cut to whole seconds: 12.5 s gives 12. A change of
// volume restarts the flyout's time only while it is open.
void CustomPlayerTransportControls::OnPropertyChanged(const QString& name) {
    Base::OnPropertyChanged(name);
    if (name == IsAudioMenuVisibleProperty || name == IsTimedTextMenuVisibleProperty ||
        name == IsTimedTextToggleVisibleProperty || name == AreBroadcastOptionsVisibleProperty)
        OpenMenuCommand()->RaiseCanExecuteChanged();
    else if (name == AccessibleTitleProperty && !IsBlank(AccessibleTitle()))
        Narrate(AccessibleTitle());
    else if (name == SkipDurationProperty)
        SetSkipSeconds(int(SkipDuration() / 1s));
    else if (name == BroadcastSourceProperty || name == SelectedBroadcastProperty)
        OfferBroadcasts();
    else if (name == IsHiddenProperty && IsHidden())
        OnHidden();
    else if (name == IsMenuOpenProperty)
        HoldPanel();
    else if (name == IsVolumeFlyoutOpenProperty)
        OnVolumeFlyoutChanged();
    else if ((name == VolumeProperty || name == IsMutedProperty) && IsVolumeFlyoutOpen())
        ResetVolumeSliderAutoDismiss();
}

// Ends the waits whose callbacks use this object, then the parts that have their own.
void CustomPlayerTransportControls::Dispose() {
    autoDismiss_.Cancel();
    volumeAutoDismiss_.Cancel();
    HideFlashMessage();
    Toast()->Dispose();
    RatingsOverlay()->Dispose();
}

// ---- Showing and hiding

void CustomPlayerTransportControls::Show() {
    // Speaks only when the controls have newly come. If they were already up, or a menu or flyout
    // is open, a further call stays silent.
    if (!ShowQuietly())
        return;
    const TimeSpan current = Timeline()->CurrentTime();
    const QString state = IsPaused() ? Spoken().media_player_open_controls_paused()
                                     : Spoken().media_player_open_controls_playing();
    // The key is mentioned only to those with a pad or remote, and only if it would open
    // something.
    const bool hasMenuKey =
        InputMode() == TransportControlInputMode::ConnectedDevice && OpenMenuCommand()->CanExecute();
    Narrate(
        hasMenuKey ? state + ' ' + Spoken().videoplayer_menu_key() : state,
        {{"current_time", current}, {"remaining_time", Timeline()->EndTime() - current}}
    );
}

// Shows the controls without narration, for callers that have their own sentence or none.
bool CustomPlayerTransportControls::ShowQuietly() {
    constexpr auto Full = Pryx::Media::InteractivityMode::Full;
    if (IsMenuOpen() || IsVolumeFlyoutOpen())
        return false;
    // Determined before the mode and the visibility change below. Controls that are visible but
    // not fully interactive count as new as well.
    const bool isNew = IsHidden() || InteractivityMode() != Full;
    if (isNew)
        RatingsOverlay()->Close();
    SetInteractivityMode(Full);
    Base::Show();
    // Raised after the base has shown them, so that listeners find the controls in their new
    // state.
    if (isNew)
        Opened.Raise();
    return isNew;
}

void CustomPlayerTransportControls::Hide() {
    // Keeps this object alive to the end, as a listener to the events raised on the way may
    // release the last other reference.
    const Ref<CustomPlayerTransportControls> self(this);
    // An open flyout or menu holds the panel through IsPanelHeld, so both are closed before the
    // base hides it. The menu is closed with OnCloseMenu because CloseMenu would show the controls
    // again.
    SetIsVolumeFlyoutOpen(false);
    if (IsMenuOpen())
        OnCloseMenu();
    Base::Hide();
}

// Reached through OnPropertyChanged, and so however the controls came to be hidden. The ratings
// take their place here, as ShowQuietly closes them when the controls return.
void CustomPlayerTransportControls::OnHidden() {
    SetUserInvokedState(UserInvokedPlaybackState::UserInvokedStateComplete);
    RatingsOverlay()->Open();
    Closed.Raise();
}

void CustomPlayerTransportControls::ShowRatingOverlay() {
    // Nothing is lost while the controls are up: OnHidden opens the ratings when they go.
    if (!AreTransportControlsShowing())
        RatingsOverlay()->Open();
}

// The state of the player changes what is shown only until the film has begun to play.
void CustomPlayerTransportControls::OnPlayerStateChanged(MediaPlayerState state) {
    Base::OnPlayerStateChanged(state);
    SetIsMediaLoading(state == MediaPlayerState::Opening);
    SetIsMediaNormal(state == MediaPlayerState::Playing || state == MediaPlayerState::Paused);
    // True for the first state reported and for no later one.
    const bool isNewPlayer = !std::exchange(knowsPlayer_, true);
    if (startedPlaying_)
        return;
    startedPlaying_ = state == MediaPlayerState::Playing; // paused, it may still wait for an advisory
    // Opening and then Playing narrates the loading and hides the controls at once. If the first
    // state is already Playing, they get their usual time instead, and later states change
    // nothing. If it is Paused, they get that time too, and a later Playing hides them.
    if (IsMediaLoading()) {
        StartAutoDismissTimer();
        Narrate(Spoken().videoplayer_loading());
    } else if (IsMediaNormal() && isNewPlayer) { // it has come along from another page
        StartAutoDismissTimer();
    } else if (startedPlaying_ && AreTransportControlsShowing()) {
        Hide();
    } else if (startedPlaying_) {
        ShowRatingOverlay();
    }
}

void CustomPlayerTransportControls::OnReloading() {
    // CloseMenu also shows the controls, so they are there while the film reloads.
    if (IsMenuOpen())
        CloseMenu();
    SetReloadingState(Logic::ReloadingState::Reloading);
}

// ---- The timeline

QString CustomPlayerTransportControls::GetDurationTimeFormattedToString(TimeSpan time) const {
    return DisplayFormatter::GetMediaTimelineText(time);
}

QString CustomPlayerTransportControls::GetElapsedTimeFormattedToString(TimeSpan time) const {
    return DisplayFormatter::GetMediaTimelineText(time);
}

void CustomPlayerTransportControls::OnCurrentTimeChanged() {
    // A position beyond the end gives zero instead of a negative time.
    const TimeSpan remaining = std::max(Timeline()->EndTime() - Timeline()->CurrentTime(), TimeSpan());
    // At 40.3 s of 100 s, 59.7 s remain and are shown as 60, which together with 40 whole seconds
    // elapsed makes 100. Rounded down, the two would give 99.
    const auto whole =
        std::chrono::ceil<std::chrono::seconds>(remaining); // with the elapsed time, the length
    SetRemainingText(DisplayFormatter::GetMediaTimelineText(whole));
    // Zero is left out, because at the very end there is no time in which the ratings could be
    // seen.
    const bool isNearEnd = remaining > 0s && remaining <= ShowRatingOverlayAtEndOfMediaOffsetTime;
    if (!ShowRatingOverlayAtEndOfMedia || !isNearEnd || IsScrubbing() || !RatingsOverlay()->HasCompleted())
        return;
    RatingsOverlay()->Reset();
    // The ratings leave with the film: opened with 8 s to go, they get 8 s. This is set before
    // they open.
    RatingsOverlay()->AutoDismissTime = remaining;
    ShowRatingOverlay();
}

// The flyout has to be closed before ShowQuietly, which does nothing while it is open.
void CustomPlayerTransportControls::OnScrubStarted() {
    SetUserInvokedState(UserInvokedPlaybackState::UserInvokedStateComplete);
    SetIsVolumeFlyoutOpen(false); // or its time would end the scrub's controls
    ShowQuietly();
}

void CustomPlayerTransportControls::OnManualScrubPaused() {
    Narrate(Spoken().videoplayer_playhead(), {{"playhead_time", Timeline()->CurrentTime()}});
}

// ---- Play, pause and skip

// During a search it takes the place that the user has come to. A group hears of a jump then, not of a play.
PlayPress CustomPlayerTransportControls::TakePlayPress() {
    // The cases go from the most particular to the plain one: a search, a scrub, a press just
    // after the group's, and then the change between play and pause.
    if (Timeline()->IsInTrickPlay()) {
        Timeline()->EndTrickPlay(Pryx::Media::TrickPlayEndedReason::UserInteraction);
        // With Seeked, ShowPlay does not raise UserPlayed, as the film was not resumed from a
        // pause.
        OnPlay(PlayReason::Seeked);
        return IsInTandro() ? PlayPress::EndOfSearch : PlayPress::Play;
    }
    if (Timeline()->IsScrubbing()) {
        if (Timeline()->IsSimulatingScrub()) // the mouse ends its own
            Timeline()->EndManualScrub(false);
        return PlayPress::EndOfSearch;
    }
    // A press so soon after a member's meant the same. That the film plays again is noticed later, and the
    // player may still wait for the others.
    const TimeSpan reaction = IsPaused() ? 400ms : 1s;
    // If a member paused 250 ms ago, a press is answered with Pause and changes nothing; if a
    // member played 700 ms ago, with EndOfSearch. After 400 ms or 1 s it counts as the user's own.
    if (movedByGroup_ && Clock::Elapsed() - *movedByGroup_ < reaction)
        return IsPaused() ? PlayPress::Pause : PlayPress::EndOfSearch;
    // Forgotten once a press counts. If the group pauses and the user resumes after 500 ms, a
    // press at 800 ms would otherwise fall within the 1 s for a playing film and be swallowed.
    movedByGroup_.reset();
    if (IsPaused()) {
        OnPlay(PlayReason::Resuming);
        return PlayPress::Play;
    }
    OnPause(PauseReason::PauseFromPlayingState);
    return PlayPress::Pause;
}

void CustomPlayerTransportControls::ShowPlay(PlayReason reason) {
    if (reason == PlayReason::TandroEvent) { // after a jump of one's own, the next press is a pause
        // Read before the state becomes Play below. A group's play that follows a skip, not a
        // pause, leaves movedByGroup_ empty.
        const bool wasPaused = UserInvokedState() == UserInvokedPlaybackState::Pause;
        movedByGroup_ = wasPaused ? std::optional(Clock::Elapsed()) : std::nullopt;
    }
    // AutoDismissTime is zero while paused, so the pause ends before the controls are shown.
    SetIsPaused(false);
    SetUserInvokedState(UserInvokedPlaybackState::Play);
    // Listeners hear of the user's resuming only, not of a seek or a group's play.
    if (reason == PlayReason::Resuming)
        UserPlayed.Raise();
    ShowQuietly();
}

// A caller that knows where the film will play passes the position; otherwise the timeline's
// present time is spoken.
void CustomPlayerTransportControls::OnPlay(PlayReason reason, std::optional<TimeSpan> position) {
    ShowPlay(reason);
    if (!IsInTandro())
        Narrate(
            Spoken().media_player_play_selected(), {{"time", position.value_or(Timeline()->CurrentTime())}}
        );
}

void CustomPlayerTransportControls::OnPause(PauseReason reason) {
    SetUserInvokedState(UserInvokedPlaybackState::Pause);
    if (reason == PauseReason::TandroEvent)
        movedByGroup_ = Clock::Elapsed();
    if (reason == PauseReason::PauseFromPlayingState)
        UserPaused.Raise();
    ShowQuietly();
    SetIsPaused(true);
    // During a pause the controls stay up, so a wait begun earlier or by ShowQuietly is ended.
    autoDismiss_.Cancel();
    if (!IsInTandro())
        Narrate(Spoken().videoplayer_paused(), {{"time", Timeline()->CurrentTime()}});
}

bool CustomPlayerTransportControls::CanSkip(bool isForward) const {
    if (IsMenuOpen() || IsScrubbing())
        return false;
    // A live film that offers no way to go live is already there, so nothing lies ahead to skip
    // to. Skipping back is still possible.
    const bool isAtLiveEdge = IsLive() && !IsGoLiveEnabled();
    return isForward ? IsSkipForwardEnabled() && !isAtLiveEdge : IsSkipBackwardEnabled();
}

// The sign of the duration is the direction. A refusal returns before any event is raised or any
// state is changed.
bool CustomPlayerTransportControls::Skip(TimeSpan currentPosition, TimeSpan duration) {
    const bool isForward = duration > 0s;
    if (duration == 0s || !CanSkip(isForward))
        return false;
    if (!isForward && IsAtLeftEdge() && LayoutType() == Layout::Live) {
        ShowFlashMessage(StringServices::Current().Media->live_back_edge_navigation());
        return false;
    }
    // At 95 s of 100 s, a skip of 10 s ends at 100; at 4 s, one of -10 s ends at 0 if the film
    // starts there. The inner max keeps the upper bound from falling below the lower, for which
    // std::clamp is undefined.
    const TimeSpan start = Timeline()->StartTime();
    const TimeSpan target =
        std::clamp(currentPosition + duration, start, std::max(start, Timeline()->MaximumTime()));
    (isForward ? SkipForwardClicked : SkipBackClicked).Raise({duration});
    // Set between the two events: the first carries the duration asked for, the second the clamped
    // target, and listeners to the second already find the new state.
    SetUserInvokedState(
        isForward ? UserInvokedPlaybackState::SkipForward : UserInvokedPlaybackState::SkipBackward
    );
    (isForward ? SkippedForward : SkippedBackward).Raise({target});
    ShowQuietly();
    if (!IsInTandro())
        NarrateSkip(isForward, target);
    return true;
}

// Live sentences carry no time; the others are given the place that the skip leads to.
void CustomPlayerTransportControls::NarrateSkip(bool isForward, TimeSpan position) const {
    if (LayoutType() == Layout::Live)
        Narrate(isForward ? Spoken().videoplayer_skipped_forward30() : Spoken().videoplayer_skipped_back30());
    else
        Narrate(
            isForward ? Spoken().videoplayer_skipped_forward10() : Spoken().videoplayer_skipped_back10(),
            {{"time", position}}
        );
}

// ---- Messages

void CustomPlayerTransportControls::ShowFlashMessage(const QString& message, CancellationToken cancellation) {
    // A blank message is ignored and leaves one that is showing alone.
    if (IsBlank(message))
        return;
    // The same message stays and the view is told of the repetition, since setting equal
    // properties would show it nothing. Another is hidden first, so that the view sees
    // IsFlashMessageShown turn false and true again.
    if (IsFlashMessageShown() && message == FlashMessage())
        Q_EMIT flashMessageRepeated();
    else
        HideFlashMessage();
    SetFlashMessage(message);
    SetIsFlashMessageShown(true);
    flashMessageWait_.Start(FlashMessageDuration, [this] { HideFlashMessage(); });
    // The registration for the message before is replaced, so that one caller's token is watched
    // at a time.
    flashMessageCancelled_.emplace(cancellation, [this] { HideFlashMessage(); });
}

void CustomPlayerTransportControls::HideFlashMessage() {
    flashMessageWait_.Cancel();
    SetIsFlashMessageShown(false);
}

void CustomPlayerTransportControls::QueueTandroNotification(
    const Pryx::Media::Tandro::TandroNotification& notification
) {
    Toast()->Queue(notification);
}

// ---- The menu

void CustomPlayerTransportControls::OpenMenu() {
    // The order matters: ShowQuietly does nothing while the flyout or the menu is open, so the one
    // is closed before it and the other opened after it.
    SetIsVolumeFlyoutOpen(false);
    ShowQuietly();
    // Left at the broadcasts, the menu opens at the audio tracks next time.
    if (MenuTab() == PlayerMenu::Broadcasts)
        SetMenuTab(PlayerMenu::Audio);
    SetIsMenuOpen(true);
    MenuOpened.Raise();
}

// The menu is closed first, because ShowQuietly returns at once while it is open.
void CustomPlayerTransportControls::CloseMenu() {
    OnCloseMenu();
    ShowQuietly();
}

void CustomPlayerTransportControls::OnCloseMenu() {
    SetIsMenuOpen(false);
    MenuClosed.Raise();
}

void CustomPlayerTransportControls::OfferBroadcasts() {
    List<Ref<TrackChoice>> choices{};
    for (const Ref<Broadcast>& broadcast : BroadcastSource()) {
        // A choice has the same index as its broadcast in BroadcastSource, on which
        // ChooseBroadcast relies. If three broadcasts become four, three choices are used again
        // and one is made.
        const int place = int(choices.size());
        const auto choice = // one that is there keeps its focus
            place < BroadcastChoices()->Count() ? (*BroadcastChoices())[place] : New<TrackChoice>();
        choice->SetText(broadcast->Label);
        choice->SetIsSelected(broadcast == SelectedBroadcast());
        choices.Add(choice);
    }
    BroadcastChoices()->Reset(choices);
}

void CustomPlayerTransportControls::ChooseBroadcast(Ref<TrackChoice> choice) {
    const int place = BroadcastChoices()->IndexOf(choice.Get());
    // A choice that is no longer in the list, or is already selected, changes nothing and raises
    // no event.
    if (place < 0 || choice->IsSelected())
        return;
    Ref<Broadcast> broadcast = BroadcastSource()[place];
    // This runs OfferBroadcasts through OnPropertyChanged, which moves the mark to the new choice
    // before listeners are told.
    SetSelectedBroadcast(broadcast);
    BroadcastClicked.Raise(broadcast);
}

// ---- Volume and window

void CustomPlayerTransportControls::OnVolumeFlyoutChanged() {
    HoldPanel();
    if (IsVolumeFlyoutOpen())
        ResetVolumeSliderAutoDismiss();
    else
        volumeAutoDismiss_.Cancel();
}

// Called when the flyout opens and when volume or mute changes while it is open.
void CustomPlayerTransportControls::ResetVolumeSliderAutoDismiss() {
    if (AutoDismissVolumeTime <= 0s)
        return;
    volumeAutoDismiss_.Start(AutoDismissVolumeTime, [this] {
        SetIsVolumeFlyoutOpen(false);
        // In a pause only the flyout goes, and the controls stay.
        if (!IsPaused())
            Hide();
    });
}

void CustomPlayerTransportControls::ToggleMiniOverlay() {
    if (IsCompact())
        ExitCompactOverlay();
    else
        EnterCompactOverlay();
}

// Nothing is awaited, so the end of the task says only that EnterCompactOverlay has returned.
Task<> CustomPlayerTransportControls::EnterMiniOverlayAsync() {
    EnterCompactOverlay();
    co_return;
}

Task<> CustomPlayerTransportControls::ExitMiniOverlayAsync() {
    ExitCompactOverlay();
    co_return;
}

} // namespace Pryx::Logic

#include "moc_CustomPlayerTransportControls.cpp"
