// A title of the service on this machine, played through the whole engine and driven by keys, pad and mouse.

#include "LocalService/Catalogue/Catalogue.h"
#include "LocalService/Media/FilmMaker.h"
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Core/UI/ServiceTable.h"
#include "Pryx/Media/MediaController.h"
#include "Pryx/Testing/FakeServices.h"
#include "Pryx/Testing/LocalCatalogue.h"
#include "Pryx/UI/Common/Appearance.h"
#include "Pryx/UI/Playback/VideoPage.h"

#include <QRandomGenerator>
#include <QTemporaryDir>

using namespace Pryx::UI;
using Ui::GamepadButton;

namespace {
struct UsualTexts : Object, Pryx::Logic::IStringDisplayStorageService {
    int StringDisplay() const override { return 0; }
    void SetStringDisplay(int) override {}
};

Pryx::Logic::StringServices German() {
    using namespace Pryx::Config;
    const auto languages = New<ApplicationLanguages>(System::MakeSettings(), QStringList("de"));
    return {
        Pryx::Logic::ResourceServices(languages, New<UsualTexts>()),
        New<PconConfiguration>(),
        New<CrantleConfiguration>()
    };
}

struct NoScreenSaver : Object, Pryx::Media::IScreenSaverManager {
    void DisableScreenSaver() override {}
    void EnableScreenSaver() override {}
};

class VideoPageTest : public Testing::QmlTest {
protected:
    static void SetUpTestSuite() {
        Imports = "import Pryx.UI.Common\nimport Pryx.UI.Playback\n";
        PrepareAppearance(*Window().engine());
        films_ = std::make_unique<QTemporaryDir>();
        const double scale = qEnvironmentVariableIsSet("PICTURES") ? 0.5 : 0.1;
        const auto progress = std::make_shared<std::atomic<int>>(0);
        RunToEnd(LocalService::MakeFilmsAsync(films_->path(), {.Scale = scale, .ShotLength = 2s}, progress));
    }

    static void TearDownTestSuite() { films_.reset(); }

    void SetUp() override {
        System::Machine::Current() = System::MakeMachine();
        api_->Server().Options.Films = films_->path();
        table_->Use<Pryx::Logic::PageServices>(services_.Page);
        table_->Use<Pryx::Logic::IContentService>(catalogue_.Service);
        table_->Use(api_->Session());
        table_->Make<Streaming::IPlayer>([](auto&) {
            return New<Streaming::Player>(Streaming::MpvOptions{{"ao", "null"}});
        });
        table_->Make<Pryx::Media::IMediaController>([this](auto&) {
            return New<Pryx::Media::MediaController>(
                catalogue_.Configuration->Media, System::MakeHttpClient(), New<NoScreenSaver>()
            );
        });
        table_->Make<Pryx::Logic::VideoPageViewModel>();
        before_ = Pryx::Core::UI::ApplicationService::Replace(table_);
        back_ = Focus().BackRequested.Connect([this](Ui::NavigationRequest& request) {
            request.IsHandled = frame_->GoBack();
        });
    }

    void TearDown() override {
        QmlTest::TearDown();
        Pryx::Core::UI::ApplicationService::Replace(before_);
        System::Machine::Current() = {};
        Window().resize(1000, 600);
    }

    // The page behind it is the same again, so that there is a way back.
    void Open(QSize size = {1000, 600}, const char* isTenFoot = "false") {
        Window().resize(size);
        QCoreApplication::processEvents();
        frame_ =
            Show("ScaledLayout { Frame { anchors.fill: parent } isTenFoot: " + QByteArray(isTenFoot) + " }")
                ->findChild<Ui::Frame*>();
        frame_->BackStack.push_back({VideoPage::DocumentName, Film()});
        Play();
    }

    void Play() {
        frame_->Navigate<VideoPage>(Film());
        ASSERT_TRUE(Plays()) << Model().ActivationError().toStdString();
    }

