/*
 * Sends requests to the co-viewing service over a socket and pairs the replies, which come back as
 * separate messages, with the callers that wait for them. Each kind of request has a pending
 * answer, which the Handle overload for the reply completes or fails. The same handlers keep
 * groups_, the local picture of the groups, and the getters that return no Task read that picture
 * without asking the service. Nothing is heard until RegisterMessages has run with the
 * configuration enabled.
 */
#pragma once
// TandroApi: the client of the co-viewing service. TandroApi.cpp asks, TandroApiMessages.cpp hears.

#include "ITandroApi.h"
#include "Kest/Sdk/Socket/SocketApi.h"
#include "PendingAnswer.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "WeightedRingBuffer.h"

namespace Pryx::Media::Tandro {

// A declaration is enough here, because Introduce takes it by reference only.
struct Introduction;

class TandroApi : public Object, public ITandroApi {
public:
    TandroApi(Ref<Kest::Sdk::Socket::SocketApi> socket, Ref<Config::TandroConfiguration> configuration);

    bool IsConnected() const override;
    bool IsEnabled() const override;

    void SetProfile(std::optional<TandroUserProfile> profile) override;
    void UpdateProfile(TandroUserProfile profile, bool clearState) override;
    void RegisterMessages() override;
    // Drops the local picture only: nothing is sent, and requests that are waiting go on waiting.
    void ClearState() override { groups_.clear(); }

    Ref<GroupStateResponseItem> GetCurrentGroup() const override;
    Ref<GroupStateResponseItem> GetGroupState(const QUuid& groupId) const override;
    List<QUuid> GetGroupIds() const override;
    Ref<Playhead> GetPlayhead(const QUuid& groupId) const override;
    Ref<Playhead> GetPlayhead(const QString& contentId) const override;
    TimeSpan GetWeightedLatency() const override { return latencies_.GetWeightedAverage(); }

    Task<NewGroup> CreateGroupAsync(
        QString contentId, TimeSpan contentDuration, CancellationToken cancellation
    ) override;
    Task<Ref<JoinedGroup>> JoinGroupAsync(QUuid groupId, CancellationToken cancellation) override;
    Task<Ref<Tandro::ProfileLeft>> LeaveGroupAsync(
        QUuid groupId, QUuid groupProfileId, CancellationToken cancellation
    ) override;
    Task<Ref<Tandro::DeviceLeft>> DeviceLeaveAsync(
        QUuid groupId, QUuid groupDeviceId, CancellationToken cancellation
    ) override;
    Task<Ref<GroupStateResponseItem>> GetGroupStateAsync(QUuid groupId, CancellationToken cancellation)
        override;
    Task<Ref<GroupStateResponse>> GetAllGroupStatesAsync(CancellationToken cancellation) override;
    Task<Ref<Playhead>> CreatePlayheadAsync(
        QUuid groupId,
        std::optional<QUuid> currentPlayheadId,
        QString contentId,
        TimeSpan contentDuration,
        PlayState playState,
        CancellationToken cancellation
    ) override;
    Task<Ref<LatencyResponse>> GetLatencyAsync(
        QUuid groupId, std::optional<QUuid> playheadId, CancellationToken cancellation
    ) override;
    Task<Ref<Playhead>> GetPlayheadAsync(QUuid groupId, CancellationToken cancellation) override;
    Task<> TryMonitorPlayheadAsync(QUuid groupId, CancellationToken cancellation) override;

    Task<> PlayAsync(QUuid groupId, QUuid playheadId, TimeSpan position, CancellationToken cancellation)
        override;
    Task<> PauseAsync(QUuid groupId, QUuid playheadId, TimeSpan position, CancellationToken cancellation)
        override;
    Task<> SeekAsync(
        QUuid groupId,
        QUuid playheadId,
        TimeSpan position,
        PlayState playState,
        CancellationToken cancellation
    ) override;
    Task<> SendReactionAsync(
        QUuid groupId, QUuid playheadId, QString reactionId, TimeSpan position, CancellationToken cancellation
    ) override;

private:
    // The group and its play-head are kept side by side because they arrive in separate messages.
    // A rejoin or a fresh state replaces Item and leaves the known Playhead alone. Find reads
    // Item->GroupState without a check, so an entry needs both from the moment it is stored.
    struct GroupPlayheadState {
        Ref<GroupStateResponseItem> Item;
        Ref<Tandro::Playhead> Playhead; // may be absent
    };

