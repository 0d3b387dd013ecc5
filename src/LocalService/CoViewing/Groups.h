#pragma once
// Groups: the co-viewing service. It hears and answers on the event socket, and keeps its groups in memory.
// A member is there with a screen in the group that has not left by itself, also while its connection is
// lost. Others have only accepted the invitation, or have gone: they keep their places for as long as there
// is something to come back to. A newer invitation takes its receiver out of groups that are done. A group
// ends with its last member, or when nobody is there any more some minutes after its film.

#include "Group.h"
#include "LocalService/Server/Server.h"

namespace LocalService {

class Groups : public Object {
public:
    explicit Groups(Server& server) : server_(server) {}

    static QStringList Requests(); // "group:joinRequested"

    // A refusal is thrown; where the protocol has an event for it, the device is sent that first.
    void Take(const QString& request, const Claims& caller, const Json& data);

    const List<Ref<Group>>& All() const { return groups_; } // the newest first

private:
    struct Row;
    static const Row Rows[];

    struct Seat {
        Ref<LocalService::Group> Group;
        Ref<GroupMember> Member;
        GroupDevice Device;
    };

    void Create(const Claims& caller, const Json& data);
    void Join(const Claims& caller, const Json& data);
    void Leave(const Claims& caller, const Json& data);
    void LeaveWithDevice(const Claims& caller, const Json& data);
    void TellState(const Claims& caller, const Json& data);
    void CreatePlayhead(const Claims& caller, const Json& data);
    void Play(const Claims& caller, const Json& data);
    void Pause(const Claims& caller, const Json& data);
    void Seek(const Claims& caller, const Json& data);
    void CheckLatency(const Claims& caller, const Json& data);
    void React(const Claims& caller, const Json& data);

    Ref<Group> GroupOf(const Json& data) const;
    Seat MemberOf(const Claims& caller, const Json& data) const; // without a device
    Seat SeatOf(const Claims& caller, const Json& data) const;
    Ref<GroupMember> NewMember(const Claims& caller, const Json& data) const;
    void Move(const Claims& caller, const Json& data, GroupPlayhead::Reason why, bool isPlaying);

    void Tell(const QString& device, const char* event, const Json& data) const;
    void TellProfile(const GroupMember& member, const char* event, const Json& data, const QString& but = {})
        const;
    void TellWatchers(const Group& group, const char* event, const Json& data) const;
    void TellOfNewMember(const Group& group, const Claims& caller) const;

    // A phone accepts invitations; only a screen is there, and can go.
    bool IsScreen(const Claims& caller) const;
    bool IsThere(const GroupMember& member) const;
    bool HasGone(const GroupMember& member) const { return member.Left && !IsThere(member); }

    void TakeOut(Ref<Group> group, Ref<GroupMember> leaver); // the last member ends the group
    void LeaveForNewer(const GroupMember& next, bool hasJustAccepted);
    void GiveUpPlaces(const Ref<Group>& group);
    void MakeHost(Group& group, const Ref<GroupMember>& next) const;
    void WatchOver();

    Server& server_;
    List<Ref<Group>> groups_;
    Timer watch_;
};

} // namespace LocalService
