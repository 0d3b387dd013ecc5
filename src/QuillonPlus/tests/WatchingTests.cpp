// An evening with the whole application: from a title's first second to the one after it.
#include "FilmTest.h"
#include "LocalService/Catalogue/Catalogue.h"
#include "Platform/Streaming/VideoView.h"
#include "Platform/System/HttpClient.h"
#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/Navigation/ContentNavigation.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/StringServices.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/UI/Playback/UpNextPage.h"

using namespace Pryx;
using namespace Pryx::Logic;
using Pryx::Media::MediaPlayerState;

namespace {
constexpr auto Episode = "the-varn-ferry.s1.e2";
// What up next offers after Episode.
constexpr auto NextEpisode = "the-varn-ferry.s1.e3";
constexpr auto FilmWithAdvisory = "brass-monkeys";

// What the two pages report: "upNext Activated", "videoPlayer PlaybackEnded UserExited".
struct Reports : Object, ITracker {
    QStringList Lines;

    // The page is the third part of the urn from its end and the event is the last, so
    // "a:upNext:b:Activated" becomes "upNext Activated". Events of other pages are dropped, and a
    // reason is added only where one was sent.
    void TrackEvent(const QString& urn, const Values& variables) override {
        const QString page = urn.section(':', -3, -3);
        const Value* reason = variables.Find(TrackingKeys::PlaybackExitReason);
        if (page == "videoPlayer" || page == "upNext")
            Lines += page + ' ' + urn.section(':', -1) + (reason ? ' ' + reason->ToText() : "");
    }
};

// Follows a film from the video page to up next and beyond. Model() and Player() belong to the
// video page, UpNext() to the page after it, so each is used only while its page is open; what has
// to outlast the change is fetched beforehand.
class Watching : public FilmTest {
protected:
    // The tracker is registered once home is up, so the reports begin with the first title and not
    // with the start.
    void StartWatching() {
        StartAtHome();
        Service<TrackingService>()->RegisterTracker(reports_);
    }

    void Play(const QString& title) {
        Open(title);
        ASSERT_TRUE(Plays()) << WhatIsSeen();
    }

    std::optional<NavigationPage> CurrentPage() const {
        return Service<INavigationService>()->GetCurrentPage();
    }
    // Empty while no video page is open, so it can be polled during a change of pages.
    QString Playing() const {
        return Page() ? MemberOf(Model().MediaSessionService()->Media(), &KavoMedia::ContentId) : "";
    }

    // Null until the page is both current and ready, which lets a test wait for it by its truth
    // alone.
    UpNextPageViewModel* UpNext() const {
        const auto* page =
            dynamic_cast<UI::UpNextPage*>(Service<INavigationService>()->GetCurrentPageInstance());
        return page && page->IsReady() ? page->ViewModel() : nullptr;
    }

    // Paused there, so that the rest of the film lasts as long as the test needs it.
    void ReachUpNext(TimeSpan position = 45s) {
        // Held on to before the seek, because up next then replaces the page through which Model()
        // finds the player.
        const auto player = Model().Controller().MediaPlayer();
        // The extra tenth puts the film just past the place, so it does not depend on a seek
        // landing exactly on it.
        Model().Controller().Seek(position + 100ms);
        ASSERT_TRUE(user_->WaitUntil([this] { return UpNext(); })) << WhatIsSeen();
        player->Pause();
        user_->WaitUntil([&] { return player->CurrentState() != Pryx::Media::MediaPlayerState::Playing; });
    }

    // Some desktops maximise a window that fills the screen, and choose the size of one that is plain again.
    void ResizeWindow(QSize size) {
        app_->Window().showNormal();
        user_->Wait(500ms);
        app_->Window().resize(size);
    }

    // The focus is checked first, so the button is looked up only when it is there. Recap and
    // intro share one button and differ by its text.
    bool Offers(const QString& skip) const {
        return user_->WaitUntil([&] {
            return user_->Focused() == "SkipButton" && Find("SkipButton")->property("text") == skip;
        });
    }

    // Waits for the last expected line but does not fail without it; the caller's comparison then
    // shows what came instead. The lines are taken out, so the next call tells only what is new.
    std::string Reported(const QString& last) const {
        user_->WaitUntil([&] { return reports_->Lines.contains(last); });
        return std::exchange(reports_->Lines, {}).join(", ").toStdString();
    }

    // The test keeps its own reference, to read the lines that the tracking service causes to be
    // written.
    Ref<Reports> reports_ = New<Reports>();
};
} // namespace

