/*
 * Steers playback around what the base controller does: going to the background and back, keeping
 * a paused live stream inside its window, and telling the custom controls about reloads. Player
 * events drive the reload and picture steps, and control events drive skipping and hiding of
 * subtitles. Both sets of connections are held in lists that are cleared when the player or the
 * element goes. The custom controls may be absent, so each use of them tests for null first.
 */
#include "CustomMediaController.h"

namespace Pryx::Logic {

using namespace Pryx::Media;

CustomMediaController::CustomMediaController(
    Ref<Config::MediaConfiguration> configuration,
    Ref<System::IHttpClient> http,
    Ref<IScreenSaverManager> screenSaver,
    Ref<System::ILifeCycle> lifeCycle
)
    : Base(std::move(configuration), std::move(http), std::move(screenSaver)),
      lifeCycle_(std::move(lifeCycle)) {
    // A pause may have come near the edge while nobody was there. KeepLivePlace did nothing then,
    // so it is tried again on return.
    lifeCycle_->LeavingBackground.Connect(this, [this] { KeepLivePlace(); });
}

void CustomMediaController::Initialize(Ref<IMediaPlayer> mediaPlayer, Ref<IMediaPlayerElement> element) {
    Base::Initialize(mediaPlayer, std::move(element));
    playerEvents_.push_back(mediaPlayer->CurrentStateChanged.Connect([this] { FollowReload(); }));
    playerEvents_.push_back(mediaPlayer->MediaOpening.Connect([this] { ShowPicture(); }));
    // The first inserted track is enough to offer the selection; later ones change nothing.
    playerEvents_.push_back(mediaPlayer->TimedTextTrackInserted.Connect([this] {
        if (!hasInitializedTimedTextAvailability_)
            AnnounceTimedText();
    }));
}

void CustomMediaController::Uninitialize(MediaClosedReason reason) {
    // The handlers go first, so that closing the player in the base does not set off FollowReload
    // or ShowPicture.
    playerEvents_.clear();
    Base::Uninitialize(reason);
}

void CustomMediaController::OnResuming() {
    Base::OnResuming();
    ResumingComplete.Raise();
}

void CustomMediaController::EnterBackground() {
    using enum MediaPlayerState;
    const auto timeline = TransportControls() ? TransportControls()->Timeline() : nullptr;
    // Remembered before the search is ended, since the player must be paused afterwards whatever
    // state it then reports.
    const bool isInTrickPlay = timeline && timeline->IsInTrickPlay();
    if (isInTrickPlay)
        timeline->EndTrickPlay(TrickPlayEndedReason::UserInteraction);
    // Without a player the state counts as Closed, which by itself asks for no pause.
    const MediaPlayerState state = MediaPlayer() ? MediaPlayer()->CurrentState() : Closed;
    if (isInTrickPlay || state == Opening || state == Buffering || state == Playing)
        MediaPlayer()->Pause(MediaPausedReason::ApplicationBackgrounded);
    // Controls that already stay paused are not told again, so the reason for their earlier pause
    // is not replaced.
    if (const auto controls = CustomControls(); controls && !controls->StaysPaused())
        controls->OnPause(PauseReason::EnteredBackground);
}

void CustomMediaController::Start() {
    const auto controls = CustomControls();
    // With custom controls, their wish to stay paused decides. Without them, playback starts only
    // if somebody is there.
    if (controls ? !controls->StaysPaused() : lifeCycle_->IsAnybodyThere())
        MediaPlayer()->Play();
}

void CustomMediaController::OnIsInsideLeftEdgeThresholdChanged() {
    KeepLivePlace();
}

// After a long sleep the window is known only when playback has already been taken up.
void CustomMediaController::OnIsOutsideLeftEdgeChanged() {
    Base::OnIsOutsideLeftEdgeChanged();
    if (!IsOutsideLeftEdge())
        return;
    // KeepLivePlace also moves into the window if needed, then plays. A stream that is not paused
    // only needs the move below.
    if (MediaPlayer()->CurrentState() == MediaPlayerState::Paused)
        return KeepLivePlace(); // the pause has begun near the edge
    ReturnToWindow();
}

// Who is just behind its edge may stay there: services keep segments for a while.
void CustomMediaController::ReturnToWindow() {
    constexpr TimeSpan LongestKept = 30s;
    // With the window starting at 100 s, a position of 75 s stays, as it is not below 70 s, while
    // 60 s jumps to 100 s.
    if (MediaPlayer()->Position() < MinimumTime() - LongestKept)
        Seek(MinimumTime());
}

// A pause may begin behind the window's edge. Going on live would then give away the score.
Task<> CustomMediaController::ResumePlaybackAsync(CancellationToken) {
    // The place is corrected before Play, so that playback does not start from segments that are
    // gone.
    if (IsOutsideLeftEdge())
        ReturnToWindow();
    MediaPlayer()->Play(MediaResumedReason::User);
    co_return;
}

// A paused live stream goes on before its place leaves the window. If nobody was there to see it, it goes on
// from the earliest place that is left when somebody comes back.
void CustomMediaController::KeepLivePlace() {
    // All three must hold: somebody is there, the place is near the edge and the player is paused.
    // The events that lead here can come in any order, so each call checks them again.
    if (!lifeCycle_->IsAnybodyThere() || !IsInsideLeftEdgeThreshold() ||
        MediaPlayer()->CurrentState() != MediaPlayerState::Paused)
        return;
    if (IsOutsideLeftEdge())
        ReturnToWindow();
    // The controls are told as well, or they would go on showing a pause that has ended.
    if (const auto controls = CustomControls())
        controls->OnPlay(PlayReason::Resuming);
    MediaPlayer()->Play(MediaResumedReason::LiveEndOfWindow);
}

// ---- Loading again

void CustomMediaController::OnMediaLoaded() {
    hasMediaLoaded_ = true;
    Base::OnMediaLoaded();
}

Task<> CustomMediaController::ReloadMediaAsync(
    std::optional<TimeSpan> resumePosition, CancellationToken cancellation
) {
    // Set before the base starts, because the Closed state that follows is taken for a reload only
    // with this flag.
    isReloading_ = true;
    Tell(&ICustomPlayerTransportControls::OnReloading);
    return Base::ReloadMediaAsync(resumePosition, std::move(cancellation));
}

void CustomMediaController::OnMediaError(MediaErrorEventArgs& args) {
    // The fallback flag in args is read only after the base has handled the error.
    Base::OnMediaError(args);
    // Each error ends the reload in progress, and the old fallback flag is swapped for the new one
    // so that both can be compared.
    const bool wasReloading = std::exchange(isReloading_, false);
    const bool wasFallingBack = std::exchange(isCdnFallbackRequested_, args.IsCdnFallbackRequested);
    // A first error that asks for a fallback after loading gives OnReloading. If the next one asks
    // for none, the flag goes from true to false and the controls hear OnReloadFailed. Before
    // media has loaded, fallbacks are not reported.
    if (wasReloading || (hasMediaLoaded_ && wasFallingBack && !isCdnFallbackRequested_))
        Tell(&ICustomPlayerTransportControls::OnReloadFailed);
    else if (hasMediaLoaded_ && isCdnFallbackRequested_)
        Tell(&ICustomPlayerTransportControls::OnReloading);
}

void CustomMediaController::FollowReload() {
    const Ref<IMediaPlayerElement> element = MediaPlayerElement();
    const MediaPlayerState state = MediaPlayer()->CurrentState();
    // The element is detached only when a reload closes the player. An ordinary close leaves it
    // attached.
    if (element && state == MediaPlayerState::Closed && isReloading_) {
        isPictureDetached_ = true;
        element->DetachMediaPlayer();
    } else if (state == MediaPlayerState::Playing || state == MediaPlayerState::Paused) {
        // Playing or Paused shows that the reload has worked. The exchange makes sure that an
        // explicit reload is reported once.
        if (std::exchange(isReloading_, false) || (isCdnFallbackRequested_ && hasMediaLoaded_))
            Tell(&ICustomPlayerTransportControls::OnReloaded);
    }
}

void CustomMediaController::ShowPicture() { // also that of a title after a failed reload
    // The flag is cleared even if the element has gone, so a later element is not attached on
    // account of an old reload.
    if (const auto element = MediaPlayerElement(); std::exchange(isPictureDetached_, false) && element)
        element->AttachMediaPlayer(MediaPlayer());
}

// ---- The controls

Ref<IMediaTransportControls> CustomMediaController::TransportControls() const {
    return MediaPlayerElement() ? MediaPlayerElement()->TransportControls() : nullptr;
}

Ref<ICustomPlayerTransportControls> CustomMediaController::CustomControls() const {
    // Null when the controls are of another kind, and callers then fall back to the base or do
    // nothing.
    return TransportControls().As<ICustomPlayerTransportControls>();
}

void CustomMediaController::Tell(void (ICustomPlayerTransportControls::*what)()) const {
    if (const auto controls = CustomControls())
        (controls.Get()->*what)();
}

void CustomMediaController::TogglePlayPause() {
    const auto controls = CustomControls();
    if (!controls)
        return Base::TogglePlayPause();
    // The press is taken once and kept, as the controls decide what it means. One that merely ends
    // a search must not also start or pause playback.
    if (const PlayPress press = controls->TakePlayPress(); press != PlayPress::EndOfSearch)
        PlayOrPause(press == PlayPress::Play);
}

bool CustomMediaController::PlaysAfterTrickPlay() const {
    const auto controls = CustomControls();
    return controls ? controls->PlaysAfterTrickPlay() : Base::PlaysAfterTrickPlay();
}

void CustomMediaController::AnnounceTimedText() {
    // Set even without controls, so that controls attached later can still be told.
    hasInitializedTimedTextAvailability_ = true;
    if (const auto controls = CustomControls())
        controls->SetIsTimedTextSelectionAvailable(true);
}

void CustomMediaController::OnAttachedMediaPlayerElement() {
    Base::OnAttachedMediaPlayerElement();
    const auto controls = CustomControls();
    if (!controls)
        return;
    const auto skip = [this](SkipEventArgs& e) { Skip(e.Delta); };
    controlsEvents_.push_back(controls->SkipBackClicked.Connect(skip));
    controlsEvents_.push_back(controls->SkipForwardClicked.Connect(skip));
    // Subtitles are hidden while the menu is open and come back when it closes.
    controlsEvents_.push_back(controls->MenuOpened.Connect([this] { MediaPlayer()->HideTimedText(); }));
    controlsEvents_.push_back(controls->MenuClosed.Connect([this] { MediaPlayer()->ShowTimedText(); }));
    const auto& resource = CurrentResource();
    // Catches up on tracks that were inserted before these controls were attached. A resource in
    // Subtitles mode is announced without waiting for a track.
    if (hasInitializedTimedTextAvailability_ ||
        (resource && resource->TimedTextSupportMode == Pryx::Media::TimedTextSupportMode::Subtitles))
        AnnounceTimedText();
}

static Task<> CloseAsync(Ref<ICustomPlayerTransportControls> controls) {
    // The controls are disposed of only after the attempt to leave the overlay, which still needs
    // them.
    co_await Try(controls->ExitMiniOverlayAsync(), "Unable to leave the mini overlay");
    controls->Dispose();
}

void CustomMediaController::OnDetachingMediaPlayerElement() {
    Base::OnDetachingMediaPlayerElement();
    controlsEvents_.clear();
    // Closing goes on after this method returns. The coroutine holds its own reference, so the
    // controls outlive the detached element.
    if (const auto controls = CustomControls())
        Detach(CloseAsync(controls), "Unable to close the transport controls");
}

} // namespace Pryx::Logic
