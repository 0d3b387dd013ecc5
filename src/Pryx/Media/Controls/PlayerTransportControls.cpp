/*
 * Joins the player, the timeline, the track menus and the window to the properties that the
 * controls show. Changes go both ways: events of the player set properties, and OnPropertyChanged
 * passes changed properties on to the player, the panel and the menus. Showing and hiding go
 * through blockingVisualStateManager_, so a held panel keeps its state until HoldPanel lets it go.
 * Until UseWindow is given a window, requests for full screen or the compact overlay do nothing.
 */
#include "PlayerTransportControls.h"

namespace Pryx::Media {

using Media::AudioTrack;
using Media::MediaPlayerState;
using Media::TimedTextTrack;

namespace {
constexpr auto VisibilityStates = "ControlPanelVisibilityStates";
constexpr auto FadeIn = "ControlPanelFadeIn";
constexpr auto FadeOut = "ControlPanelFadeOut";

bool ConcernsTracks(const QString& property) {
    using Controls = PlayerTransportControls;
    static constexpr QLatin1StringView Properties[]{
        Controls::AudioTrackSourceProperty,
        Controls::SelectedAudioTrackProperty,
        Controls::AudioTrackVisibilityProperty,
        Controls::TimedTextTrackSourceProperty,
        Controls::SelectedTimedTextTrackProperty,
        Controls::TimedTextTrackVisibilityProperty,
        Controls::TimedTextLayoutProperty,
        Controls::TimedTextOffStringProperty,
    };
    return std::ranges::find(Properties, property) != std::end(Properties);
}

// Visible shows a menu even without items, Auto only with some, and other values hide it.
bool IsMenuVisible(MediaTransportControlButtonVisibility visibility, bool hasItems) {
    using enum MediaTransportControlButtonVisibility;
    return visibility == Visible || (visibility == Auto && hasItems);
}

QString ToClock(TimeSpan time) { // 1:05:03; whole days are left out
    // The sign is dropped before rounding down: 3905.9 s give 1:05:05, -5.9 s give 0:00:05, and 25
    // hours give 1:00:00.
    const std::chrono::hh_mm_ss clock(std::chrono::floor<std::chrono::seconds>(std::chrono::abs(time)));
    const auto two = [](qint64 number) { return QString::number(number).rightJustified(2, u'0'); };
    return QString::number(clock.hours().count() % 24) + u':' + two(clock.minutes().count()) + u':' +
        two(clock.seconds().count());
}

template <class Track, class TextOf>
void Offer(
    ::Ui::ObservableList<TrackChoice>& choices,
    const List<Ref<Track>>& tracks,
    const Ref<Track>& selected,
    TextOf textOf
) {
    // Built aside, because the loop still searches the old choices for entries to use again.
    List<Ref<TrackChoice>> offered{};
    for (const Ref<Track>& track : tracks) {
        Ref<TrackChoice> choice;
        for (int i = 0; i < choices.Count() && !choice; ++i)
            if (choices[i]->Track == track)
                choice = choices[i]; // it keeps its focus
        if (!choice)
            choice = New<TrackChoice>();
        choice->Track = track;
        choice->SetText(textOf(track));
        choice->SetIsSelected(track == selected);
        offered.Add(choice);
    }
    choices.Reset(offered);
}
} // namespace

PlayerTransportControls::PlayerTransportControls(Ref<Media::TimelineSlider> timeline)
    : blockingVisualStateManager_([this](const QString& /*group*/, const QString& state) {
          SetIsHidden(state == FadeOut);
          return true;
      }) {
    // Must come before UpdateTexts, which reads the slider back from this property.
    SetTimelineSlider(timeline);
    timeline_ = timeline;
    // A canceled start does not set IsScrubbing, so it does not reach HoldPanel.
    timeline->ScrubbingStarted.Connect(this, [this](ValueRoutedEventArgs& e) {
        if (!e.Canceled)
            SetIsScrubbing(true);
    });
    timeline->ScrubbingCompleted.Connect(this, [this] { SetIsScrubbing(false); });
    timeline->CurrentTimeChanged.Connect(this, [this] { UpdateTexts(); });
    timeline->DurationChanged.Connect(this, [this] { UpdateTexts(); });
    UpdateTexts();
}

void PlayerTransportControls::OnPropertyChanged(const QString& name) {
    if (name == IsScrubbingProperty || name == OpenTrackMenuProperty)
        HoldPanel();
    else if (name == IsPlayingProperty && ShowAndHideAutomatically())
        Show();
    else if (name == VolumeProperty)
        ApplyVolume();
    else if (name == IsMutedProperty)
        ApplyMute();
    else if (name == OverrideMarginProperty || name == IsOverrideMarginEnabledProperty)
        SetPanelMargin(IsOverrideMarginEnabled() ? OverrideMargin() : PanelMargin());
    else if (ConcernsTracks(name))
        UpdateTracks();
    // Stands apart from the chain above, because this property also concerns the tracks: the menus
    // are updated first, then the captions switch follows the selection.
    if (name == SelectedTimedTextTrackProperty)
        FollowSelectedTimedText();
}

// ---- Times

QString PlayerTransportControls::GetDurationTimeFormattedToString(TimeSpan time) const {
    return ToClock(time);
}

QString PlayerTransportControls::GetElapsedTimeFormattedToString(TimeSpan time) const {
    return ToClock(time);
}

void PlayerTransportControls::UpdateTexts() {
    const Pryx::Media::TimelineSlider& timeline = *TimelineSlider();
    // Counted from the start of the timeline: at 130 s, with a start at 100 s, the text is
    // 0:00:30.
    SetElapsedText(GetElapsedTimeFormattedToString(timeline.CurrentTime() - timeline.StartTime()));
    SetDurationText(GetDurationTimeFormattedToString(timeline.Duration()));
}

// ---- The panel

void PlayerTransportControls::Show() {
    blockingVisualStateManager_.GoToStateCore(VisibilityStates, FadeIn);
    StartAutoDismissTimer();
}

void PlayerTransportControls::Hide() {
    const Ref<PlayerTransportControls> self(this);
    // Hide can also be called before the time is up, and the timer must not fire after that.
    autoDismiss_.Cancel();
    blockingVisualStateManager_.GoToStateCore(VisibilityStates, FadeOut);
}

void PlayerTransportControls::HoldPanel() {
    const Ref<PlayerTransportControls> self(this);
    // A Hide during the hold waits and is carried out by RemoveBlock, unless a later Show has
    // replaced it.
    if (IsPanelHeld())
        blockingVisualStateManager_.AddBlock(VisibilityStates);
    else
        blockingVisualStateManager_.RemoveBlock(VisibilityStates);
    StartAutoDismissTimer(); // let go, the panel stays for its whole time
}

void PlayerTransportControls::StartAutoDismissTimer() {
    // Zero means that no timer starts and the panel stays. That is so while it is held, and also
    // after a pause: OnPropertyChanged calls Show, but AutoDismissTime gives zero when nothing
    // plays.
    const TimeSpan time = IsPanelHeld() ? TimeSpan() : AutoDismissTime();
    autoDismiss_.Cancel();
    if (time > 0s)
        autoDismiss_.Start(time, [this] { Hide(); });
}

TimeSpan PlayerTransportControls::AutoDismissTime() const {
    return ShowAndHideAutomatically() && IsPlaying() ? 4s : 0s;
}

// ---- The player

void PlayerTransportControls::FollowPlayer(const Ref<Media::IMediaPlayer>& player) {
    // While this is null, ApplyVolume and ApplyMute return at once, so the two setters below
    // change the properties alone.
    player_ = nullptr; // the player need not be told its own volume
    SetVolume(player->Volume());
    SetIsMuted(player->IsMuted());
    // Set before the connections are made, as their handlers read player_.
    player_ = player;
    playerVolume_ = player->VolumeChanged.Connect([this] { SetVolume(player_->Volume()); });
    playerStates_ =
        player->CurrentStateChanged.Connect([this] { OnPlayerStateChanged(player_->CurrentState()); });
    playerPositions_ = player->Player()->PositionChanged.Connect([this] { ExpectProgress(); });
    // The player may have reached its state before the connection, without an event to come, so
    // that state is taken over here.
    OnPlayerStateChanged(player->CurrentState());
}

void PlayerTransportControls::ApplyVolume() {
    // Ends the round trip: VolumeChanged sets the property, which leads back here with the value
    // that the player already has.
    if (!player_ || player_->Volume() == Volume())
        return;
    player_->SetVolume(Volume());
    SetIsMuted(Volume() == 0); // any other volume can be heard
}

void PlayerTransportControls::ApplyMute() {
    constexpr double Audible = 0.5;
    if (!player_)
        return;
    player_->SetIsMuted(IsMuted());
    // The new volume reaches the player by way of OnPropertyChanged and ApplyVolume.
    if (!IsMuted() && Volume() == 0) // or the button would seem to do nothing
        SetVolume(Audible);
}

void PlayerTransportControls::OnPlayerStateChanged(MediaPlayerState state) {
    SetIsWaiting(state == MediaPlayerState::Opening || state == MediaPlayerState::Buffering);
    // While opening or buffering, IsPlaying keeps its last value, so the panel is not brought up
    // and its timer runs on.
    if (!IsWaiting()) // a short stall is no pause
        SetIsPlaying(state == MediaPlayerState::Playing);
    // A full screen that rested between two films comes back at once, a small window only when the
    // film plays.
    if (window_)
        window_->GoOn(IsPlaying());
    ExpectProgress();
}

// A player may claim to play and stand still, as while the sound server hangs.
void PlayerTransportControls::ExpectProgress() {
    constexpr TimeSpan Patience = 2s;
    // Each change of position drops the running timer and starts another, so IsWaiting is set
    // after 2 s without progress. In states other than Playing no timer runs, and IsWaiting stays
    // as OnPlayerStateChanged has set it.
    standstill_ = {};
    if (!player_ || player_->CurrentState() != MediaPlayerState::Playing)
        return;
    SetIsWaiting(false);
    standstill_ = Timer(Patience, [this] { SetIsWaiting(true); });
}

// Tells whether there was something to end. Trick play is tested first, so one call ends that or a
// simulated scrub, not both.
bool PlayerTransportControls::TryCancelScrub() {
    if (timeline_->IsInTrickPlay())
        timeline_->EndTrickPlay(Media::TrickPlayEndedReason::Closed);
    else if (timeline_->IsSimulatingScrub())
        timeline_->EndManualScrub(true);
    else
        return false;
    return true;
}

// ---- Tracks

void PlayerTransportControls::UpdateTracks() {
    const bool hasAudio = !AudioTrackSource().empty();
    const bool hasTimedText = !TimedTextTrackSource().empty();
    const bool isList = TimedTextLayout() == Media::TimedTextLayout::List;
    const bool isToggle = TimedTextLayout() == Media::TimedTextLayout::Toggle;
    Offer(*AudioChoices(), AudioTrackSource(), SelectedAudioTrack(), [](const auto& track) {
        return track->Label;
    });
    Offer(*TimedTextChoices(), TimedTextTrackSource(), SelectedTimedTextTrack(), [this](const auto& track) {
        // Off may stand in the source like a track, but its text comes from a property.
        return track == TimedTextTrack::Off() ? TimedTextOffString() : track->Label;
    });
    AudioTrackCommand()->SetIsEnabled(hasAudio);
    TimedTextTrackCommand()->SetIsEnabled(hasTimedText);
    TimedTextToggleCommand()->SetIsEnabled(isToggle && hasTimedText);
    SetIsAudioMenuVisible(IsMenuVisible(AudioTrackVisibility(), hasAudio));
    // With Auto and two tracks, the List layout shows the menu and the Toggle layout shows the
    // switch.
    SetIsTimedTextMenuVisible(isList && IsMenuVisible(TimedTextTrackVisibility(), hasTimedText));
    SetIsTimedTextToggleVisible(IsMenuVisible(TimedTextTrackVisibility(), isToggle && hasTimedText));
}

void PlayerTransportControls::FollowSelectedTimedText() {
    const bool isOn = SelectedTimedTextTrack() && SelectedTimedTextTrack() != TimedTextTrack::Off();
    // The comparison also ends a round trip: OnTimedTextToggle sets the switch before it selects a
    // track, so when that selection leads back here, both sides agree.
    if (TimedTextLayout() == Media::TimedTextLayout::Toggle && isOn != IsTimedTextToggled())
        OnTimedTextToggle(isOn);
}

// Switching captions on selects their first track, even after another one has been selected.
void PlayerTransportControls::OnTimedTextToggle(bool enabled) {
    SetIsTimedTextToggled(enabled);
    SetTimedTextToggleText(enabled ? "Disable Closed Captions" : "Enable Closed Captions");
    // Null means that a track is still to be found. From Off, English and German, switching on
    // takes English; switching off starts with Off, and the loop changes nothing. Without a real
    // track the choice stays null.
    Ref<TimedTextTrack> choice = enabled ? Ref<TimedTextTrack>() : TimedTextTrack::Off();
    for (const Ref<TimedTextTrack>& track : TimedTextTrackSource())
        if (!choice && track != TimedTextTrack::Off())
            choice = track;
    // No click is reported when the selection is already right.
    if (choice == SelectedTimedTextTrack())
        return;
    SetSelectedTimedTextTrack(choice);
    OnTimedTextTrackClicked(choice);
}

void PlayerTransportControls::OnTimedTextTrackClicked(const Ref<TimedTextTrack>& track) {
    TimedTextTrackClicked.Raise({track});
}

void PlayerTransportControls::OnAudioTrackClicked(const Ref<AudioTrack>& track) {
    AudioTrackClicked.Raise({track});
}

void PlayerTransportControls::ChooseAudioTrack(Ref<TrackChoice> choice) {
    const auto track = choice->Track.As<AudioTrack>();
    // Set before the event is raised, so that its handlers find the new selection in the property.
    SetSelectedAudioTrack(track);
    OnAudioTrackClicked(track);
    // Closing the menu leads through OnPropertyChanged to HoldPanel, which then decides again
    // whether the panel is held.
    SetOpenTrackMenu(TrackMenus::None);
}

void PlayerTransportControls::ChooseTimedTextTrack(Ref<TrackChoice> choice) {
    const auto track = choice->Track.As<TimedTextTrack>();
    SetSelectedTimedTextTrack(track);
    OnTimedTextTrackClicked(track);
    SetOpenTrackMenu(TrackMenus::None);
}

// ---- The window

void PlayerTransportControls::UseWindow(QWindow* window) {
    // Each window has one FilmWindow, so new controls find the form in which earlier ones left it.
    window_ = window ? &FilmWindow::Of(*window) : nullptr;
    // Ends the connection to the former window, even when there is no new one.
    windowChanges_ = {};
    if (!window_)
        return;
    windowChanges_ = window_->Changed.Connect([this] { ShowWindowForm(); });
    window_->GoOn(IsPlaying());
    // The window may already have its form without raising Changed again, so the properties are
    // brought up to date here.
    ShowWindowForm();
}

void PlayerTransportControls::ShowWindowForm() {
    SetIsFullScreenShown(window_->IsFullScreen());
    // On the way in, the form is Mini at once, but IsMini stays false until the window has been
    // made small. On the way back, the form is Own while IsMini may still be true.
    SetIsCompact(window_->IsMini() && window_->Form() == WindowForm::Mini); // not while it grows
}

void PlayerTransportControls::EnterCompactOverlay() {
    if (window_)
        window_->Take(WindowForm::Mini);
}

void PlayerTransportControls::ExitCompactOverlay() {
    // A window in another form, such as full screen, is left as it is.
    if (window_ && window_->Form() == WindowForm::Mini)
        window_->Take(WindowForm::Own);
}

bool PlayerTransportControls::IsFullScreen() const {
    return window_ && window_->IsFullScreen();
}

void PlayerTransportControls::EnterFullScreen() {
    // A full screen from before the film counts too, and is not taken over as the film's own.
    if (window_ && !IsFullScreen())
        window_->Take(WindowForm::FullScreen);
}

void PlayerTransportControls::ExitFullScreen() {
    // A full screen from before the film has the form Own and stays. ToggleFullScreen ends that
    // one as well, through LeaveFullScreen.
    if (window_ && window_->Form() == WindowForm::FullScreen)
        window_->Take(WindowForm::Own);
}

void PlayerTransportControls::ToggleFullScreen() {
    if (IsFullScreen())
        window_->LeaveFullScreen();
    else
        EnterFullScreen();
}

} // namespace Pryx::Media

#include "moc_PlayerTransportControls.cpp"
