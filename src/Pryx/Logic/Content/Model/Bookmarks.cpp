/*
 * Flattens the service's milestone lists, one per type, into a single list of marks, answers
 * questions about it and rebuilds the lists from it; bookmark dates and positions are handled
 * alongside. Milestones::Read replaces marks_ type by type, so the marks of one type keep their
 * arrival order, and the queries see only what the last Read left. Marks without an offset stay in
 * marks_ for Write, while First and All pass over them.
 */
#include "Bookmarks.h"

#include "CommonRecords.h"
#include "Interning.h"

namespace Pryx::Logic {

std::optional<TimeSpan> Milestones::First(MilestoneType type) const {
    const List<TimeSpan> all = All(type);
    // The first in arrival order, which need not be the smallest offset.
    return all.empty() ? std::nullopt : std::optional(all[0]);
}

List<TimeSpan> Milestones::All(MilestoneType type) const {
    List<TimeSpan> all;
    for (const Milestone& mark : marks_)
        if (mark.Type == type && mark.Milliseconds >= 0)
            all.Add(std::chrono::milliseconds(mark.Milliseconds));
    return all;
}

std::optional<TimeSpan> Milestones::StoryEnd() const {
    const std::optional<TimeSpan> credits = UpNext();
    const List<TimeSpan> scenes = TagEndList();
    // Tag ends count only when there are as many of them as tag starts, marks without an offset
    // left out on both sides; otherwise the credits alone decide. With credits at 5000 s and
    // scenes ending at 5200 s and 5400 s the story ends at 5400 s.
    if (!credits || scenes.empty() || scenes.size() != TagStartList().size())
        return credits;
    return std::max(*credits, *std::ranges::max_element(scenes));
}

bool Milestones::Any() const {
    // Looks at the type alone, so a tag start counts here even without an offset, unlike the other
    // three marks, which go through First.
    const bool hasTags = std::ranges::find(marks_, MilestoneType::TagStart, &Milestone::Type) != marks_.end();
    return UpNext() || RecapStart() || IntroStart() || hasTags;
}

void Milestones::Read(const Json& json) {
    marks_.clear();
    for (const auto& type : InfoOf<MilestoneType>().Entries())
        for (const Json& milestone : json[type.Wire].Members()) {
            std::optional<qint64> offset;
            for (const Json& time : milestone[u"milestoneTime"].Members())
                if (!offset && time[u"type"].ToText().compare(u"offset", Qt::CaseInsensitive) == 0)
                    offset = time[u"startMillis"].ToInteger();
            const int milliseconds = int(std::clamp<qint64>(offset.value_or(-1), -1, INT_MAX));
            marks_.push_back(
                {MilestoneType(type.Value),
                 milliseconds,
                 milestone[u"id"].ToText(),
                 Intern(milestone[u"title"].ToText())}
            );
        }
    marks_.shrink_to_fit();
}

Json Milestones::Write() const {
    Json milestones = Json::Object();
    for (const auto& type : InfoOf<MilestoneType>().Entries()) {
        Json list = Json::Array();
        for (const Milestone& mark : marks_) {
            if (mark.Type != MilestoneType(type.Value))
                continue;
            Json& written = list.Add(Json::Object());
            AddIfPresent(written, "id", mark.Id);
            AddIfPresent(written, "title", mark.Title);
            Json& times = written.Add("milestoneTime", Json::Array());
            // By now the id and title are written, so a mark without an offset keeps them beside
            // an empty milestoneTime.
            if (mark.Milliseconds < 0)
                continue;
            Json& time = times.Add(Json::Object());
            time.Add("type", "offset");
            time.Add("startMillis", mark.Milliseconds);
        }
        if (!list.Members().empty())
            milestones.Add(type.Wire, std::move(list));
    }
    return milestones;
}

void DateOrTimestamp::Read(const Json& json) {
    bool isNumber = false;
    const double milliseconds = json.ToText().toDouble(&isNumber);
    const Json date = isNumber && std::abs(milliseconds) < 1e15 ? Json(qint64(milliseconds)) : json;
    const auto rule = isNumber ? Rule::UnixTime : Rules();
    // Read as the DateTime base: the codec for DateOrTimestamp itself calls this method.
    Foundation::Detail::ReadItem<DateTime>(date, *this, rule);
}

Bookmark::Bookmark(const BookmarkUpsert& written)
    : ContentId(written.ContentId),
      UserMetadata(New<BookmarkUserMetadata>()) {
    // Assigns the base part, since DateOrTimestamp declares no assignment from a DateTime.
    static_cast<DateTime&>(UserMetadata->OccurredOn) =
        DateTime::FromUnix(std::chrono::milliseconds(written.OccurredOn));
    UserMetadata->PlayheadPosition = std::chrono::seconds(written.PlayheadInSeconds);
    UserMetadata->Runtime = std::chrono::seconds(written.RuntimeInSeconds);
    const std::optional<int> complete = written.ConsideredCompleteMediaInSeconds;
    // Without a credits position or a positive runtime the share is 1, the whole video.
    UserMetadata->CompletenessCriteriaPercentage =
        complete && written.RuntimeInSeconds > 0 ? double(*complete) / written.RuntimeInSeconds : 1;
}

Bookmark::Bookmark(QString contentId, double completeness)
    : ContentId(std::move(contentId)),
      UserMetadata(New<BookmarkUserMetadata>()) {
    // The playhead stays at zero, so Compare gives 0 and the bookmark is neither to be resumed nor
    // complete.
    UserMetadata->CompletenessCriteriaPercentage = completeness;
}

Ref<Bookmark> Bookmark::FromBookmark(const Ref<Bookmark>& bookmark) {
    REQUIRE(bookmark);
    if (!bookmark->UserMetadata)
        throw InvalidOperation("Bookmark metadata is null.");
    auto copy = New<Bookmark>(*bookmark);
    // Copying the record copies only the reference to the metadata; without this line, changes to
    // the copy would show in the source.
    copy->UserMetadata = New<BookmarkUserMetadata>(*bookmark->UserMetadata);
    return copy;
}

int Bookmark::Compare() const {
    if (!UserMetadata || UserMetadata->PlayheadPosition <= 0s)
        return 0;
    const double position = ToSeconds(UserMetadata->PlayheadPosition) / ToSeconds(UserMetadata->Runtime);
    const double complete = UserMetadata->CompletenessCriteriaPercentage;
    // With a share of 0.9, 3000 of 6000 seconds is 0.5 and gives -1, to be resumed; 5700 is 0.95
    // and gives 1, complete.
    return position < complete ? -1 : position > complete ? 1 : 0;
}

} // namespace Pryx::Logic
