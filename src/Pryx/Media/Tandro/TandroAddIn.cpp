// What happens here and in the group, and which operation follows from it.
#include "TandroAddIn.h"

#include <QScopedValueRollback>

namespace Pryx::Media::Tandro {

namespace {
void RequireId(const QUuid& id, const char* parameter, const char* message) {
    if (id.isNull())
        throw ArgumentFailure(parameter, message);
}

// A failed operation leaves the player as it is: the next answer of the monitor brings it back.
Task<> Silently(Task<> work) {
    // Settle hands back the outcome instead of throwing it. So a failure that is not fatal ends
    // here, and the caller of Execute never sees it.
    const auto ended = co_await Settle(work);
    if (ended.Failure.IsFatal())
        ended.Failure.Throw();
}

// A group that is not known here may only have been forgotten, with a change of the profile. Only the service
// can say that it has ended, or that the user has left; without its answer the player goes on with the group.
Task<bool> IsInGroupAsync(Ref<ITandroApi> api, QUuid group, CancellationToken cancellation) {
    // This bounds the wait for the service. An answer that takes longer counts like no answer, so
    // the player is not held up for more than two seconds.
    constexpr TimeSpan Patience = 2s;
    if (api->GetGroupState(group))
        co_return true;
    const auto asked =
        co_await Settle(Wait(api->GetGroupStateAsync(group, cancellation), cancellation, Patience));
    // Settle has caught a cancellation too. Without this check it would pass for a missing
    // refusal, and a cancelled question would answer true.
    ThrowIfCancelled(cancellation);
    const auto* refusal = asked.Failed<GroupStateException>();
    // False needs a clear refusal: a GroupStateException with any code but UnexpectedError. A lost
    // connection gives no such exception, so refusal is null and the result is true.
    co_return !refusal || refusal->Error->Code == GroupStateErrorCode::UnexpectedError;
}

Task<> MonitorAsync(Ref<ITandroApi> api, QUuid group, CancellationToken cancellation) {
    if (co_await IsInGroupAsync(api, group, cancellation))
        co_await api->TryMonitorPlayheadAsync(group, cancellation);
}
} // namespace

// seekDurations_ is sized from the member configuration_, because the parameter has been moved
// from by then. This depends on the header declaring configuration_ before seekDurations_.
TandroAddIn::TandroAddIn(
    const TandroMembership& member,
    Ref<ITandroApi> tandroApi,
    Ref<Config::TandroConfiguration> tandroConfiguration,
    bool resumePlaybackOnLoad,
    PreparePlaybackAsync preparePlaybackAsync
)
    : member_(member),
      api_(std::move(tandroApi)),
      configuration_(std::move(tandroConfiguration)),
      resumePlaybackOnLoad_(resumePlaybackOnLoad),
      prepare_(std::move(preparePlaybackAsync)),
      seekDurations_(configuration_->SeekDurationRingBufferSize) {
    RequireId(member.GroupId, "groupId", "Invalid group Id.");
    RequireId(member.GroupProfileId, "groupProfileId", "Invalid group profile Id.");
    RequireId(member.GroupDeviceId, "groupDeviceId", "Invalid group device Id.");
    RequireId(member.PlayheadId, "playheadId", "Invalid playhead Id.");
    Require("tandroApi", api_);
    // The first seek of the group already needs an average, before any seek has been measured. The
    // default stands in until real durations are added.
    seekDurations_.Add(configuration_->DefaultSeekDuration);
}

// ---- Attaching

void TandroAddIn::Initialize(IMediaController& controller) {
    controller_ = Weak<IMediaController>(&controller);
    player_ = controller.MediaPlayer();
    // The list is also the sign of being attached: Execute and MonitorPlayhead do nothing while it
    // is empty.
    const auto follow = [this](auto& event, auto handler) { connections_.push_back(event.Connect(handler)); };
    follow(controller.MediaReady, [this] { OnMediaReady(); });
    follow(controller.MediaScrubbingStarted, [this] { OnScrubbingStarted(); });
    follow(controller.MediaScrubbingCompleted, [this](ScrubCompletedEventArgs& e) {
        OnScrubbingCompleted(e);
    });
    // The element may be attached only after this call, or be replaced later. So the controls are
    // looked up both now and at each such event.
    follow(controller.AttachedMediaPlayerElement, [this] { FollowControls(); });
    FollowControls();
    FollowGroup();
}

// The old connections go first. A second call would otherwise leave two handlers on the same
// controls, and one press would run its operation twice.
void TandroAddIn::FollowControls() {
    controlsConnections_.clear();
    const auto controls = TransportControls();
    if (!controls)
        return;
    const auto follow = [this](auto& event, auto handler) {
        controlsConnections_.push_back(event.Connect(handler));
    };
    follow(controls->UserPlayed, [this] {
        ExecuteUnmonitored([this](CancellationToken token) { return HandleUserPlayedAsync(token); });
    });
    follow(controls->UserPaused, [this] {
        ExecuteUnmonitored([this](CancellationToken token) { return HandleUserPausedAsync(token); });
    });
    follow(controls->SkippedBackward, [this](SkippedEventArgs& e) { OnUserSkipped(e.Position, false); });
    for (auto* skipped :
         {&controls->SkippedForward,
          &controls->SkippedIntro,
          &controls->SkippedRecap,
          &controls->SkippedCredits})
        follow(*skipped, [this](SkippedEventArgs& e) { OnUserSkipped(e.Position, true); });
}

void TandroAddIn::FollowGroup() {
    const auto follow = [this](auto& event, auto handler) { connections_.push_back(event.Connect(handler)); };
    follow(api_->MonitorPlayheadIntervalReached, [this](MonitorPlayheadIntervalReachedEventArgs& e) {
        OnMonitorAnswer(e.LatencyResponse);
    });
    // A new play-head in the same group means another title. This add-in serves one play-head for
    // its whole life, so it detaches itself.
    follow(api_->PlayheadCreated, [this](PlayheadUpdatedEventArgs& e) {
        if (HasGroupMovedOn(*e.Playhead))
            Uninitialize();
    });
    // One handler is enough for the three events, since the play-head carries the reason of its
    // last update.
    for (auto* moved : {&api_->UserPlayed, &api_->UserPaused, &api_->UserSeeked})
        follow(*moved, [this](PlayheadUpdatedEventArgs& e) { OnMemberMoved(e.Playhead); });
    follow(api_->ReactionMulticasted, [this](ReactionMulticastedEventArgs& e) {
        OnReaction(*e.ReactionMulticasted);
    });
}

// Running operations end first: they still need the player and its controls.
void TandroAddIn::Uninitialize() {
    // Dropping the connections and ending the operations may release the last other reference to
    // this object. This one keeps the members valid down to the last line.
    const Ref<TandroAddIn> self(this);
    // This has to come before the cancelling. An operation that ends calls MonitorPlayhead on its
    // way out, and only the empty list keeps it from starting the monitor again.
    connections_.clear();
    controlsConnections_.clear();
    monitor_.Cancel();
    operation_.Cancel();
    controller_ = {};
    player_ = {};
}

bool TandroAddIn::HasGroupMovedOn(const Playhead& playhead) const {
    return playhead.GroupId == member_.GroupId && playhead.PlayheadId != member_.PlayheadId;
}

// ---- Operations

void TandroAddIn::Execute(Operation operation) {
    if (!connections_.empty())
        Detach(Silently(operation_.Run({}, std::move(operation))), "Unable to keep up with the group");
}

// The monitor rests meanwhile: its answer would tell where the group was before.
void TandroAddIn::ExecuteUnmonitored(Operation operation) {
    const auto frame = [this, operation](CancellationToken cancellation) -> Task<> {
        // The monitor is stopped inside the operation, not before it is queued: the older
        // operation ends first and starts the monitor again as it does so.
        monitor_.Cancel();
        // The outcome is held back so that the monitor starts again after success, failure and
        // cancellation alike. Awaiting ended.Work afterwards passes a failure on to Silently.
        const auto ended = co_await Settle(operation(cancellation));
        MonitorPlayhead();
        co_await ended.Work;
    };
    Execute([this, frame](CancellationToken cancellation) { return Async(this, frame, cancellation); });
}

void TandroAddIn::MonitorPlayhead() {
    // The api and the group id are copied into the closure, so following the group does not depend
    // on the add-in itself.
    const auto monitor = [api = api_, group = member_.GroupId](CancellationToken cancellation) {
        return MonitorAsync(api, group, cancellation);
    };
    if (!connections_.empty())
        Detach(monitor_.Run({}, monitor), "Unable to follow the play-head of the group");
}

// ---- The start

void TandroAddIn::OnMediaReady() {
    ExecuteUnmonitored([this](CancellationToken token) { return HandleMediaReadyAsync(token); });
}

Task<> TandroAddIn::HandleMediaReadyAsync(CancellationToken cancellation) {
    if (prepare_)
        co_await Wait(prepare_(), cancellation);
    if (!co_await IsInGroupAsync(api_, member_.GroupId, cancellation))
        co_return;
    // A failure here is not the end. A host can start without the answer, and another member asks
    // once more in SynchronizePlayheadAsync, which gets an empty play-head.
    const auto asked =
        co_await Settle(api_->GetLatencyAsync(member_.GroupId, member_.PlayheadId, cancellation));
    ThrowIfCancelled(cancellation);
    const Ref<LatencyResponse> latency = asked.Failure ? nullptr : co_await asked.Work;
    const bool hasStarted = latency && latency->Playhead->HasStreamStarted();
    const auto group = api_->GetGroupState(member_.GroupId); // its state may have come late
    // A host whose question failed has hasStarted false, and so starts the group. A host whose
    // stream has started follows it like any member, unless resumePlaybackOnLoad_ is set.
    if (group && group->IsHost() && (!hasStarted || resumePlaybackOnLoad_))
        co_await StartAsHostAsync(cancellation);
    else if (latency)
        co_await SynchronizePlayheadAsync(latency->Playhead, latency->TotalLatency(), {}, cancellation);
    else
        co_await SynchronizePlayheadAsync({}, {}, {}, cancellation);
}

// Waits for the buffer, and a moment longer: the other members fill theirs, too.
Task<> TandroAddIn::StartAsHostAsync(CancellationToken cancellation) {
    {
        // The inner block ends the display of synchronizing before playback begins, and also when
        // the wait is cancelled.
        const auto shown = ShowSynchronizing();
        co_await WaitForBufferedRangeAvailableAsync(
            player_->Position(), configuration_->SeekWaitDuration, cancellation
        );
    }
    Play();
    co_await api_->PlayAsync(
        member_.GroupId, member_.PlayheadId, OnArrival(player_->Position()), cancellation
    );
}

// ---- What this user does. The controls have done it to the player already.

// A player that still waits for its film is nowhere yet: what its user does then counts where the group is.
Task<TimeSpan> TandroAddIn::FindPositionAsync(CancellationToken cancellation) {
    const MediaPlayerState state = player_->CurrentState();
    if (state != MediaPlayerState::Closed && state != MediaPlayerState::Opening)
        co_return player_->Position();
    Ref<Playhead> ofGroup = api_->GetPlayhead(member_.GroupId);
    if (!ofGroup) // forgotten with a change of the profile
        ofGroup = co_await api_->GetPlayheadAsync(member_.GroupId, cancellation);
    co_return ofGroup->PositionNow();
}

// The player moves on while the message travels, for about half the latency. At 60 s with a
// weighted latency of 400 ms the group is told 60.2 s, but never more than the length of the
// title.
TimeSpan TandroAddIn::OnArrival(TimeSpan position) const {
    return WithinTitle(position + api_->GetWeightedLatency() / 2);
}

Task<> TandroAddIn::HandleUserPlayedAsync(CancellationToken cancellation) {
    // A seek that was cut short may have left the player held. The user's own press now decides,
    // so that mark must not survive; the same holds for a pause, where Resume would otherwise
    // start the player again.
    isHeld_ = false;
    Queue(PlayNotification(member_.GroupProfileId));
    const TimeSpan position = co_await FindPositionAsync(cancellation);
    co_await api_->PlayAsync(member_.GroupId, member_.PlayheadId, OnArrival(position), cancellation);
}

Task<> TandroAddIn::HandleUserPausedAsync(CancellationToken cancellation) {
    isHeld_ = false;
    Queue(PauseNotification(member_.GroupProfileId));
    const TimeSpan position = co_await FindPositionAsync(cancellation);
    // The position goes out without OnArrival, because a paused player does not move while the
    // message travels.
    co_await api_->PauseAsync(member_.GroupId, member_.PlayheadId, position, cancellation);
}

void TandroAddIn::OnUserSkipped(TimeSpan position, bool isForward) {
    ExecuteUnmonitored([=, this](CancellationToken token) {
        return HandleUserSeekedAsync(position, isForward, false, token);
    });
}

void TandroAddIn::OnScrubbingStarted() {
    // The running operation puts the former activity_ back when it ends. It is cancelled before
    // the new value is set, or it would undo Scrubbing.
    operation_.Cancel();
    activity_ = Activity::Scrubbing;
    player_->Pause();
    scrubStartPosition_ = player_->Position();
}

void TandroAddIn::OnScrubbingCompleted(ScrubCompletedEventArgs scrub) {
    operation_.Cancel(); // ends a seek by a media key during the scrub
    // The next operation remembers this value and restores it at its end. If Scrubbing were still
    // set, the add-in would go on ignoring the group after the scrub.
    activity_ = Activity::Following;
    ExecuteUnmonitored([=, this](CancellationToken token) {
        // A cancelled scrub asks the group where it is and returns there. A completed one tells
        // the group, and passes true because the scrub itself has paused the player. From 10:00 to
        // 8:00 counts as backward.
        return scrub.Canceled
            ? SynchronizePlayheadAsync({}, {}, {}, token)
            : HandleUserSeekedAsync(scrub.Time, scrub.Time > scrubStartPosition_, true, token);
    });
}

// The group hears of it when this player can go on from there.
Task<> TandroAddIn::HandleUserSeekedAsync(
    TimeSpan position, bool isForward, bool resumePlaybackIfPaused, CancellationToken cancellation
) {
    // While this value is set, monitor answers and the moves of other members are dropped. It is
    // restored on each way out, cancellation included.
    const QScopedValueRollback seeking(activity_, Activity::Seeking);
    const TimeSpan begun = Clock::Elapsed();
    const TimeSpan extraWait = resumePlaybackIfPaused ? configuration_->SeekWaitDuration : 0s;
    QueueSeekNotification(member_.GroupProfileId, position, isForward);
    const auto shown = ShowSynchronizing();
    // After a scrub playback goes on in any case. After a skip it does so only if the controls do
    // not stay paused, so skipping in a paused film leaves it paused.
    const bool willPlay = resumePlaybackIfPaused || !StaysPaused();
    if (resumePlaybackIfPaused) // at once: the next press of the button is a pause
        Tell(&ITandroMediaTransportControls::OnPlay);
    // Hold pauses but notes that the player is meant to play. If a newer operation replaces this
    // one during the wait, its Resume can start the player.
    if (willPlay)
        Hold();
    co_await WaitForBufferedRangeAvailableAsync(position, extraWait, cancellation);
    // The deliberate wait is no part of the seek: 3.5 s in all with 2 s of extra wait is learned
    // as 1.5 s.
    LearnSeekDuration(Clock::Elapsed() - begun - extraWait);
    if (willPlay)
        Play();
    const TimeSpan reached = co_await FindPositionAsync(cancellation);
    co_await api_->SeekAsync(
        member_.GroupId,
        member_.PlayheadId,
        willPlay ? OnArrival(reached) : WithinTitle(reached),
        willPlay ? PlayState::Playing : PlayState::Paused,
        cancellation
    );
}

// ---- What the others do

void TandroAddIn::OnMonitorAnswer(const Ref<LatencyResponse>& answer) {
    if (HasGroupMovedOn(*answer->Playhead))
        return Uninitialize();
    // An answer during a running correction is dropped, as Execute would cut that correction
    // short. Execute is used without pausing the monitor, since the monitor is what brought this
    // answer.
    if (answer->Playhead->GroupId == member_.GroupId && activity_ == Activity::Following)
        Execute([this, answer](CancellationToken token) {
            return SynchronizePlayheadAsync(answer->Playhead, answer->TotalLatency(), {}, token);
        });
}

// Messages that are ignored while this user seeks are no loss: the monitor then brings the player in step.
bool TandroAddIn::IsForUs(const Playhead& playhead) const {
    return playhead.GroupId == member_.GroupId && playhead.PlayheadId == member_.PlayheadId &&
        playhead.LastUpdateInitiatingGroupDeviceId != member_.GroupDeviceId && !IsUserSearching();
}

void TandroAddIn::OnMemberMoved(const Ref<Playhead>& playhead) {
    if (!IsForUs(*playhead))
        return;
    const Reason reason = playhead->LastUpdateReason;
    ExecuteUnmonitored([=, this](CancellationToken token) {
        return reason == PlayheadUpdatedReason::UserPaused
            ? HandleMemberPausedAsync(playhead, token)
            : SynchronizePlayheadAsync(playhead, {}, reason, token);
    });
    // Only a resumed playback is announced here. A pause is announced by HandleMemberPausedAsync,
    // and a seek where the player's position is compared, because its direction depends on that.
    if (reason == PlayheadUpdatedReason::UserPlayed)
        Queue(PlayNotification(playhead->LastUpdateInitiatingGroupProfileId));
}

Task<> TandroAddIn::HandleMemberPausedAsync(Ref<Playhead> playhead, CancellationToken cancellation) {
    if (!playhead->IsPlaying())
        co_await PutPlayerInPausedStateAsync(playhead, PlayheadUpdatedReason::UserPaused, cancellation);
    Queue(PauseNotification(playhead->LastUpdateInitiatingGroupProfileId));
}

void TandroAddIn::OnReaction(const ReactionMulticasted& reaction) {
    // A player that is paused counts as watching, one that is still opening or buffering does not.
    const bool isWatching =
        !IsUserSearching() && (IsPaused() || player_->CurrentState() == MediaPlayerState::Playing);
    if (isWatching && reaction.GroupId == member_.GroupId && reaction.PlayheadId == member_.PlayheadId)
        Queue(ReactionNotification(reaction.ReactionId, reaction.GroupProfileId));
}

// ---- The controls

Ref<ITandroMediaTransportControls> TandroAddIn::TransportControls() const {
    // The controls are looked up at each use, because the controller is held weakly and its
    // element can change. Callers take an empty result as nothing to tell.
    const auto controller = controller_.Lock();
    if (!controller || !controller->MediaPlayerElement())
        return {};
    return controller->MediaPlayerElement()->TransportControls().As<ITandroMediaTransportControls>();
}

bool TandroAddIn::StaysPaused() const {
    const auto controls = TransportControls();
    return controls && controls->StaysPaused();
}

void TandroAddIn::Tell(void (ITandroMediaTransportControls::*what)()) const {
    if (const auto controls = TransportControls())
        (controls.Get()->*what)();
}

void TandroAddIn::Queue(const TandroNotification& notification) const {
    if (const auto controls = TransportControls())
        controls->QueueTandroNotification(notification);
}

void TandroAddIn::QueueSeekNotification(const QUuid& groupProfileId, TimeSpan position, bool isForward)
    const {
    Queue((isForward ? SeekForwardNotification : SeekBackwardNotification)(groupProfileId, position));
}

} // namespace Pryx::Media::Tandro
