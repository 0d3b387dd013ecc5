#include "Origin.h"
#include "Platform/Streaming/AudioOutput.h"
#include "Platform/Streaming/VideoView.h"
#include "Platform/Testing/Testing.h"

#include <mpv/client.h>
#include <QFile>
#include <QLocalServer>
#include <QQuickView>
#include <QTemporaryDir>
#include <QThreadPool>
#include <sys/stat.h>
#include <thread>

using namespace Streaming;
using namespace Testing;

namespace {
QString TextProperty(const Ref<Player>& player, const char* name) {
    char* text = mpv_get_property_string(player->Mpv()->Get(), name);
    QString copy = QString::fromUtf8(text);
    mpv_free(text);
    return copy;
}

bool ShowsPicture(QQuickView& window) { // the test picture's corner is bright, the window's background black
    return window.grabWindow().pixelColor(20, 20).lightness() > 20;
}
} // namespace

namespace {
struct VideoViewTest : testing::Test {
    VideoView* MakeView(const Ref<Player>& player) {
        QQmlComponent component(Window.engine());
        component.setData("import Streaming\nVideoView { width: 320; height: 180 }", {});
        auto* view = qobject_cast<VideoView*>(component.create());
        view->SetPlayer(player.Get());
        Window.setColor(Qt::black);
        Window.setContent({}, nullptr, view);
        Window.show();
        return view;
    }

    Ref<AdaptiveSource> OpenSource() {
        const auto source = New<AdaptiveSource>(Service->Url("ts/master.m3u8"), System::MakeHttpClient());
        RunToEnd(source->OpenAsync());
        return source;
    }

    Ref<Origin> Service = New<Origin>();
    QQuickView Window;
};
} // namespace

TEST_F(VideoViewTest, DrawsThePictureAndStopsItWhileHidden) {
    auto player = New<Player>(MpvOptions{{"ao", "null"}});
    VideoView* view = MakeView(player);
    player->Open(OpenSource(), 10s);
    player->Play();
    EXPECT_TRUE(WaitUntil([&] { return ShowsPicture(Window); }));
    view->setVisible(false);
    EXPECT_TRUE(WaitUntil([&] { return TextProperty(player, "vid") == "no"; }));
    view->setVisible(true);
    EXPECT_TRUE(WaitUntil([&] { return TextProperty(player, "vid") == "1"; }));
    EXPECT_TRUE(WaitUntil([&] { return ShowsPicture(Window); }));
}

// libmpv waits for each frame to be drawn, and the thread that draws waits for libmpv.
TEST_F(VideoViewTest, AFilmThatPlaysIsLeftAtOnce) {
    auto player = New<Player>(MpvOptions{{"ao", "null"}});
    const auto source = OpenSource();
    player->Open(source, 10s);
    player->Play();
    TimeSpan shortest = 1s; // on a busy machine, one may take longer
    for (int i = 0; i < 5; ++i) {
        VideoView* view = MakeView(player);
        EXPECT_TRUE(WaitUntil([&] { return ShowsPicture(Window); }));
        std::this_thread::sleep_for(50ms); // the next frame is due
        const TimeSpan start = Clock::Elapsed();
        delete view;
        Window.grabWindow();
        shortest = std::min(shortest, Clock::Elapsed() - start);
    }
    EXPECT_LT(shortest, __has_feature(address_sanitizer) ? 400ms : 100ms);
    source->Close();
}

namespace {
// A pipe that nobody reads holds up libmpv as a sound server does that hangs.
struct HangingSoundTest : VideoViewTest {
    void SetUp() override {
        ASSERT_EQ(mkfifo(Pipe, 0600), 0);
        Film = New<Player>(MpvOptions{{"ao", "pcm"}, {"ao-pcm-file", Pipe}});
        View = MakeView(Film);
        Source = OpenSource();
        Film->Open(Source, 10s);
        Film->Play();
        ASSERT_TRUE(WaitUntil([&] { return !Service->Requests.filter(".ts").isEmpty(); }));
        RunToEnd(Delay(1s));
        EXPECT_EQ(Film->State(), PlayerState::Opening);
    }

    void LetSoundGoOn() const {
        QThreadPool::globalInstance()->start([pipe = Pipe] {
            QFile sound(QFile::decodeName(pipe));
            EXPECT_TRUE(sound.open(QFile::ReadOnly));
            while (!sound.read(65536).isEmpty())
                ; // until libmpv closes it
        });
    }

    const QTemporaryDir Folder;
    const QByteArray Pipe = QFile::encodeName(Folder.filePath("pipe"));
    Ref<Player> Film;
    Ref<AdaptiveSource> Source;
    VideoView* View = nullptr;
};
} // namespace

TEST_F(HangingSoundTest, AFilmCanBeLeft) {
    const Weak<MpvHandle> mpv(Film->Mpv());
    const TimeSpan start = Clock::Elapsed();
    Source->Close();
    Film = nullptr;
    delete View;
    Window.grabWindow(); // OpenGL lets it go with the next frame
    EXPECT_LT(Clock::Elapsed() - start, 2s);
    if (Window.rendererInterface()->graphicsApi() == QSGRendererInterface::Software)
        Window.hide(); // nothing may wait for a frame, as OpenGL has to
    LetSoundGoOn();    // now it can end
    EXPECT_TRUE(WaitUntil([&] { return !mpv.Lock(); }));
}

TEST_F(HangingSoundTest, AFilmThatGoesToAnotherViewHasItsPictureThere) {
    delete View;
    MakeView(Film);
    ShowsPicture(Window); // draws, while libmpv still holds on to the first view
    LetSoundGoOn();
    EXPECT_TRUE(WaitUntil([&] { return ShowsPicture(Window); }));
    Source->Close();
}

// A film that opens while somebody asks for the device would be silent for its first seconds.
TEST(AudioOutput, TheServerIsGivenTimeToAnswer) {
    const QTemporaryDir folder;
    auto server = std::make_unique<QLocalServer>(); // never answers
    ASSERT_TRUE(server->listen(folder.filePath("sound")));
    qputenv("PULSE_SERVER", "unix:" + QFile::encodeName(server->fullServerName()));
    const auto found = FindAudioOutputAsync();
    EXPECT_FALSE(IsSoundServerSilent());
    RunToEnd(found);
    EXPECT_TRUE(IsSoundServerSilent());
    server.reset();
    EXPECT_TRUE(WaitUntil([] { return !IsSoundServerSilent(); }));
    qunsetenv("PULSE_SERVER");
}
