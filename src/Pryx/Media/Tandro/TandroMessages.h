/*
 * Describes the records that the service sends, with the wire name of each member: the state of
 * groups and play-heads, the news about them, and the refusals of requests. Each message type has
 * a URN, by which the client registers it. Types with members of their own build on MessageOf, and
 * those that take all members from a base build on NamedMessage. Some records live on after the
 * message, as the client keeps the group state and play-head it was sent and changes the profiles
 * in place.
 */
#pragma once
// What the co-viewing service tells a device on the event socket. What the device asks is in
// TandroRequests.h.

#include "Kest/Sdk/Socket/SocketMessage.h"

namespace Pryx::Media::Tandro {

// The strings of WIRE stand in the order of the enumerators, so a new value goes into both lists
// at the same place.
ENUM(PlayState, Playing, Paused)
WIRE(PlayState, "playing", "paused")
ENUM(PlayheadUpdatedReason, UserSeeked, UserPlayed, UserPaused, UserCreated) // by number or by name
FALLBACK(PlayheadUpdatedReason, UserSeeked) // an unknown reason is no reason: the member stays absent

using TandroMessageBase = Kest::Sdk::Socket::SocketMessageData;

// Self is the message type itself, which lets Urn return the constant of the derived type; a
// message needs only to declare URN.
template <class Self, class Base = TandroMessageBase>
struct MessageOf : RecordOf<Self, Base> {
    QString Urn() const override { return Self::URN; }
};

// ---- Groups

struct GroupProfile : RecordOf<GroupProfile> {
    QUuid GroupProfileId;
    QString Name;
    QString AvatarId; // as the catalogue knows it
    // Comes from the service and is then adjusted by the handlers, but only for the user's own
    // profile. The counts of others change when a new record of them arrives.
    int DeviceCount = 0;
    DateTime JoinedTimestamp;

    RECORD(
        FIELD(GroupProfileId, "groupProfileId"),
        FIELD(Name, "profileName"),
        FIELD(AvatarId, "profileAvatarId"),
        FIELD(DeviceCount, "deviceCount"),
        FIELD(JoinedTimestamp, "joinedTimestamp")
    )
};

struct GroupState : RecordOf<GroupState> {
    QUuid GroupId;
    // Not cleared when the host leaves, so it can name a profile that is no longer in Profiles
    // until a new state arrives.
    QUuid HostGroupProfileId;
    QString InviteLink;
    // Starts as an empty list, not null, so FindProfile can loop over it even when the message had
    // no profiles.
    List<Ref<GroupProfile>> Profiles = List<Ref<GroupProfile>>::Empty();

    Ref<GroupProfile> FindProfile(const QUuid& groupProfileId) const; // absent when it is no member
    bool RemoveProfile(const QUuid& groupProfileId);                  // false when it was none

    RECORD(
        FIELD(GroupId, "groupId"),
        FIELD(HostGroupProfileId, "hostGroupProfileId"),
        FIELD(InviteLink, "inviteLink"),
        FIELD(Profiles, "profiles", OmitNull | SkipNull)
    )
};

// A group, and who this device is in it.
struct GroupStateResponseItem : RecordOf<GroupStateResponseItem> {
    QUuid GroupProfileId;
    std::optional<QUuid> GroupDeviceId; // absent while the profile takes part only with other devices
    // Starts as an object of its own, because the look-ups read GroupId through it without a null
    // check.
    Ref<Tandro::GroupState> GroupState = New<Tandro::GroupState>();

    // Two null ids are equal as well, so the result has a meaning only once the item has been
    // filled.
    bool IsHost() const { return GroupProfileId == GroupState->HostGroupProfileId; }

    RECORD(
        FIELD(GroupProfileId, "groupProfileId"),
        FIELD(GroupDeviceId, "groupDeviceId"),
        FIELD(GroupState, "groupState", OmitNull | SkipNull)
    )
};

struct GroupCreated : MessageOf<GroupCreated> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:created";
    // Compared with the key of the waiting request, so only the call that asked for this group is
    // completed.
    QUuid RequestId;
    QUuid GroupProfileId;
    // Not optional, unlike in GroupStateResponseItem: once copied into an item, the device id
    // counts as present.
    QUuid GroupDeviceId;
    Ref<Tandro::GroupState> GroupState = New<Tandro::GroupState>();

