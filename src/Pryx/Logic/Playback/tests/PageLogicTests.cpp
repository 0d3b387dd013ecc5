// What the video page decides without a player: which broadcast, which button, which display mode, what comes
// next.
#include "Pryx/Logic/MediaSession/tests/Viewer.h"
#include "Pryx/Logic/Playback/MediaFinder.h"
#include "Pryx/Logic/Playback/PauseLimit.h"
#include "Pryx/Logic/Playback/PlaybackDisplay.h"
#include "Pryx/Logic/Playback/SkipButtons.h"
#include "Pryx/Logic/Playback/UpNextFinder.h"
#include "Pryx/Logic/Strings/StringServices.h"
#include "Pryx/Testing/FakeServices.h"
#include "Pryx/Testing/LocalCatalogue.h"

using namespace Pryx;
using namespace Pryx::Logic;

// Lets a test write its models as JSON text, so they are filled by the same FromJson mapping used
// for JSON data and carry only the members that matter to the case.
template <class T>
static Ref<T> Parse(const QByteArray& json) {
    return FromJson<T>(Json::Parse(json));
}

TEST(SkipButtons, FollowTheMarksTheControlsAndTheClock) {
    using enum MilestoneStates::State;
    // Each script is a row of words run in order against new buttons, with the state expected at
    // the end. A button left alone is gone 11 seconds after its mark but still there at 9; closing
    // the controls begins that wait again, so "intro 9s open close 9s" still shows it 18 seconds
    // in. With several marks passed, the latest one not yet ended is shown. A scrub hides the
    // button, and ending it at 29s brings the intro back because its target is 30s, while ending
    // exactly at 30s does not.
    const std::pair<const char*, MilestoneStates::State> scripts[]{
        {"intro", SkipIntro},
        {"intro 9s", SkipIntro},
        {"intro 9s 2s", Hidden},
        {"intro 9s 2s open", SkipIntro},
        {"intro open 9s 9s", SkipIntro},
        {"intro 9s open close 9s", SkipIntro},
        {"intro open close 9s 2s", Hidden},
        {"intro intro-end open", Hidden},
        {"intro recap intro-end", SkipRecap},
        {"recap intro recap-end", SkipIntro},
        {"recap intro 9s 2s open", SkipIntro},
        {"intro recap credits 9s 2s open", SkipCredits},
        {"credits credits-end", Hidden},
        {"intro scrub open", Hidden},
        {"intro scrub to-29 9s 9s", SkipIntro},
        {"intro scrub to-30", Hidden},
        {"scrub intro", Hidden},
        {"scrub intro to-29", SkipIntro},
    };
    for (const auto& [script, shown] : scripts) {
        // Made anew for each script, before the buttons, so their waits are measured only by the
        // "9s" and "2s" steps and no time carries over from the script before.
        const Testing::FrozenClock clock;
        const auto buttons = New<SkipButtons>(
            New<Config::MediaPlaybackConfiguration>(), StringServices::Current().Accessibility
        );
        // The times given with the three starts are the positions to skip to. They differ so that
        // the check on the target can tell which milestone was skipped.
        const QHash<QString, std::function<void()>> steps{
            {"intro", [&] { buttons->OnStartReached(SkipIntro, 30s); }},
            {"recap", [&] { buttons->OnStartReached(SkipRecap, 20s); }},
            {"credits", [&] { buttons->OnStartReached(SkipCredits, 90s); }},
            {"intro-end", [&] { buttons->OnEndReached(SkipIntro); }},
            {"recap-end", [&] { buttons->OnEndReached(SkipRecap); }},
            {"credits-end", [&] { buttons->OnEndReached(SkipCredits); }},
            {"open", [&] { buttons->OnTransportControlsOpened(); }},
            {"close", [&] { buttons->OnTransportControlsClosed(); }},
            {"scrub", [&] { buttons->OnScrubbingStarted(); }},
            {"to-29", [&] { buttons->OnScrubbingCompleted(29s); }},
            {"to-30", [&] { buttons->OnScrubbingCompleted(30s); }},
            {"9s", [] { Clock::Advance(9s); }},
            {"2s", [] { Clock::Advance(2s); }},
        };
        for (const QString& step : QString(script).split(' '))
            steps[step]();
        EXPECT_EQ(buttons->MilestoneState(), shown) << script;

        // Stays empty unless Skipped is raised, which is how a hidden button is seen to skip
        // nowhere.
        std::optional<TimeSpan> target;
        const Connection skips = buttons->Skipped.Connect([&](SkipChoice& skip) { target = skip.Position; });
        buttons->SkipCommand()->Execute();
        // Indexed by the state itself, so the order must follow the enum's values: Hidden,
        // SkipIntro, SkipRecap, SkipCredits. A new or moved enum value needs the same change here.
        const std::optional<TimeSpan> targets[]{{}, 30s, 20s, 90s};
        EXPECT_EQ(target, targets[shown]) << script;
    }
}

