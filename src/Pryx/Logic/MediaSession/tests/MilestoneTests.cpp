#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/MediaSession/PlaybackMetadata.h"
#include "Pryx/Logic/MediaSession/PlaybackMilestones.h"
#include "Pryx/Logic/MediaSession/SessionThumbnails.h"

using namespace Pryx::Logic;

// "intro_start 10, intro_end 20", in seconds
static Ref<KavoVideo> Marked(const QString& marks) {
    QMap<QString, QStringList> byType;
    for (const QString& mark : marks.split(", "))
        byType[mark.section(' ', 0, 0)] +=
            QString(R"({"milestoneTime": [{"type": "offset", "startMillis": %1}]})")
                .arg(mark.section(' ', 1).toInt() * 1000);
    QStringList members;
    for (const auto& [type, all] : byType.asKeyValueRange())
        members += QString("\"%1\": [%2]").arg(type, all.join(','));
    const auto video = New<KavoVideo>();
    video->Milestones.Read(Json::Parse(('{' + members.join(',') + '}').toUtf8()));
    return video;
}

TEST(PlaybackMilestones, AreReachedOnceButTheCreditsAfterEachReturnToTheFilm) {
    const QString opening = "recap_start 0, recap_end 10, intro_start 10, intro_end 20, up_next 100";
    const QString scenes = "up_next 100, tag_start 110, tag_end 120, tag_start 130, tag_end 140";
    const struct {
        QString Marks;
        std::vector<int> Positions; // the first is the start
        QString Reached;
    } cases[]{
        {opening,
         {0, 5, 10, 11, 20, 5, 12, 100, 101},
         "RecapStart 0-10, RecapEnd 0-10, IntroStart 10-20, IntroEnd 10-20, UpNext 100-100"},
        {opening, {10, 5}, "IntroStart 10-20"},
        {opening, {20, 5, 15}, ""},
        {"intro_start 10, intro_end 20", {0, 30}, ""},
        {scenes,
         {0, 100, 105, 110, 120, 130, 140, 141},
         "TagStart 100-110, TagEnd 100-110, TagStart 120-130, TagEnd 120-130, UpNext 100-100"},
        {opening, {20, 101, 100, 99, 100, 105}, "UpNext 100-100, UpNext 100-100"},
        {"intro_start 10, intro_end 20, " + scenes,
         {0, 105, 15, 16, 105, 106},
         "TagStart 100-110, TagEnd 100-110, IntroStart 10-20, IntroEnd 10-20, TagStart 100-110"},
        {scenes, {0, 100, 125, 135}, "TagStart 100-110, TagStart 120-130, TagEnd 100-110, TagEnd 120-130"},
        {"up_next 100, tag_start 103, tag_end 120, tag_start 130, tag_end 140",
         {0, 101, 120},
         "TagStart 120-130"},
        {"up_next 100, tag_start 110", {0, 100}, "UpNext 100-100"},
    };
    for (const auto& each : cases) {
        PlaybackMilestones milestones(*Marked(each.Marks), each.Positions[0] * 1s, 5s);
        QStringList reached;
        for (const int position : each.Positions)
            for (const auto& [type, range] : milestones.AdvanceTo(position * 1s))
                reached += QString("%1 %2-%3")
                               .arg(NameOf(type))
                               .arg(ToSeconds(range.Start))
                               .arg(ToSeconds(range.End));
        EXPECT_EQ(reached.join(", "), each.Reached) << each.Marks.toStdString();
    }
}

TEST(PlaybackMetadata, LiveTitlesPreferTheirLinksByKind) {
    const struct {
        MediaProductType Type;
        QStringList Links;
        QString Url;
        bool IsLinear;
    } cases[]{
        {MediaProductType::Live, {"LINEAR", "event"}, "event", false},
        {MediaProductType::Live, {"other", "LINEAR"}, "LINEAR", true},
        {MediaProductType::Vod, {"linear", "video"}, "linear", false},
        {MediaProductType::Vod, {}, {}, false},
    };
    for (const auto& each : cases) {
        Airing airing;
        airing.MediaMetadata = New<MediaMetadata>(each.Type);
        for (const QString& kind : each.Links) {
            const auto link = airing.MediaMetadata->PlaybackUrls.Add(New<HypermediaLink>());
            link->Rel = link->Href = kind;
        }
        EXPECT_EQ(GetPlaybackMetadata(airing).PlaybackUrl, each.Url);
        EXPECT_EQ(GetPlaybackMetadata(airing).IsLinear, each.IsLinear);
    }
}

TEST(ThumbnailTimestamps, RiseAndStayFewWhateverTheServiceSays) {
    const auto timestamps = [](const char* set) {
        return GetThumbnailTimestamps(*FromJson<Kest::Sdk::Media::BifThumbnailSet>(Json::Parse(set)));
    };
    EXPECT_EQ(
        timestamps(R"({"intervalMilliseconds": 10, "presentations": [
            {"offsetMilliseconds": 600, "thumbnailCount": 2}, {"offsetMilliseconds": 0, "thumbnailCount": 3}]})"
        ),
        List<qint64>({0, 10, 20, 600, 610})
    );
    EXPECT_LE(
        timestamps(R"({"intervalMilliseconds": 1, "presentations": [{"thumbnailCount": 2000000000}]})")
            .size(),
        100'000u
    );
}
