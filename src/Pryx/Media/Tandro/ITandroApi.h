#pragma once
// ITandroApi: the co-viewing service, as a device talks to it, and what the device knows of its groups.
//     const auto [group, playhead] = co_await api->CreateGroupAsync(contentId, runTime, cancellation);
// Requests of one kind go one at a time. An answer resumes the caller before its event is raised.

#include "TandroExceptions.h"

namespace Pryx::Media::Tandro {

struct TandroUserProfile {
    QString Id;
    QString Name;
    QString AvatarId;
};

struct NewGroup {
    Ref<GroupCreated> Group;
    Ref<Tandro::Playhead> Playhead;
};

struct ProfileJoinedEventArgs {
    Ref<Tandro::ProfileJoined> ProfileJoined;
};

struct ProfileLeftEventArgs {
    Ref<Tandro::ProfileLeft> ProfileLeft;
    bool IsMyProfile = false;
    std::optional<bool> WasHost; // absent for the user's own
};

struct DeviceJoinedEventArgs {
    Ref<Tandro::DeviceJoined> DeviceJoined;
};

struct DeviceLeftEventArgs {
    Ref<Tandro::DeviceLeft> DeviceLeft;
};

struct ReactionMulticastedEventArgs {
    Ref<Tandro::ReactionMulticasted> ReactionMulticasted;
};

struct PlayheadUpdatedEventArgs {
    Ref<Tandro::Playhead> Playhead;
};

struct MonitorPlayheadIntervalReachedEventArgs {
    Ref<Tandro::LatencyResponse> LatencyResponse;
};

struct TandroErrorOccurred { // a failure that is not thrown
    Caught Exception;
    QString Message;
};

class ITandroApi {
public:
    virtual ~ITandroApi() = default;

    Event<ProfileJoinedEventArgs> ProfileJoined; // once for each new member
    Event<ProfileLeftEventArgs> ProfileLeft;
    Event<DeviceJoinedEventArgs> DeviceJoined;
    Event<DeviceLeftEventArgs> DeviceLeft;
    Event<ReactionMulticastedEventArgs> ReactionMulticasted;
    Event<PlayheadUpdatedEventArgs> PlayheadCreated;
    Event<PlayheadUpdatedEventArgs> UserSeeked;
    Event<PlayheadUpdatedEventArgs> UserPlayed;
    Event<PlayheadUpdatedEventArgs> UserPaused;
    Event<MonitorPlayheadIntervalReachedEventArgs> MonitorPlayheadIntervalReached;
    Event<TandroErrorOccurred> ErrorOccurred;

    virtual bool IsConnected() const = 0;
    virtual bool IsEnabled() const = 0;

    virtual void SetProfile(std::optional<TandroUserProfile> profile) = 0;      // forgets all groups
    virtual void UpdateProfile(TandroUserProfile profile, bool clearState) = 0; // only the one that is set
    virtual void RegisterMessages() = 0;                                        // before the socket connects
    virtual void ClearState() = 0;

    // ---- What is known without asking; absent otherwise

    virtual Ref<GroupStateResponseItem> GetCurrentGroup() const = 0; // the last one created or joined
    virtual Ref<GroupStateResponseItem> GetGroupState(const QUuid& groupId) const = 0;
    virtual List<QUuid> GetGroupIds() const = 0;
    virtual Ref<Playhead> GetPlayhead(const QUuid& groupId) const = 0;
    virtual Ref<Playhead> GetPlayhead(const QString& contentId) const = 0;
    virtual TimeSpan GetWeightedLatency() const = 0; // of a message there and back

    // ---- Requests with an answer, which is never absent. Without one: RequestTimedOutException.

    virtual Task<NewGroup> CreateGroupAsync(
        QString contentId, TimeSpan contentDuration, CancellationToken cancellation
    ) = 0;
    virtual Task<Ref<JoinedGroup>> JoinGroupAsync(QUuid groupId, CancellationToken cancellation) = 0;
    virtual Task<Ref<Tandro::ProfileLeft>> LeaveGroupAsync(
        QUuid groupId, QUuid groupProfileId, CancellationToken cancellation
    ) = 0; // with the user's own id
    virtual Task<Ref<Tandro::DeviceLeft>> DeviceLeaveAsync(
        QUuid groupId, QUuid groupDeviceId, CancellationToken cancellation
    ) = 0;
    virtual Task<Ref<GroupStateResponseItem>> GetGroupStateAsync(
        QUuid groupId, CancellationToken cancellation
    ) = 0;
    virtual Task<Ref<GroupStateResponse>> GetAllGroupStatesAsync(CancellationToken cancellation) = 0;
    virtual Task<Ref<Playhead>> CreatePlayheadAsync(
        QUuid groupId,
        std::optional<QUuid> currentPlayheadId,
        QString contentId,
        TimeSpan contentDuration,
        PlayState playState,
        CancellationToken cancellation
    ) = 0;
    virtual Task<Ref<LatencyResponse>> GetLatencyAsync(
        QUuid groupId, std::optional<QUuid> playheadId, CancellationToken cancellation
    ) = 0;
    virtual Task<Ref<Playhead>> GetPlayheadAsync(QUuid groupId, CancellationToken cancellation) = 0;

    // Asks again and again, and raises MonitorPlayheadIntervalReached, until it ends with Cancelled.
    virtual Task<> TryMonitorPlayheadAsync(QUuid groupId, CancellationToken cancellation) = 0;

    // ---- These end when they are sent

    virtual Task<> PlayAsync(
        QUuid groupId, QUuid playheadId, TimeSpan position, CancellationToken cancellation
    ) = 0;
    virtual Task<> PauseAsync(
        QUuid groupId, QUuid playheadId, TimeSpan position, CancellationToken cancellation
    ) = 0;
    virtual Task<> SeekAsync(
        QUuid groupId,
        QUuid playheadId,
        TimeSpan position,
        PlayState playState,
        CancellationToken cancellation
    ) = 0;
    virtual Task<> SendReactionAsync(
        QUuid groupId, QUuid playheadId, QString reactionId, TimeSpan position, CancellationToken cancellation
    ) = 0;
};

} // namespace Pryx::Media::Tandro