TEST(PauseLimit, HoldsWhereACountryHasOneAndBeginsAnewWithEachPause) {
    // Country codes match whatever their case, as "sg" finds "SG". A limit of zero means no limit,
    // the same answer as for a country that is not listed or is empty.
    const Dict<TimeSpan> limits{{"SG", 30min}, {"DE", 0s}};
    EXPECT_EQ(PauseLimit::GetAllowedPauseDuration(limits, "sg"), 30min);
    for (const QString country : {"DE", "US", ""})
        EXPECT_EQ(PauseLimit::GetAllowedPauseDuration(limits, country), std::nullopt);

    const Testing::FrozenClock clock;
    PauseLimit limit;
    int reached = 0;
    const Connection counted = limit.Reached.Connect([&] { ++reached; });
    limit.Start(30min);
    Clock::Advance(29min);
    // Cancelling throws away the 29 minutes already counted. Were they kept, the second pause
    // would reach its limit after one minute; instead 58 minutes of pausing in all raise nothing,
    // and Reached comes at the full 30 of the second pause.
    limit.Cancel();
    limit.Start(30min);
    Clock::Advance(29min);
    // True means the pause is still within its limit, here with one minute left.
    EXPECT_TRUE(limit.CatchUp());
    EXPECT_EQ(reached, 0);
    Clock::Advance(1min);
    EXPECT_EQ(reached, 1);

    limit.Start(30min);
    // Moves the time in one jump, 31 minutes into a 30 minute pause, in place of the Advance used
    // above. CatchUp has to notice from the time alone that the limit has passed.
    Clock::Freeze(Clock::Now() + 31min); // asleep
    EXPECT_FALSE(limit.CatchUp());
}