    RECORD(
        FIELD(RequestId, "requestId"),
        FIELD(GroupProfileId, "groupProfileId"),
        FIELD(GroupDeviceId, "groupDeviceId"),
        FIELD(GroupState, "groupState", OmitNull | SkipNull)
    )
};

struct JoinedGroup : MessageOf<JoinedGroup> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:joined";
    QUuid GroupProfileId;
    QUuid GroupDeviceId;
    Ref<Tandro::GroupState> GroupState = New<Tandro::GroupState>();

    RECORD(
        FIELD(GroupProfileId, "groupProfileId"),
        FIELD(GroupDeviceId, "groupDeviceId"),
        FIELD(GroupState, "groupState", OmitNull | SkipNull)
    )
};

struct GroupStateResponse : MessageOf<GroupStateResponse> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:groupStateAcknowledged";
    // The message does not say whether it covers one group or all of them. The handler learns that
    // from the key of the waiting request.
    List<Ref<GroupStateResponseItem>> Items = List<Ref<GroupStateResponseItem>>::Empty();

    RECORD(FIELD(Items, "items", SkipNull))
};

struct ProfileJoined : MessageOf<ProfileJoined> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:profileJoined";
    QUuid GroupId;
    Ref<GroupProfile> Profile = New<GroupProfile>();

    RECORD(FIELD(GroupId, "groupId"), FIELD(Profile, "profile", OmitNull | SkipNull))
};

struct ProfileLeft : MessageOf<ProfileLeft> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:profileLeft";
    QUuid GroupId;
    QUuid GroupProfileId;

    RECORD(FIELD(GroupId, "groupId"), FIELD(GroupProfileId, "groupProfileId"))
};

// A message about a device of the user's own profile.
struct DeviceMessage : RecordOf<DeviceMessage, TandroMessageBase> {
    // No profile id comes with it, so the handlers can adjust the device count only for the user's
    // own profile, which they find through the group.
    QUuid GroupId;
    QUuid GroupDeviceId;
    QString DeviceName;

    RECORD(FIELD(GroupId, "groupId"), FIELD(GroupDeviceId, "groupDeviceId"), FIELD(DeviceName, "deviceName"))
};

// A message that has all its members from its base.
template <class Self, class Base>
struct NamedMessage : Base {
    // Written by hand in place of RECORD: the type lists no fields of its own, takes those of Base
    // through the link to its type, and creates Self. DeviceJoined and DeviceLeft thus stay
    // distinct types although their members are the same.
    static const RecordType& StaticType() {
        // A local static is built on first use, and the type of Base is built on the way, so the
        // order in which source files are initialised does not matter.
        static const RecordType type{nullptr, 0, &Base::StaticType(), []() -> AnyRef { return New<Self>(); }};
        return type;
    }

    // Without this override an object would report the type of Base.
    const RecordType& GetType() const override { return StaticType(); }
    QString Urn() const override { return Self::URN; }
};

struct DeviceJoined : NamedMessage<DeviceJoined, DeviceMessage> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:deviceJoined";
};

struct DeviceLeft : NamedMessage<DeviceLeft, DeviceMessage> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:deviceLeft";
};

// ---- Playback

