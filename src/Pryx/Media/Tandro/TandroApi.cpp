// Requests, and the waiting for their answers.
#include "TandroApi.h"

#include "Kest/Sdk/Errors/ServiceExceptions.h"
#include "Kest/Sdk/Socket/SocketExceptions.h"
#include "TandroRequests.h"

namespace Pryx::Media::Tandro {

using Kest::Sdk::Socket::SocketConnectionState;

namespace {
qint64 WholeMilliseconds(TimeSpan span) {
    // The cast cuts toward zero: 1999.9 ms becomes 1999.
    return std::chrono::duration_cast<std::chrono::milliseconds>(span).count();
}

template <class Request>
Ref<Request> About(const QUuid& groupId) {
    const auto request = New<Request>();
    request->GroupId = groupId;
    return request;
}

template <class Request>
Ref<Request> At(const QUuid& groupId, const QUuid& playheadId, TimeSpan position) {
    const auto request = About<Request>(groupId);
    request->PlayheadId = playheadId;
    request->PlayheadPositionMilliseconds = WholeMilliseconds(position);
    return request;
}
} // namespace

// latencies_ is sized from the member configuration_, since the parameter has been moved from. The
// class must therefore declare configuration_ before latencies_.
TandroApi::TandroApi(Ref<Kest::Sdk::Socket::SocketApi> socket, Ref<Config::TandroConfiguration> configuration)
    : socket_(std::move(socket)),
      configuration_(std::move(configuration)),
      latencies_(configuration_->LatencyRingBufferSize) {}

bool TandroApi::IsConnected() const {
    return socket_->CurrentConnectionState() == SocketConnectionState::Connected;
}

// A socket that is merely disconnected still counts as enabled, because each request tries to
// connect first.
bool TandroApi::IsEnabled() const {
    return configuration_->IsEnabled && socket_->CurrentConnectionState() != SocketConnectionState::Disabled;
}

// What is known of the groups belongs to the profile, so it goes with each change. With an empty
// profile, Introduce refuses to create or join a group.
void TandroApi::SetProfile(std::optional<TandroUserProfile> profile) {
    userProfile_ = std::move(profile);
    ClearState();
}

void TandroApi::UpdateProfile(TandroUserProfile profile, bool clearState) {
    // News about a profile other than the current one is ignored, and so is any news while no
    // profile is set. Ids that differ only in case are the same.
    if (!userProfile_ || userProfile_->Id.compare(profile.Id, Qt::CaseInsensitive) != 0)
        return;
    userProfile_ = std::move(profile);
    if (clearState)
        ClearState();
}

void TandroApi::OnErrorOccurred(const Caught& failure, const QString& message) {
    if (failure.IsFatal())
        failure.Throw();
    ErrorOccurred.Raise({failure, message});
}

// ---- Sending

Task<> TandroApi::TryConnectAsync(CancellationToken cancellation) {
    if (IsConnected())
        co_return;
    // This source ends with the caller's token or with the time limit, whichever comes first, so
    // the caller can still cancel while the socket starts.
    const CancellationSource limit(cancellation);
    limit.CancelAfter(configuration_->SocketConnectionTimeout);
    const auto started = co_await Settle(socket_->StartAsync(limit.Token()));
    Caught failure = started.Failure;
    // Both the time limit and the caller show up as Cancelled. If the caller has not asked to
    // stop, it was the limit, and the failure is reported as a network timeout that wraps the
    // original.
    if (started.Failed<Cancelled>() && !cancellation.stop_requested())
        failure = std::make_exception_ptr(Kest::Sdk::Services::NetworkTimeoutException(failure));
    // The failure is raised as an event and, unless it is fatal, not thrown. Callers therefore
    // can't take a normal return as a connection and have to look at IsConnected.
    if (failure)
        OnErrorOccurred(failure, "Unable to connect to web sockets.");
}

Task<> TandroApi::SendMessageAsync(Ref<TandroMessageBase> message, CancellationToken cancellation) {
    co_await TryConnectAsync(cancellation);
    ThrowIfCancelled(cancellation);
    if (!IsConnected()) // the socket would send the message with the next connection, long after its time
        throw Kest::Sdk::Socket::SendMessageFailureException();
    co_await socket_->SendMessageAsync(message, cancellation);
}

// The time limit of a request begins with its turn.
template <class Exchange>
auto TandroApi::InTurnAsync(AsyncLock gate, Exchange exchange, CancellationToken cancellation)
    -> std::invoke_result_t<Exchange, CancellationToken> {
    // Connecting comes before the gate and before the time limit, so a slow connection neither
    // blocks the other requests of this kind nor uses up the time of this one.
    co_await TryConnectAsync(cancellation);
    const auto turn = co_await gate.Enter(cancellation);
    const CancellationSource limit(cancellation);
    limit.CancelAfter(configuration_->RequestTimeout);
    const auto ended = co_await Settle(Async(this, std::move(exchange), limit.Token()));
    // This must be read before limit.Cancel() below, after which IsCancelled would be true for
    // each request, the punctual ones included.
    const bool isLate = limit.IsCancelled() && !cancellation.stop_requested();
    limit.Cancel(); // ends what still waits for this request
    // Being past the limit is not enough: the exchange must have ended by cancellation. An answer
    // that came in at the last moment is still returned, and another failure is passed on as it
    // is.
    if (isLate && ended.template Failed<Cancelled>())
        throw RequestTimedOutException(ended.Failure);
    co_return co_await ended.Work;
}

template <class Answer>
Task<Ref<Answer>> TandroApi::ExchangeAsync(
    Ref<PendingAnswer<Answer>> pending,
    Ref<TandroMessageBase> request,
    std::optional<QUuid> key,
    CancellationToken cancellation
) {
    // The wait is set up before the message goes out, or a quick answer could arrive with nobody
    // expecting it. If sending fails, the wait is left over, and InTurnAsync ends it by cancelling
    // the token.
    const auto answer = pending->ExpectAsync(key, cancellation);
    co_await SendMessageAsync(request, cancellation);
    co_return co_await answer;
}

template <class Answer>
Task<Ref<Answer>> TandroApi::GetResponseAsync(
    const RequestKind<Answer>& kind,
    Ref<TandroMessageBase> request,
    std::optional<QUuid> key,
    CancellationToken cancellation
) {
    // This function is no coroutine and returns before the exchange has run. The closure therefore
    // holds its own copies of the pending answer, the request and the key.
    const auto exchange = [=, this, pending = kind.Pending](CancellationToken token) -> Task<Ref<Answer>> {
        co_return co_await ExchangeAsync(pending, request, key, token);
    };
    return InTurnAsync(kind.Gate, exchange, std::move(cancellation));
}

// ---- Groups

void TandroApi::Introduce(Introduction& request) const {
    if (!userProfile_)
        throw UnknownProfileException();
    request.ProfileName = userProfile_->Name;
    request.AvatarId = userProfile_->AvatarId;
    request.DeviceName = configuration_->DeviceName;
}

Task<NewGroup> TandroApi::CreateGroupAsync(
    QString contentId, TimeSpan contentDuration, CancellationToken cancellation
) {
    const auto request = New<CreateGroupRequest>();
    Introduce(*request);
    request->ContentId = contentId;
    request->ContentDurationMilliseconds = WholeMilliseconds(contentDuration);
    const auto exchange = [this, request](CancellationToken token) -> Task<NewGroup> {
        // One request brings two answers, the group and its play-head, under the same request id.
        // Both waits begin before sending, so the order in which the answers arrive does not
        // matter.
        const auto playhead = playheadOfNewGroup_->ExpectAsync(request->RequestId, token);
        const auto group = co_await ExchangeAsync(createGroup_.Pending, request, request->RequestId, token);
        co_return NewGroup{group, co_await playhead};
    };
    co_return co_await InTurnAsync(createGroup_.Gate, exchange, cancellation);
}

Task<Ref<JoinedGroup>> TandroApi::JoinGroupAsync(QUuid groupId, CancellationToken cancellation) {
    const auto request = About<JoinGroupRequest>(groupId);
    Introduce(*request);
    co_return co_await GetResponseAsync(join_, request, {}, cancellation);
}

Task<Ref<ProfileLeft>> TandroApi::LeaveGroupAsync(
    QUuid groupId, QUuid groupProfileId, CancellationToken cancellation
) {
    return GetResponseAsync(leave_, About<LeaveGroupRequest>(groupId), groupProfileId, cancellation);
}

Task<Ref<DeviceLeft>> TandroApi::DeviceLeaveAsync(
    QUuid groupId, QUuid groupDeviceId, CancellationToken cancellation
) {
    return GetResponseAsync(deviceLeave_, About<DeviceLeaveRequest>(groupId), groupDeviceId, cancellation);
}

Task<Ref<GroupStateResponseItem>> TandroApi::GetGroupStateAsync(
    QUuid groupId, CancellationToken cancellation
) {
    const auto request = About<GroupStateRequest>(groupId);
    co_return (co_await GetResponseAsync(groupState_, request, groupId, cancellation))->Items[0];
}

Task<Ref<GroupStateResponse>> TandroApi::GetAllGroupStatesAsync(CancellationToken cancellation) {
    // Without a group id the request asks for all groups. It shares groupState_ with the question
    // about a single group, so the two take turns at the same gate.
    return GetResponseAsync(groupState_, New<GroupStateRequest>(), {}, cancellation);
}

// ---- The play-head

Task<Ref<Playhead>> TandroApi::CreatePlayheadAsync(
    QUuid groupId,
    std::optional<QUuid> currentPlayheadId,
    QString contentId,
    TimeSpan contentDuration,
    PlayState playState,
    CancellationToken cancellation
) {
    const auto request = About<CreatePlayheadRequest>(groupId);
    request->ContentId = contentId;
    request->ContentDurationMilliseconds = WholeMilliseconds(contentDuration);
    request->PlayState = playState;
    request->CurrentPlayheadId = currentPlayheadId;
    return GetResponseAsync(createPlayhead_, request, request->RequestedId, cancellation);
}

Task<> TandroApi::PlayAsync(
    QUuid groupId, QUuid playheadId, TimeSpan position, CancellationToken cancellation
) {
    // Playing, pausing, seeking and reacting are only sent. They take no turn at a gate and expect
    // no answer, so the end of the task does not mean that the group has followed.
    return SendMessageAsync(At<PlayRequest>(groupId, playheadId, position), cancellation);
}

Task<> TandroApi::PauseAsync(
    QUuid groupId, QUuid playheadId, TimeSpan position, CancellationToken cancellation
) {
    return SendMessageAsync(At<PauseRequest>(groupId, playheadId, position), cancellation);
}

Task<> TandroApi::SeekAsync(
    QUuid groupId, QUuid playheadId, TimeSpan position, PlayState playState, CancellationToken cancellation
) {
    const auto request = At<SeekRequest>(groupId, playheadId, position);
    request->PlayState = playState;
    return SendMessageAsync(request, cancellation);
}

Task<> TandroApi::SendReactionAsync(
    QUuid groupId, QUuid playheadId, QString reactionId, TimeSpan position, CancellationToken cancellation
) {
    const auto request = At<ReactionRequest>(groupId, playheadId, position);
    request->ReactionId = reactionId;
    return SendMessageAsync(request, cancellation);
}

// ---- Latency

Task<Ref<LatencyResponse>> TandroApi::GetLatencyAsync(
    QUuid groupId, std::optional<QUuid> playheadId, CancellationToken cancellation
) {
    const auto exchange = [=, this](CancellationToken token) -> Task<Ref<LatencyResponse>> {
        const auto request = About<LatencyRequest>(groupId); // made now: waiting for the turn is no latency
        request->PlayheadId = playheadId;
        const auto answer =
            co_await ExchangeAsync(latency_.Pending, request, request->CheckRequestedId, token);
        // Only answered requests count. One that fails, is cancelled or runs out of time has
        // thrown before this line, so it does not distort the latencies.
        latencies_.Add(answer->TotalLatency());
        co_return answer;
    };
    return InTurnAsync(latency_.Gate, exchange, cancellation);
}

Task<Ref<Playhead>> TandroApi::GetPlayheadAsync(QUuid groupId, CancellationToken cancellation) {
    // The play-head comes with a latency answer, so this waits at the same gate as the latency
    // checks and adds a measurement as well.
    co_return (co_await GetLatencyAsync(groupId, {}, cancellation))->Playhead;
}

// The loop and its detached checks share this state. It is reference-counted, so a check that is
// still ending can use it after the loop has gone.
struct TandroApi::Monitor : Object {
    QUuid GroupId;
    TimeSpan Interval{};
    LatestOnly Check;
};

Task<> TandroApi::TryMonitorPlayheadAsync(QUuid groupId, CancellationToken cancellation) {
    const auto monitor = New<Monitor>();
    monitor->GroupId = groupId;
    monitor->Interval = configuration_->MonitorPlayheadInterval;
    const auto check = [this, monitor](CancellationToken token) {
        return RequestLatencyAsync(monitor, token);
    };
    // The loop has no exit of its own: it ends when the cancelled Delay throws. The interval is
    // read anew each round, so what a check writes there counts from the next round on.
    for (;;) {
        co_await Delay(monitor->Interval, cancellation);
        // The check is not awaited, so a slow answer does not delay the next round. Instead, the
        // next round replaces the check that is still running.
        Detach(monitor->Check.Run(cancellation, check), "Unable to follow the play-head of a group");
    }
}

// Each check ends the one before. So the interval stays above the round trip: else no check would get its
// answer.
Task<> TandroApi::RequestLatencyAsync(Ref<Monitor> monitor, CancellationToken cancellation) {
    const TimeSpan usual = configuration_->MonitorPlayheadInterval;
    // No play-head id is given, so the question is not tied to one title. TandroAddIn compares the
    // id in the answer to notice that the group has moved on.
    const auto checked = co_await Settle(GetLatencyAsync(monitor->GroupId, {}, cancellation));
    // A stopped check was overtaken by the next one, or the monitoring has ended. If the interval
    // had been cut to 1 s and the usual one is 5 s, it goes back to 5 s; a longer one is kept.
    if (cancellation.stop_requested()) {
        monitor->Interval = std::max(monitor->Interval, usual);
    } else if (checked.Failure) {
        // A failed check leaves the interval alone, and the loop tries again in the next round.
        OnErrorOccurred(checked.Failure, "Failed to get latency while monitoring. " + checked.Failure.Text());
    } else {
        const Ref<LatencyResponse> answer = co_await checked.Work;
        const TimeSpan wish = std::chrono::milliseconds(answer->NextCheckDelayMilliseconds.value_or(0));
        // With a usual interval of 5 s and no wish from the service, a latency of 3 s gives 6 s. A
        // wish of 1 s with a latency of 200 ms gives 1 s. A wish of zero counts as none.
        monitor->Interval = std::max(wish > 0s ? wish : usual, 2 * answer->TotalLatency());
        // This comes last, when the interval is already stored, because a handler may end the
        // monitoring in response.
        MonitorPlayheadIntervalReached.Raise({answer});
    }
}

} // namespace Pryx::Media::Tandro
