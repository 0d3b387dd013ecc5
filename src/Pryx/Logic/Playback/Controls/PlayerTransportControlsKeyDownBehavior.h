#pragma once
// PlayerTransportControlsKeyDownBehavior: what keys, buttons of a game pad and the mouse do to a film. The
// view passes on the keys that no element has used.

#include "CustomPlayerTransportControls.h"
#include "Pryx/Logic/MediaSession/IMediaSessionService.h"

class QKeyEvent;

namespace Pryx::Logic {

class PlayerTransportControlsKeyDownBehavior : public Object {
public:
    PlayerTransportControlsKeyDownBehavior(
        Ref<CustomPlayerTransportControls> controls,
        Ref<IMediaSessionService> session,
        Ref<Ui::Command> userInteractedCommand = {}
    );

    bool KeyDown(const QKeyEvent& event); // false when the key is to move focus, or leave the page
    void KeyUp(const QKeyEvent& event);
    void ReleaseKeys(); // a window without focus does not hear that they are let go
    void Tap();         // on the film itself

private:
    using Direction = Pryx::Media::TrickPlayDirection;
    enum class Action {
        None,
        Space,
        Back,
        ScrubReverse,
        ScrubForward,
        Up,
        Down,
        SkipBack,
        SkipForward,
        Rewind,
        FastForward,
        Menu,
        FullScreen
    };
    using Key = std::pair<int, Ui::GamepadButton>;

    static Action ActionOf(const QKeyEvent& event);
    bool Perform(Action action);
    bool HandleSpace();
    bool HandleBack();
    bool HandleUp();
    bool HandleDown();
    bool HandleMenu();
    bool TryOpenMenu();
    bool Scrub(Direction direction);
    TimeSpan ScrubStep(Direction direction) const;
    bool Skip(TimeSpan duration);
    bool StartTrickPlay(Direction direction);
    bool IsAllowed(Direction direction) const;

    void OnScrubbingStarted();
    void OnScrubbingCompleted(bool isCanceled);

    bool IsDesktop() const { return controls_->InputMode() == TransportControlInputMode::DesktopTablet; }
    Pryx::Media::IMediaTimeline& Timeline() const { return *controls_->Timeline(); }
    const Ref<Pryx::Media::IMediaPlayer>& Player() const {
        return controller_->MediaPlayer();
    } // may be absent
    Pryx::Media::MediaPlayerState PlayerState() const;

    Ref<CustomPlayerTransportControls> controls_;
    Ref<IMediaSessionService> session_;
    Ref<Pryx::Media::IMediaController> controller_;
    Ref<Ui::Command> userInteractedCommand_;
    std::optional<Key> heldKey_;
    bool isRepeating_ = false;
};

} // namespace Pryx::Logic