TEST(MediaFinder, ChoosesTheFeedThatWasAskedFor) {
    const auto api = New<CannedApi>();
    // Every request gets this same answer, which holds a lone video, a channel and a bundle
    // together. The id that comes back thus shows which part the finder read. The bundle lists v1
    // twice and leaves a1 out of its airings, to test how the list of broadcasts is put together.
    api->Answer = [](auto&) {
        return R"({"data": {"KavoVideo": {"video": {"contentId": "alone"}}, "airing": {"airing": {"airingId": "channel"}},
            "KavoProgramBundle": {
                "video": {"contentId": "v1"}, "videos": [{"contentId": "v2"}, {"contentId": "v1"}],
                "airing": {"airingId": "a1", "contentId": "c1"}, "airings": [{"airingId": "a2", "contentId": "c2"}]}}})";
    };
    const LocalCatalogue catalogue(api);
    const auto cache = New<CachingService<Ref<KavoAsset>>>();
    const auto finder = New<MediaFinder>(catalogue.Service, cache);
    // Gives the id of the chosen media followed by those of the broadcasts offered with it: "v2 v1
    // v2" means v2 was chosen out of v1 and v2. The members are pasted between a comma and the
    // closing brace, so they can't be empty.
    const auto find = [&](const QByteArray& members, MediaProductType type) {
        const auto wanted = Parse<VideoNavigation>(R"({"encodedFamilyId": "f", )" + members + '}');
        wanted->ProductType = type;
        const FoundMedia found = RunToEnd(finder->GetMediaAsync(wanted, {}));
        QStringList ids{found.Media ? found.Media->Id() : "nothing"};
        for (const auto& broadcast : found.Broadcasts)
            ids += broadcast->Id();
        return ids.join(' ');
    };
    using enum MediaProductType;
    // Begins with a comma because it is added after other members. Without this flag the bundle's
    // own default wins even when another broadcast's id is asked for.
    const QByteArray chosen = R"(, "overrideDefaultBroadcastPrioritization": true)";
    EXPECT_EQ(find(R"("id": "v2")", Vod), "alone");
    EXPECT_EQ(find(R"("id": "v2", "isReplay": true)", Vod), "v1 v1 v2");
    EXPECT_EQ(find(R"("id": "V2", "isReplay": true)" + chosen, Vod), "v2 v1 v2");
    // An id that is not among the broadcasts falls back to the default instead of finding nothing.
    EXPECT_EQ(find(R"("id": "gone", "isReplay": true)" + chosen, Vod), "v1 v1 v2");
    EXPECT_EQ(find(R"("id": "a2")", Live), "a1 a1 a2");
    EXPECT_EQ(find(R"("id": "a2")" + chosen, Live), "a2 a1 a2");
    EXPECT_EQ(find(R"("id": "a2", "isLinear": true)", Live), "channel");
    // A replay is looked up in the bundle only when the product type says Vod; with Unknown the
    // lone video is taken.
    EXPECT_EQ(find(R"("id": "v2", "isReplay": true)", Unknown), "alone");

    const Testing::AlertLog alerts;
    // With an empty answer, the only place left to find anything is the cache. The same id is
    // tried before and after it is added, which also shows that a failed search does not block a
    // later one.
    api->Answer = [](auto&) { return "{}"; };
    EXPECT_EQ(find(R"("id": "kept")", Vod), "nothing");
    cache->Add("kept", Parse<KavoVideo>(R"({"contentId": "kept"})"), 1min);
    EXPECT_EQ(find(R"("id": "kept")", Vod), "kept");
}

namespace {
struct UpNext : testing::Test {
    // Builds a new finder for each call but hands it the fixture's own Configuration and Binge, so
    // a change a test makes to either holds for every later Find in that test. The source is
    // always a full-length studio show named "this"; only its program type varies.
    UpNextOffer Find(const QByteArray& sourceType, const QByteArray& result, UpNextViewer viewer = {true}) {
        Api->Answer = [=](auto&) { return R"({"data": {"UpNext": )" + result + "}}"; };
        const auto addresses = Catalogue.Presenter->Pictures->Addresses();
        const auto finder = New<UpNextFinder>(UpNextFinder::Needs{
            .Content = Catalogue.Service,
            .Navigation = New<ContentNavigation>(ContentNavigation::Needs{
                .Navigation = Services.Navigation, .Content = Catalogue.Configuration->Content
            }),
            .Texts = Catalogue.Presenter->Texts,
            .Addresses = addresses,
            .BingeLimit = Binge,
            .Connectivity = System::MakeMachine().Connectivity,
            .Configuration = Configuration,
        });
        const auto source = Parse<KavoVideo>(
            R"({"contentId": "this", "contentType": "FULL", "seriesType": "studio-show", "programType": ")" +
            sourceType + "\"}"
        );
        return RunToEnd(finder->FindAsync(source, viewer, {}));
    }

