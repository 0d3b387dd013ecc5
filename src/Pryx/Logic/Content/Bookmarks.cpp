/*
 * Turns milestones and dates from the service into plain values and works out how far a viewer has
 * got in a video. MilestoneTimes keeps one int per milestone in arrival order, -1 standing for one
 * without a usable offset: Read refills the list, Write gives it back and the queries skip the
 * negatives. A Bookmark gets its completeness share when it is built, and Compare later measures
 * the playhead against that share.
 */
#include "Bookmarks.h"

#include "CommonRecords.h"

namespace Pryx::Logic {

std::optional<TimeSpan> MilestoneTimes::First() const {
    const auto found = std::ranges::find_if(offsets_, [](int offset) { return offset >= 0; });
    return found == offsets_.end() ? std::nullopt : std::optional(std::chrono::milliseconds(*found));
}

List<TimeSpan> MilestoneTimes::All() const {
    List<TimeSpan> all;
    for (int offset : offsets_)
        if (offset >= 0)
            all.Add(std::chrono::milliseconds(offset));
    return all;
}

void MilestoneTimes::Read(const Json& json) {
    offsets_.clear();
    if (json.GetKind() != Json::Kind::Array)
        return;
    for (const Json& milestone : json.Members()) {
        int offset = -1;
        // The first offset entry of zero or more wins; a missing or negative startMillis leaves
        // -1, so a later offset entry is still tried. Values above INT_MAX are cut to it:
        // 3000000000 becomes 2147483647.
        for (const Json& time : milestone[u"milestoneTime"].Members())
            if (time[u"type"].ToText().compare(u"offset", Qt::CaseInsensitive) == 0 && offset < 0)
                offset = int(std::clamp<qint64>(time[u"startMillis"].ToInteger().value_or(-1), -1, INT_MAX));
        offsets_.push_back(offset);
    }
    offsets_.shrink_to_fit();
}

Json MilestoneTimes::Write() const {
    Json milestones = Json::Array();
    for (int offset : offsets_) {
        Json& times = milestones.Add(Json::Object()).Add("milestoneTime", Json::Array());
        // A milestone without an offset still gets an object with an empty milestoneTime, so
        // reading the result back gives as many entries.
        if (offset >= 0) {
            Json& time = times.Add(Json::Object());
            time.Add("type", "offset");
            time.Add("startMillis", offset);
        }
    }
    return milestones;
}

void DateOrTimestamp::Read(const Json& json) {
    bool isNumber = false;
    const double milliseconds = json.ToText().toDouble(&isNumber);
    // The bound keeps the cast within qint64 and turns away infinity and NaN; a fraction of a
    // millisecond is cut off.
    const Json date = isNumber && std::abs(milliseconds) < 1e15 ? Json(qint64(milliseconds)) : json;
    const auto rule = isNumber ? Rule::UnixTime : Rules();
    Ground::Detail::ReadItem<DateTime>(date, *this, rule);
}

Bookmark::Bookmark(const BookmarkUpsert& written)
    : ContentId(written.ContentId),
      UserMetadata(New<BookmarkUserMetadata>()) {
    static_cast<DateTime&>(UserMetadata->OccurredOn) =
        DateTime::FromUnix(std::chrono::milliseconds(written.OccurredOn));
    UserMetadata->PlayheadPosition = std::chrono::seconds(written.PlayheadInSeconds);
    UserMetadata->Runtime = std::chrono::seconds(written.RuntimeInSeconds);
    const std::optional<int> complete = written.ConsideredCompleteMediaInSeconds;
    // The cast avoids integer division: 5400 of 6000 seconds gives 0.9, not 0.
    UserMetadata->CompletenessCriteriaPercentage =
        complete && written.RuntimeInSeconds > 0 ? double(*complete) / written.RuntimeInSeconds : 1;
}

Bookmark::Bookmark(QString contentId, double completeness)
    : ContentId(std::move(contentId)),
      UserMetadata(New<BookmarkUserMetadata>()) {
    UserMetadata->CompletenessCriteriaPercentage = completeness;
}

Ref<Bookmark> Bookmark::FromBookmark(const Ref<Bookmark>& bookmark) {
    REQUIRE(bookmark);
    if (!bookmark->UserMetadata)
        throw InvalidOperation("Bookmark metadata is null.");
    auto copy = New<Bookmark>(*bookmark);
    copy->UserMetadata = New<BookmarkUserMetadata>(*bookmark->UserMetadata);
    return copy;
}

int Bookmark::Compare() const {
    // Handles the unstarted case before dividing; 0 therefore also means that there is nothing to
    // compare.
    if (!UserMetadata || UserMetadata->PlayheadPosition <= 0s)
        return 0;
    const double position = ToSeconds(UserMetadata->PlayheadPosition) / ToSeconds(UserMetadata->Runtime);
    const double complete = UserMetadata->CompletenessCriteriaPercentage;
    return position < complete ? -1 : position > complete ? 1 : 0;
}

} // namespace Pryx::Logic
