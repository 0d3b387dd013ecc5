#include "Pryx/Logic/MediaSession/DataUsageFilter.h"
#include "Pryx/Logic/MediaSession/PlaylistFilterService.h"
#include "Pryx/Media/Hls/HlsParser.h"
#include "Viewer.h"

using namespace Pryx::Logic;
using namespace Pryx::Media::Hls;
using Testing::Viewer;

TEST(DataUsageFilter, CapsTheLadderAtItsOwnVariants) {
    using enum Pryx::Config::DataUsageBandwidthFilter;
    const QString ladder = "1x360:1 1x720:4 1x720:2 1X720:5 1x720:3 1x1080:9 1x720p:8 1x2160:";
    const struct {
        QString Ladder; // resolution and average bandwidth
        Pryx::Config::DataUsageBandwidthFilter Filter;
        QString Kept;
    } cases[]{
        {ladder, Highest, "1 4 2 5 3 -"},
        {ladder, Middle, "1 4 2 3 -"},
        {ladder, Lowest, "1 2 -"},
        {"1x720:4 1x720:2", Middle, "2"},
        {"1x360:6 1x1080:7", Highest, "6"},   // by the fallback
        {"1x360:7 1x1080:8", Highest, "7 8"}, // none would be left
        {"1x720: 1x1080:9", Highest, "- 9"},  // no cap is known
    };
    for (const auto& each : cases) {
        QString text = "#EXTM3U\n";
        for (const QString& variant : each.Ladder.split(' ')) {
            const QString average = variant.section(':', 1);
            text += "#EXT-X-STREAM-INF:RESOLUTION=" + variant.section(':', 0, 0) +
                (average.isEmpty() ? "" : ",AVERAGE-BANDWIDTH=" + average) + "\nv.m3u8\n";
        }
        const auto playlist = HlsParser::ParseHlsPlaylist(text);
        Pryx::Config::DataUsageConfiguration configuration;
        configuration.Moderate = New<Pryx::Config::DataUsageOptionConfiguration>(720, each.Filter, 6);
        Filter(*playlist, DataUsageType::Moderate, configuration);
        QStringList kept;
        for (const auto& variant : playlist->ItemsOf<Variant>())
            kept += variant->GetAttribute("AVERAGE-BANDWIDTH", "-");
        EXPECT_EQ(kept.join(' '), each.Kept) << each.Ladder.toStdString();
    }
}

static Ref<Pryx::Media::IAdaptiveManifest> FilterPlaylist(const Viewer& viewer, const QByteArray& text) {
    namespace Client = Kest::Sdk::Media;
    const auto fetch = [=](const Client::Playlist&, CancellationToken) {
        return Async([text]() -> Task<Client::FetchResult> { co_return Client::FetchResult{{}, text}; });
    };
    const auto service = New<PlaylistFilterService>(PlaylistFilterService::Needs{
        viewer.Capabilities, viewer.Tracks, viewer.Preferences, viewer.Configuration
    });
    const auto source = New<Client::Playlist>(
        Client::PlaylistType::Complete, List<Ref<Client::PrioritizedUrl>>(), Client::TrackingInfo(), fetch
    );
    return RunToEnd(service->FilterHlsPlaylistAsync(source, {}, {})).Manifest;
}

TEST(PlaylistFilter, ALongFilmWithoutAMasterPlaylistIsHandedOnAsItIs) {
    const QByteArray film = "#EXTM3U\n" + ("#EXTINF:4,\n0.ts?" + QByteArray(400, 's') + '\n').repeated(3000);
    EXPECT_EQ(FilterPlaylist(Viewer(), film)->AsStream(), film);
}

TEST(PlaylistFilter, KeepsWhatTheDevicePlaysAndMakesThePreferredLanguageTheDefault) {
    const QByteArray master = R"(#EXTM3U
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="a",NAME="en",LANGUAGE="en",CHANNELS="2",DEFAULT=YES
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="a",NAME="ru",LANGUAGE="ru",CHANNELS="2",DEFAULT=YES
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="a",NAME="fr",LANGUAGE="fr",CHANNELS="2"
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="a",NAME="fr+",LANGUAGE="fr",CHANNELS="2",CHARACTERISTICS="public.accessibility.describes-video"
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="b",NAME="fr+b",LANGUAGE="FR",CHANNELS="2",CHARACTERISTICS="public.accessibility.describes-video"
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="six",NAME="six",LANGUAGE="en",CHANNELS="6"
#EXT-X-STREAM-INF:BANDWIDTH=1,AVERAGE-BANDWIDTH=1,AUDIO="a"
low.m3u8
#EXT-X-STREAM-INF:BANDWIDTH=9000000,AVERAGE-BANDWIDTH=9000000,AUDIO="b"
high.m3u8
#EXT-X-STREAM-INF:BANDWIDTH=2,AVERAGE-BANDWIDTH=2,AUDIO="six"
six.m3u8
)";
    const Viewer viewer;
    viewer.Configuration->SuppressedAudioLanguages = {"ru"};
    viewer.Preferences->SetAudioLanguage("fr");
    viewer.Preferences->SetPreferDescriptiveAudio(true);
    viewer.LimitData(DataUsageType::SaveData);
    const auto playlist = FilterPlaylist(viewer, master).As<HlsPlaylist>();
    QStringList kept;
    for (const auto& audio : playlist->ItemsOf<AudioRendition>())
        kept += audio->Name() + (audio->Default() ? "*" : "");
    for (const auto& variant : playlist->ItemsOf<Variant>())
        kept += variant->Content.AdditionalInfo.trimmed();
    EXPECT_EQ(kept.join(' '), "en ru* fr fr+* fr+b* low.m3u8");
}
