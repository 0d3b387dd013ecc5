// What the service says: each message updates the groups, then answers a request, then raises its event.
#include "TandroApi.h"

namespace Pryx::Media::Tandro {

namespace {
// A template because GroupCreated and JoinedGroup have the same three members but no common base
// that declares them. The item refers to the answer's GroupState, so later changes to the profiles
// show in both.
template <class Answer>
Ref<GroupStateResponseItem> ItemOf(const Answer& answer) {
    const auto item = New<GroupStateResponseItem>();
    item->GroupProfileId = answer.GroupProfileId;
    item->GroupDeviceId = answer.GroupDeviceId;
    item->GroupState = answer.GroupState;
    return item;
}

// Changes the profile inside the group's own list, as FindProfile returns a reference to it. Does
// nothing when the user's profile is not listed.
void CountOwnDevices(const GroupStateResponseItem& item, int change) {
    if (const auto own = item.GroupState->FindProfile(item.GroupProfileId))
        own->DeviceCount += change;
}
} // namespace

// Registers the URN of each type, then connects one receiver that tries the types from left to
// right. The cast gives null for a type that does not fit, and the check in handle skips it. The
// body is in this source file, so calls to Hear belong here too.
template <class... Message>
void TandroApi::Hear() {
    (socket_->RegisterMessageType<Message>(Message::URN), ...);
    socket_->MessageReceived.Connect(this, [this](Kest::Sdk::Socket::SocketMessage& received) {
        const auto handle = [this](const auto& message) {
            if (message)
                this->Handle(message);
        };
        // An exception from a cast or a handler ends the work on this one message and is reported,
        // instead of passing into the socket's own code.
        try {
            (handle(received.Data.As<Message>()), ...);
        } catch (...) {
            OnErrorOccurred(Caught::Current(), "Unable to process Tandro message.");
        }
    });
}

// With the service disabled no type is registered and no receiver connected, so no message reaches
// the handlers.
void TandroApi::RegisterMessages() {
    if (!configuration_->IsEnabled)
        return;
    // clang-format off
    Hear<Tandro::DeviceJoined, Tandro::DeviceLeft, GroupCreated, GroupStateResponse, JoinedGroup,
         LatencyResponse, Playhead, Tandro::ProfileJoined, Tandro::ProfileLeft, Tandro::ReactionMulticasted,
         CreateGroupError, DeviceLeaveError, GroupStateError, JoinGroupError, ProfileLeaveError,
         CreatePlayheadError>();
    // clang-format on
}

// ---- What is known

const TandroApi::GroupPlayheadState* TandroApi::Find(const QUuid& groupId) const {
    for (const GroupPlayheadState& group : groups_)
        if (group.Item->GroupState->GroupId == groupId)
            return &group;
    return nullptr;
}

TandroApi::GroupPlayheadState* TandroApi::Find(const QUuid& groupId) {
    // Casting const away is sound because this overload runs on a non-const object, so the entry
    // found is not const either.
    return const_cast<GroupPlayheadState*>(std::as_const(*this).Find(groupId));
}

// A group has room for one play-head, so that of a new title replaces that of the title before. A
// play-head of an unknown group is dropped.
void TandroApi::Remember(const Ref<Playhead>& playhead) {
    if (GroupPlayheadState* group = Find(playhead->GroupId))
        group->Playhead = playhead;
}

void TandroApi::Forget(const QUuid& groupId) {
    std::erase_if(groups_, [&](const auto& group) { return group.Item->GroupState->GroupId == groupId; });
}

Ref<GroupStateResponseItem> TandroApi::GetCurrentGroup() const {
    return groups_.empty() ? nullptr : groups_.front().Item;
}

Ref<GroupStateResponseItem> TandroApi::GetGroupState(const QUuid& groupId) const {
    const GroupPlayheadState* group = Find(groupId);
    return group ? group->Item : nullptr;
}

List<QUuid> TandroApi::GetGroupIds() const {
    List<QUuid> ids;
    for (const GroupPlayheadState& group : groups_)
        ids.Add(group.Item->GroupState->GroupId);
    return ids;
}

// Null has two meanings here: the group is unknown, or it is known but no play-head has arrived
// for it.
Ref<Playhead> TandroApi::GetPlayhead(const QUuid& groupId) const {
    const GroupPlayheadState* group = Find(groupId);
    return group ? group->Playhead : nullptr;
}

// An empty content id finds nothing, even if a play-head has an empty one as well. When two groups
// watch the same title, the one nearer the front of groups_ wins.
Ref<Playhead> TandroApi::GetPlayhead(const QString& contentId) const {
    for (const auto& [item, playhead] : groups_)
        if (playhead && !contentId.isEmpty() &&
            playhead->ContentId.compare(contentId, Qt::CaseInsensitive) == 0)
            return playhead;
    return {};
}

// ---- Groups

void TandroApi::Handle(const Ref<GroupCreated>& answer) {
    // Stored even when no request matches, and before Complete, so that whoever waited finds the
    // new group as the current one.
    groups_.insert(groups_.begin(), {ItemOf(*answer), {}});
    if (createGroup_.Pending->Matches(answer->RequestId))
        createGroup_.Pending->Complete(answer);
}

// A known group gets the new ids and state but keeps its place and play-head; an unknown one goes
// to the front.
void TandroApi::Handle(const Ref<JoinedGroup>& answer) {
    if (GroupPlayheadState* group = Find(answer->GroupState->GroupId))
        group->Item = ItemOf(*answer);
    else
        groups_.insert(groups_.begin(), {ItemOf(*answer), {}});
    // The message has no request id to compare, so it answers whichever join is waiting.
    join_.Pending->Complete(answer);
}

// An answer that nobody waits for is ignored entirely, so it does not touch the groups either.
void TandroApi::Handle(const Ref<GroupStateResponse>& answer) {
    if (!groupState_.Pending->IsWaiting())
        return;
    if (const auto asked = groupState_.Pending->Key()) {
        // An empty answer, or one about another group, leaves the request waiting for the right
        // one. Only the first item is read.
        if (answer->Items.empty() || answer->Items[0]->GroupState->GroupId != *asked)
            return;
        if (GroupPlayheadState* group = Find(*asked))
            group->Item = answer->Items[0];
        else
            groups_.push_back({answer->Items[0], {}});
    } else {
        // Built aside because GetPlayhead still reads the old groups_. If groups 1 and 2 are known
        // and the answer lists 2 and 3, then 2 keeps its play-head, 3 starts without one and 1 is
        // gone.
        std::vector<GroupPlayheadState> all;
        for (const auto& item : answer->Items)
            all.push_back({item, GetPlayhead(item->GroupState->GroupId)});
        groups_ = std::move(all);
    }
    groupState_.Pending->Complete(answer);
}

// Removing before adding keeps a profile from being listed twice; a repeated message just
// refreshes the entry and moves it to the end. The event is raised only for a profile that was not
// listed, or when the group is unknown.
void TandroApi::Handle(const Ref<Tandro::ProfileJoined>& joined) {
    bool isKnown = false;
    if (const auto item = GetGroupState(joined->GroupId)) {
        isKnown = item->GroupState->RemoveProfile(joined->Profile->GroupProfileId);
        item->GroupState->Profiles.Add(joined->Profile);
    }
    if (!isKnown)
        ProfileJoined.Raise({joined});
}

// Two cases: when the user's own profile has left, the whole group is forgotten; when another has,
// only its entry goes. The two flags of the event say whether it was the own profile and whether
// it was the host.
void TandroApi::Handle(const Ref<Tandro::ProfileLeft>& left) {
    const auto item = GetGroupState(left->GroupId);
    // Asked separately from the stored item, because the group may have been forgotten locally
    // while the request still waits.
    const bool wasAsked = leave_.Pending->Matches(left->GroupProfileId);
    if (wasAsked || (item && item->GroupProfileId == left->GroupProfileId)) {
        Forget(left->GroupId);
        if (wasAsked)
            leave_.Pending->Complete(left);
        ProfileLeft.Raise({left, true, {}});
        return;
    }
    // Removal leaves HostGroupProfileId as it is, so the comparison still works afterwards. A
    // profile that was not listed is never reported as host.
    const bool wasMember = item && item->GroupState->RemoveProfile(left->GroupProfileId);
    const bool wasHost = wasMember && item->GroupState->HostGroupProfileId == left->GroupProfileId;
    ProfileLeft.Raise({left, false, wasHost});
}

void TandroApi::Handle(const Ref<Tandro::DeviceJoined>& joined) {
    const auto item = GetGroupState(joined->GroupId);
    // The presence check is needed because an absent id is unequal to every other id. With this
    // device in the group and a count of 1, another device makes it 2, while the message about
    // this device itself leaves it at 1.
    if (item && item->GroupDeviceId && item->GroupDeviceId != joined->GroupDeviceId)
        CountOwnDevices(*item, +1);
    DeviceJoined.Raise({joined});
}

// The group stays known even when this very device has left, since the profile may still take part
// with others. Only the id is cleared, and the count goes down in both cases.
void TandroApi::Handle(const Ref<Tandro::DeviceLeft>& left) {
    if (const auto item = GetGroupState(left->GroupId)) {
        if (item->GroupDeviceId == left->GroupDeviceId)
            item->GroupDeviceId.reset();
        CountOwnDevices(*item, -1);
    }
    if (deviceLeave_.Pending->Matches(left->GroupDeviceId))
        deviceLeave_.Pending->Complete(left);
    DeviceLeft.Raise({left});
}

// ---- Playback

void TandroApi::Handle(const Ref<LatencyResponse>& answer) {
    // A late answer to an earlier check has a different id and is dropped before Remember, so its
    // play-head cannot replace a newer one.
    if (!latency_.Pending->Matches(answer->CheckRequestedId))
        return;
    Remember(answer->Playhead);
    latency_.Pending->Complete(answer);
}

void TandroApi::Handle(const Ref<Playhead>& playhead) {
    // Stored before the reason is looked at, so an update without a known reason still moves the
    // play-head but raises no event.
    Remember(playhead);
    if (!playhead->LastUpdateReason)
        return;
    switch (*playhead->LastUpdateReason) {
    case PlayheadUpdatedReason::UserSeeked: return UserSeeked.Raise({playhead});
    case PlayheadUpdatedReason::UserPlayed: return UserPlayed.Raise({playhead});
    case PlayheadUpdatedReason::UserPaused: return UserPaused.Raise({playhead});
    case PlayheadUpdatedReason::UserCreated:
        // Whoever waits for the new play-head is answered before PlayheadCreated is raised, and by
        // then the play-head is already stored.
        for (const auto& pending : {playheadOfNewGroup_, createPlayhead_.Pending})
            if (pending->Matches(playhead->RequestId))
                pending->Complete(playhead);
        return PlayheadCreated.Raise({playhead});
    }
}

void TandroApi::Handle(const Ref<Tandro::ReactionMulticasted>& reaction) {
    ReactionMulticasted.Raise({reaction});
}

// ---- Refusals

void TandroApi::Handle(const Ref<CreateGroupError>& error) {
    // A refusal of some other request is ignored, so it cannot fail the one that waits now.
    if (createGroup_.Pending->Matches(error->RequestId))
        createGroup_.Pending->Fail(CreateGroupException(error));
}

void TandroApi::Handle(const Ref<CreatePlayheadError>& error) {
    for (const auto& pending : {playheadOfNewGroup_, createPlayhead_.Pending})
        if (pending->Matches(error->RequestId))
            pending->Fail(CreatePlayheadException(error));
}

// Two of the codes also correct the local picture: a group that does not exist is forgotten, and a
// device that is not in the group loses its id while the group stays. The waiting request fails
// with any code.
void TandroApi::Handle(const Ref<DeviceLeaveError>& error) {
    const auto item = GetGroupState(error->GroupId);
    if (error->Code == DeviceLeaveErrorCode::GroupDoesNotExist)
        Forget(error->GroupId);
    else if (error->Code == DeviceLeaveErrorCode::DeviceNotInGroup && item)
        item->GroupDeviceId.reset();
    deviceLeave_.Pending->Fail(DeviceLeaveException(error));
}

void TandroApi::Handle(const Ref<GroupStateError>& error) {
    if (error->Code != GroupStateErrorCode::UnexpectedError)
        Forget(error->GroupId);
    // When all groups were asked for there is no key and this is a null id, so only an error
    // without a group id fails that request. An error without a group id also fails a request
    // about one group.
    const QUuid asked = groupState_.Pending->Key().value_or(QUuid());
    if (error->GroupId.isNull() || error->GroupId == asked) // else it answers an earlier question
        groupState_.Pending->Fail(GroupStateException(error));
}

// Only a missing group is forgotten. The other codes, such as GroupFull, do not say that the group
// is gone.
void TandroApi::Handle(const Ref<JoinGroupError>& error) {
    if (error->Code == JoinGroupErrorCode::GroupDoesNotExist)
        Forget(error->GroupId);
    join_.Pending->Fail(JoinGroupException(error));
}

// Any code but UnexpectedError means that the profile is already out, so the group is forgotten
// although the request fails. HasLeftAlready lets the caller recognise this case.
void TandroApi::Handle(const Ref<ProfileLeaveError>& error) {
    if (error->Code != ProfileLeaveErrorCode::UnexpectedError)
        Forget(error->GroupId);
    leave_.Pending->Fail(ProfileLeaveException(error));
}

} // namespace Pryx::Media::Tandro