    // The extra text goes in after the items and must bring its own leading comma.
    static QByteArray Result(
        const QByteArray& type, const QByteArray& programType, const QByteArray& more = {}
    ) {
        return R"({"upNextType": ")" + type +
            R"(", "items": [{"type": "KavoVideo", "contentId": "next", "programType": ")" + programType +
            "\"}]" + more + '}';
    }

    // Writes the viewer's content, then the host's, with "-" for none, and adds "auto" if it plays
    // by itself.
    static QString Describe(const UpNextOffer& offer) {
        const auto id = [](const Ref<UpNextContent>& content) { return content ? content->ContentId : "-"; };
        return id(offer.Content) + ' ' + id(offer.HostContent) + (offer.AutoPlay ? " auto" : "");
    }

    // Members are initialised in the order they are declared: Catalogue takes Api, and Binge takes
    // Configuration and Services, so those must stay above them.
    Testing::FakeServices Services;
    Ref<CannedApi> Api = New<CannedApi>();
    LocalCatalogue Catalogue{Api};
    Ref<Config::UpNextConfiguration> Configuration = New<Config::UpNextConfiguration>();
    Ref<BingeLimitService> Binge = New<BingeLimitService>(Configuration, Services.Navigation);
};
} // namespace

TEST_F(UpNext, OnlyTheNextEpisodePlaysByItselfAndOnlyAHostIsOfferedIt) {
    // The first flag allows playing by itself, the second puts the viewer in a group and the third
    // makes them its host.
    const UpNextViewer alone{true}, clicking{false}, host{true, true, true}, guest{true, true, false};
    const struct {
        QByteArray Source;
        QByteArray Answer;
        UpNextViewer Viewer;
        const char* Offer;
    } cases[]{
        {"episode", Result("sequential", "episode"), alone, "next - auto"},
        {"episode", Result("sequential", "episode"), clicking, "next -"},
        {"episode", Result("recommendation", "episode"), alone, "next -"},
        {"episode", Result("sequential", "movie"), alone, "next -"},
        {"movie", Result("sequential", "episode"), alone, "next -"},
        {"episode", Result("stop", "episode"), alone, "- -"},
        {"episode", "null", alone, "- -"},
        {"episode", Result("sequential", "episode"), host, "next next"},
        {"episode", Result("sequential", "episode"), guest, "this next"},
        {"episode", Result("recommendation", "episode"), host, "next this"},
        {"episode", Result("stop", "episode"), host, "this this"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Describe(Find(each.Source, each.Answer, each.Viewer)), each.Offer) << each.Answer.data();

    const Testing::FrozenClock clock;
    // Must come after the table, since the timer belongs to the fixture and would take "auto" from
    // its first row. That row's source and answer are used again here, so the three hours are all
    // that differs.
    Binge->StartTimer();
    Clock::Advance(3h);
    EXPECT_EQ(Describe(Find("episode", Result("sequential", "episode"))), "next -");
    const UpNextCircumstances saving{.DataUsage = DataUsageType::SaveData, .IsMobile = true};
    // Called directly because Find has no way to pass data usage or IsMobile.
    EXPECT_EQ(
        DetermineUpNextPlayState({}, New<KavoVideo>(), UpNextType::Sequential, saving),
        UpNextPlayState::DoNotShow
    );
}

TEST_F(UpNext, TheConfigurationTurnsKindsOff) {
    Configuration->DisabledProgramTypes = {"movie", "PROMOTIONAL"};
    Configuration->DisabledUpNextTypes = {"recommendation"};
    EXPECT_FALSE(Find("movie", Result("sequential", "movie")).Content);
    EXPECT_FALSE(Find("episode", Result("recommendation", "movie")).Content);
    EXPECT_FALSE(Find("promotional", Result("sequential", "movie")).Content);
    // A sneak peek gets through although its source and its item are both promotional and that
    // type is turned off.
    EXPECT_TRUE(Find("promotional", Result("sneak-peek", "promotional")).Content);
    EXPECT_TRUE(Find("episode", Result("sequential", "episode")).Content);
    // Find's source is a studio show, so this switch alone turns the offer of the line above into
    // none.
    Configuration->IsEnabledForStudioShows = false;
    EXPECT_FALSE(Find("episode", Result("sequential", "episode")).Content);
}

TEST_F(UpNext, ASneakPeekAfterAnEpisodeHasItsDate) {
    // The date is in the answer for both kinds, yet only the episode's offer carries it. The
    // source and itemFrom change together, so the two calls differ in nothing else.
    const auto from = [](const QByteArray& type) {
        return R"(, "itemFrom": {"programType": ")" + type + R"("}, "itemTo": {"programType": "promotional"},
            "parentItemTo": {"currentAvailability": {"appears": "2031-05-04T12:00:00Z"}})";
    };
    EXPECT_EQ(
        Find("episode", Result("sneak-peek", "promotional", from("episode"))).Content->AvailableDate,
        DateTime::Parse(u"2031-05-04T12:00:00Z")
    );
    EXPECT_FALSE(Find("movie", Result("sneak-peek", "promotional", from("movie"))).Content->AvailableDate);
}

