/*
 * Runs the groups that watch together. A request enters through Take, which finds its handler in
 * Rows; the handler looks up the group and the caller's place in it, changes the shared Group and
 * GroupMember objects, and tells the connected devices over the socket. A handler refuses by
 * throwing, and Take turns that into an error event. WatchOver clears up behind them, by timer
 * while there are groups and at once after Create and CreatePlayhead: it removes members, passes
 * on the host's place and drops groups that are over. Members[0] is the host throughout, so a
 * group must leave groups_ when its last member goes.
 */
#include "Groups.h"

#include "LocalService/Accounts/People.h"
#include "LocalService/Catalogue/Catalogue.h"

namespace LocalService {

namespace {
constexpr std::size_t MostMembers = 7;
constexpr std::size_t MostDevices = 4; // of one member
constexpr int NextCheckDelayMs = 3000;
constexpr TimeSpan TimeAfterFilm = 5min; // to choose what comes next
constexpr TimeSpan TimeForHost = 30s;    // after the film, to come back before another member is the host
constexpr TimeSpan TimeForOthers = 5min; // to come back to a film that stands still
constexpr char Unexpected[] = "UNEXPECTED_ERROR";

// Missing, non-integer and negative values are refused, and so is anything above 1000 hours, which
// is 3600000000 ms. The limit keeps later sums of times far from overflowing.
TimeSpan TimeAt(const Json& data, QStringView name) {
    const auto milliseconds = data[name].ToInteger();
    if (!milliseconds || *milliseconds < 0 || *milliseconds > 1000h / 1ms)
        throw Refusal(400, Unexpected, "No time: " + name.toString());
    return std::chrono::milliseconds(*milliseconds);
}

bool IsPlaying(const Json& data) {
    const QString state = TextAt(data, "playState");
    if (state != "playing" && state != "paused")
        throw Refusal(400, Unexpected, "No play state: " + state);
    return state == "playing";
}

GroupDevice NewDevice(const Claims& caller, const Json& data) {
    return {NewId(), caller.Device, TextAt(data, "deviceName")};
}

// The new play-head stands at zero, paused, with Created as its reason, all from the defaults of
// GroupPlayhead. It throws before the caller has stored anything, so a bad request leaves the
// group as it was.
GroupPlayhead NewPlayhead(const Json& data, const GroupMember& member, const GroupDevice& device) {
    const QString contentId = TextAt(data, "contentId");
    // GiveUpPlaces looks this title up again and uses the result unchecked, so an unknown id must
    // not get into a group.
    if (!Catalogue::Get().Find(contentId))
        throw Refusal(404, Unexpected, "There is no such title: " + contentId);
    return {
        .Id = NewId(),
        .RequestId = TextAt(data, "requestId"),
        .ContentId = contentId,
        .Duration = TimeAt(data, u"contentDurationMs"),
        .ByMember = member.Id,
        .ByDevice = device.Id,
    };
}

Json Leaving(const Group& group, const GroupMember& member) {
    return Fields({{"groupId", group.Id}, {"groupProfileId", member.Id}});
}

Json Shown(const Group& group, const GroupDevice& device) {
    return Fields({{"groupId", group.Id}, {"groupDeviceId", device.Id}, {"deviceName", device.Name}});
}
} // namespace

// One request and its handler. A row without Error sends no event on a refusal; the exception
// alone carries it.
struct Groups::Row {
    const char* Request;
    void (Groups::*Run)(const Claims& caller, const Json& data);
    const char* Error = nullptr; // the event of a refusal, and the codes that it may carry
    const char* Codes = "";
};

// clang-format off
const Groups::Row Groups::Rows[]{
    {"group:createRequested", &Groups::Create, "group:createErrored"},
    {"group:joinRequested", &Groups::Join, "group:joinErrored",
     "GROUP_DOES_NOT_EXIST GROUP_FULL MAX_DEVICES_PER_PROFILE_PER_GROUP DEVICE_ALREADY_IN_GROUP"},
    {"group:profileLeaveRequested", &Groups::Leave, "group:profileLeaveErrored", "GROUP_DOES_NOT_EXIST PROFILE_NOT_IN_GROUP"},
    {"group:deviceLeaveRequested", &Groups::LeaveWithDevice, "group:deviceLeaveErrored", "GROUP_DOES_NOT_EXIST DEVICE_NOT_IN_GROUP"},
    {"group:groupStateRequested", &Groups::TellState, "group:groupStateErrored", "GROUP_DOES_NOT_EXIST PROFILE_NOT_IN_GROUP"},
    {"playhead:createRequested", &Groups::CreatePlayhead, "playhead:createErrored", "PLAYHEAD_ALREADY_EXISTS UNAUTHORIZED"},
    {"playhead:playRequested", &Groups::Play},
    {"playhead:pauseRequested", &Groups::Pause},
    {"playhead:seekRequested", &Groups::Seek},
    {"latencyCheck:latencyCheckRequested", &Groups::CheckLatency},
    {"reactions:reactionSent", &Groups::React},
};
// clang-format on

QStringList Groups::Requests() {
    QStringList requests;
    for (const Row& row : Rows)
        requests += row.Request;
    return requests;
}

// The request has to be one of those that Requests lists, because the row found is used without a
// check.
void Groups::Take(const QString& request, const Claims& caller, const Json& data) {
    const Row& row = *std::ranges::find_if(Rows, [&](const Row& each) { return request == each.Request; });
    try {
        (this->*row.Run)(caller, data);
    } catch (const Refusal& refusal) {
        // A code that the row does not list goes out as UNEXPECTED_ERROR. A missing group is thus
        // named to a device that asks to join, but not to one that asks for a new play-head, whose
        // row lacks GROUP_DOES_NOT_EXIST.
        const bool isKnown = QString(row.Codes).split(u' ').contains(refusal.Reason);
        Json error =
            Fields({{"code", isKnown ? refusal.Reason : Unexpected}, {"description", refusal.Message}});
        // Sent back as they came, so that the device can match the error to its request.
        for (const QString echoed : {"groupId", "requestId"})
            if (const Json* value = data.Find(echoed))
                error.Add(echoed, *value);
        if (row.Error)
            Tell(caller.Device, row.Error, error);
        // Whoever called Take gets the refusal as well, with its status.
        throw;
    }
}

// ---- Who asks

Ref<Group> Groups::GroupOf(const Json& data) const {
    const QString id = TextAt(data, "groupId");
    for (const Ref<Group>& group : groups_)
        if (group->Id == id)
            return group;
    throw Refusal(404, "GROUP_DOES_NOT_EXIST", "There is no such group.");
}

// Asks only that the profile is a member, on whatever device. The device of the seat stays empty,
// and Left is not touched.
Groups::Seat Groups::MemberOf(const Claims& caller, const Json& data) const {
    const Ref<Group> group = GroupOf(data);
    const Ref<GroupMember> member = group->Find(caller.Profile);
    if (!member)
        throw Refusal(403, "PROFILE_NOT_IN_GROUP", "The profile is not in this group.");
    return {group, member, {}};
}

// Stricter than MemberOf: the calling device itself must take part. It also changes the member,
// although it is const, by clearing Left; a handler that only looks should use MemberOf.
Groups::Seat Groups::SeatOf(const Claims& caller, const Json& data) const {
    const Ref<Group> group = GroupOf(data);
    const Ref<GroupMember> member = group->Find(caller.Profile);
    if (!member || !member->Find(caller.Device))
        throw Refusal(403, "DEVICE_NOT_IN_GROUP", "The device is not in this group.");
    member->Left.reset(); // whoever does something is there, also by phone
    return {group, member, *member->Find(caller.Device)};
}

// Makes the member with the calling device as its first, but adds it to no group; that is left to
// Create and Join. A refusal therefore changes nothing.
Ref<GroupMember> Groups::NewMember(const Claims& caller, const Json& data) const {
    const Ref<Account> account = CallersAccount(server_, caller);
    const Ref<Profile> profile = ProfileOf(*account, caller.Profile);
    if (account->Standing != Standing::Active || profile->Attributes[u"kidsModeEnabled"].ToBool())
        throw Refusal(403, Unexpected, "Only subscribers who are no children watch together.");
    const auto member = New<GroupMember>();
    member->Id = NewId();
    member->Profile = profile->Id;
    member->Name = TextAt(data, "profileName");
    member->Avatar = TextAt(data, "profileAvatarId");
    member->Devices = {NewDevice(caller, data)};
    return member;
}

// ---- Who is told

void Groups::Tell(const QString& device, const char* event, const Json& data) const {
    server_.Socket.Send(device, QString("urn:pryx:event:tandro:coreServices:") + event, data);
}

// Also the devices that take no part, so that they can offer to.
void Groups::TellProfile(const GroupMember& member, const char* event, const Json& data, const QString& but)
    const {
    for (const QString& device : server_.Socket.Devices(member.Profile))
        if (device != but)
            Tell(device, event, data);
}

// Reaches only devices that take part and are connected, unlike TellProfile, which goes to all
// connected devices of the profile.
void Groups::TellWatchers(const Group& group, const char* event, const Json& data) const {
    for (const Ref<GroupMember>& member : group.Members)
        for (const GroupDevice& device : member->Devices)
            if (Contains(server_.Socket.Devices(member->Profile), device.Device))
                Tell(device.Device, event, data);
}

// The new member must be in the group already, as it is looked up by profile. The calling device
// is left out because it gets its own answer, "group:created" or "group:joined".
void Groups::TellOfNewMember(const Group& group, const Claims& caller) const {
    const Json joined = Fields({{"groupId", group.Id}, {"profile", group.Find(caller.Profile)->Shown()}});
    for (const Ref<GroupMember>& member : group.Members)
        TellProfile(*member, "group:profileJoined", joined, caller.Device);
}

// ---- Who is there

bool Groups::IsScreen(const Claims& caller) const {
    return Contains(server_.Socket.Devices(caller.Profile), caller.Device);
}

// One connected device is enough, whichever of the member's it is.
bool Groups::IsThere(const GroupMember& member) const {
    const auto screens = server_.Socket.Devices(member.Profile);
    return std::ranges::any_of(member.Devices, [&](const GroupDevice& each) {
        return Contains(screens, each.Device);
    });
}

// Both are held by value, so they live on when the lists let go of them below. Anybody looping
// over groups_ or Members has to loop over a copy, since this removes from both.
void Groups::TakeOut(Ref<Group> group, Ref<GroupMember> leaver) {
    const bool wasHost = leaver == group->Members[0];
    const Json left = Leaving(*group, *leaver);
    // Told before the removal, so that the leaver's own devices hear of it too. If the leaver was
    // away, MakeHost has told the others, and only the leaver is told now.
    for (const Ref<GroupMember>& member : group->Members)
        if (!leaver->IsAway || member == leaver) // else the others know
            TellProfile(*member, "group:profileLeft", left);
    group->Members.RemoveAt(std::ranges::find(group->Members, leaver) - group->Members.begin());
    // Someone who accepted without a screen and never came has Left equal to Joined. Such a
    // leaving does not set Parted, and so does not end a paused film for the rest.
    const bool wasThere = !leaver->Left || *leaver->Left > leaver->Joined;
    if (wasThere && !group->Find(leaver->Profile)) // else it has just accepted once more
        group->Parted = Clock::Now();
    // Each member gets 0, 1 or 2 points, for being away and for having gone, and the fewest come
    // first. The sort is stable, so among equals the earlier one becomes the host.
    if (wasHost) // the next is somebody who is there
        std::ranges::stable_sort(group->Members, {}, [this](const auto& each) {
            return each->IsAway + HasGone(*each);
        });
    if (group->Members.empty())
        groups_.RemoveAt(std::ranges::find(groups_, group) - groups_.begin());
}

// Out of older groups that are done, or in which nobody waits for this member. A film that runs ends for
// nobody who sits before it.
void Groups::LeaveForNewer(const GroupMember& next, bool hasJustAccepted) {
    // A copy, because TakeOut may drop a group from groups_ on the way.
    for (const Ref<Group>& group : List(groups_)) {
        const Ref<GroupMember> member = group->Find(next.Profile);
        // The newer group itself is passed over here too, as its member joined at the very same
        // moment.
        if (!member || member->Joined >= next.Joined)
            continue;
        bool isAlone = !group->Playhead.IsPlaying; // before a film that stands still
        DateTime since = group->Playhead.Changed;
        for (const Ref<GroupMember>& other : group->Members)
            if (other != member) {
                isAlone = isAlone && HasGone(*other);
                // The wait counts from the later of the last change and the last leaving. Paused
                // at 20:00 and left by the other at 20:03, the group is given up from 20:08, or at
                // once if the member has just accepted elsewhere.
                since = std::max(since, other->Left.value_or(since));
            }
        const bool isEnough = hasJustAccepted || Clock::Now() - since >= TimeForOthers;
        // The last case lets go of a group that the member has already gone from, even if others
        // still watch there.
        if (group->IsDone() || (isAlone && isEnough) || (hasJustAccepted && HasGone(*member)))
            TakeOut(group, member);
    }
}

// A film that is over holds nothing more; after an episode there may be another.
void Groups::GiveUpPlaces(const Ref<Group>& group) {
    const bool isSeen =
        group->Playhead.IsOver() && !Catalogue::Get().Find(group->Playhead.ContentId)->IsEpisode();
    // Members is copied for the loop, but its size is read afresh in each round. With two members
    // gone for 4 h and for 10 min, in that order, the first is taken out; the second is then
    // alone, has only 5 min, and goes too.
    for (const Ref<GroupMember>& member : List(group->Members)) {
        const TimeSpan kept = isSeen ? 0s : group->Members.size() == 1 ? 5min : 4h;
        // Left is read only once HasGone holds; for a member who is there it may be empty.
        if (HasGone(*member) && Clock::Now() - *member->Left >= kept)
            TakeOut(group, member);
    }
}

// The host before keeps the place, and is announced on coming back.
void Groups::MakeHost(Group& group, const Ref<GroupMember>& next) const {
    // Kept before the rotation, which puts another member first. With A, B, C, D and C as next,
    // the order becomes C, A, B, D.
    const Ref<GroupMember> before = group.Members[0];
    const auto place = std::ranges::find(group.Members, next);
    std::rotate(group.Members.begin(), place, place + 1);
    // Hides the former host from the others in ShownTo, and tells TakeOut that they know already.
    // Join clears it when the member comes back.
    before->IsAway = true;
    for (const Ref<GroupMember>& member : group.Members)
        if (member != before)
            TellProfile(*member, "group:profileLeft", Leaving(group, *before));
}

// The order matters: places are given up first, then members leave for newer groups, and only
// those who remain can become host or keep the group alive.
void Groups::WatchOver() {
    constexpr TimeSpan Interval = 10s;
    // Groups are dropped during the loop, here and in TakeOut, hence the copy.
    for (const Ref<Group>& group : List(groups_)) {
        GiveUpPlaces(group);
        for (const Ref<GroupMember>& member : List(group->Members))
            LeaveForNewer(*member, false);
        // TakeOut has removed such a group from groups_ already, and there is no Members[0] to
        // look at below.
        if (group->Members.empty())
            continue;
        const auto there =
            std::ranges::find_if(group->Members, [this](const auto& member) { return IsThere(*member); });
        if (there != group->Members.end()) {
            group->LastSeen = Clock::Now();
            const GroupMember& host = *group->Members[0];
            // Both times have to pass: the film over for 30 s and the host gone for 30 s. A host
            // who left long before the end still has the 30 s after it.
            if (group->Playhead.IsOver(TimeForHost) && HasGone(host) &&
                Clock::Now() - *host.Left >= TimeForHost)
                MakeHost(*group, Ref(*there)); // somebody has to choose what comes next
        } else if (group->Playhead.IsOver(TimeAfterFilm) && Clock::Now() - group->LastSeen >= TimeAfterFilm) {
            // Everybody is told while the list is whole, and the group is then dropped in one
            // step, without choosing a new host for each leaver as TakeOut would.
            for (const Ref<GroupMember>& member : group->Members)
                TellProfile(*member, "group:profileLeft", Leaving(*group, *member));
            groups_.RemoveAt(std::ranges::find(groups_, group) - groups_.begin());
        }
    }
    // Each run sets the timer anew, so a run from Create or CreatePlayhead also puts off the next
    // one. Without groups it stops, until Create calls again.
    watch_ = groups_.empty() ? Timer() : Timer(Interval, [this] { WatchOver(); });
}

// ---- Groups

void Groups::Create(const Claims& caller, const Json& data) {
    // This and NewPlayhead may refuse; both come before groups_.Add, so no half-made group is left
    // behind.
    const Ref<GroupMember> host = NewMember(caller, data);
    const auto group = New<Group>();
    group->Id = NewId();
    group->InviteLink = server_.Origin() + "/control/groups/join?groupId=" + group->Id;
    group->Members = {host};
    group->Playhead = NewPlayhead(data, *host, host->Devices[0]);
    groups_.Add(group);
    // Brings the newest group to the front: G2, G1 and the added G3 become G3, G2, G1. TellState
    // lists them in this order.
    std::rotate(groups_.begin(), groups_.end() - 1, groups_.end());
    // Takes the host out of older groups that are done before the answer goes out, so that a
    // device asking for its groups next does not find them.
    WatchOver();

    const Json request = Fields({{"requestId", group->Playhead.RequestId}});
    Tell(caller.Device, "group:created", Merged(request, group->ShownTo(*host, caller.Device)));
    TellWatchers(*group, "playhead:playheadUpdated", group->ShownPlayhead());
    TellOfNewMember(*group, caller);
}

void Groups::Join(const Claims& caller, const Json& data) {
    const Ref<Group> group = GroupOf(data);
    const bool isScreen = IsScreen(caller);
    const Ref<GroupMember> before = group->Find(caller.Profile);
    // A member who is there, or who comes back on a screen, keeps its place and gains a device. An
    // acceptance without a screen for a member who has gone falls to the other branch, which gives
    // a fresh place with a new Joined.
    if (before && (isScreen || !HasGone(*before))) {
        // Asked before the limit, so a device that is in already hears that and not that there are
        // too many.
        if (before->Find(caller.Device))
            throw Refusal(409, "DEVICE_ALREADY_IN_GROUP", "The device is in this group already.");
        if (before->Devices.size() >= MostDevices)
            throw Refusal(409, "MAX_DEVICES_PER_PROFILE_PER_GROUP", "The profile has too many devices here.");
        before->Devices.push_back(NewDevice(caller, data));
        if (isScreen) {
            before->Left.reset();
            LeaveForNewer(*before, true);
        }
        TellProfile(*before, "group:deviceJoined", Shown(*group, before->Devices.back()), caller.Device);
        // Reads and clears the mark in one step, so a former host is announced once, with the
        // first device that comes back.
        if (std::exchange(before->IsAway, false))
            TellOfNewMember(*group, caller);
    } else {
        // A member who replaces its own older place is let in even at seven; the group then holds
        // eight until TakeOut below.
        if (!before && group->Members.size() >= MostMembers)
            throw Refusal(409, "GROUP_FULL", "The group is full.");
        const Ref<GroupMember> member = NewMember(caller, data);
        // Marks that no screen has come yet; TakeOut tells by it that this member was never there.
        if (!isScreen)
            member->Left = member->Joined;
        // Added before the older place is taken out. The other way round, a group of one would run
        // empty and be dropped from groups_, and the leaving would count as a parting.
        group->Members.Add(member);
        if (before)
            TakeOut(group, before); // invited once more
        TellOfNewMember(*group, caller);
        LeaveForNewer(*member, true);
    }
    // Answered last, when host and members are settled. The member is looked up again because
    // either branch may have been taken.
    Tell(caller.Device, "group:joined", group->ShownTo(*group->Find(caller.Profile), caller.Device));
}

// Takes the whole profile out with all its devices, and may be asked from a device that takes no
// part.
void Groups::Leave(const Claims& caller, const Json& data) {
    const auto [group, leaver, device] = MemberOf(caller, data);
    TakeOut(group, leaver);
}

void Groups::LeaveWithDevice(const Claims& caller, const Json& data) {
    const auto [group, member, device] = SeatOf(caller, data);
    std::erase_if(member->Devices, [&](const GroupDevice& each) { return each.Device == caller.Device; });
    // SeatOf has just cleared Left, so it is set again here if none of the remaining devices is
    // connected. The member keeps its place until GiveUpPlaces finds that its time is up.
    if (!IsThere(*member))
        member->Left = Clock::Now();
    GiveUpPlaces(group); // before the answer: the device may ask for its groups at once
    TellProfile(*member, "group:deviceLeft", Shown(*group, device));
}

void Groups::TellState(const Claims& caller, const Json& data) {
    Json items = Json::Array();
    // With a groupId, only that group is shown, and a caller who is no member is refused. Without
    // one, all groups of the profile are shown, and the list may be empty.
    for (const Ref<Group>& group : data.Find(u"groupId") ? List{MemberOf(caller, data).Group} : groups_)
        if (const Ref<GroupMember> member = group->Find(caller.Profile))
            items.Add(group->ShownTo(*member, caller.Device));
    Tell(caller.Device, "group:groupStateAcknowledged", Fields({{"items", items}}));
}

// ---- The play-head

void Groups::CreatePlayhead(const Claims& caller, const Json& data) {
    const auto [group, member, device] = SeatOf(caller, data);
    if (member != group->Members[0])
        throw Refusal(403, "UNAUTHORIZED", "Only the host chooses the title.");
    // The caller has to name the play-head it wants to replace. If two devices of the host choose
    // the next title at once, the second names one that is gone and is refused, so the first
    // choice stands.
    if (data[u"currentPlayheadId"].ToText() != group->Playhead.Id)
        throw Refusal(409, "PLAYHEAD_ALREADY_EXISTS", "The group has gone on already.");
    // Read before the exchange, so that a bad play state is refused with the old play-head still
    // in place.
    const bool isPlaying = IsPlaying(data);
    const GroupPlayhead before = std::exchange(group->Playhead, NewPlayhead(data, *member, device));
    group->Playhead.IsPlaying = isPlaying;
    WatchOver();                        // whoever has accepted another invitation is not taken along
    if (!group->Find(caller.Profile)) { // and a title that nobody starts is none: the next host chooses
        group->Playhead = before;
        return;
    }
    TellWatchers(*group, "playhead:playheadUpdated", group->ShownPlayhead());
}

// The common way of Play, Pause and Seek. The whole change is written and then sent to the
// watchers, the caller among them if connected.
void Groups::Move(const Claims& caller, const Json& data, GroupPlayhead::Reason why, bool isPlaying) {
    const auto [group, member, device] = SeatOf(caller, data);
    GroupPlayhead& playhead = group->Playhead;
    // Stops a late command for the title before from moving the new one.
    if (TextAt(data, "playheadId") != playhead.Id)
        throw Refusal(409, Unexpected, "The group watches something else.");
    // May refuse, and so comes before the other fields change. Position and Changed belong
    // together, as PositionNow counts on from them.
    playhead.Position = TimeAt(data, u"playheadPositionMs");
    playhead.IsPlaying = isPlaying;
    playhead.Changed = Clock::Now();
    playhead.Why = why;
    playhead.ByMember = member->Id;
    playhead.ByDevice = device.Id;
    TellWatchers(*group, "playhead:playheadUpdated", group->ShownPlayhead());
}

void Groups::Play(const Claims& caller, const Json& data) {
    Move(caller, data, GroupPlayhead::Played, true);
}

void Groups::Pause(const Claims& caller, const Json& data) {
    Move(caller, data, GroupPlayhead::Paused, false);
}

// A seek names the play state as well, so the film runs on or stands still after it as the caller
// says.
void Groups::Seek(const Claims& caller, const Json& data) {
    Move(caller, data, GroupPlayhead::Seeked, IsPlaying(data));
}

// Goes through MemberOf, so that a check alone does not clear Left and make someone who has gone
// seem present.
void Groups::CheckLatency(const Claims& caller, const Json& data) {
    const Json answer = Fields({
        {"checkRequestedAtTime", TextAt(data, "checkRequestedAtTime")},
        {"checkRequestedId", TextAt(data, "checkRequestedId")},
        {"nextCheckDelayMs", NextCheckDelayMs},
        {"playheadUpdated", MemberOf(caller, data).Group->ShownPlayhead()},
    });
    Tell(caller.Device, "latencyCheck:latencyCheckAcknowledged", answer);
}

// Passed on and not stored: the play-head stays as it is, though SeatOf notes that the sender is
// there.
void Groups::React(const Claims& caller, const Json& data) {
    const auto [group, member, device] = SeatOf(caller, data);
    const Json reaction = Fields({
        {"groupId", group->Id},
        {"playheadId", TextAt(data, "playheadId")},
        {"reactionId", TextAt(data, "reactionId")},
        {"groupProfileId", member->Id},
        {"groupDeviceId", device.Id},
        {"playheadPostionMs", qint64(TimeAt(data, u"playheadPositionMs") / 1ms)}, // spelled so
    });
    TellWatchers(*group, "reactions:reactionMulticasted", reaction);
}

} // namespace LocalService
