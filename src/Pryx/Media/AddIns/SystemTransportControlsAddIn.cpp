/*
 * Keeps what the desktop should show in one record, state_, and hands over the whole record after
 * a change; positions go separately through SetPosition. In the other direction, buttons and
 * volume requests from the desktop act on the player. Settings made before Initialize are only
 * stored, and appear when Initialize calls Show.
 */
#include "SystemTransportControlsAddIn.h"

namespace Pryx::Media {

using System::MediaButton;
using System::MediaPlaybackStatus;

SystemTransportControlsAddIn::SystemTransportControlsAddIn(
    Ref<System::ISystemMediaTransportControls> controls, bool isEnabled
)
    : controls_(std::move(controls)),
      isEnabled_(isEnabled) {
    // Later calls dereference it without a check.
    REQUIRE(controls_);
}

void SystemTransportControlsAddIn::Initialize(IMediaController& controller) {
    controller_ = &controller;
    const auto follow = [this](auto& event, auto handler) {
        connections_.push_back(event.Connect(std::move(handler)));
    };
    follow(controller.MediaPlayer()->CurrentStateChanged, [this] { OnCurrentStateChanged(); });
    follow(controller.MediaPlayer()->VolumeChanged, [this](VolumeChangedEventArgs& e) {
        state_.Volume = e.Volume;
        Show();
    });
    follow(controller.MediaPositionChanged, [this](MediaPositionChangedEventArgs& e) {
        // The second argument tells ordinary progress, false, from a jump, true, as after a seek.
        controls_->SetPosition(e.Time, false);
    });
    follow(controller.Seeked, [this](SeekEventArgs& e) { controls_->SetPosition(e.To, true); });
    follow(controls_->ButtonPressed, [this](MediaButton button) { Press(button); });
    follow(controls_->VolumeChangeRequested, [this](double volume) {
        // Only the player is told. state_.Volume follows when the player raises VolumeChanged.
        controller_->MediaPlayer()->SetVolume(volume);
    });
    // The event tells only of later changes, so the present volume is read once before the first
    // Show.
    state_.Volume = controller.MediaPlayer()->Volume();
    Show();
}

void SystemTransportControlsAddIn::Uninitialize() {
    // Handlers go first, since they use controller_ unchecked. state_ is kept, so a later
    // Initialize shows the same title and switches again.
    connections_.clear();
    controller_ = nullptr;
    controls_->Show({}); // or the desktop would go on offering a player that is gone
}

void SystemTransportControlsAddIn::SetTitle(
    const QString& title, const QString& subtitle, const QUrl& picture
) {
    state_.Title = title;
    state_.Subtitle = subtitle;
    state_.Picture = picture;
    Show();
}

// The flag is a member of the add-in or a field of state_; either way Show must follow, or the
// desktop keeps the old value.
void SystemTransportControlsAddIn::Set(bool& flag, bool value) {
    flag = value;
    Show();
}

void SystemTransportControlsAddIn::Show() {
    // Worked out anew each time from two switches. Enable() while blocked still gives false, and
    // SetIsBlocked(false) then gives true without another Enable().
    state_.IsEnabled = IsEnabled();
    if (!controller_)
        return;
    controls_->Show(state_);
    // The player itself may be absent, and an empty title is not passed on to it.
    if (const auto player = controller_->MediaPlayer()->Player(); player && !state_.Title.isEmpty())
        player->SetTitle(state_.Title);
}

void SystemTransportControlsAddIn::OnCurrentStateChanged() {
    const IMediaPlayer& player = *controller_->MediaPlayer();
    // Buffering leaves before Show, so the desktop keeps the status it had, for instance Playing.
    switch (player.CurrentState()) {
    case MediaPlayerState::Closed: state_.Status = MediaPlaybackStatus::Closed; break;
    case MediaPlayerState::Opening: state_.Status = MediaPlaybackStatus::Changing; break;
    case MediaPlayerState::Playing: state_.Status = MediaPlaybackStatus::Playing; break;
    case MediaPlayerState::Paused: state_.Status = MediaPlaybackStatus::Paused; break;
    case MediaPlayerState::Stopped: state_.Status = MediaPlaybackStatus::Stopped; break;
    case MediaPlayerState::Buffering: return; // a stall is no pause
    }
    // A live stream has no length to show, even if the player reports a duration.
    state_.Length = controller_->IsLive() ? std::nullopt : player.Duration();
    Show();
    controls_->SetPosition(player.Position(), false); // a film may open paused in its middle
}

void SystemTransportControlsAddIn::Press(MediaButton button) {
    // Keeps the add-in alive until the end of the call, as a handler may let go of the last other
    // reference.
    const Ref<SystemTransportControlsAddIn> self(this);
    if (!controller_ || !IsEnabled())
        return;
    if (ButtonPressed.HasHandlers())
        ButtonPressed.Raise(button);
    else
        Obey(button);
}

void SystemTransportControlsAddIn::Obey(MediaButton button) {
    const Ref<IMediaPlayer> player = controller_->MediaPlayer();
    const Ref<IMediaPlayerElement> element = controller_->MediaPlayerElement();
    // Read once, before any command changes it, as it serves both the toggle and the resume reason
    // below.
    const bool isPaused = player->CurrentState() == MediaPlayerState::Paused;
    // Only Paused makes the toggle mean Play. While Buffering, for example, it means Pause.
    if (button == MediaButton::PlayPause)
        button = isPaused ? MediaButton::Play : MediaButton::Pause;
    // The user is named as the reason only when a pause ends; a start from another state has none.
    // Buttons without a branch here do nothing, and neither do the winding ones without an
    // element.
    if (button == MediaButton::Play)
        player->Play(isPaused ? std::optional(MediaResumedReason::User) : std::nullopt);
    else if (button == MediaButton::Pause)
        player->Pause(MediaPausedReason::User);
    else if (button == MediaButton::FastForward && element)
        element->FastForward();
    else if (button == MediaButton::Rewind && element)
        element->Rewind();
}

} // namespace Pryx::Media
