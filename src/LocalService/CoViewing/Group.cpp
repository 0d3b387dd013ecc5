/*
 * Works out where a group stands from the last change of its play-head, and writes that as JSON
 * for the devices. Nothing ticks here: position and end are computed from Position, Changed and
 * the clock on each call, so those two have to be set together.
 */
#include "Group.h"

#include "LocalService/Media/Films.h"

namespace LocalService {

static qint64 Milliseconds(TimeSpan span) {
    return span / 1ms;
}

const GroupDevice* GroupMember::Find(const QString& device) const {
    const auto found = std::ranges::find(Devices, device, &GroupDevice::Device);
    return found == Devices.end() ? nullptr : &*found;
}

Json GroupMember::Shown() const {
    return Fields({
        {"groupProfileId", Id},
        {"profileName", Name},
        {"profileAvatarId", Avatar},
        {"deviceCount", int(Devices.size())},
        {"joinedTimestamp", Joined.ToText()},
    });
}

// Set to 10 min and played 5 min ago, it gives 15 min; paused, it stays at 10. It never passes
// Duration.
TimeSpan GroupPlayhead::PositionNow() const {
    return std::min(Position + (IsPlaying ? Clock::Now() - Changed : 0s), Duration);
}

// Played from 90 min with the credits at 100, it holds 10 min after the change, plus since. Paused
// before that point it never holds, however long ago; paused behind it, only since has to pass.
bool GroupPlayhead::IsOver(TimeSpan since) const {
    const Film& film = FilmFor(ContentId);
    const TimeSpan ahead = std::max(film.Credits, film.SceneEnd) - Position;
    return (IsPlaying || ahead <= 0s) && Clock::Now() - Changed >= std::max(ahead, TimeSpan()) + since;
}

Ref<GroupMember> Group::Find(const QString& profile) const {
    for (const Ref<GroupMember>& member : Members)
        if (member->Profile == profile)
            return member;
    return {};
}

// A pause counts as the end once somebody has left for good after it. The next play, pause or seek
// moves Changed past Parted and revives the group.
bool Group::IsDone() const {
    const bool hasBegun = Playhead.IsPlaying || Playhead.Why != GroupPlayhead::Created;
    return Playhead.IsOver() || !hasBegun || (!Playhead.IsPlaying && Parted >= Playhead.Changed);
}

Json Group::ShownTo(const GroupMember& member, const QString& device) const {
    Json profiles = Json::Array();
    // A member who is away is hidden from the others but still sees itself.
    for (const Ref<GroupMember>& each : Members)
        if (!each->IsAway || each.Get() == &member)
            profiles.Add(each->Shown());
    const GroupDevice* own = member.Find(device);
    const Json state = Fields({
        {"groupId", Id},
        {"hostGroupProfileId", Members[0]->Id},
        {"inviteLink", InviteLink},
        {"profiles", profiles},
    });
    return Fields(
        {{"groupProfileId", member.Id}, {"groupDeviceId", own ? own->Id : QString()}, {"groupState", state}}
    );
}

Json Group::ShownPlayhead() const {
    return Fields({
        {"groupId", Id},
        {"contentId", Playhead.ContentId},
        {"playheadId", Playhead.Id},
        {"requestId", Playhead.RequestId},
        {"currentPlayheadPositionMs", Milliseconds(Playhead.PositionNow())},
        {"playState", Playhead.IsPlaying ? "playing" : "paused"},
        {"lastChangeTime", Playhead.Changed.ToText()},
        {"lastUpdatePlayheadPositionMs", Milliseconds(Playhead.Position)},
        {"lastUpdateReason", int(Playhead.Why)},
        {"lastUpdateInitiatingGroupProfileId", Playhead.ByMember},
        {"lastUpdateInitiatingGroupDeviceId", Playhead.ByDevice},
    });
}

} // namespace LocalService
