#pragma once
// ICustomPlayerTransportControls: what the application's transport controls add to the engine's, as the
// playback session sees it. With other controls, or none, the steps that need this are skipped.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

ENUM(PlayPress, Play, Pause, EndOfSearch) // what a press of play/pause means
ENUM(PlayReason, Resuming, Seeked, CancelSeek, TandroEvent)
ENUM(PauseReason, PauseFromPlayingState, CancelledScrubFromPausedState, EnteredBackground, TandroEvent)

struct SkipEventArgs {
    TimeSpan Delta{}; // negative to skip back
};

class ICustomPlayerTransportControls {
public:
    virtual ~ICustomPlayerTransportControls() = default;

    Event<> MenuOpened;
    Event<> MenuClosed;
    Event<SkipEventArgs> SkipForwardClicked;
    Event<SkipEventArgs> SkipBackClicked;

    // Asked on each press of play/pause, by whatever button or key. The controls show what it means, and the
    // caller moves the player; a search that has ended by it goes on by itself.
    virtual PlayPress TakePlayPress() = 0;
    virtual bool StaysPaused() const { return false; } // the viewer has paused what is only about to start
    virtual bool PlaysAfterTrickPlay() const { return !StaysPaused(); }

    virtual void SetIsTimedTextSelectionAvailable(const bool& isAvailable) = 0; // as PROPERTY has it

    virtual void OnPlay(PlayReason reason, std::optional<TimeSpan> position = {}) = 0;
    virtual void OnPause(PauseReason reason) = 0;
    virtual void OnReloading() = 0;
    virtual void OnReloaded() = 0;
    virtual void OnReloadFailed() = 0;

    virtual Task<> ExitMiniOverlayAsync() = 0;
    virtual void Dispose() = 0;
};

} // namespace Pryx::Logic