// Where a group is in its title. Each title that it watches has a play-head of its own.
struct Playhead : MessageOf<Playhead> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:playhead:playheadUpdated";
    QUuid GroupId;
    QString ContentId;
    QUuid PlayheadId;
    std::optional<QUuid> RequestId; // of the request that has created it
    // The position when the service sent it, which does not advance by itself; PositionNow adds
    // the time since then.
    qint64 CurrentPlayheadPositionMilliseconds = 0;
    Tandro::PlayState PlayState = Tandro::PlayState::Playing;
    std::optional<DateTime> LastChangeTime;
    std::optional<qint64> LastUpdatedPlayheadPositionMilliseconds;
    std::optional<PlayheadUpdatedReason> LastUpdateReason;
    QUuid LastUpdateInitiatingGroupProfileId;
    QUuid LastUpdateInitiatingGroupDeviceId;
    // Read from this device's clock as the object is built, so PositionNow does not need the
    // service's clock to agree with it.
    DateTime CreateTime = Clock::Now(); // when it has arrived

    TimeSpan TimeSinceCreation() const { return Clock::Now() - CreateTime; }
    TimeSpan CurrentPlayheadPosition() const {
        return std::chrono::milliseconds(CurrentPlayheadPositionMilliseconds);
    }
    // With a position of 60000 ms that arrived 5 s ago, this gives 65 s while playing and 60 s
    // while paused. It is not limited to the length of the title, and the time the message was on
    // its way is not added.
    TimeSpan PositionNow() const {
        return CurrentPlayheadPosition() + (IsPlaying() ? TimeSinceCreation() : TimeSpan());
    }
    bool IsPlaying() const { return PlayState == Tandro::PlayState::Playing; }
    // False only for a play-head that is paused and whose last update was its creation. One that
    // was paused by a user has started, and so has one with no reason, since an absent value is
    // unequal to UserCreated.
    bool HasStreamStarted() const {
        return IsPlaying() || LastUpdateReason != PlayheadUpdatedReason::UserCreated;
    }

    RECORD(
        FIELD(GroupId, "groupId"),
        FIELD(ContentId, "contentId"),
        FIELD(PlayheadId, "playheadId"),
        FIELD(RequestId, "requestId", OmitNull),
        FIELD(CurrentPlayheadPositionMilliseconds, "currentPlayheadPositionMs"),
        FIELD(PlayState, "playState"),
        FIELD(LastChangeTime, "lastChangeTime"),
        FIELD(LastUpdatedPlayheadPositionMilliseconds, "lastUpdatePlayheadPositionMs", OmitNull),
        FIELD(LastUpdateReason, "lastUpdateReason"),
        FIELD(LastUpdateInitiatingGroupProfileId, "lastUpdateInitiatingGroupProfileId"),
        FIELD(LastUpdateInitiatingGroupDeviceId, "lastUpdateInitiatingGroupDeviceId"),
        LOCAL(CreateTime)
    )
};

struct LatencyResponse : MessageOf<LatencyResponse> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:latencyCheck:latencyCheckAcknowledged";
    DateTime CheckRequestedAtTime; // our own, echoed
    QUuid CheckRequestedId;
    std::optional<qint64> NextCheckDelayMilliseconds;
    Ref<Tandro::Playhead> Playhead = New<Tandro::Playhead>();
    // Set as the object is built, before the handlers run, so their work does not add to the
    // latency.
    DateTime CheckResponseTime = Clock::Now();

    // Both times come from this device's clock, so the service's clock plays no part. A check
    // asked at 12:00:00.000 whose answer is built at 12:00:00.180 gives 180 ms.
    TimeSpan TotalLatency() const { return CheckResponseTime - CheckRequestedAtTime; } // there and back

    RECORD(
        FIELD(CheckRequestedAtTime, "checkRequestedAtTime"),
        FIELD(CheckRequestedId, "checkRequestedId"),
        FIELD(NextCheckDelayMilliseconds, "nextCheckDelayMs", OmitNull),
        FIELD(Playhead, "playheadUpdated", OmitNull | SkipNull),
        LOCAL(CheckResponseTime)
    )
};

struct ReactionMulticasted : MessageOf<ReactionMulticasted> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:reactions:reactionMulticasted";
    QUuid GroupId;
    QUuid PlayheadId;
    QString ReactionId;
    QUuid GroupProfileId;
    QUuid GroupDeviceId;
    qint64 PlayheadPositionMilliseconds = 0;

    RECORD(
        FIELD(GroupId, "groupId"),
        FIELD(PlayheadId, "playheadId"),
        FIELD(ReactionId, "reactionId"),
        FIELD(GroupProfileId, "groupProfileId"),
        FIELD(GroupDeviceId, "groupDeviceId"),
        FIELD(PlayheadPositionMilliseconds, "playheadPostionMs") // as the service spells it
    )
};

// ---- Refusals

ENUM(CreateGroupErrorCode, MaxGroupsPerProfile, UnexpectedError)
WIRE(CreateGroupErrorCode, "MAX_GROUPS_PER_PROFILE", "UNEXPECTED_ERROR")
FALLBACK(CreateGroupErrorCode, UnexpectedError)

