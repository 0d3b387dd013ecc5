#pragma once
// IMediaSessionService: plays titles of the catalogue on one media controller, one after the other, from the
// request to the last bookmark. Failures of a load go to the caller; later ones it tells the user by itself,
// and leaves the player.
//     session->MediaController()->Initialize(player, element);
//     co_await session->LoadMediaAsync({.Media = video}, cancellation);

#include "PlaybackRequest.h"
#include "Pryx/Media/IMediaController.h"

namespace Pryx::Logic {

struct MilestoneReachedEventArgs {
    TimeSpan StartPosition{};
    TimeSpan PlayerPosition{};
};

struct RangedMilestoneReachedEventArgs {
    TimeSpan StartPosition{};
    TimeSpan EndPosition{}; // where skipping leads
    TimeSpan PlayerPosition{};
};

class IMediaSessionService {
public:
    virtual ~IMediaSessionService() = default;

    // Recap and intro once in a playback, the credits each time that they begin
    Event<RangedMilestoneReachedEventArgs> RecapStartMilestoneReached;
    Event<RangedMilestoneReachedEventArgs> RecapEndMilestoneReached;
    Event<RangedMilestoneReachedEventArgs> IntroStartMilestoneReached;
    Event<RangedMilestoneReachedEventArgs> IntroEndMilestoneReached;
    Event<RangedMilestoneReachedEventArgs> SkipCreditsStartMilestoneReached; // for each stretch of credits
    Event<RangedMilestoneReachedEventArgs> SkipCreditsEndMilestoneReached;
    Event<MilestoneReachedEventArgs> UpNextMilestoneReached;

    virtual Ref<Pryx::Media::IMediaController> MediaController() const = 0;
    virtual QString ViewerId() const = 0;

    // Of the latest load
    virtual Ref<KavoMedia> Media() const = 0;
    virtual bool IsTandroSession() const = 0;
    virtual QString PlaybackSessionId() const = 0;
    virtual const List<qint64>& ThumbnailTimestamps() const = 0; // in milliseconds; absent until known

    // Ends when the player has the stream, which then starts by itself; quietly when the session is disposed.
    virtual Task<> LoadMediaAsync(PlaybackRequest request, CancellationToken cancellation = {}) = 0;

    virtual void TryEnterBackground() = 0;
    virtual Task<> SuspendAsync(CancellationToken cancellation = {}) = 0; // resume through the controller
    virtual void EnableSystemTransportControls() = 0;
    virtual void DisableSystemTransportControls() = 0;

    virtual void Dispose(Pryx::Media::MediaClosedReason reason = Pryx::Media::MediaClosedReason::User) = 0;
};

// A page leaves its session here when the next page is to go on with it: the next page that asks for a
// session gets this one, once.
struct MediaSessionHandOver : Object {
    Ref<IMediaSessionService> ActiveMediaSessionService;
};

// Each title has a player of its own, but the next episode must not end the user's silence.
struct PlaybackSound : Object {
    bool IsMuted = false;
};

} // namespace Pryx::Logic