    static QString Film() {
        for (const auto& title : LocalService::Catalogue::Get().Titles())
            if (title->Kind == LocalService::TitleKind::Film)
                return title->Id;
        return {};
    }

    Pryx::Logic::VideoPageViewModel& Model() const {
        return *static_cast<VideoPage*>(frame_->Content())->ViewModel();
    }
    Pryx::Media::PlayerTransportControls& Controls() const { return *Model().Controls(); }
    Pryx::Media::TimelineSlider& Line() const { return *Controls().TimelineSlider(); }

    // Waits until the picture moves.
    bool Plays() const {
        const auto isPlaying = [this] {
            return frame_->Content() && frame_->Content()->IsReady() && Controls().IsPlaying();
        };
        if (!user_.WaitUntil(isPlaying))
            return false;
        const TimeSpan before = Line().CurrentTime();
        return user_.WaitUntil([&] { return Line().CurrentTime() > before; });
    }

    void Release(Qt::Key key) const {
        QKeyEvent release(QEvent::KeyRelease, key, Qt::NoModifier);
        QCoreApplication::sendEvent(&Window(), &release);
    }

    static std::unique_ptr<QTemporaryDir> films_;
    const Testing::FakeServices services_;
    const Ref<Pryx::Logic::LocalApi> api_ = New<Pryx::Logic::LocalApi>();
    const Pryx::Logic::LocalCatalogue catalogue_{api_};
    const Ref<Pryx::Core::UI::ServiceTable> table_ = New<Pryx::Core::UI::ServiceTable>();
    Ref<Pryx::Core::UI::IApplicationService> before_;
    Connection back_;
    Ui::Frame* frame_ = nullptr;
};
std::unique_ptr<QTemporaryDir> VideoPageTest::films_;
} // namespace

TEST_F(VideoPageTest, KeysBringHiddenControlsBack) {
    Open();
    const std::pair<Qt::Key, bool> keys[] = {
        {Qt::Key_Up, true}, {Qt::Key_Tab, true}, {Qt::Key_Return, false}
    };
    for (const auto& [key, staysPlaying] : keys) {
        Controls().Hide();
        EXPECT_EQ(user_.Focused(), "PlayPause");
        user_.Press(key);
        EXPECT_FALSE(Controls().IsHidden());
        EXPECT_EQ(user_.Focused(), "PlayPause") << "it has moved focus";
        EXPECT_TRUE(user_.WaitUntil([&] { return Controls().IsPlaying() == staysPlaying; }));
    }
    user_.Press(GamepadButton::GamepadA);
    EXPECT_TRUE(Plays());
}

TEST_F(VideoPageTest, AHeldKeySearchesWithPictures) {
    Open();
    Controls().Hide();
    user_.Press(Qt::Key_Right);
    EXPECT_EQ(user_.Focused(), "Timeline");
    EXPECT_TRUE(Line().IsScrubbing());
    EXPECT_TRUE(user_.WaitUntil([this] { return !Line().Thumbnail().isNull(); }));
    const TimeSpan target = Line().CurrentTime();
    Release(Qt::Key_Right);
    EXPECT_FALSE(Line().IsScrubbing());
    EXPECT_TRUE(Line().Thumbnail().isNull());
    EXPECT_TRUE(Plays());
    EXPECT_GT(Line().CurrentTime(), target);
}

TEST_F(VideoPageTest, TheMouseFindsAnyPlaceAndTheLanguages) {
    Open();
    QQuickItem* line = Find("Timeline");
    user_.Click(line, {line->width() / 2, line->height() / 2});
    EXPECT_TRUE(Plays());
    EXPECT_GT(Line().Value(), Line().Maximum() / 2);

    user_.Click(Find("AudioTracksButton"));
    EXPECT_EQ(Controls().OpenMenu(), Pryx::Media::TrackMenus::Audio);
    EXPECT_TRUE(Controls().IsPlaying()) << "the click has gone through to the film";
    EXPECT_EQ(Focus().GetFocusedElement()->property("text"), "English");
    user_.Press({Qt::Key_Down, Qt::Key_Return});
    EXPECT_EQ(Controls().OpenMenu(), Pryx::Media::TrackMenus::None);
    EXPECT_EQ(Controls().SelectedAudioTrack()->Language, "de");
    EXPECT_TRUE(Plays());
}

