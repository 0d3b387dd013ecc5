#include "PlayerTransportControlsKeyDownBehavior.h"

#include "Pryx/Logic/Strings/MediaStrings.h"
#include "Pryx/Logic/Strings/StringServices.h"

#include <QKeyEvent>

namespace Pryx::Logic {

using Behavior = PlayerTransportControlsKeyDownBehavior;
using Pryx::Media::MediaPlayerState;
using Pryx::Media::TrickPlayEndedReason;

Behavior::PlayerTransportControlsKeyDownBehavior(
    Ref<CustomPlayerTransportControls> controls,
    Ref<IMediaSessionService> session,
    Ref<Ui::Command> userInteractedCommand
)
    : controls_(std::move(controls)),
      session_(std::move(session)),
      controller_(session_->MediaController()),
      userInteractedCommand_(std::move(userInteractedCommand)) {
    controller_->MediaScrubbingStarted.Connect(this, [this] { OnScrubbingStarted(); });
    controller_->MediaScrubbingCompleted.Connect(this, [this](Pryx::Media::ScrubCompletedEventArgs& e) {
        OnScrubbingCompleted(e.Canceled);
    });
}

// ---- Keys

// But for its triggers, a game pad sends the keys of a keyboard.
Behavior::Action Behavior::ActionOf(const QKeyEvent& event) {
    using enum Action;
    static constexpr std::pair<int, Action> Keys[]{
        {Qt::Key_Return, Space},
        {Qt::Key_Enter, Space},
        {Qt::Key_Select, Space},
        {Qt::Key_Space, Space},
        {Qt::Key_Escape, Back},
        {Qt::Key_Left, ScrubReverse},
        {Qt::Key_Right, ScrubForward},
        {Qt::Key_Up, Up},
        {Qt::Key_Down, Down},
        {Qt::Key_PageUp, SkipBack},
        {Qt::Key_PageDown, SkipForward},
        {Qt::Key_Menu, Menu},
        {Qt::Key_F, FullScreen},
        {Qt::Key_F11, FullScreen},
    };
    if (Ui::ButtonOf(event) == Ui::Input::GamepadLeftTrigger)
        return Rewind;
    if (Ui::ButtonOf(event) == Ui::Input::GamepadRightTrigger)
        return FastForward;
    const auto found = std::ranges::find(Keys, event.key(), &std::pair<int, Action>::first);
    return found == std::end(Keys) ? None : found->second;
}

bool Behavior::KeyDown(const QKeyEvent& event) {
    using enum Action;
    const Ref<Behavior> self(this);
    if (userInteractedCommand_)
        userInteractedCommand_->Execute();
    const Key key(event.key(), Ui::ButtonOf(event));
    const Action action = ActionOf(event);
    if (heldKey_ && heldKey_ != key)
        return true;
    const bool isRepeatable =
        action == ScrubReverse || action == ScrubForward || action == Rewind || action == FastForward;
    if (event.isAutoRepeat() && !isRepeatable) // also the key that has opened the page
        return true;
    isRepeating_ = event.isAutoRepeat();
    heldKey_ = key;
    const bool isHandled = Perform(action);
    if (!isHandled && action != Back)
        controls_->Show();
    return isHandled;
}

void Behavior::KeyUp(const QKeyEvent& event) {
    if (event.isAutoRepeat())
        return;
    const bool isHeldKey = heldKey_ == Key(event.key(), Ui::ButtonOf(event));
    const Action action = ActionOf(event);
    if (isHeldKey && (action == Action::ScrubReverse || action == Action::ScrubForward) &&
        !controls_->IsMenuOpen())
        controls_->OnManualScrubPaused();
    if (isHeldKey || !isRepeating_)
        ReleaseKeys();
}

void Behavior::ReleaseKeys() {
    heldKey_.reset();
    isRepeating_ = false;
}

bool Behavior::Perform(Action action) {
    switch (action) {
    case Action::Space: return HandleSpace();
    case Action::Back: return HandleBack();
    case Action::ScrubReverse: return Scrub(Direction::Reverse);
    case Action::ScrubForward: return Scrub(Direction::Forward);
    case Action::Up: return HandleUp();
    case Action::Down: return HandleDown();
    case Action::SkipBack: return Skip(-controls_->SkipDuration());
    case Action::SkipForward: return Skip(controls_->SkipDuration());
    case Action::Rewind: return StartTrickPlay(Direction::Reverse);
    case Action::FastForward: return StartTrickPlay(Direction::Forward);
    case Action::Menu: return HandleMenu();
    case Action::FullScreen: return IsDesktop() && controls_->FullScreenCommand()->Execute();
    case Action::None: break;
    }
    return false;
}

bool Behavior::HandleSpace() {
    return !controls_->IsMenuOpen() && Player() && controls_->PlayPauseCommand()->Execute();
}

bool Behavior::HandleBack() {
    using enum MediaPlayerState;
    const bool hasPicture = PlayerState() == Buffering || PlayerState() == Playing || PlayerState() == Paused;
    if (Timeline().IsInTrickPlay()) {
        Timeline().EndTrickPlay(TrickPlayEndedReason::Closed);
    } else if (Timeline().IsScrubbing()) {
        controls_->TryCancelScrub();
    } else if (controls_->IsMenuOpen()) {
        controls_->CloseMenu();
    } else if (controls_->IsVolumeFlyoutOpen()) {
        controls_->SetIsVolumeFlyoutOpen(false);
    } else if (!IsDesktop() && controls_->AreTransportControlsShowing() && hasPicture) {
        controls_->Hide();
    } else if (IsDesktop() && controls_->IsFullScreen()) {
        controls_->ExitFullScreen();
        return !controls_->IsFullScreen(); // it stays when the window was so before the film
    } else {
        return false;
    }
    return true;
}

bool Behavior::HandleUp() {
    if (IsDesktop() || Timeline().IsScrubbing() || controls_->IsMenuOpen())
        return false;
    if (controls_->AreTransportControlsShowing())
        return TryOpenMenu();
    controls_->Show();
    return true;
}

bool Behavior::HandleDown() {
    if (IsDesktop() || !controls_->IsMenuOpen() || controls_->MenuHasFocus())
        return false;
    controls_->CloseMenu();
    return true;
}

bool Behavior::HandleMenu() {
    if (Timeline().IsScrubbing())
        return false;
    if (!controls_->IsMenuOpen())
        return TryOpenMenu();
    controls_->CloseMenu();
    return true;
}

bool Behavior::TryOpenMenu() {
    if (PlayerState() != MediaPlayerState::Playing && PlayerState() != MediaPlayerState::Paused)
        return false;
    controls_->OpenMenu();
    return true;
}

// ---- Searching in the film

bool Behavior::IsAllowed(Direction direction) const {
    return direction == Direction::Forward ? controls_->IsFastForwardEnabled()
                                           : controls_->IsFastRewindEnabled();
}

bool Behavior::Scrub(Direction direction) {
    if (controls_->IsMenuOpen() || Timeline().IsInTrickPlay())
        return false;
    if (controls_->LayoutType() == CustomPlayerTransportControlsLayoutType::Live) {
        const auto& texts = *StringServices::Current().Media;
        controls_->ShowFlashMessage(
            direction == Direction::Forward ? texts.live_fast_forward_not_available()
                                            : texts.live_rewind_not_available()
        );
        return false;
    }
    if (!IsAllowed(direction) || !Player())
        return false;
    if (!controls_->AreTransportControlsShowing())
        controls_->Show();
    if (const TimeSpan step = ScrubStep(direction); step > 0s)
        Timeline().TryManualScrub(step, direction);
    return true;
}

// To the next thumbnail, or with a held key to the one after it.
TimeSpan Behavior::ScrubStep(Direction direction) const {
    const bool isForward = direction == Direction::Forward;
    const TimeSpan current = Timeline().CurrentTime();
    const List<qint64>& stops = session_->ThumbnailTimestamps();
    if (!stops)
        return std::min<TimeSpan>(
            isRepeating_ ? 20s : 10s, isForward ? Timeline().MaximumTime() - current : current
        );
    if (stops.empty())
        return isForward ? TimeSpan() : current;

    using Milliseconds = std::chrono::milliseconds;
    const qint64 now = std::chrono::round<Milliseconds>(current).count(); // the slider counts in doubles
    const int count = isRepeating_ ? 2 : 1;
    if (!isForward) {
        const auto before = std::ranges::lower_bound(stops, now) - stops.begin();
        return current - Milliseconds(before >= count ? stops[before - count] : 0);
    }
    const auto next = std::size_t(std::ranges::upper_bound(stops, now) - stops.begin() + count - 1);
    const bool isInReach = next < stops.size() && Milliseconds(stops[next]) <= Timeline().MaximumTime();
    return Milliseconds(stops[isInReach ? next : stops.size() - 1]) - current;
}

bool Behavior::Skip(TimeSpan duration) {
    return controls_->Skip(Player() ? Player()->Position() : TimeSpan(), duration);
}

bool Behavior::StartTrickPlay(Direction direction) {
    const auto element = controller_->MediaPlayerElement();
    if (!IsAllowed(direction) || controls_->IsMenuOpen() || !Timeline().IsScrubbing() || !element)
        return false;
    if (direction == Direction::Forward)
        element->FastForward();
    else
        element->Rewind();
    return true;
}

void Behavior::Tap() {
    if (controls_->IsMenuOpen() || !IsDesktop())
        return;
    controls_->TryCancelScrub();
    if (controls_->AreTransportControlsShowing())
        controls_->Hide();
    else
        controls_->Show();
}

// ---- The player stands still during a scrub, unless it belongs to a group

void Behavior::OnScrubbingStarted() {
    if (!session_->IsTandroSession())
        Player()->Pause();
}

void Behavior::OnScrubbingCompleted(bool isCanceled) {
    if (session_->IsTandroSession())
        return;
    if (isCanceled && controls_->IsPaused()) {
        controls_->OnPause(PauseReason::CancelledScrubFromPausedState);
    } else if (!Timeline().IsInTrickPlay()) {
        Player()->Play();
        controls_->OnPlay(isCanceled ? PlayReason::CancelSeek : PlayReason::Seeked);
    }
}

MediaPlayerState Behavior::PlayerState() const {
    return Player() ? Player()->CurrentState() : MediaPlayerState::Closed;
}

} // namespace Pryx::Logic
