/*
 * Reports which marks of a title the play-head has reached or left. The constructor fixes the
 * recap, intro and credits ranges; AdvanceTo is then called with each new position and compares it
 * with them. What was already reported is kept in triggered_, which makes repeated calls at the
 * same place return nothing new. Going back before the up-next mark clears the credits' entries
 * there, but not those of recap and intro.
 */
#include "PlaybackMilestones.h"

#include "Pryx/Logic/Diagnostics/Diagnostics.h"

namespace Pryx::Logic {

using enum MilestoneType;

static void Log(const char* message, const KavoMedia& media) {
    Core::Logger::Current()->Log(QString(message).arg(media.ContentId), LogCategories::Application);
}

PlaybackMilestones::PlaybackMilestones(
    const KavoMedia& media, TimeSpan startPosition, TimeSpan skipCreditsMinimumDelta
)
    : upNext_(media.Milestones.UpNext()),
      storyEnd_(media.Milestones.StoryEnd()) {
    // A start inside a section keeps it, a start at its end does not: for an intro from 60 to 90
    // s, 75 s keeps it and 90 s drops it.
    const auto add = [&](MilestoneType startType, MilestoneType endType, auto start, auto end) {
        if (start && end && startPosition < *end)
            sections_.push_back({startType, endType, {*start, *end}});
    };
    add(RecapStart, RecapEnd, media.Milestones.RecapStart(), media.Milestones.RecapEnd());
    add(IntroStart, IntroEnd, media.Milestones.IntroStart(), media.Milestones.IntroEnd());
    if (upNext_)
        FindCredits(media, skipCreditsMinimumDelta);
}

// Credits lie between the up-next mark or the end of a scene and the start of the next scene.
void PlaybackMilestones::FindCredits(const KavoMedia& media, TimeSpan minimumDelta) {
    // With up-next at 100 s, scenes at 120-130 s and 200-210 s and a minimum of 5 s, the credits
    // are 100-120 s and 130-200 s. Equal counts also keep ends[i - 1] within bounds.
    List<TimeSpan> starts = media.Milestones.TagStartList();
    List<TimeSpan> ends = media.Milestones.TagEndList();
    if (starts.size() != ends.size())
        return Log(
            "Number of milestone start tags is different than number of end tags for content Id: %1", media
        );
    std::ranges::sort(starts);
    std::ranges::sort(ends);
    for (std::size_t i = 0; i < starts.size(); ++i) {
        TimeSpan begin = i == 0 ? *upNext_ : ends[i - 1];
        // Continues from the first scene end after the last credits. If none lies before this
        // start, there is no gap: two starts at 120 s give one range.
        if (!credits_.empty()) {
            const auto after = std::ranges::upper_bound(ends, credits_.back().End);
            if (after == ends.end() || *after >= starts[i])
                continue;
            begin = *after;
        }
        // Until a range is found, the minimum is measured from the up-next mark, not from begin.
        if (starts[i] - (credits_.empty() ? *upNext_ : begin) >= minimumDelta)
            credits_.push_back({begin, starts[i]});
        else
            Log("Skip credits not created for content Id %1 because the seek position is too close to the up "
                "next position.",
                media);
    }
}

std::vector<PlaybackMilestones::Reached> PlaybackMilestones::AdvanceTo(TimeSpan position) {
    const bool isInCredits = upNext_ && position >= *upNext_;
    if (!isInCredits) {
        // The ended credits are returned alone; a section at this position is reported by the next
        // call.
        const std::vector<Reached> ended = LeaveCredits();
        if (!ended.empty()) // credits end before an intro begins: its button takes the place of theirs
            return ended;
    }
    for (const auto& [start, end, range] : sections_) {
        // Trigger records the mark, so it must stay last in the condition, after the position has
        // been checked.
        if (range.Contains(position) && Trigger(start, range))
            return {{start, range}};
        if (position >= range.End && HasTriggered(start, range) && Trigger(end, range))
            return {{end, range}};
    }
    if (!isInCredits)
        return {};
    const Range upNext{*upNext_, *upNext_};
    // Once up-next is reported, credits stay silent until the play-head goes back before that
    // mark.
    if (HasTriggered(UpNext, upNext))
        return {};
    // A missing story end compares as less than up-next, so UpNext is then reported at once. With
    // up-next at 100 s and story end at 210 s, it waits until the position is past 210 s.
    if (storyEnd_ > upNext_ && position <= *storyEnd_) // a scene is still to come
        return AdvanceInCredits(position);
    Trigger(UpNext, upNext);
    return {{UpNext, upNext}};
}

std::vector<PlaybackMilestones::Reached> PlaybackMilestones::AdvanceInCredits(TimeSpan position) {
    std::vector<Reached> reached;
    const auto current =
        std::ranges::find_if(credits_, [=](const Range& each) { return each.Contains(position); });
    // Inside a range only its start can be reported. The end of a range that was jumped out of
    // waits until the position lies outside all credits, so one call may return several ends.
    if (current != credits_.end()) {
        if (Trigger(TagStart, *current))
            reached.push_back({TagStart, *current});
        return reached;
    }
    for (const Range& range : credits_)
        if (range.End <= position && HasTriggered(TagStart, range) && Trigger(TagEnd, range))
            reached.push_back({TagEnd, range});
    return reached;
}

// After going back into the film, the user comes to its credits anew.
std::vector<PlaybackMilestones::Reached> PlaybackMilestones::LeaveCredits() {
    std::vector<Reached> reached;
    for (const Range& range : credits_)
        if (HasTriggered(TagStart, range) && !HasTriggered(TagEnd, range))
            reached.push_back({TagEnd, range});
    // Runs after the loop, which still needs these entries to find credits that were begun but not
    // ended.
    std::erase_if(triggered_, [](const auto& each) {
        return each.first == UpNext || each.first == TagStart || each.first == TagEnd;
    });
    return reached;
}

// The key is type and start, so the range's end plays no part.
bool PlaybackMilestones::HasTriggered(MilestoneType type, const Range& range) const {
    return triggered_.contains({type, range.Start});
}

bool PlaybackMilestones::Trigger(MilestoneType type, const Range& range) {
    return triggered_.insert({type, range.Start}).second;
}

} // namespace Pryx::Logic
