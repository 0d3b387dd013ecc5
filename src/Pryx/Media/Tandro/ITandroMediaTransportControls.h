#pragma once
// ITandroMediaTransportControls: where co-viewing and the transport controls meet. The events tell what this
// user has done; the operations show what the group has done, and raise none of them.

#include "TandroNotification.h"

namespace Pryx::Media::Tandro {

struct SkippedEventArgs {
    TimeSpan Position{}; // within the content; the player has been sent there
};

class ITandroMediaTransportControls {
public:
    virtual ~ITandroMediaTransportControls() = default;

    Event<SkippedEventArgs> SkippedForward;
    Event<SkippedEventArgs> SkippedBackward;
    Event<> UserPaused;
    Event<> UserPlayed;
    Event<SkippedEventArgs> SkippedIntro;
    Event<SkippedEventArgs> SkippedRecap;
    Event<SkippedEventArgs> SkippedCredits;

    virtual void QueueTandroNotification(const TandroNotification& notification) = 0;
    virtual bool StaysPaused() const = 0; // the user or the group has paused; waiting does not count
    virtual void OnPause() = 0;
    virtual void OnPlay() = 0;
    virtual void OnSynchronizingStarted() = 0;
    virtual void OnSychronizingCompleted() = 0;
};

} // namespace Pryx::Media::Tandro