TEST_F(Watching, AnEpisodeLeadsToTheNextWithTheSameTracksAndBackHome) {
    // Set before the start, so that the series opens with episode 4 begun and the details offer
    // "Start over" beside going on.
    service_->State.Accounts[0]->Profiles[0]->Remember("the-varn-ferry.s1.e4", 30s, 60s, 50s);
    StartWatching();
    // Short enough that the test can let the countdown run out.
    Service<Config::UpNextConfiguration>()->AutoPlayCountdownSeconds = 2;
    const auto details = New<DetailsNavigation>();
    details->Id = "the-varn-ferry";
    Service<INavigationService>()->NavigateToPage(NavigationPage::SeriesDetailsPage, details);
    ASSERT_TRUE(Choose("Start over")) << WhatIsSeen();
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    EXPECT_TRUE(Model().Controls()->Title().startsWith("S1:E4"));
    EXPECT_EQ(Model().Controls()->Subtitle(), "The Varn Ferry");
    EXPECT_EQ(Model().Controls()->RatingsOverlay()->RatingValue(), "TV-14");

    // The recap is skipped with the gamepad and the intro with the keyboard, so both ways to press
    // the button are tried.
    ASSERT_TRUE(Offers("Skip recap")) << WhatIsSeen();
    user_->Press(Ui::GamepadButton::GamepadA);
    ASSERT_TRUE(Offers("Skip intro")) << WhatIsSeen();
    user_->Press(Qt::Key_Return);
    EXPECT_EQ(heard_.last(), "Skipped intro, now at 10 seconds");
    // The button has to give the focus back, or the keys below would go to it.
    ASSERT_TRUE(user_->WaitUntil([this] { return user_->Focused() != "SkipButton"; }));
    ASSERT_TRUE(Plays());
    EXPECT_GE(Player().Position(), 10s);

    auto& controls = *Model().Controls();
    // The second track of both lists is the German one, which the next episode is expected to take
    // over.
    controls.AudioTrackClicked.Raise({Player().AudioTracks()[1]});
    controls.TimedTextTrackClicked.Raise({Player().TimedTextTracks()[1]});
    ASSERT_TRUE(Plays());
    // Right begins a search along the timeline and Return confirms it, which leads back to a
    // playing film.
    user_->Press(Qt::Key_Right);
    EXPECT_TRUE(user_->WaitUntil([&] { return !controls.TimelineSlider()->Thumbnail().isNull(); }));
    user_->Press(Qt::Key_Return);
    ASSERT_TRUE(Plays());

    ReachUpNext();
    EXPECT_EQ(user_->Focused(), "PlayButton");
    EXPECT_TRUE(UpNext()->TitleText().startsWith("S1:E5"));
    // The countdown starts at 2, so seeing 1 shows that it is moving.
    ASSERT_TRUE(Shows("Playing in") && Shows("1")) << WhatIsSeen();
    // Nothing has been pressed since up next appeared; the countdown alone starts the next
    // episode.
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    const QString next = "the-varn-ferry.s1.e5";
    EXPECT_EQ(Playing(), next);
    EXPECT_EQ(Player().SelectedAudioTrack()->Language, "de");
    EXPECT_EQ(Player().SelectedTimedTextTrack()->Language, "de");

    // Leaves a place in episode 5 that is worth remembering, which the check on the series below
    // relies on.
    Model().Controller().Seek(25s);
    ASSERT_TRUE(Plays());
    // One Escape for each page: from the film to the details, from there to home.
    user_->Press(Qt::Key_Escape);
    ASSERT_TRUE(Shows("Start over")) << WhatIsSeen();
    user_->Press(Qt::Key_Escape);
    ASSERT_TRUE(Shows("Continue watching")) << WhatIsSeen();
    EXPECT_EQ(CurrentPage(), NavigationPage::HomePage);
    EXPECT_TRUE(Shows("Search")) << "the menu";
    // Asked of the content service, so this shows what was stored and not what a page still
    // displays.
    const auto series =
        RunToEnd(Service<IContentService>()->GetPersonalizedSeriesBundleAsync("the-varn-ferry", {}));
    EXPECT_EQ(series->Resume->ContentId, next);
    // Going to up next is not reported as an end of playback. Only the exit by Escape brings
    // PlaybackEnded, and it comes once for the two episodes.
    EXPECT_EQ(
        Reported("videoPlayer PlaybackEnded UserExited"),
        "videoPlayer Activated, videoPlayer ContainerViewed, upNext Activated, upNext ContainerViewed, "
        "upNext UpNextAutoPlayed, videoPlayer Activated, videoPlayer ContainerViewed, videoPlayer "
        "PlaybackEnded UserExited"
    );
    EXPECT_EQ(alerts_.Lines, QStringList());
}

TEST_F(Watching, TheSmallPlayerLeadsBackToTheSamePlaybackWithoutLosingItsPicture) {
    StartWatching();
    Play(Episode);
    const auto session = Model().MediaSessionService();
    const auto picture = [this] {
        return FindItem([](QQuickItem* item) { return qobject_cast<Streaming::VideoView*>(item); })
            ->childItems()
            .value(0);
    };
    // The first child of the video view carries the picture. QPointer turns null if that item is
    // destroyed, so a picture that was made anew cannot pass for the old one.
    const QPointer<QQuickItem> first = picture();
    ReachUpNext();
    EXPECT_EQ(picture(), first);
    EXPECT_TRUE(UpNext()->IsAutoStart());
    // The first step only stops the countdown and moves the focus; the second reaches the small
    // player.
    user_->Press(Qt::Key_Right);
    EXPECT_TRUE(Shows("Next episode")) << "looking around stops the countdown";
    EXPECT_FALSE(Find("Countdown")->isVisible());
    user_->Press(Qt::Key_Right);
    ASSERT_EQ(user_->Focused(), "MediaPlayerButton");
    user_->Press(Qt::Key_Return);
    ASSERT_TRUE(Page());
    // The same session object, so the playback was handed back and not opened a second time.
    EXPECT_EQ(Model().MediaSessionService(), session);
    EXPECT_EQ(picture(), first);
    EXPECT_TRUE(Model().Controls()->RatingsOverlay()->IsOpen()) << "it had not had its time";

    ASSERT_TRUE(Plays()) << WhatIsSeen();
    // So close to the end that the film runs out beside the offer, and the small player goes with
    // it.
    Model().Controller().Seek(49500ms);
    ASSERT_TRUE(user_->WaitUntil([this] { return UpNext(); })) << WhatIsSeen();
    EXPECT_FALSE(Find("MediaPlayerButton")->isVisible());
    user_->Press(Qt::Key_Escape);
    EXPECT_EQ(CurrentPage(), NavigationPage::HomePage);
    // Leaving up next has to release the player as well, although the video page was gone long
    // before.
    EXPECT_FALSE(session->MediaController()->IsInitialized());
    // After ReturnToVideoClicked no second "videoPlayer Activated" follows, since it is still the
    // same playback.
    EXPECT_EQ(
        Reported("upNext UpNextBackClicked"),
        "videoPlayer Activated, videoPlayer ContainerViewed, upNext Activated, upNext ContainerViewed, "
        "upNext ReturnToVideoClicked, upNext Activated, upNext ContainerViewed, upNext UpNextBackClicked"
    );
    EXPECT_EQ(alerts_.Lines, QStringList());
}

TEST_F(Watching, AfterHoursASeriesWaitsForAPress) {
    StartWatching();
    Service<Config::UpNextConfiguration>()->AutoPlayCountdownSeconds = 2;
    // Two seconds stand for the hours after which the application no longer goes on by itself.
    Service<Config::UpNextConfiguration>()->BingeTimerLimit = 2s;
    Play(Episode);
    user_->Wait(2s);
    ReachUpNext();
    // The first time up next still starts the episode alone. Only the second time, with the limit
    // passed, does it wait.
    ASSERT_TRUE(user_->WaitUntil([this] { return Playing() == NextEpisode; })) << WhatIsSeen();
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    ReachUpNext();
    EXPECT_FALSE(UpNext()->IsAutoStart()) << "nobody may be there";
}