TEST(PlaybackDisplay, TakesTheBestModeThatTitleTelevisionAndProtectionAllow) {
    using namespace Pryx::Media::Hdmi;
    using namespace Pryx::Media::Protection;
    // One object plays both the display and the protection check, and keeps the name of the last
    // request made to it. Asked stays empty if the display was never touched, which is not the
    // same as being put back to "default".
    struct Television : Object, IHdmiDisplayInformation, IProtectionCapabilities {
        bool IsProtected = true;
        QString Asked;

        std::vector<HdmiDisplayMode> GetSupportedDisplayModes() const override {
            // Matches the current mode in its rate but has two more flags set, so there is
            // something better to switch to.
            return {{{}, 60, true, true}};
        }
        HdmiDisplayMode GetCurrentDisplayMode() const override { return {{}, 60}; }
        Task<bool> RequestSetCurrentDisplayModeAsync(
            HdmiDisplayMode, HdmiDisplayHdrOption option, CancellationToken
        ) override {
            Asked = NameOf(option);
            co_return true;
        }
        Task<> SetDefaultDisplayModeAsync(CancellationToken) override {
            Asked = "default";
            co_return;
        }
        ProtectionCapabilityResult IsTypeSupported(const QString&, const QString&) override {
            return IsProtected ? ProtectionCapabilityResult::Probably
                               : ProtectionCapabilityResult::NotSupported;
        }
    };
    using enum MediaFeature;
    using enum System::DeviceFamily;
    const struct {
        System::DeviceFamily Family;
        bool IsProtected;
        List<MediaFeature> Features;
        const char* Asked;
    } cases[]{
        {TenFoot, true, {Hdr10, DolbyVision}, "DolbyVisionLowLatency"},
        {TenFoot, true, {Hdr10}, "Eotf2084"},
        {TenFoot, true, {}, "default"},
        {TenFoot, false, {Hdr10}, "default"},
        {Desktop, true, {Hdr10}, ""},
    };
    for (const auto& each : cases) {
        // The machine is shared by the whole process, so each case sets both families before
        // building the objects under test.
        System::Machine::Current().Device.Family = each.Family;
        System::Machine::Current().Device.ActualFamily = each.Family;
        const auto television = New<Television>();
        television->IsProtected = each.IsProtected;
        const Testing::Viewer viewer({}, {New<DisplayModeHelper>(television), {}, television, true, true});
        RunToEnd(New<PlaybackDisplay>(viewer.Capabilities)->SetDisplayModeAsync(each.Features, {}));
        EXPECT_EQ(television->Asked, each.Asked);
    }
    // Puts the shared machine back to its defaults, or later tests would run as the last case's
    // Desktop.
    System::Machine::Current() = {};
}