    // There is one pending answer per kind, and some replies, such as JoinedGroup, name no
    // request. Two joins waiting at once could therefore not be told apart.
    template <class Answer>
    struct RequestKind {
        AsyncLock Gate;
        // Shared by reference: ExchangeAsync gets a Ref of its own, while the handlers complete or
        // fail the same object through the member.
        Ref<PendingAnswer<Answer>> Pending = New<PendingAnswer<Answer>>();
    };

    struct Monitor;

    // Asking
    Task<> TryConnectAsync(CancellationToken cancellation);
    Task<> SendMessageAsync(Ref<TandroMessageBase> message, CancellationToken cancellation);
    // The return type is whatever the exchange itself returns when called with a token, so one
    // helper serves exchanges with different answers.
    template <class Exchange>
    auto InTurnAsync(AsyncLock gate, Exchange exchange, CancellationToken cancellation)
        -> std::invoke_result_t<Exchange, CancellationToken>;
    // The key is what a handler compares with the reply, such as a request id or a group id. For
    // group states an absent key means that all groups were asked for.
    template <class Answer>
    Task<Ref<Answer>> ExchangeAsync(
        Ref<PendingAnswer<Answer>> pending,
        Ref<TandroMessageBase> request,
        std::optional<QUuid> key,
        CancellationToken cancellation
    );
    template <class Answer>
    Task<Ref<Answer>> GetResponseAsync(
        const RequestKind<Answer>& kind,
        Ref<TandroMessageBase> request,
        std::optional<QUuid> key,
        CancellationToken cancellation
    );
    void Introduce(Introduction& request) const;
    Task<> RequestLatencyAsync(Ref<Monitor> monitor, CancellationToken cancellation);
    void OnErrorOccurred(const Caught& failure, const QString& message);

    // Hearing
    template <class... Message>
    void Hear();
    // Hear picks among these overloads by message type, so the list in RegisterMessages and this
    // one belong together: a type listed there without an overload does not compile, and an
    // overload for a type not listed there is never called by Hear.
    void Handle(const Ref<LatencyResponse>& answer);
    void Handle(const Ref<GroupCreated>& answer);
    void Handle(const Ref<JoinedGroup>& answer);
    void Handle(const Ref<GroupStateResponse>& answer);
    void Handle(const Ref<Tandro::ProfileJoined>& joined);
    void Handle(const Ref<Tandro::ProfileLeft>& left);
    void Handle(const Ref<Tandro::DeviceJoined>& joined);
    void Handle(const Ref<Tandro::DeviceLeft>& left);
    void Handle(const Ref<Playhead>& playhead);
    void Handle(const Ref<Tandro::ReactionMulticasted>& reaction);
    void Handle(const Ref<CreateGroupError>& error);
    void Handle(const Ref<CreatePlayheadError>& error);
    void Handle(const Ref<DeviceLeaveError>& error);
    void Handle(const Ref<GroupStateError>& error);
    void Handle(const Ref<JoinGroupError>& error);
    void Handle(const Ref<ProfileLeaveError>& error);

    // The pointer leads into groups_ and is valid only until an entry is inserted or erased, or
    // the vector is replaced. Use it at once and don't keep it.
    const GroupPlayheadState* Find(const QUuid& groupId) const;
    GroupPlayheadState* Find(const QUuid& groupId);
    void Remember(const Ref<Playhead>& playhead);
    void Forget(const QUuid& groupId);

    const Ref<Kest::Sdk::Socket::SocketApi> socket_;
    const Ref<Config::TandroConfiguration> configuration_;
    WeightedRingBuffer latencies_;
    // The order matters, since GetCurrentGroup returns the front. A rejoin keeps the group's
    // place, a group first learnt from a state answer goes to the back, and an answer about all
    // groups brings its own order.
    std::vector<GroupPlayheadState> groups_; // the last one created or joined comes first
    std::optional<TandroUserProfile> userProfile_;

    RequestKind<LatencyResponse> latency_;
    RequestKind<GroupCreated> createGroup_;
    // A second place to wait for a play-head, with no gate of its own. The handlers offer a
    // created or refused play-head to this one and to createPlayhead_, and the request id decides
    // which takes it.
    Ref<PendingAnswer<Playhead>> playheadOfNewGroup_ = New<PendingAnswer<Playhead>>();
    RequestKind<JoinedGroup> join_;
    RequestKind<Tandro::ProfileLeft> leave_;
    RequestKind<Tandro::DeviceLeft> deviceLeave_;
    RequestKind<GroupStateResponse> groupState_;
    RequestKind<Playhead> createPlayhead_;
};

} // namespace Pryx::Media::Tandro
