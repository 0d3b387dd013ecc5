// A title of the service on this machine, played through the whole engine and driven by keys, pad and mouse.
#include "FilmTest.h"

#include <QRandomGenerator>

using Ui::GamepadButton;

namespace {
// Controls() and Line() reach through the model of the open video page, so a test calls Play()
// before it uses them.
class VideoPageTest : public FilmTest {
protected:
    // Starts the application only if there is none, so a test may call it again after the page has
    // been left. A failed assertion returns from this helper alone; the test that called it goes
    // on.
    void Play() {
        if (!app_)
            StartAtHome();
        Open();
        ASSERT_TRUE(Plays()) << WhatIsSeen();
    }

    Pryx::Media::PlayerTransportControls& Controls() const { return *Model().Controls(); }
    Pryx::Media::TimelineSlider& Line() const { return *Controls().TimelineSlider(); }

    // sendEvent delivers at once and does not take ownership, so the event can live on the stack
    // and its effect can be checked on the next line.
    void Release(Qt::Key key) const {
        QKeyEvent release(QEvent::KeyRelease, key, Qt::NoModifier);
        QCoreApplication::sendEvent(&app_->Window(), &release);
    }
};
} // namespace

TEST_F(VideoPageTest, KeysBringHiddenControlsBack) {
    Play();
    // The flag tells whether the film still plays after the key. Return also acts on the focused
    // button and pauses, so it stands last, and the gamepad press after the loop starts the film
    // again.
    const std::pair<Qt::Key, bool> keys[] = {
        {Qt::Key_Up, true}, {Qt::Key_Tab, true}, {Qt::Key_Return, false}
    };
    for (const auto& [key, staysPlaying] : keys) {
        Controls().Hide();
        // Hidden controls keep the focus on the play button, which is why Return can act at once.
        EXPECT_EQ(user_->Focused(), "PlayPause");
        user_->Press(key);
        EXPECT_FALSE(Controls().IsHidden());
        EXPECT_EQ(user_->Focused(), "PlayPause") << "it has moved focus";
        EXPECT_TRUE(user_->WaitUntil([&] { return Controls().IsPlaying() == staysPlaying; }));
    }
    user_->Press(GamepadButton::GamepadA);
    EXPECT_TRUE(Plays());
}

TEST_F(VideoPageTest, AHeldKeySearchesWithPictures) {
    Play();
    Controls().Hide();
    user_->Hold(Qt::Key_Right);
    EXPECT_EQ(user_->Focused(), "Timeline");
    EXPECT_TRUE(Line().IsScrubbing());
    EXPECT_TRUE(user_->WaitUntil([this] { return !Line().Thumbnail().isNull(); }));
    // Read before the release, while the film still waits at the searched place. Playback then
    // goes on from there, so the later time must be greater; a search that was dropped would fall
    // back behind it.
    const TimeSpan target = Line().CurrentTime();
    Release(Qt::Key_Right);
    EXPECT_FALSE(Line().IsScrubbing());
    EXPECT_TRUE(Line().Thumbnail().isNull());
    EXPECT_TRUE(Plays());
    EXPECT_GT(Line().CurrentTime(), target);
}

TEST_F(VideoPageTest, TheMouseFindsAnyPlaceAndTheLanguages) {
    Play();
    QQuickItem* line = Find("Timeline");
    user_->Click(line, {line->width() / 2, line->height() / 2});
    EXPECT_TRUE(Plays());
    // The click lands on the exact middle and the film has played on since, so the value lies
    // beyond half.
    EXPECT_GT(Line().Value(), Line().Maximum() / 2);

    user_->Click(Find("AudioTracksButton"));
    EXPECT_EQ(Controls().OpenMenu(), Pryx::Media::TrackMenus::Audio);
    EXPECT_TRUE(Controls().IsPlaying()) << "the click has gone through to the film";
    // The menu opens with the focus on the language that is playing, so one step down reaches the
    // German track.
    EXPECT_EQ(Ui::FocusManager::Instance().GetFocusedElement()->property("text"), "English");
    user_->Press({Qt::Key_Down, Qt::Key_Return});
    EXPECT_EQ(Controls().OpenMenu(), Pryx::Media::TrackMenus::None);
    EXPECT_EQ(Controls().SelectedAudioTrack()->Language, "de");
    EXPECT_TRUE(Plays());
}

