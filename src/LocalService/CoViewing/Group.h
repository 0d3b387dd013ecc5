#pragma once
// Group: people who watch one title in step, with the play-head that runs for all of them.

#include "Platform/Foundation/Foundation.h"

namespace LocalService {

struct GroupDevice {
    QString Id; // within the group
    QString Device;
    QString Name;
};

struct GroupMember : Object {
    QString Id; // within the group
    QString Profile;
    QString Name;
    QString Avatar;
    DateTime Joined = Clock::Now();
    std::vector<GroupDevice> Devices;
    std::optional<DateTime> Left; // when its last screen has left by itself; Joined when none has come yet
    bool IsAway = false;          // since then, so that the others have been told of its leaving

    const GroupDevice* Find(const QString& device) const; // null when it takes no part
    Json Shown() const;
};

struct GroupPlayhead {
    enum Reason { Seeked, Played, Paused, Created };

    QString Id;
    QString RequestId; // that has created it
    QString ContentId;
    TimeSpan Duration{};

    // The last change
    TimeSpan Position{};
    bool IsPlaying = false;
    DateTime Changed = Clock::Now();
    Reason Why = Created;
    QString ByMember;
    QString ByDevice;

    TimeSpan PositionNow() const;
    bool IsOver(TimeSpan since = 0s) const; // nothing but credits is left, for so long
};

struct Group : Object {
    QString Id;
    QString InviteLink;
    List<Ref<GroupMember>> Members; // the first is the host
    GroupPlayhead Playhead;
    DateTime LastSeen = Clock::Now(); // with somebody there on a screen
    DateTime Parted;                  // when somebody who had been there last left for good

    Ref<GroupMember> Find(const QString& profile) const; // absent when it is no member
    bool IsDone() const;                                 // for those who have accepted a newer invitation
    Json ShownTo(const GroupMember& member, const QString& device) const;
    Json ShownPlayhead() const;
};

} // namespace LocalService
