#include "Kest/Sdk/Media/PlayerAdapter.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::Media;
using namespace Testing;
using Streaming::PlayerState;

namespace {
class ScriptedPlayer : public Object, public Streaming::IPlayer {
public:
    void Open(Ref<Streaming::AdaptiveSource> source, std::optional<TimeSpan>) override { Source = source; }
    void OpenFile(const QUrl&, TimeSpan) override {}
    void Close() override { Source = nullptr; }
    void Play() override {}
    void Pause() override {}
    void Seek(TimeSpan position) override { At = position; }
    void SelectAudio(qsizetype) override {}
    void ShowSubtitles(qsizetype) override {}
    void SetVolume(double) override {}
    void SetMuted(bool) override {}
    void SetRate(double) override {}
    double Rate() const override { return 1; }
    PlayerState State() const override { return Now; }
    TimeSpan Position() const override { return At; }
    TimeSpan Duration() const override { return 1h; }
    QList<Streaming::TimeRange> Buffered() const override { return {{0s, 4s}, {10s, 12s}}; }
    double Volume() const override { return 1; }
    bool IsMuted() const override { return false; }

    void Be(PlayerState state) {
        Now = state;
        StateChanged.Raise();
    }

    Ref<Streaming::AdaptiveSource> Source;
    PlayerState Now = PlayerState::None;
    TimeSpan At{};
};

class PlayerAdapterTest : public testing::Test {
protected:
    PlayerAdapterTest() {
        const auto note = [this]<class Args>(Event<Args>& event, const char* name) {
            listeners_.push_back(event.Connect([this, name] { told_ += name; }));
        };
        note(adapter_->Started, "started");
        note(adapter_->Paused, "paused");
        note(adapter_->Resumed, "resumed");
        note(adapter_->RebufferingStarted, "stalled");
        listeners_.push_back(adapter_->Ended.Connect([this](EndedEventArgs& args) {
            told_ += "ended " + NameOf(args.Cause) + (args.Error ? u' ' + NameOf(*args.Error) : QString());
        }));
        listeners_.push_back(adapter_->PlaybackSeeked.Connect([this](PlaybackSeekedEventArgs& args) {
            told_ += "seeked" + (args.Cause ? u' ' + NameOf(*args.Cause) : QString());
        }));
        listeners_.push_back(
            adapter_->VariantPlaylistFetched.Connect([this](VariantPlaylistFetchedEventArgs& args) {
                told_ += NameOf(*args.MediaSegmentType) + u' ' + args.PlaylistResolution + args.PlaylistName;
            })
        );
        listeners_.push_back(adapter_->MediaSegmentFetched.Connect([this](MediaSegmentFetchedEventArgs& args
                                                                   ) {
            told_ += "segment " + ToJson(*args.ServerData)[u"status"].ToText();
        }));
    }

    Ref<Playlist> MakePlaylist() {
        const auto url = New<PrioritizedUrl>();
        url->Url = server_.Url("/master.m3u8");
        return New<Playlist>(
            PlaylistType::Complete,
            List<Ref<PrioritizedUrl>>{url},
            TrackingInfo(),
            [this](const Playlist&, CancellationToken token) { return Async(fetch_, token); }
        );
    }

    QString Told() { return std::exchange(told_, {}).join(u", "); }

    static constexpr char Master[] =
        "#EXTM3U\n#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"a\",NAME=\"English\",LANGUAGE=\"en\",URI=\"in%20English."
        "m3u8\"\n"
        "#EXT-X-STREAM-INF:BANDWIDTH=5000,RESOLUTION=640x360,AUDIO=\"a\"\nvideo.m3u8\n";

    CannedServer server_;
    QStringList told_;
    std::function<Task<FetchResult>(CancellationToken)> fetch_ = [this](CancellationToken
                                                                 ) -> Task<FetchResult> {
        co_return FetchResult{server_.Url("/master.m3u8"), Master};
    };
    Ref<ScriptedPlayer> player_ = New<ScriptedPlayer>();
    Ref<PlayerAdapter> adapter_ = New<PlayerAdapter>(
        player_, System::MakeHttpClient(), Ref<IPlatformMetricsProvider>(), System::Version{1, 2, 3, 4}
    );
    std::vector<Connection> listeners_;
};
} // namespace