ENUM(
    JoinGroupErrorCode,
    GroupDoesNotExist,
    GroupFull,
    MaxGroupsPerProfile,
    MaxDevicesPerProfilePerGroup,
    DeviceAlreadyInGroup,
    UnexpectedError
)
WIRE(
    JoinGroupErrorCode,
    "GROUP_DOES_NOT_EXIST",
    "GROUP_FULL",
    "MAX_GROUPS_PER_PROFILE",
    "MAX_DEVICES_PER_PROFILE_PER_GROUP",
    "DEVICE_ALREADY_IN_GROUP",
    "UNEXPECTED_ERROR"
)
FALLBACK(JoinGroupErrorCode, UnexpectedError)

ENUM(ProfileLeaveErrorCode, GroupDoesNotExist, ProfileNotInGroup, UnexpectedError)
WIRE(ProfileLeaveErrorCode, "GROUP_DOES_NOT_EXIST", "PROFILE_NOT_IN_GROUP", "UNEXPECTED_ERROR")
FALLBACK(ProfileLeaveErrorCode, UnexpectedError)

ENUM(DeviceLeaveErrorCode, GroupDoesNotExist, DeviceNotInGroup, UnexpectedError)
WIRE(DeviceLeaveErrorCode, "GROUP_DOES_NOT_EXIST", "DEVICE_NOT_IN_GROUP", "UNEXPECTED_ERROR")
FALLBACK(DeviceLeaveErrorCode, UnexpectedError)

ENUM(GroupStateErrorCode, GroupDoesNotExist, ProfileNotInGroup, UnexpectedError)
WIRE(GroupStateErrorCode, "GROUP_DOES_NOT_EXIST", "PROFILE_NOT_IN_GROUP", "UNEXPECTED_ERROR")
FALLBACK(GroupStateErrorCode, UnexpectedError)

ENUM(CreatePlayheadErrorCode, PlayheadAlreadyExists, Unauthorized, UnexpectedError)
WIRE(CreatePlayheadErrorCode, "PLAYHEAD_ALREADY_EXISTS", "UNAUTHORIZED", "UNEXPECTED_ERROR")
FALLBACK(CreatePlayheadErrorCode, UnexpectedError)

struct TandroErrorBase : RecordOf<TandroErrorBase, TandroMessageBase> {
    // Becomes the text of the exception when the refusal is turned into one.
    QString Description;

    RECORD(FIELD(Description, "description"))
};

// For refusals to create something: the request id tells the handler which waiting call to fail.
template <class Codes>
struct ErrorOfRequest : RecordOf<ErrorOfRequest<Codes>, TandroErrorBase> {
    QUuid RequestId;
    // A refusal that brings no code stays an unexpected error. This also requires every
    // enumeration used here to have that value.
    Codes Code = Codes::UnexpectedError;

    RECORD(FIELD(RequestId, "requestId"), FIELD(Code, "code"))
};

// For refusals about an existing group. They name the group but no request, so a handler can
// correct what is known of the group, but cannot tell two requests about it apart.
template <class Codes>
struct ErrorOfGroup : RecordOf<ErrorOfGroup<Codes>, TandroErrorBase> {
    QUuid GroupId;
    // The cautious starting value: for UnexpectedError the handlers leave the group as it is, so a
    // missing code does not make them forget it.
    Codes Code = Codes::UnexpectedError;

    RECORD(FIELD(GroupId, "groupId"), FIELD(Code, "code"))
};

struct CreateGroupError : NamedMessage<CreateGroupError, ErrorOfRequest<CreateGroupErrorCode>> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:createErrored";
};

struct DeviceLeaveError : NamedMessage<DeviceLeaveError, ErrorOfGroup<DeviceLeaveErrorCode>> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:deviceLeaveErrored";
};

struct GroupStateError : NamedMessage<GroupStateError, ErrorOfGroup<GroupStateErrorCode>> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:groupStateErrored";
};

struct JoinGroupError : NamedMessage<JoinGroupError, ErrorOfGroup<JoinGroupErrorCode>> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:joinErrored";
};

struct ProfileLeaveError : NamedMessage<ProfileLeaveError, ErrorOfGroup<ProfileLeaveErrorCode>> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:group:profileLeaveErrored";
};

// Two places can wait for a new play-head, and the request id decides which of them this refusal
// fails.
struct CreatePlayheadError : NamedMessage<CreatePlayheadError, ErrorOfRequest<CreatePlayheadErrorCode>> {
    static constexpr char URN[] = "urn:pryx:event:tandro:coreServices:playhead:createErrored";
};

} // namespace Pryx::Media::Tandro