// Back closes one layer at a time: the menu, then the fast search, then the page. Gamepad B and
// Escape both count as back.
TEST_F(VideoPageTest, BackLeavesThePageOnlyWhenNothingElseIsOpen) {
    Play();
    const Ui::Page* page = Page();
    user_->Click(Find("TimedTextTracksButton"));
    user_->Press(GamepadButton::GamepadB);
    EXPECT_EQ(Controls().OpenMenu(), Pryx::Media::TrackMenus::None);
    Controls().FastForwardCommand()->Execute();
    EXPECT_TRUE(Line().IsInTrickPlay());
    user_->Press(Qt::Key_Escape);
    EXPECT_FALSE(Line().IsInTrickPlay());
    // The same page object, so it was not closed and opened again in between.
    EXPECT_EQ(Page(), page);
    user_->Press(Qt::Key_Escape);
    EXPECT_NE(Page(), page);
}

// Ten minutes of a restless viewer, pressed into seconds. The same keys each time.
TEST_F(VideoPageTest, RandomKeysLeaveItPlaying) {
    Play();
    QRandomGenerator random(7);
    // Left is listed twice, so it is drawn two times in twelve and Right once, which tends to keep
    // the film away from its end.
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
        if (!Page()) // the film came to its end
            Play();
        const Qt::Key key = keys[random.bounded(int(std::size(keys)))];
        // bounded(3) gives 0 to 2 and the loop counts down through 0, so the key is pressed one to
        // three times.
        for (int repeat = random.bounded(3); repeat >= 0; --repeat)
            user_->Press(key);
        if (random.bounded(4) > 0) // some are never released
            Release(key);
        Testing::Driver::Wait(std::chrono::milliseconds(random.bounded(20)));
    }
    // Whatever the keys left behind is ended first: a held key, an open menu, an unfinished
    // search. Only then is the film moved to its beginning and asked to play.
    Release(Qt::Key_Left);
    Controls().SetOpenMenu(Pryx::Media::TrackMenus::None);
    Controls().TryCancelScrub();
    Line().PressPointer(0); // away from the end
    Line().ReleasePointer();
    // The command toggles, so it would pause a film that already plays.
    if (!Controls().IsPlaying())
        Controls().PlayPauseCommand()->Execute();
    EXPECT_TRUE(Plays());
}

TEST_F(VideoPageTest, Pictures) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP() << "Set PICTURES to a folder.";
    using enum System::DeviceFamily;
    // One row for each set of pictures; the name becomes the start of the file names.
    const struct {
        QString Name;
        QSize Size;
        System::DeviceFamily Family;
        const char* Language;
    } forms[]{
        {"video", {1920, 1080}, Desktop, "en"},
        {"video-small", {1000, 640}, Desktop, "en"},
        {"video-ten-foot", {1920, 1080}, TenFoot, "en"},
        {"video-german", {1920, 1080}, Desktop, "de"},
    };
    for (const auto& form : forms) {
        // Set before the application starts, so that it is built for this kind of device from the
        // outset.
        System::Machine::Current().Device.Family = form.Family;
        StartAtHome();
        app_->Window().showNormal();
        app_->Window().resize(form.Size);
        RunToEnd(Service<Pryx::Logic::ILocalizationService>()->SetPreferredUiLanguageAndResourcesAsync(
            form.Language, {}
        ));
        Play();
        user_->Press(Qt::Key_Up);
        user_->SavePicture(form.Name);
        Controls().Hide();
        user_->Press(Qt::Key_Right);
        user_->SavePicture(form.Name + "-scrubbing");
        // Released by hand only after the picture, which is to show the search in progress.
        Release(Qt::Key_Right);
        Controls().SetOpenMenu(Pryx::Media::TrackMenus::TimedText);
        user_->SavePicture(form.Name + "-menu");
        Controls().SetOpenMenu(Pryx::Media::TrackMenus::None);
        // Ends this application, as the next row starts another with its own device family.
        Stop();
    }
}