TEST_F(PlayerAdapterTest, TellsWhatHappensToAPlayback) {
    EXPECT_EQ(adapter_->VideoPlayerVersion(), "1.2.3");
    RunToEnd(adapter_->SetSourceAsync(MakePlaylist(), {}, {}));
    ASSERT_TRUE(player_->Source);
    const struct {
        std::vector<PlayerState> States;
        const char* Told;
    } cases[]{
        {{PlayerState::Opening, PlayerState::Paused}, ""}, // before the first picture
        {{PlayerState::Playing}, "started"},
        {{PlayerState::Buffering, PlayerState::Playing}, "stalled"},
        {{PlayerState::Paused, PlayerState::Playing}, "paused, resumed"},
    };
    for (const auto& [states, told] : cases) {
        for (const PlayerState state : states)
            player_->Be(state);
        EXPECT_EQ(Told(), told);
    }
    adapter_->SeekTo(5s, PlaybackSeekedCause::Skip);
    player_->SeekCompleted.Raise();
    player_->SeekCompleted.Raise(); // by somebody else
    EXPECT_EQ(Told(), "seeked Skip, seeked");
    player_->Ended.Raise();
    adapter_->Close();
    EXPECT_EQ(Told(), "ended PlayedToEnd");
    player_->Failed.Raise({Caught(std::make_exception_ptr(Streaming::MediaRefused()))});
    EXPECT_EQ(Told(), "ended Error NetworkFailure");
}

TEST_F(PlayerAdapterTest, TellsWhatWasLoadedAndAsksForKeys) {
    struct Keys : Object, IDrmProvider, IEncryptionKeyProvider {
        Task<QByteArray> GetKeyAsync(QString keyLocation, CancellationToken) override {
            co_return "key of " + keyLocation.toUtf8();
        }
    };
    RunToEnd(adapter_->SetSourceAsync(MakePlaylist(), {New<TulmKeyProvider>(nullptr, nullptr)}, {}));
    RunToEnd(adapter_->SetSourceAsync(
        MakePlaylist(), {New<PlayReadyDrmProvider>(nullptr, QString(), nullptr), New<Keys>()}, {}
    ));
    Told();
    const auto load = [this](Streaming::ResourceKind kind, const char* path) {
        server_.Answer("200 OK", "content");
        const auto loading = player_->Source->Downloads().LoadAsync(kind, {server_.Url(path)}, {});
        return RunToEnd(loading).Data;
    };
    EXPECT_EQ(load(Streaming::ResourceKind::Key, "/k"), "key of " + server_.Url("/k").toString().toUtf8());
    load(Streaming::ResourceKind::Manifest, "/video.m3u8");
    load(Streaming::ResourceKind::Manifest, "/in%20English.m3u8");
    load(Streaming::ResourceKind::Manifest, "/other.m3u8");
    load(Streaming::ResourceKind::MediaSegment, "/1.ts");
    load(Streaming::ResourceKind::InitializationSegment, "/0.ts");
    EXPECT_EQ(Told(), "Video 640x360, Audio English, segment completed");
}

TEST_F(PlayerAdapterTest, NothingBeginsToPlayAfterItsRelease) {
    RunToEnd(adapter_->SetSourceAsync(MakePlaylist(), {}, {}));
    adapter_->Clean(); // it has not opened yet
    EXPECT_FALSE(player_->Source);
    EXPECT_EQ(Told(), "ended User");

    const Completion<FetchResult> late;
    fetch_ = [late](CancellationToken) -> Task<FetchResult> { co_return co_await late.Task(); };
    const auto setting = adapter_->SetSourceAsync(MakePlaylist(), {}, {});
    adapter_->Clean();
    late.Set(FetchResult{server_.Url("/master.m3u8"), Master});
    EXPECT_TRUE(Throws<Cancelled>(setting));
    EXPECT_FALSE(player_->Source);
}

TEST_F(PlayerAdapterTest, SaysWhyASourceCannotBeSet) {
    const struct {
        std::function<Task<FetchResult>(CancellationToken)> Fetch;
        AdaptiveMediaSourceCreationStatus Expected;
    } cases[]{
        {[](CancellationToken) -> Task<FetchResult> {
             throw NetworkConnectionException();
             co_return FetchResult{};
         },
         AdaptiveMediaSourceCreationStatus::ManifestDownloadFailure},
        {[](CancellationToken) -> Task<FetchResult> {
             co_return FetchResult{{}, "#EXT-X-STREAM-INF:A=1,A=2\n"};
         },
         AdaptiveMediaSourceCreationStatus::ManifestParseFailure},
        {[](CancellationToken) -> Task<FetchResult> { co_return FetchResult{{}, "<html>"}; },
         AdaptiveMediaSourceCreationStatus::UnknownFailure},
    };
    for (const auto& [fetch, expected] : cases) {
        fetch_ = fetch;
        const auto set = RunToEnd(Settle(adapter_->SetSourceAsync(MakePlaylist(), {}, {})));
        ASSERT_TRUE(set.Failed<SetSourceException>());
        EXPECT_EQ(set.Failed<SetSourceException>()->Status, expected);
    }
}
