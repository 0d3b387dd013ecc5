/*
 * Shows a player in a video view and passes full-screen and trick-play requests to the transport
 * controls. View and controls may each be absent, and requests that need them are then dropped.
 * Trick play also needs the player from AttachMediaPlayer, whose state decides whether it may
 * start.
 */
#include "MediaPlayerElement.h"

namespace Pryx::Media {

MediaPlayerElementAdapter::MediaPlayerElementAdapter(
    Streaming::VideoView* view, Ref<IMediaTransportControls> transportControls
)
    : view_(view),
      transportControls_(std::move(transportControls)) {}

bool MediaPlayerElementAdapter::IsFullScreen() const {
    return transportControls_ && transportControls_->IsFullScreen();
}

void MediaPlayerElementAdapter::EnterFullScreen() {
    if (transportControls_)
        transportControls_->EnterFullScreen();
}

void MediaPlayerElementAdapter::ExitFullScreen() {
    if (transportControls_)
        transportControls_->ExitFullScreen();
}

void MediaPlayerElementAdapter::FastForward() {
    if (transportControls_ && transportControls_->IsFastForwardEnabled())
        StartTrickPlay(TrickPlayDirection::Forward);
}

void MediaPlayerElementAdapter::Rewind() {
    if (transportControls_ && transportControls_->IsFastRewindEnabled())
        StartTrickPlay(TrickPlayDirection::Reverse);
}

// Callers must have checked transportControls_, which is dereferenced here without a test.
void MediaPlayerElementAdapter::StartTrickPlay(TrickPlayDirection direction) {
    // Having no player counts as Closed, so the return below covers that case too.
    const MediaPlayerState state = player_ ? player_->CurrentState() : MediaPlayerState::Closed;
    if (state == MediaPlayerState::Closed || state == MediaPlayerState::Opening)
        return;
    transportControls_->Show();
    transportControls_->Timeline()->StartTrickPlay(direction);
}

// The player must not be null when there is a view; clearing goes through DetachMediaPlayer.
void MediaPlayerElementAdapter::AttachMediaPlayer(const Ref<IMediaPlayer>& player) {
    player_ = player;
    if (view_)
        view_->SetPlayer(player->Player().As<Streaming::Player>().Get());
}

void MediaPlayerElementAdapter::DetachMediaPlayer() {
    player_ = nullptr;
    if (view_)
        view_->SetPlayer(nullptr);
}

} // namespace Pryx::Media
