/*
 * Describes outgoing messages as structs whose fields are paired with their JSON keys. Fields that
 * several requests share, such as the sender's introduction, the group id or the play-head
 * position, sit in base records, and a concrete request adds its URN and any fields of its own.
 * Request ids, and the time of a latency check, are drawn when the object is made, so a caller
 * fills in just the rest before sending.
 */
#pragma once
// What a device asks of the co-viewing service on the event socket. Times travel as whole milliseconds.

#include "TandroMessages.h"

namespace Pryx::Media::Tandro {

// How the others will see the user.
struct Introduction : RecordOf<Introduction, TandroMessageBase> {
    QString ProfileName;
    QString AvatarId;
    QString DeviceName;

    RECORD(
        FIELD(ProfileName, "profileName"), FIELD(AvatarId, "profileAvatarId"), FIELD(DeviceName, "deviceName")
    )
};

struct CreateGroupRequest : MessageOf<CreateGroupRequest, Introduction> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:group:createRequested";
    // Tells answers apart: one that comes late with the id of an earlier request must not complete
    // this one.
    QUuid RequestId = QUuid::createUuid();
    QString ContentId;
    qint64 ContentDurationMilliseconds = 0;

    RECORD(
        FIELD(RequestId, "requestId"),
        FIELD(ContentId, "contentId"),
        FIELD(ContentDurationMilliseconds, "contentDurationMs")
    )
};

struct JoinGroupRequest : MessageOf<JoinGroupRequest, Introduction> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:group:joinRequested";
    QUuid GroupId;

    RECORD(FIELD(GroupId, "groupId"))
};

struct GroupRequest : RecordOf<GroupRequest, TandroMessageBase> {
    QUuid GroupId;

    RECORD(FIELD(GroupId, "groupId"))
};

struct LeaveGroupRequest : NamedMessage<LeaveGroupRequest, GroupRequest> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:group:profileLeaveRequested";
};

// Only the group id is written; the device id given to DeviceLeaveAsync does not travel.
struct DeviceLeaveRequest : NamedMessage<DeviceLeaveRequest, GroupRequest> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:group:deviceLeaveRequested";
};

struct GroupStateRequest : MessageOf<GroupStateRequest> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:group:groupStateRequested";
    std::optional<QUuid> GroupId; // without it, all groups of the profile

    // OmitNull drops the key, so asking for all groups writes {}.
    RECORD(FIELD(GroupId, "groupId", OmitNull))
};

struct LatencyRequest : MessageOf<LatencyRequest, GroupRequest> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:latencyCheck:latencyCheckRequested";
    // The acknowledgement brings this time and the id below back.
    DateTime CheckRequestedAtTime = Clock::Now();
    QUuid CheckRequestedId = QUuid::createUuid();
    std::optional<QUuid> PlayheadId;

    RECORD(
        FIELD(CheckRequestedAtTime, "checkRequestedAtTime"),
        FIELD(CheckRequestedId, "checkRequestedId"),
        FIELD(PlayheadId, "playheadId", OmitNull)
    )
};

struct ReactionRequest : MessageOf<ReactionRequest, GroupRequest> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:reactions:reactionSent";
    QUuid PlayheadId;
    QString ReactionId;
    // Fractions are cut off, not rounded: 61.9999 s goes out as 61999.
    qint64 PlayheadPositionMilliseconds = 0;

    RECORD(
        FIELD(PlayheadId, "playheadId"),
        FIELD(ReactionId, "reactionId"),
        FIELD(PlayheadPositionMilliseconds, "playheadPositionMs")
    )
};

// ---- Of the play-head

struct PlayheadRequestBase : RecordOf<PlayheadRequestBase, GroupRequest> {
    // Written as requestId; the key differs from the member's name.
    QUuid RequestedId = QUuid::createUuid();

    RECORD(FIELD(RequestedId, "requestId"))
};

struct CreatePlayheadRequest : MessageOf<CreatePlayheadRequest, PlayheadRequestBase> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:playhead:createRequested";
    QString ContentId;
    qint64 ContentDurationMilliseconds = 0;
    // Qualified, because inside the struct the member hides the type of the same name.
    Tandro::PlayState PlayState = Tandro::PlayState::Paused;
    std::optional<QUuid> CurrentPlayheadId; // the one that it replaces

    // No OmitNull here: without a play-head to replace, currentPlayheadId is written as null.
    RECORD(
        FIELD(ContentId, "contentId"),
        FIELD(ContentDurationMilliseconds, "contentDurationMs"),
        FIELD(PlayState, "playState"),
        FIELD(CurrentPlayheadId, "currentPlayheadId")
    )
};

struct PositionRequest : RecordOf<PositionRequest, PlayheadRequestBase> {
    QUuid PlayheadId;
    qint64 PlayheadPositionMilliseconds = 0;

    RECORD(FIELD(PlayheadId, "playheadId"), FIELD(PlayheadPositionMilliseconds, "playheadPositionMs"))
};

// The URN alone tells a play from a pause, as both carry the same fields.
struct PlayRequest : NamedMessage<PlayRequest, PositionRequest> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:playhead:playRequested";
};

struct PauseRequest : NamedMessage<PauseRequest, PositionRequest> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:playhead:pauseRequested";
};

struct SeekRequest : MessageOf<SeekRequest, PositionRequest> {
    static constexpr char URN[] = "urn:pryx:event:tandro:fed:playhead:seekRequested";
    // A skip while playing is sent as playing, one during a pause as paused, so the state goes
    // along with the new position.
    Tandro::PlayState PlayState = Tandro::PlayState::Paused;

    RECORD(FIELD(PlayState, "playState"))
};

} // namespace Pryx::Media::Tandro
