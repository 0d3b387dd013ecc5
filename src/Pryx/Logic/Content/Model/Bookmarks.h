#pragma once
// Positions inside a video: those that the service marks, and those where a viewer has stopped. With the
// labels that the service puts on a title for this viewer.

#include "CustomJson.h"

namespace Pryx::Logic {

ENUM(
    MilestoneType,
    Unknown,
    RecapStart,
    RecapEnd,
    IntroStart,
    IntroEnd,
    UpNext,
    TagStart,
    TagEnd,
    FirstFrameEndCredits,
    LastFrameEndCredits
)
WIRE( // the list of a video that has them; some have none
    MilestoneType,
    "",
    "recap_start",
    "recap_end",
    "intro_start",
    "intro_end",
    "up_next",
    "tag_start",
    "tag_end",
    "",
    ""
)
FALLBACK(MilestoneType, Unknown)

struct Milestone {
    MilestoneType Type;
    int Milliseconds; // negative for a mark without an offset
    QString Id;
    QString Title;
};

// Where the service has marked a video, as offsets from its start. Scenes after the credits have tags.
class Milestones {
public:
    std::optional<TimeSpan> RecapStart() const { return First(MilestoneType::RecapStart); }
    std::optional<TimeSpan> RecapEnd() const { return First(MilestoneType::RecapEnd); }
    std::optional<TimeSpan> IntroStart() const { return First(MilestoneType::IntroStart); }
    std::optional<TimeSpan> IntroEnd() const { return First(MilestoneType::IntroEnd); }
    std::optional<TimeSpan> UpNext() const { return First(MilestoneType::UpNext); } // the credits begin
    List<TimeSpan> TagStartList() const { return All(MilestoneType::TagStart); }
    List<TimeSpan> TagEndList() const { return All(MilestoneType::TagEnd); }
    std::optional<TimeSpan> StoryEnd() const; // also the scenes after the credits are over
    const std::vector<Milestone>& Marks() const { return marks_; }
    bool Any() const; // that a player shows something for

    void Read(const Json& json);
    Json Write() const;

private:
    std::optional<TimeSpan> First(MilestoneType type) const;
    List<TimeSpan> All(MilestoneType type) const;

    std::vector<Milestone> marks_;
};

// A date as text, or in milliseconds since 1970.
struct DateOrTimestamp : DateTime {
    void Read(const Json& json);
    Json Write() const { return ToText(); }
};

struct BookmarkUserMetadata : RecordOf<BookmarkUserMetadata> {
    QString ProfileId;
    QString DeviceId;
    double CompletenessCriteriaPercentage = 0; // from this share of the runtime on, the video is complete
    DateOrTimestamp OccurredOn;
    TimeSpan PlayheadPosition{};
    TimeSpan Runtime{};

    RECORD(
        FIELD(ProfileId, "userId"),
        FIELD(DeviceId, "deviceId"),
        FIELD(CompletenessCriteriaPercentage, "ccp", SkipNull),
        FIELD(OccurredOn, "occurredOn", SkipNull),
        FIELD(PlayheadPosition, "playhead", SkipNull | Seconds),
        FIELD(Runtime, "runtime", SkipNull | Seconds)
    )
};

// What the player has written last; the service may not have heard of it yet.
struct BookmarkUpsert : RecordOf<BookmarkUpsert> {
    QString SeriesId;
    QString ContentId;
    QString FamilyId;
    QString MediaId;
    QString SeasonId;
    int PlayheadInSeconds = 0;
    std::optional<int> ConsideredCompleteMediaInSeconds; // where the credits begin
    int RuntimeInSeconds = 0;
    qint64 OccurredOn = 0; // in milliseconds since 1970

    bool IsComplete() const {
        return PlayheadInSeconds >= ConsideredCompleteMediaInSeconds.value_or(RuntimeInSeconds);
    }

    RECORD(
        FIELD(SeriesId, "seriesId"),
        FIELD(ContentId, "contentId"),
        FIELD(FamilyId, "familyId"),
        FIELD(MediaId, "mediaId"),
        FIELD(SeasonId, "seasonId"),
        FIELD(PlayheadInSeconds, "playheadInSeconds", SkipNull),
        FIELD(ConsideredCompleteMediaInSeconds, "consideredCompleteMediaInSeconds"),
        FIELD(RuntimeInSeconds, "runtimeInSeconds", SkipNull),
        FIELD(OccurredOn, "occurredOn", SkipNull)
    )
};

struct Bookmark : RecordOf<Bookmark> {
    Bookmark() = default;
    explicit Bookmark(const BookmarkUpsert& written);
    Bookmark(QString contentId, double completeness);
    static Ref<Bookmark> FromBookmark(const Ref<Bookmark>& bookmark); // a copy that shares nothing

    QString ContentId;
    Ref<BookmarkUserMetadata> UserMetadata;

    bool ShouldResume() const { return Compare() < 0; }
    bool IsPlaybackComplete() const { return Compare() > 0; }
    bool ShouldBeDisplayed() const { return ShouldResume(); }

    RECORD(FIELD(ContentId, "contentId"), FIELD(UserMetadata, "userMeta"))

private:
    int Compare() const; // the position with where the video is complete; 0 also at the very start
};

class ILastBookmarkService {
public:
    virtual ~ILastBookmarkService() = default;
    virtual Ref<BookmarkUpsert> Get() const = 0; // absent when there is none
    virtual void Clear() = 0;
};

// ---- Labels

struct WatchlistLabel : RecordOf<WatchlistLabel> {
    std::optional<bool> IsInWatchlist;

    RECORD(FIELD(IsInWatchlist, "onWatchlist"))
};

struct PromotionalLabel : RecordOf<PromotionalLabel> {
    QString Type;
    QString SubType;
    std::optional<DateTime> Sunrise; // shown from then
    std::optional<DateTime> Sunset;  // until then
    std::optional<int> SeasonNumber;
    std::optional<int> EpisodeSequenceNumber;

    RECORD(
        FIELD(Type, "type"),
        FIELD(SubType, "subType"),
        FIELD(Sunrise, "sunrise"),
        FIELD(Sunset, "sunset"),
        FIELD(SeasonNumber, "seasonNumber"),
        FIELD(EpisodeSequenceNumber, "episodeSequenceNumber")
    )
};

struct AdditionalLabels : RecordOf<AdditionalLabels> {
    Ref<Logic::WatchlistLabel> WatchlistLabel;
    List<Ref<PromotionalLabel>> PromoLabels;

    RECORD(FIELD(WatchlistLabel, "watchlistLabel"), FIELD(PromoLabels, "promoLabels", SkipBroken))
};

struct AssetMetadata : RecordOf<AssetMetadata> {
    Ref<BookmarkUserMetadata> BookmarkData;
    Ref<AdditionalLabels> Labels;

    RECORD(FIELD(BookmarkData, "bookmarkData"), FIELD(Labels, "labels"))
};

} // namespace Pryx::Logic