TEST_F(VideoPageTest, BackLeavesThePageOnlyWhenNothingElseIsOpen) {
    Open();
    const Ui::Page* page = frame_->Content();
    user_.Click(Find("TimedTextTracksButton"));
    user_.Press(GamepadButton::GamepadB);
    EXPECT_EQ(Controls().OpenMenu(), Pryx::Media::TrackMenus::None);
    Controls().FastForwardCommand()->Execute();
    EXPECT_TRUE(Line().IsInTrickPlay());
    user_.Press(Qt::Key_Escape);
    EXPECT_FALSE(Line().IsInTrickPlay());
    EXPECT_EQ(frame_->Content(), page);
    user_.Press(Qt::Key_Escape);
    EXPECT_NE(frame_->Content(), page);
}

// Ten minutes of a restless viewer, pressed into seconds. The same keys each time.
TEST_F(VideoPageTest, RandomKeysLeaveItPlaying) {
    Open();
    QRandomGenerator random(7);
    constexpr Qt::Key keys[] = {
        Qt::Key_Left,
        Qt::Key_Left,
        Qt::Key_Right,
        Qt::Key_Up,
        Qt::Key_Down,
        Qt::Key_Return,
        Qt::Key_Space,
        Qt::Key_Tab,
        Qt::Key_PageUp,
        Qt::Key_PageDown,
        Qt::Key_MediaPlay,
        Qt::Key_A
    };
    for (int i = 0; i < 120; ++i) {
        if (frame_->BackStack.empty()) // the film came to its end
            Play();
        const Qt::Key key = keys[random.bounded(int(std::size(keys)))];
        for (int repeat = random.bounded(3); repeat >= 0; --repeat)
            user_.Press(key);
        if (random.bounded(4) > 0) // some are never released
            Release(key);
        Testing::Driver::Wait(std::chrono::milliseconds(random.bounded(20)));
    }
    Release(Qt::Key_Left);
    Controls().SetOpenMenu(Pryx::Media::TrackMenus::None);
    Controls().TryCancelScrub();
    Line().PressPointer(0); // away from the end
    Line().ReleasePointer();
    if (!Controls().IsPlaying())
        Controls().PlayPauseCommand()->Execute();
    EXPECT_TRUE(Plays());
}

TEST_F(VideoPageTest, Pictures) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP() << "Set PICTURES to a folder.";
    struct Form {
        const char* Name;
        QSize Size;
        const char* IsTenFoot;
        Pryx::Logic::StringServices Strings = Pryx::Logic::StringServices::Current();
    };
    const auto usual = Pryx::Logic::StringServices::Current();
    for (const Form& form :
         {Form{"video", {1920, 1080}, "false"},
          Form{"video-small", {1000, 640}, "false"},
          Form{"video-german", {1920, 1080}, "false", German()},
          Form{"video-ten-foot", {1920, 1080}, "true"}}) {
        Pryx::Logic::StringServices::Use(form.Strings);
        Open(form.Size, form.IsTenFoot);
        const QString name = form.Name;
        user_.Press(Qt::Key_Up);
        user_.SavePicture(name);
        Controls().Hide();
        user_.Press(Qt::Key_Right);
        user_.SavePicture(name + "-scrubbing");
        Release(Qt::Key_Right);
        Controls().SetOpenMenu(Pryx::Media::TrackMenus::TimedText);
        user_.SavePicture(name + "-menu");
        Controls().SetOpenMenu(Pryx::Media::TrackMenus::None);
        QmlTest::TearDown();
    }
    Pryx::Logic::StringServices::Use(usual);
}
