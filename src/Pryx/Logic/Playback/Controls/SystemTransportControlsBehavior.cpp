#include "SystemTransportControlsBehavior.h"

namespace Pryx::Logic {

using Pryx::Media::SystemTransportControlsAddIn;
using System::MediaButton;

static Ref<SystemTransportControlsAddIn> FindAddIn(const Pryx::Media::IMediaController& controller) {
    if (controller.Configuration)
        for (const auto& addIn : controller.Configuration->AddIns)
            if (const auto found = addIn.As<SystemTransportControlsAddIn>())
                return found;
    return {};
}

SystemTransportControlsBehavior::SystemTransportControlsBehavior(
    Ref<CustomPlayerTransportControls> controls, const IMediaSessionService& session
)
    : controls_(std::move(controls)),
      controller_(session.MediaController()),
      addIn_(FindAddIn(*controller_)) {
    controller_->MediaReady.Connect(this, [this] { SetTrickPlayState(!controls_->IsMenuOpen()); });
    controls_->MenuOpened.Connect(this, [this] { SetTrickPlayState(false); });
    controls_->MenuClosed.Connect(this, [this] { SetTrickPlayState(true); });
    controls_->PropertyChanged.Connect(this, [this](Ui::PropertyChange& change) {
        if (change.Name == CustomPlayerTransportControls::LayoutTypeProperty)
            ApplyTrickPlayState();
    });
    if (addIn_) {
        addIn_->SetIsPreviousEnabled(true);
        addIn_->SetIsNextEnabled(true);
        addIn_->ButtonPressed.Connect(this, [this](MediaButton button) { OnButtonPressed(button); });
        auto& desktop = addIn_->SystemMediaTransportControls();
        desktop.PositionChangeRequested.Connect(this, [this](TimeSpan position) {
            if (addIn_->IsEnabled())
                SeekTo(position);
        });
    }
    using enum Pryx::Media::MediaPlayerState;
    const auto state = controller_->MediaPlayer() ? controller_->MediaPlayer()->CurrentState() : Closed;
    SetTrickPlayState(state == Buffering || state == Playing || state == Paused);
}

void SystemTransportControlsBehavior::SetTrickPlayState(bool enabled) {
    isEnabled_ = enabled;
    ApplyTrickPlayState();
    if (addIn_) // before the first picture they may pause it already
        addIn_->SetIsBlocked(controls_->IsMenuOpen());
}

void SystemTransportControlsBehavior::ApplyTrickPlayState() {
    const bool canSearch =
        isEnabled_ && controls_->LayoutType() != CustomPlayerTransportControlsLayoutType::Live;
    controls_->SetIsSeekEnabled(isEnabled_);
    controls_->SetIsSkipBackwardEnabled(isEnabled_);
    controls_->SetIsSkipForwardEnabled(isEnabled_);
    controls_->SetIsFastForwardEnabled(canSearch);
    controls_->SetIsFastRewindEnabled(canSearch);
}

// Each media key does what a button on the screen would do.
void SystemTransportControlsBehavior::OnButtonPressed(MediaButton button) {
    const auto player = controller_->MediaPlayer();
    const TimeSpan position = player ? player->Position() : TimeSpan();
    const bool standsStill = controls_->IsPaused() || controls_->Timeline()->IsScrubbing();
    switch (button) {
    case MediaButton::PlayPause: return controls_->PlayPauseToggle.Raise();
    case MediaButton::Play:
        if (standsStill)
            controls_->PlayPauseToggle.Raise();
        return;
    case MediaButton::Pause:
        if (!standsStill)
            controls_->PlayPauseToggle.Raise();
        return;
    case MediaButton::Stop: return StopRequested.Raise();
    case MediaButton::Next: controls_->Skip(position, controls_->SkipDuration()); return;
    case MediaButton::Previous: controls_->Skip(position, -controls_->SkipDuration()); return;
    case MediaButton::FastForward: return controls_->FastForward.Raise();
    case MediaButton::Rewind: return controls_->Rewind.Raise();
    }
}

// A group hears of it as of a skip.
void SystemTransportControlsBehavior::SeekTo(TimeSpan position) {
    const TimeSpan first = controller_->MinimumTime();
    const TimeSpan last = controller_->MaximumTime();
    if (last <= first)
        return;
    const TimeSpan target = std::clamp(position, first, last);
    const bool isForward = target > controls_->Timeline()->CurrentTime();
    controller_->Seek(target);
    (isForward ? controls_->SkippedForward : controls_->SkippedBackward).Raise({target});
}

bool SystemTransportControlsBehavior::PressKey(int key) {
    using enum MediaButton;
    const std::pair<int, MediaButton> keys[]{
        {Qt::Key_MediaTogglePlayPause, PlayPause},
        {Qt::Key_MediaPlay, PlayPause}, // most keyboards have one key for both
        {Qt::Key_MediaPause, Pause},
        {Qt::Key_MediaStop, Stop},
        {Qt::Key_MediaNext, Next},
        {Qt::Key_MediaPrevious, Previous},
        {Qt::Key_AudioForward, FastForward},
        {Qt::Key_AudioRewind, Rewind},
    };
    const auto found = std::ranges::find(keys, key, &std::pair<int, MediaButton>::first);
    if (found == std::end(keys) || !addIn_)
        return false;
    addIn_->Press(found->second);
    return true;
}

} // namespace Pryx::Logic
