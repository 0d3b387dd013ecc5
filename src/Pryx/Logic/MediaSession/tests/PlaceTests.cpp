#include "Kest/Sdk/Media/MediaPayload.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Logic/CoViewing/TandroPlayback.h"
#include "Pryx/Logic/MediaSession/PlaybackPlace.h"
#include "Pryx/Media/tests/PlayerFixture.h"

using namespace Pryx::Logic;
using Kest::Sdk::Media::MediaPlayhead;
using Kest::Sdk::Media::MediaPlayheadStatus;

namespace {
const DateTime Noon = *DateTime::Parse(u"2024-01-01T12:00:00Z");

// The title itself says that it was left after 50 s.
Ref<KavoVideo> Title(MediaProductType type, ProgramContentType content = ProgramContentType::Full) {
    const auto title = New<KavoVideo>();
    title->ContentId = "film";
    title->ProgramContentType = content;
    title->MediaMetadata = New<MediaMetadata>(type);
    title->Meta = New<AssetMetadata>();
    title->Meta->BookmarkData = New<BookmarkUserMetadata>();
    title->Meta->BookmarkData->PlayheadPosition = 50s;
    title->Meta->BookmarkData->Runtime = 1000s;
    title->Meta->BookmarkData->CompletenessCriteriaPercentage = 0.9;
    return title;
}

struct Left { // in this application
    QString Title;
    int Seconds = 0;
    TimeSpan AfterNoon{};
};

struct LastBookmark : Object, ILastBookmarkService {
    explicit LastBookmark(const Left& left) {
        if (left.Title.isEmpty())
            return;
        const TimeSpan since = (Noon + left.AfterNoon).SinceUnix();
        last_ = New<BookmarkUpsert>();
        last_->ContentId = left.Title;
        last_->PlayheadInSeconds = left.Seconds;
        last_->ConsideredCompleteMediaInSeconds = 900;
        last_->OccurredOn = std::chrono::duration_cast<std::chrono::milliseconds>(since).count();
    }
    Ref<BookmarkUpsert> Get() const override { return last_; }
    void Clear() override {}

private:
    Ref<BookmarkUpsert> last_;
};

struct Group : Object, ITandroPlayback {
    explicit Group(std::optional<TandroPosition> now) : Now(now) {}
    std::optional<TandroPosition> GetPosition(const QUuid&) const override { return Now; }
    TimeSpan GetWeightedLatency() const override { return 1s; }
    Ref<Pryx::Media::IMediaAddIns> CreateAddIn(const TandroMembership&, bool, std::function<Task<>()>)
        override {
        return {};
    }
    const std::optional<TandroPosition> Now;
};
} // namespace

TEST(PlaybackPlace, ATitleBeginsWhereTheNewestNewsSay) {
    using enum MediaPlayheadStatus;
    const auto film = Title(MediaProductType::Vod);
    const auto trailer = Title(MediaProductType::Vod, ProgramContentType::Trailer);
    const auto broadcast = Title(MediaProductType::Live);
    const QUuid id = QUuid::createUuid();
    const struct {
        const char* Name;
        std::optional<TimeSpan> Start;
        PlaybackRequest Request;
        MediaPlayheadStatus Bookmark = Success; // with 100 s, of noon
        Left Here{};
        std::optional<TandroPosition> Group{};
    } cases[]{
        {"the service knows", 100s, {film}},
        {"left here later", 200s, {film}, Success, {"film", 200, 1s}},
        {"left here before", 100s, {film}, Success, {"film", 200, -1s}},
        {"left here, unknown to the service", 200s, {film}, NoPlayhead, {"film", 200, -1s}},
        {"seen to its end here", {}, {film}, Success, {"film", 900, 1s}},
        {"another title left here", 100s, {film}, Success, {"other", 200, 1s}},
        {"never seen", {}, {film}, NoPlayhead},
        {"not to be looked up", 50s, {film}, Unavailable},
        {"from the beginning", {}, {.Media = film, .StartFromBeginning = true}},
        {"tried again", 300s, {.Media = film, .StartFromBeginning = true, .ResumeFrom = 300s}},
        {"trailer", {}, {trailer}},
        {"trailer, tried again", 3s, {.Media = trailer, .ResumeFrom = 3s}},
        {"broadcast", {}, {.Media = broadcast, .ResumeFrom = 300s}},
        {"replay from a moment", {}, {.Media = film, .ResumeFromPdt = Noon}},
        {"group that plays",
         418s, // after 5 s of loading
         {.Media = film, .GroupId = id, .ResumeFrom = 300s},
         Success,
         {},
         {{400s, true, 12s}}},
        {"group that has paused", 400s, {.Media = film, .GroupId = id}, Success, {}, {{400s, false, 12s}}},
        {"group without news", {}, {.Media = film, .GroupId = id}},
    };
    const auto configuration = New<Pryx::Config::TandroConfiguration>();
    for (const auto& [name, start, request, status, here, group] : cases) {
        const auto bookmark = New<MediaPlayhead>();
        bookmark->Position = 100s;
        bookmark->LastUpdated = Noon;
        bookmark->Status = status;
        const PlaybackPlace::Sources sources{New<LastBookmark>(here), New<Group>(group), configuration};
        EXPECT_EQ(PlaybackPlace(request).GetStartupPosition(request, bookmark, sources), start) << name;
    }
}

TEST(PlaybackPlace, AnotherAttemptGoesOnWhereTheTitleWas) {
    const struct {
        MediaProductType Type;
        const char* Script;
        const char* Moments; // that were sought, and where it goes on
        std::optional<TimeSpan> FailedReload{};
    } cases[]{
        {MediaProductType::Vod, "load film; opened; playing; at-position 50; fail", "30, then at 50"},
        {MediaProductType::Live, "load live; opened; playing; at-position 60; fail", "30, then from 60"},
        {MediaProductType::Live, "load live; opened; playing; at-position 95; fail", "30, then live"},
        {MediaProductType::Live, "load live; fail", "then from 30"},
        {MediaProductType::Live, "load live; opened; playing; at-position 60", "30, then from 60", 60s},
        {MediaProductType::Live,
         "load live; opened; playing; at-position 60; reload; opened; playing; at-position 70; fail",
         "30, then from 70"},
    };
    for (const auto& [type, script, moments, failedReload] : cases) {
        const PlaybackRequest request{.Media = Title(type), .ResumeFromPdt = Noon + 30s};
        PlaybackPlace place(request);
        QStringList told;
        Testing::PlayerFixture fixture;
        fixture.Settings->DesiredLiveOffset = 20s;
        fixture.Service->Files["live/v.m3u8"] = fixture.MakePlaylist(0, 12, false); // from noon on
        Pryx::Media::MediaController& controller = *fixture.Controller;
        controller.MediaReady.Connect(&controller, [&] {
            if (const auto moment = place.TakeMoment())
                told += QString::number(ToSeconds(*moment - Noon));
        });
        controller.MediaError.Connect(&controller, [&] { place.Keep(request, controller); });
        fixture.Player->MediaClosing.Connect(&controller, [&] { place.KeepMoment(controller); });
        fixture.Run(script);
        if (failedReload) {
            fixture.Service->Files.clear();
            RunToEnd(Settle(controller.ReloadMediaAsync(failedReload)));
        }
        if (const auto moment = place.ResumeFromPdt())
            told += "then from " + QString::number(ToSeconds(*moment - Noon));
        else if (const auto position = place.ResumeFrom())
            told += "then at " + QString::number(ToSeconds(*position));
        else
            told += "then live";
        EXPECT_EQ(told.join(", "), moments) << script;
    }
}
