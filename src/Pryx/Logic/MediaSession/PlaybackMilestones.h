#pragma once
// PlaybackMilestones: which marks of a title a playback has come to. Recap and intro are reached once, also
// after seeking back; the credits each time that the play-head comes to them out of the film. The end of a
// range is reached only when its start was.

#include "Pryx/Logic/Content/Model/KavoAsset.h"

#include <set>

namespace Pryx::Logic {

class PlaybackMilestones {
public:
    struct Range {
        TimeSpan Start{};
        TimeSpan End{};

        bool Contains(TimeSpan position) const { return position >= Start && position < End; }
    };

    struct Reached {
        MilestoneType Type; // the tags stand for credits that can be skipped, up to a scene after them
        PlaybackMilestones::Range Range;
    };

    PlaybackMilestones() = default;
    PlaybackMilestones(const KavoMedia& media, TimeSpan startPosition, TimeSpan skipCreditsMinimumDelta);

    std::vector<Reached> AdvanceTo(TimeSpan position);

private:
    struct Section { // recap or intro
        MilestoneType StartType;
        MilestoneType EndType;
        PlaybackMilestones::Range Range;
    };

    void FindCredits(const KavoMedia& media, TimeSpan minimumDelta);
    std::vector<Reached> AdvanceInCredits(TimeSpan position);
    std::vector<Reached> LeaveCredits();
    bool HasTriggered(MilestoneType type, const Range& range) const;
    bool Trigger(MilestoneType type, const Range& range); // false the second time

    std::vector<Section> sections_; // that lie ahead at the start
    std::vector<Range> credits_;    // rising
    std::optional<TimeSpan> upNext_;
    std::optional<TimeSpan> storyEnd_;
    std::set<std::pair<MilestoneType, TimeSpan>> triggered_;
};

} // namespace Pryx::Logic