TEST_F(Watching, AFilmThatFailsBesideTheNextTitleIsTriedAgainAtItsPlace) {
    StartWatching();
    Play(Episode);
    ReachUpNext();
    const auto player = UpNext()->Controller().MediaPlayer();
    // A wait already under way is let out first, so that the shorter time limit applies to the one
    // caused below.
    ASSERT_TRUE(user_->WaitUntil([&] { return player->CurrentState() != MediaPlayerState::Buffering; }));
    UpNext()->Controller().Configuration->BufferingTimeout = 1s; // of the next wait
    // From here on only what follows the failure is reported.
    reports_->Lines.clear();
    AddFault(R"({"where": "/streams/*", "drop": true})");
    // Another audio track has to be fetched, so the fault is met at once instead of after the
    // buffered part has played.
    player->SetSelectedAudioTrack(player->AudioTracks()[1]); // nothing of it is in the buffer
    player->Play();
    ASSERT_TRUE(Shows("Try again")) << WhatIsSeen();
    EXPECT_FALSE(UpNext()->IsAutoStart()) << "the next title would take the question away";
    // Taken away before the second try, which would otherwise meet the same fault.
    service_->Faults.Clear();
    ASSERT_TRUE(Choose("Try again"));
    // Trying again opens the video page afresh and comes back to up next, because the place it
    // resumes from lies in the credits.
    EXPECT_EQ(
        Reported("upNext ContainerViewed"),
        "videoPlayer Activated, videoPlayer ContainerViewed, upNext Activated, upNext ContainerViewed"
    );
    ASSERT_TRUE(user_->WaitUntil([this] { return UpNext(); })) << WhatIsSeen();
    EXPECT_TRUE(UpNext()->IsMediaPlayerShown());
    EXPECT_GE(UpNext()->Controller().MediaPlayer()->Position(), 45s);
}

// Returning to the film counts as a wish to see the credits. It holds for a seek within them, to
// 46 seconds, and ends with a seek in front of them, to 40, from where they are reached anew.
TEST_F(Watching, CreditsThatAreWantedAreNotInterruptedUntilTheyBeginAnew) {
    StartWatching();
    Play(Episode);
    ReachUpNext();
    UpNext()->ReturnToVideoCommand()->Execute();
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    Model().Controller().Seek(46s);
    ASSERT_TRUE(Plays()) << "they were wanted";
    Model().Controller().Seek(40s);
    EXPECT_TRUE(user_->WaitUntil([this] { return UpNext(); })) << WhatIsSeen();
    EXPECT_TRUE(UpNext()->IsMediaPlayerShown()) << "at the film's end";
}

TEST_F(Watching, AFilmThatWasSkippedToItsEndInAPauseEndsWhenItPlays) {
    StartWatching();
    Play(Episode);
    Model().Controller().Seek(41s);
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    user_->Press(Qt::Key_Space);
    ASSERT_TRUE(user_->WaitUntil([this] { return Player().CurrentState() == MediaPlayerState::Paused; }));
    // Taken before the key is pressed, so a seek that completes at once cannot be missed.
    const auto reached = Player().SeekCompleted.Next();
    user_->Press(Qt::Key_PageDown);
    RunToEnd(reached);
    ASSERT_TRUE(user_->WaitUntil([this] { return UpNext(); })) << WhatIsSeen();
    UpNext()->ReturnToVideoCommand()->Execute();
    ASSERT_TRUE(Page());
    // Back on its page the film plays its last moments and ends. Up next returns, this time
    // without a small player, as there is nothing left to show.
    ASSERT_TRUE(user_->WaitUntil([this] { return UpNext(); })) << WhatIsSeen();
    EXPECT_FALSE(UpNext()->IsMediaPlayerShown());
}

// Also with a window manager: ON_SCREEN=1 xvfb-run -s "-screen 0 1920x1080x24" sh -c 'openbox & …'
TEST_F(Watching, AFilmGivesTheWindowBackAsItWas) {
    StartWatching();
    QWindow& window = app_->Window();
    // Both change when the window is maximised. The lambdas hold them by reference, so isOwn
    // compares with the state of the present pass.
    QWindow::Visibility own = QWindow::Windowed;
    QSize size(700, 500);
    const auto isOwn = [&] {
        return user_->WaitUntil([&] {
            return window.visibility() == own && window.size() == size &&
                !window.flags().testFlag(Qt::WindowStaysOnTopHint);
        });
    };
    const auto isFull = [&] {
        return user_->WaitUntil([&] {
            return window.visibility() == QWindow::FullScreen && window.size() == window.screen()->size();
        });
    };
    // The small form is 480 wide. The width alone would not do, since the controls have to have
    // taken their compact form too.
    const auto shrink = [&] {
        Model().Controls()->MiniOverlayCommand()->Execute();
        return user_->WaitUntil([&] { return window.width() == 480 && Model().Controls()->IsCompact(); });
    };
    // Returns true so that a key and its effect can stand in one expression; && makes sure that
    // the key comes first.
    const auto press = [&](Qt::Key key) {
        user_->Press(key);
        return true;
    };
    ResizeWindow(size);
    // All of it once from a plain window of 700 by 500 and once from a maximised one, whose size
    // is read back because the screen decides it.
    for (const bool isMaximized : {false, true}) {
        if (isMaximized) {
            window.showMaximized();
            own = QWindow::Maximized;
            ASSERT_TRUE(user_->WaitUntil([&] { return window.width() > size.width(); }));
            user_->Wait(500ms); // the window manager may not have ended
            size = window.size();
        }
        Play(Episode);
        EXPECT_TRUE(press(Qt::Key_F) && isFull()) << isMaximized;
        // In full screen the first Escape leaves only the full screen; the film stays open.
        EXPECT_TRUE(press(Qt::Key_Escape) && isOwn()) << isMaximized;
        ASSERT_TRUE(Page()) << "Escape has left the film, too";
        // From small straight to full, and below from full to small. Leaving the small form then
        // has to lead to the window's own state, not to the full screen before it.
        EXPECT_TRUE(shrink() && press(Qt::Key_F11) && isFull()) << isMaximized;
        EXPECT_TRUE(shrink()) << isMaximized;
        Model().Controls()->MiniOverlayCommand()->Execute();
        EXPECT_TRUE(isOwn()) << isMaximized;

        EXPECT_TRUE(press(Qt::Key_F) && isFull()) << isMaximized;
        // Up next gives the window back, yet the wish for full screen is remembered: it holds
        // again on returning to the film and for the next episode.
        ReachUpNext();
        EXPECT_TRUE(isOwn()) << isMaximized;
        UpNext()->ReturnToVideoCommand()->Execute();
        ASSERT_TRUE(Plays()) << WhatIsSeen();
        EXPECT_TRUE(isFull()) << isMaximized;
        Model().Controller().Seek(49500ms);
        ASSERT_TRUE(user_->WaitUntil([this] { return UpNext(); })) << WhatIsSeen();
        EXPECT_TRUE(isOwn()) << isMaximized;
        UpNext()->PlayUpNextCommand()->Execute();
        ASSERT_TRUE(Plays()) << WhatIsSeen();
        EXPECT_EQ(Playing(), NextEpisode);
        EXPECT_TRUE(isFull()) << isMaximized;
        ReachUpNext();
        EXPECT_TRUE(isOwn()) << isMaximized;
        // Leaving up next ends that memory, so the title opened afterwards starts in the plain
        // window.
        EXPECT_TRUE(press(Qt::Key_Escape) && user_->WaitUntil([&] { return !UpNext(); }));
        Play(Film());
        EXPECT_TRUE(isOwn()) << "another evening";
        EXPECT_TRUE(press(Qt::Key_F) && isFull()) << isMaximized;
        Service<INavigationService>()->NavigateBack();
        EXPECT_TRUE(isOwn()) << isMaximized;
    }
}

TEST_F(Watching, TheNextEpisodeIsAsSmallAsTheOneBeforeOnceItPlays) {
    StartWatching();
    QWindow& window = app_->Window();
    ResizeWindow({700, 500});
    Play(Episode);
    Model().Controls()->MiniOverlayCommand()->Execute();
    ASSERT_TRUE(user_->WaitUntil([&] { return window.width() == 480 && Model().Controls()->IsCompact(); }));
    user_->Wait(500ms); // the window manager may not have ended
    // Moved and enlarged as a user might do it, so that the next episode can be told from one that
    // merely takes the default width of 480.
    const QRect chosen(60, 40, 560, 315);
    window.setGeometry(chosen);
    user_->Wait(500ms);
    ReachUpNext();
    ASSERT_TRUE(user_->WaitUntil([&] { return window.width() == 700; }));
    // The delay opens a gap between the page being ready and the first picture, in which the
    // window must still have its own width.
    AddFault(R"({"where": "/streams/*", "delay": 0.5})");
    UpNext()->PlayUpNextCommand()->Execute();
    ASSERT_TRUE(user_->WaitUntil([&] { return Page() && Page()->IsReady(); }));
    user_->Wait(500ms);
    EXPECT_EQ(window.width(), 700) << "there may be something to read first";
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    // Position and size both come back, not only the small form.
    EXPECT_TRUE(user_->WaitUntil([&] { return window.geometry() == chosen; }));
}

TEST_F(Watching, ASmallPlayerThatIsMaximizedByItsTitleBarIsSmallNoMore) {
    StartWatching();
    QWindow& window = app_->Window();
    ResizeWindow({700, 500});
    Play(Episode);
    const auto& controls = *Model().Controls();
    controls.MiniOverlayCommand()->Execute();
    ASSERT_TRUE(user_->WaitUntil([&] { return window.width() == 480 && controls.IsCompact(); }));
    user_->Wait(500ms); // the window manager may not have ended
    // Stands in for the button in the title bar, which changes the window without asking the
    // controls.
    window.showMaximized();
    EXPECT_TRUE(user_->WaitUntil([&] {
        return Media::FilmWindow::Of(window).Form() == Media::WindowForm::Own && window.width() > 700;
    }));
    EXPECT_EQ(window.visibility(), QWindow::Maximized);
    EXPECT_FALSE(controls.IsCompact() || window.flags().testFlag(Qt::WindowStaysOnTopHint));
    // Back to the size from before the film was made small, not to the 480 of the small player.
    window.showNormal();
    EXPECT_TRUE(user_->WaitUntil([&] { return window.size() == QSize(700, 500) && !controls.IsCompact(); }));
}

TEST_F(Watching, AMenuThatUpNextInterruptsGivesTheSubtitlesBack) {
    StartWatching();
    Play(Episode);
    Model().Controls()->TimedTextTrackClicked.Raise({Player().TimedTextTracks()[0]});
    // Left open on purpose. Up next takes over the page while the menu is up, and the focus has to
    // go to its play button all the same.
    Model().Controls()->OpenMenu();
    ReachUpNext();
    ASSERT_TRUE(UpNext());
    EXPECT_EQ(user_->Focused(), "PlayButton");
    const auto player = UpNext()->Controller().MediaPlayer();
    ASSERT_TRUE(user_->WaitUntil([&] { return player->CurrentState() == MediaPlayerState::Paused; }));
    UpNext()->ReturnToVideoCommand()->Execute();
    ASSERT_TRUE(Page());
    // Sought to the beginning, where a cue appears; an item with isLow set shows that the
    // subtitles are drawn again.
    Model().Controller().Seek(0s);
    EXPECT_TRUE(user_->WaitUntil([this] {
        return FindItem([](QQuickItem* item) { return item->property("isLow").toBool(); }) != nullptr;
    }));
}

TEST_F(Watching, ASneakPeekAndAnExtraHaveTheirOwnOffersAndLeadToTheirTitles) {
    StartWatching();
    const auto& texts = *StringServices::Current().App;
    // Each row pairs a kind of offer with its two buttons and with the page that the second one
    // opens.
    const struct {
        UpNextType Way;
        ProgramType Kind;
        QString Play;
        QString More;
        NavigationPage Details;
    } offers[]{
        {UpNextType::SneakPeek,
         ProgramType::Promotional,
         texts.btn_postplay_sneakpeek(),
         texts.btn_see_all_ep(),
         NavigationPage::SeriesDetailsPage},
        {UpNextType::Sequential,
         ProgramType::Extra,
         texts.btn_play_extra(),
         texts.btn_see_all_extras(),
         NavigationPage::MovieDetailsPage},
    };
    for (const auto& offer : offers) {
        // Up next is opened directly with content made here, without a film before it.
        const auto video = New<VideoNavigation>();
        const auto content = New<UpNextContent>();
        content->UpNextType = offer.Way;
        content->ProgramType = offer.Kind;
        // Both ids are given in both rows, so only the kind of the offer decides whether the
        // series or the film is opened.
        content->EncodedSeriesId = "the-varn-ferry";
        content->EncodedFamilyId = Film();
        video->UpNextContent = content;
        Service<INavigationService>()->NavigateToPage(NavigationPage::UpNextPage, video);
        ASSERT_TRUE(Shows(offer.Play)) << WhatIsSeen();
        ASSERT_TRUE(Choose(offer.More)) << WhatIsSeen();
        EXPECT_TRUE(user_->WaitUntil([&] { return CurrentPage() == offer.Details; })) << WhatIsSeen();
    }
}

TEST_F(Watching, AllEpisodesLeadsBackToTheDetailsThatTheEpisodeWasOpenedFrom) {
    StartWatching();
    const auto details = New<DetailsNavigation>();
    details->Id = "the-varn-ferry";
    Service<INavigationService>()->NavigateToPage(NavigationPage::SeriesDetailsPage, details);
    ASSERT_TRUE(Choose("Play") && Plays()) << WhatIsSeen();
    ReachUpNext();
    ASSERT_TRUE(Choose("All episodes")) << WhatIsSeen();
    EXPECT_TRUE(user_->WaitUntil([this] { return CurrentPage() == NavigationPage::SeriesDetailsPage; }));
    // Home is right behind, so the details were returned to and not stacked on top of themselves.
    EXPECT_EQ(Service<INavigationService>()->GetPreviousPage(), NavigationPage::HomePage);
}

TEST_F(Watching, BackFromANextEpisodeTheDetailsHaveTheChosenOneInFocus) {
    StartWatching();
    const auto details = New<DetailsNavigation>();
    details->Id = "the-varn-ferry";
    Service<INavigationService>()->NavigateToPage(NavigationPage::SeriesDetailsPage, details);
    ASSERT_TRUE(Shows("Suggested")) << WhatIsSeen();
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right, Qt::Key_Down});
    // Checked before the press, so that a changed layout is noticed here and not as a wrong
    // episode later.
    ASSERT_EQ(user_->Focused(), Episode);
    user_->Press(Qt::Key_Return);
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    ReachUpNext();
    user_->Press(Qt::Key_Return);
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    ASSERT_EQ(Playing(), NextEpisode);
    Service<INavigationService>()->NavigateBack();
    // The details keep the focus on the episode that was picked there, though the one played last
    // is its successor.
    EXPECT_TRUE(user_->WaitUntil([this] { return user_->Focused() == Episode; }))
        << user_->Focused().toStdString();
}

TEST_F(Watching, TheNextEpisodeStaysMutedAndTheStopKeyIsTheUsersExit) {
    StartWatching();
    Play(Episode);
    Model().Controls()->MuteCommand()->Execute();
    ReachUpNext();
    // The key arrives a moment too late and meets up next. It must not start anything, only stop
    // the countdown; the second press is meant for the button.
    user_->Press(Qt::Key_Space); // which was to pause the film
    ASSERT_TRUE(UpNext());
    EXPECT_FALSE(UpNext()->IsAutoStart());
    user_->Press(Qt::Key_Space);
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    EXPECT_EQ(Playing(), NextEpisode);
    // Both are checked, because the new player and its controls could disagree.
    EXPECT_TRUE(Player().IsMuted());
    EXPECT_TRUE(Model().Controls()->IsMuted());

    user_->Press(Qt::Key_MediaStop);
    EXPECT_TRUE(user_->WaitUntil([this] {
        return reports_->Lines.contains("videoPlayer PlaybackEnded UserExited");
    }));
    EXPECT_EQ(CurrentPage(), NavigationPage::HomePage);
}

TEST_F(Watching, AFilmOffersItsLastSceneAndThenAnotherTitleThatWaits) {
    StartWatching();
    // Lets the rating run its course before the credits, so that its state can be followed onto
    // the next page.
    Service<Config::MediaPlaybackConfiguration>()->AutoDismissRatingOverlayTime = 1s;
    Play(Film(2));
    const QString watched = Model().Controls()->Title();
    ASSERT_TRUE(user_->WaitUntil([this] { return Model().Controls()->RatingsOverlay()->HasCompleted(); }));
    // Kept for the seek below, when the video page has gone and the film plays on in the small
    // player.
    const auto session = Model().MediaSessionService();
    Model().Controller().Seek(41100ms);
    ASSERT_TRUE(Offers("Skip credits")) << WhatIsSeen();
    user_->Click(Find("SkipButton"));
    // The page may already have given way to up next, so it is looked for before the player is
    // asked.
    EXPECT_TRUE(user_->WaitUntil([this] { return !Page() || Player().Position() >= 46s; }));
    ASSERT_TRUE(Shows("Because you watched " + watched)) << WhatIsSeen();
    const RatingsOverlayControl& overlay = *UpNext()->RatingsOverlay();
    EXPECT_TRUE(overlay.IsOpen() || overlay.HasCompleted());
    // After a film the next title is a suggestion, and it waits to be chosen.
    EXPECT_FALSE(UpNext()->IsAutoStart());
    session->MediaController()->Seek(50s);
    ASSERT_TRUE(user_->WaitUntil([this] { return !Find("MediaPlayerButton")->isVisible(); }));
    const QString rated = "Rated " + UpNext()->RatingsOverlay()->RatingValue();
    // Texts on screen may still hold the same rating for the suggested title, so the count may be
    // as large as that title's own list but no larger.
    EXPECT_LE(Texts().count(rated), UpNext()->Ratings().size()) << "gone with it, but for the next title's";

    ASSERT_TRUE(Choose("Details"));
    EXPECT_NE(CurrentPage(), NavigationPage::UpNextPage);
    // Up next does not stay behind: going back from the details leads home.
    EXPECT_EQ(Service<INavigationService>()->GetPreviousPage(), NavigationPage::HomePage);
}

TEST_F(Watching, WithoutUpNextATitleEndsWithItsRatingAndLeaves) {
    StartWatching();
    const auto video = RunToEnd(Service<IContentService>()->GetKavoVideoAsync(Episode, {}));
    Service<ContentNavigation>()->NavigateToVideoPage(video, {.IsUpNextDisabled = true});
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    // With no page to follow, the rating is shown at the end of the film itself.
    EXPECT_TRUE(Model().Controls()->ShowRatingOverlayAtEndOfMedia);
    Model().Controller().Seek(49s);
    EXPECT_EQ(
        Reported("videoPlayer PlaybackEnded MediaEnded"),
        "videoPlayer Activated, videoPlayer ContainerViewed, videoPlayer PlaybackEnded MediaEnded"
    );
    EXPECT_EQ(CurrentPage(), NavigationPage::HomePage);
    ASSERT_TRUE(Choose("Search")) << WhatIsSeen(); // the menu is back
    EXPECT_TRUE(user_->WaitUntil([this] { return CurrentPage() == NavigationPage::SearchPage; }));
}

TEST_F(Watching, APauseEndsThePlaybackWhereTheCountryLimitsIt) {
    StartWatching();
    // The limit is kept by country; 200 ms makes the pause run out at once for the test.
    Service<Config::MediaConfiguration>()->ExitPlaybackIfPaused = {{"us", 200ms}};
    Play(Film());
    user_->Press(Qt::Key_Space);
    EXPECT_TRUE(user_->WaitUntil([this] { return !Page(); }));
}

TEST_F(Watching, AnAdvisoryCountsDownToItsTitleOrIsLeftWithIt) {
    StartWatching();
    Open(FilmWithAdvisory);
    ASSERT_TRUE(Shows("Your video starts in 24s")) << WhatIsSeen();
    // Behind the countdown the film may load, but it must not play.
    EXPECT_NE(Player().CurrentState(), MediaPlayerState::Playing);
    user_->Press(Qt::Key_Escape);
    ASSERT_TRUE(user_->WaitUntil([this] { return !Page(); })) << WhatIsSeen();

    Service<Config::MediaPlaybackConfiguration>()->NegativeStereotypeInterstitialTime = 900ms;
    Open(FilmWithAdvisory);
    // 900 ms is shown as 0s, so parts of a second are cut off and not rounded up.
    ASSERT_TRUE(Shows("Your video starts in 0s")) << WhatIsSeen();
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    // Once the advisory is over the keys belong to the film again.
    user_->Press(Qt::Key_Space);
    EXPECT_TRUE(user_->WaitUntil([this] { return Player().CurrentState() == MediaPlayerState::Paused; }));
}

// At every moment before its first picture, whether it is ready by then or when the user is back.
TEST_F(Watching, WhatIsAboutToStartWaitsForTheUserToComeBack) {
    StartWatching();
    // Long enough for the film to become ready behind its warning, as the last row needs, and
    // short enough to wait for.
    Service<Config::MediaPlaybackConfiguration>()->NegativeStereotypeInterstitialTime = 1900ms;
    System::ILifeCycle& machine = *System::Machine::Current().LifeCycle;
    // Loaded but held: ready and paused, without having begun.
    const auto isReady = [this] {
        return Page() && Page()->IsReady() && Player().CurrentState() == MediaPlayerState::Paused;
    };
    const auto isWarned = [this] { return !Texts().filter("Your video starts in").isEmpty(); };
    // IsIt names the moment at which the window is hidden, IsBack what has to happen before it is
    // shown again. A condition that is simply true means at once.
    const struct {
        const char* Moment;
        QString Title;
        std::function<bool()> IsIt;
        std::function<bool()> IsBack;
    } cases[]{
        {"Play was pressed", Film(), [] { return true; }, isReady},
        {"back before it has loaded", Film(), [] { return true; }, [] { return true; }},
        {"while it loads",
         Film(),
         [this] { return Page() && Player().CurrentState() == MediaPlayerState::Opening; },
         [] { return true; }},
        {"warned, not ready", FilmWithAdvisory, isWarned, [] { return true; }},
        {"ready behind its warning", FilmWithAdvisory, [&] { return isWarned() && isReady(); }, isReady},
    };
    for (const auto& each : cases) {
        Open(each.Title);
        ASSERT_TRUE(user_->WaitUntil(each.IsIt)) << each.Moment << WhatIsSeen();
        machine.SetHidden(true);
        EXPECT_TRUE(user_->WaitUntil(each.IsBack)) << each.Moment << WhatIsSeen();
        machine.SetHidden(false);
        // However the user was away, the title ends up ready, paused and without its warning, and
        // starts only with the key below.
        ASSERT_TRUE(user_->WaitUntil([&] { return isReady() && !isWarned(); }))
            << each.Moment << WhatIsSeen();
        EXPECT_TRUE(Model().Controls()->IsPaused()) << each.Moment;
        EXPECT_TRUE(Model().Controls()->AreTransportControlsShowing()) << each.Moment;
        user_->Press(Qt::Key_Space);
        ASSERT_TRUE(Plays()) << each.Moment << WhatIsSeen();
    }
}

TEST_F(Watching, AnotherBroadcastOfALiveEventTakesThePlaceOfTheFirst) {
    StartWatching();
    const auto& titles = LocalService::Catalogue::Get().Titles();
    const auto event = std::ranges::find_if(titles, [](auto& title) {
        return title->Kind == LocalService::TitleKind::Event;
    });
    const auto airing = RunToEnd(Service<IContentService>()->GetAiringAsync((*event)->Id, {}));
    Service<ContentNavigation>()->NavigateToVideoPage(airing);
    // Changes the broadcast by its index and checks that the session and the controls agree on the
    // new one. A failed assertion in here returns only from the lambda.
    const auto switchTo = [this](int broadcast) {
        ASSERT_TRUE(Plays()) << WhatIsSeen();
        const auto controls = Model().Controls();
        ASSERT_EQ(controls->BroadcastSource().size(), 2u);
        // Read before the change, which may replace the controls and their list.
        const QString id = controls->BroadcastSource()[broadcast]->Id();
        controls->BroadcastCommand()->Execute(
            QVariant::fromValue((*controls->BroadcastChoices())[broadcast].Get())
        );
        ASSERT_TRUE(Plays()) << WhatIsSeen();
        EXPECT_EQ(Model().MediaSessionService()->Media()->Id(), id);
        EXPECT_EQ(Model().Controls()->SelectedBroadcast()->Id(), id);
    };
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    EXPECT_EQ(Model().Controls()->SkipDuration(), 30s);
    // The time of day at which the picture was sent. Unlike a position in the stream, it can be
    // compared between two broadcasts.
    const auto moment = [this] { return *Player().GetProgramDateTime(); };
    const DateTime live = moment();
    // A minute back, with half a minute as the mark: far enough from live that the time the test
    // itself takes does not blur the two.
    Model().Controller().Seek(Player().Position() - 60s);
    ASSERT_TRUE(user_->WaitUntil([&] { return moment() < live - 30s; }));
    switchTo(1);
    // The other broadcast goes on at the same delayed moment. With going live disabled, the change
    // back below starts near live instead.
    EXPECT_LT(moment(), live - 30s);
    Model().Controls()->SetIsGoLiveEnabled(false);
    switchTo(0);
    EXPECT_GT(moment(), live - 30s);

    Model().Controller().Seek(Player().Position() - 60s);
    ASSERT_TRUE(user_->WaitUntil([&] { return moment() < live - 30s; }));
    switchTo(1);
    // The end of the seekable range is the live edge. The broadcast was chosen a minute behind it,
    // so a retry at either place can be told apart.
    Model().Controller().Seek(Player().GetSeekableRange().End);
    ASSERT_TRUE(user_->WaitUntil([&] { return moment() > live - 30s; }));
    Model().Controller().Configuration->BufferingTimeout = 1s;
    AddFault(R"({"where": "/streams/*", "drop": true})");
    ASSERT_TRUE(Choose("Try again")) << WhatIsSeen();
    service_->Faults.Clear();
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    EXPECT_GT(moment(), live - 30s) << "not where the broadcast was changed";
    EXPECT_EQ(Service<INavigationService>()->GetPreviousPage(), NavigationPage::HomePage);
}

TEST_F(Watching, Pictures) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP() << "Set PICTURES to a folder.";
    for (const Form& form : Forms()) {
        StartIn(form);
        const auto save = [&](const QString& name) { user_->SavePicture(form.Name + ('-' + name)); };
        Play(Episode);
        ASSERT_TRUE(user_->WaitUntil([this] { return user_->Focused() == "SkipButton"; }));
        save("video-skip");
        user_->Press(Qt::Key_Space);
        save("video-skip-paused");
        user_->Press(Qt::Key_Space);
        ReachUpNext();
        user_->Wait(1s);
        save("up-next");
        // Opened on top of up next, without going home in between.
        Play(Film());
        ReachUpNext();
        user_->Press({Qt::Key_Right, Qt::Key_Right});
        user_->Wait(1s);
        save("up-next-film");
        Open(FilmWithAdvisory);
        user_->Wait(1s);
        save("advisory");
        Stop();
    }
}

// ---- With a group. Kim takes part by phone.

namespace {
// The other member acts through control addresses of the local service, while this application
// takes part by its own interface. Connect() comes first, then Host() or JoinKim() sets groupId_,
// and only then can OpenVideo() ask for the group's playhead.
class WatchingWithAGroup : public Watching {
protected:
    Tandro::ITandroApi& Api() const { return *Service<ITandroService>()->Api(); }

    void Connect() {
        StartWatching();
        ASSERT_TRUE(user_->WaitUntil([this] { return Api().IsConnected(); }));
    }

    // Sends one deed, and names a title only if one is given: the verb choose with an episode
    // sends who and contentId, the verb play just who.
    void Kim(const QString& verb, const QByteArray& contentId = {}) const {
        const QByteArray more = contentId.isEmpty() ? "" : R"(, "contentId": ")" + contentId + '"';
        RunToEnd(System::Machine::Current().Http->Send(
            {.Method = "POST",
             .Url = service_->Url("/control/groups/" + verb),
             .Body = R"({"who": "Kim")" + more + '}'}
        ));
    }

    // The groups as the service sees them, to be compared with what the application shows.
    Json Groups() const {
        const auto answer =
            RunToEnd(System::Machine::Current().Http->Send({.Url = service_->Url("/control/groups")}));
        return Json::Parse(RunToEnd(answer->Body()));
    }

    void Host(const QString& title) {
        groupId_ = RunToEnd(Api().CreateGroupAsync(title, 50s, {})).Playhead->GroupId;
    }

    void JoinKim(const QByteArray& title) {
        Kim("create", title);
        // Takes the first group in the list, so it relies on there being no other.
        groupId_ = QUuid(Groups().Members()[0][u"groupId"].ToText());
        RunToEnd(Api().JoinGroupAsync(groupId_, {}));
    }

    void OpenVideo(const QString& title = {}) const { // as the room does
        const auto playhead = RunToEnd(Api().GetPlayheadAsync(groupId_, {}));
        const auto video = New<VideoNavigation>();
        // Without a title the video is the one that the group's playhead stands at. The two ids
        // from the group's state tie the player to this member and device.
        video->Id = title.isNull() ? playhead->ContentId : title;
        video->GroupId = groupId_;
        video->PlayheadId = playhead->PlayheadId;
        video->GroupProfileId = Api().GetGroupState(groupId_)->GroupProfileId;
        video->GroupDeviceId = Api().GetGroupState(groupId_)->GroupDeviceId;
        Service<INavigationService>()->NavigateToPage(NavigationPage::VideoPage, video);
    }

    // The group moves there, and this player with it.
    void SeekTogether(int seconds) const {
        const QString body = R"({"who": "Kim", "playheadPositionMs": %1})";
        // The position is sent in milliseconds, so 43 seconds become 43000.
        RunToEnd(System::Machine::Current().Http->Send(
            {.Method = "POST",
             .Url = service_->Url("/control/groups/seek"),
             .Body = body.arg(seconds * 1000).toUtf8()}
        ));
    }

    // Here the film is not paused, as a pause would be one for the whole group.
    void ReachUpNextTogether() const {
        SeekTogether(43);
        ASSERT_TRUE(user_->WaitUntil([this] { return UpNext(); })) << WhatIsSeen();
    }

    QUuid groupId_;
};
} // namespace

TEST_F(WatchingWithAGroup, TheHostSeesWhoComesAndStartsTheNextEpisodeOnce) {
    Connect();
    Host(Episode);
    OpenVideo();
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    Kim("join");
    EXPECT_TRUE(Shows("Kim joined")) << WhatIsSeen();
    user_->Press(Qt::Key_X);
    EXPECT_TRUE(Shows("When you pause or skip, everyone does")) << WhatIsSeen();

    const QSize size = app_->Window().size();
    // A small window, in which the button for the next episode could slip below the edge.
    app_->Window().resize(800, 500);
    ReachUpNextTogether();
    ASSERT_TRUE(Shows("Watch the next one together?") && Shows("Kim")) << WhatIsSeen();
    EXPECT_TRUE(user_->WaitUntil([this] {
        const QQuickItem* next = Find("TandroNextEpisodeButton");
        return next->mapRectToScene(next->boundingRect()).bottom() < app_->Window().height();
    })) << "it is out of sight";
    app_->Window().resize(size);
    // Time for the animations to settle, spent only if pictures are wanted.
    user_->Wait(qEnvironmentVariableIsSet("PICTURES") ? 1s : 0s);
    user_->SavePicture("desktop-up-next-host");
    reports_->Lines.clear();
    user_->Press(Qt::Key_Return);
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    EXPECT_EQ(Playing(), NextEpisode);
    EXPECT_EQ(
        Reported("videoPlayer ContainerViewed"),
        "upNext PlayNextEpisodeClicked, videoPlayer Activated, videoPlayer ContainerViewed"
    );
    // The service has the group at the new episode, so the start reached the others and not just
    // this player.
    EXPECT_EQ(Groups().Members()[0][u"playhead"][u"contentId"].ToText(), NextEpisode);

    // Suspending leaves the film and gives up this device's place in the group.
    RunToEnd(System::Machine::Current().LifeCycle->SuspendAsync());
    EXPECT_EQ(CurrentPage(), NavigationPage::HomePage);
    EXPECT_FALSE(Api().GetGroupState(groupId_)->GroupDeviceId); // the service has answered
    EXPECT_EQ(alerts_.Lines, QStringList());
}

TEST_F(WatchingWithAGroup, AGuestFollowsTheHostAndTakesOverWhenTheHostLeaves) {
    Connect();
    JoinKim(Episode);
    Kim("play");
    OpenVideo();
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    Kim("choose", NextEpisode); // in the middle of the video
    ASSERT_TRUE(user_->WaitUntil([this] { return Playing() == NextEpisode; })) << WhatIsSeen();
    // Choosing an episode moves the group to it; this play then sets it going.
    Kim("play");
    ASSERT_TRUE(Plays()) << WhatIsSeen();

    ReachUpNextTogether();
    ASSERT_TRUE(Shows("Waiting for the host to start the next episode")) << WhatIsSeen();
    user_->Wait(qEnvironmentVariableIsSet("PICTURES") ? 1s : 0s);
    user_->SavePicture("desktop-up-next-guest");
    // The host's leaving turns the waiting guest into the one who may start the next episode, on
    // the same page.
    Kim("leave");
    ASSERT_TRUE(Shows("Watch the next one together?")) << WhatIsSeen();
    EXPECT_TRUE(UpNext()->TitleText().startsWith("S1:E4"));
    EXPECT_TRUE(user_->WaitUntil([this] { return user_->Focused() == "TandroNextEpisodeButton"; }));
    EXPECT_EQ(UpNext()->TandroProfiles()->Count(), 1);

    ASSERT_TRUE(Choose("Leave group") && Choose("Leave")) << WhatIsSeen();
    EXPECT_TRUE(Shows("You’ve left the group")) << WhatIsSeen();
    EXPECT_EQ(CurrentPage(), NavigationPage::HomePage);
    // The last member has gone, and the group with it.
    EXPECT_TRUE(Groups().Members().empty());
}

TEST_F(WatchingWithAGroup, AJumpOutOfTheCreditsGivesTheFilmThePageAgain) {
    Connect();
    JoinKim(Episode);
    Kim("play");
    OpenVideo();
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    ReachUpNextTogether();
    // The group's jump to 5 seconds has to bring the video page back without a key being pressed
    // here.
    SeekTogether(5);
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    // The margin allows for the time since the jump, yet stays far from the 43 seconds before it.
    EXPECT_LT(Player().Position(), 20s);
    EXPECT_FALSE(Model().Controls()->IsPaused());
    // The credits are reached anew, so up next is offered a second time.
    ReachUpNextTogether();
    EXPECT_TRUE(UpNext()->IsMediaPlayerShown()) << "at the film's end";
}

TEST_F(WatchingWithAGroup, ATitleThatIsMissingEndsTheMembershipAndIsTold) {
    Connect();
    JoinKim(Episode);
    AddFault(R"({"where": "content/getKavoVideo", "status": 200, "times": 1})");
    OpenVideo();
    ASSERT_TRUE(user_->WaitUntil([this] {
        return Page() && Model().ActivationState() == Ui::Activation::Failed;
    })) << WhatIsSeen();
    // One profile is left, the other member's: the membership here ended along with the failure to
    // open.
    EXPECT_EQ(Groups().Members()[0][u"profiles"].Members().size(), 1u) << WhatIsSeen();
}
