#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Content/Model/LayoutConfiguration.h"
#include "Pryx/Logic/Content/Model/Responses.h"

using namespace Pryx::Logic;

namespace {
template <class T>
Ref<T> Read(const char* json) {
    return FromJson<T>(Json::Parse(json));
}
} // namespace

TEST(RecordTest, TextsAreFoundByTypeFormAndSource) {
    const auto video = Read<KavoVideo>(R"({"programType": "episode", "text": {
        "title": {
            "full": {"series": {"default": {"content": "Harbour Lights"}}, "program": {"content": "Low Tide"}},
            "BRIEF": {"team": {"default": {"content": "Nobody"}}}
        },
        "description": {"medium": {"program": {"default": {"content": "A boat comes home."}}}},
        "name": 7
    }})");
    EXPECT_EQ(video->Title(), "Low Tide"); // the programme goes before the series
    EXPECT_EQ(video->SeriesTitle(), "Harbour Lights");
    EXPECT_EQ(video->TitleOrSeriesTitle(), "Harbour Lights");
    EXPECT_EQ(video->ProgramMediumDescription(), "A boat comes home.");
    EXPECT_TRUE(video->ProgramBriefDescription().isEmpty());
    // A team stands in for nobody.
    EXPECT_TRUE(video->Texts.First(TextType::Title, TextForm::Brief).isNull());
    EXPECT_EQ(video->Texts.First(TextType::Title), "Low Tide");

    KavoText again;
    again.Read(video->Texts.Write());
    EXPECT_EQ(again.Write().Write(), video->Texts.Write().Write());
}

TEST(RecordTest, PicturesStandInForEachOther) {
    const auto asset = Read<KavoAsset>(R"({"image": {
        "tile": {
            "1.33": {"series": {"default": {"url": "https://p/tile-133"}}},
            "1.90": {"program": {"default": {"url": "https://p/tile-190", "masterWidth": 900}}},
            "1.78": 5
        },
        "hero": {"1.78": {"program": {"default": {"url": "https://p/hero"}}}},
        "logo": {"1.00": {"team": {"default": {"url": "https://p/team"}}, "avatar": null}}
    }})");
    const KavoImages& images = asset->Images;
    const auto url = [](const std::optional<AssetImage>& image) { return image ? image->Url : QString(); };

    EXPECT_EQ(url(images.Find({ImagePurpose::Tile})), "https://p/tile-133");
    EXPECT_EQ(url(images.Find({ImagePurpose::Tile, AspectRatios::SixteenByNine})), "");
    EXPECT_EQ(url(images.Find({ImagePurpose::Tile, AspectRatios::FourByThree, "program"})), "");
    EXPECT_EQ(url(images.Find({ImagePurpose::Logo, AspectRatios::OneByOne})), "https://p/team");
    EXPECT_EQ(url(images.Find({ImagePurpose::Logo, AspectRatios::OneByOne, "team"})), "https://p/team");
    EXPECT_EQ(images.Find({ImagePurpose::Tile, 1.9})->MasterWidth, 900);

    // Each purpose is tried in both shapes before the next.
    const ImageSearch search{{"no_such_purpose", "tile", "hero"}, 1.7777778, 1.33};
    EXPECT_EQ(url(images.Find(search)), "https://p/tile-133");
    ImageSearch ofProgram = search;
    ofProgram.SourceEntity = "program";
    EXPECT_EQ(url(images.Find(ofProgram)), "https://p/hero");
    ofProgram.FallbackSourceEntity = "series";
    EXPECT_EQ(url(images.Find(ofProgram)), "https://p/tile-133");

    KavoImages again;
    again.Read(images.Write());
    EXPECT_EQ(again.Write().Write(), images.Write().Write());
}

TEST(RecordTest, ListsOfTitlesLeaveOutWhatTheyDoNotKnow) {
    const Testing::AlertLog alerts;
    const auto search = Read<SearchQueryResponse>(R"({"hits": [
        {"type": "KavoSeries", "encodedSeriesId": "s"},
        {"type": "Podcast", "contentId": "p"},
        {"hit": {"type": "KavoVideo", "contentId": "v"}},
        {"contentId": "no type"},
        null,
        {"type": "KavoVideo", "contentId": "broken", "seasonSequenceNumber": "first"},
        {"type": "StandardCollection", "collectionId": "c", "text": "broken, but only a text"}
    ]})");
    QStringList ids;
    for (const auto& item : search->Items)
        ids += item->Id();
    EXPECT_EQ(ids, QStringList({"s", "v", "c"}));
    EXPECT_EQ(alerts.Lines.size(), 3) << alerts.Lines.join('\n').toStdString();
}

TEST(RecordTest, VideosKnowTheirFamilyYearAndKind) {
    const auto video = Read<KavoVideo>(R"({
        "programType": "episode", "seriesType": "studio-show", "contentType": "FULL",
        "family": {"parentRef": {}},
        "families": [{"encodedFamilyId": "f1"}, {"parentRef": {"encodedSeriesId": "parent"}}],
        "tags": [{"type": "OriginalAirDate", "value": "2021-03-04T05:06:07Z"}],
        "mediaMetadata": {"captions": null, "runtimeMillis": 90000, "format": "8K",
                          "facets": [{"label": "imageaspectratio=190"}]},
        "ratings": [5, {"value": "TV-14"}], "typedGenres": null
    })");
    EXPECT_EQ(video->EncodedFamilyId(), "f1");
    EXPECT_EQ(video->ParentEncodedSeriesId(), "parent");
    EXPECT_EQ(video->ReleaseYear(), 2021);
    EXPECT_EQ(video->RunTime(), 90s);
    EXPECT_EQ(video->MediaMetadata->Format, MediaFormat::Unknown);
    EXPECT_TRUE(video->HasImaxVersion());
    EXPECT_FALSE(video->HasAlternateAspectRatio());
    EXPECT_TRUE(video->IsStudioShow());
    EXPECT_EQ(video->TimedTextSupportMode(), TimedTextSupportMode::ClosedCaptions);
    EXPECT_EQ(video->Ratings.size(), 1u);

    const auto airing = Read<Airing>(R"({"programType": "sports", "state": "?", "mediaMetadata": null})");
    EXPECT_FALSE(airing->IsReplay());
    EXPECT_EQ(airing->State, AiringState::Undefined);
    EXPECT_EQ(airing->MediaMetadata->ProductType, MediaProductType::Live);
    EXPECT_FALSE(airing->ReplacePlaybackUrls({}));
}

TEST(RecordTest, MilestonesAndBookmarksSayWhereToGoOn) {
    const auto video = Read<KavoVideo>(R"({"milestone": {
        "up_next": [{"milestoneTime": [{"type": "other", "startMillis": 1}]},
                    {"milestoneTime": [{"type": "offset", "startMillis": 5000}]}],
        "tag_start": [{"id": "t"}]
    }})");
    const Milestones& milestones = video->Milestones;
    EXPECT_EQ(milestones.UpNext(), 5s);
    EXPECT_FALSE(milestones.IntroStart());
    EXPECT_TRUE(milestones.Any());

    struct Case {
        double Playhead, Runtime, Complete;
        bool ShouldResume, IsComplete;
    };
    for (const Case& c : {
             Case{0, 100, 0.95, false, false},
             Case{90, 100, 0.95, true, false},
             Case{96, 100, 0.95, false, true},
             Case{50, 100, 0.5, false, false},
             Case{10, 0, 1, false, true},
         }) {
        const QString json =
            QString(R"({"userMeta": {"playhead": %1, "runtime": %2, "ccp": %3, "occurredOn": "1500.9"}})")
                .arg(c.Playhead)
                .arg(c.Runtime)
                .arg(c.Complete);
        const auto bookmark = Read<Bookmark>(json.toUtf8());
        EXPECT_EQ(bookmark->ShouldResume(), c.ShouldResume) << json.toStdString();
        EXPECT_EQ(bookmark->IsPlaybackComplete(), c.IsComplete) << json.toStdString();
        EXPECT_EQ(bookmark->UserMetadata->OccurredOn.SinceUnix(), 1500ms);
    }
    EXPECT_THROW(Bookmark::FromBookmark(New<Bookmark>()), InvalidOperation);
}

TEST(RecordTest, PagesOfSportsFindTheirEntity) {
    const auto find = [](const char* contentClass, const char* tags) {
        const QString json = QString(R"({"contentClass": "%1", "sportTags": %2})").arg(contentClass, tags);
        const auto entity = Read<CollectionGroup>(json.toUtf8())->FindSportEntityByContentClass();
        return entity ? entity->Texts.First(TextType::Name) : QString("none");
    };
    const char* own =
        R"([{"type": "Team", "data": {"text": {"name": {"full": {"set": {"content": "A"}}}}}}])";
    const char* nested =
        R"([{"type": "sport", "data": {"team": {"text": {"name": {"full": {"set": {"content": "B"}}}}}}}])";
    EXPECT_EQ(find("team", own), "A");
    EXPECT_EQ(find("team", nested), "B");
    EXPECT_EQ(find("league", nested), "none");
    EXPECT_EQ(find("  ", own), "none");
    const Testing::AlertLog alerts;
    EXPECT_EQ(find("team", R"([{"type": "sport", "data": {"team": "Rovers"}}])"), "none");
    EXPECT_EQ(alerts.Lines.size(), 1);
}
