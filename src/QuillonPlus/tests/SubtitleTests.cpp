/*
 * Checks where subtitles stand on the screen: apart from each other, above the timeline and hints,
 * and chosen from a menu that scrolls. The first test puts a service between the application and
 * its data that swaps the subtitle file for two simultaneous cues, then compares their rectangles
 * in scene coordinates. The second uses the film's own subtitles, pauses on a cue and brings up
 * controls, a hint and a long track menu in turn. Both find cues by their isLow property, and look
 * them up again at each use because the item may not be there yet.
 */
#include "FilmTest.h"
#include "LyingService.h"
#include "Pryx/Logic/Shell/NotificationService.h"
#include "Pryx/Logic/Strings/AppStrings.h"

using Subtitles = FilmTest;

TEST_F(Subtitles, OfTwoSpeakersCoverEachOtherInNoWindow) {
    const auto liar = New<LyingService>();
    liar->Lie = Replacing("WEBVTT", {});
    System::Machine::Current().Http = liar;
    StartAtHome();
    // It is enough here that isLow exists, whatever its value, so cues placed high are found as
    // well as low ones.
    const auto words = [this](const QString& text) {
        return FindItem([&](QQuickItem* item) {
            return item->property("isLow").isValid() && item->property("text").toString().startsWith(text);
        });
    };
    // Neighbouring lines, one line shared from both ends, and two percentages 5.33 points apart.
    // That distance is about 48 pixels in a window 900 high, but only about 14 in one 270 high.
    const std::pair<const char*, const char*> places[]{
        {"line:-2", "line:-1"}, {"align:start", "align:end"}, {"line:79.33%", "line:84.66%"}
    };
    for (const auto& [first, second] : places) {
        const QString cue = "00:00.000 --> 01:00.000 %1\n%2 speaker, who has a good deal to say\n\n";
        // The pattern takes in the whole file, line breaks included, which a dot would not match.
        // Both arguments go into one arg call, so the percent sign in a place such as 79.33% is
        // not searched for a further placeholder.
        liar->Lie = Replacing(
            "WEBVTT", {{"^[\\s\\S]*$", "WEBVTT\n\n" + cue.arg(first, "First") + cue.arg(second, "Second")}}
        );
        Open();
        ASSERT_TRUE(Plays()) << WhatIsSeen();
        Player().SetSelectedTimedTextTrack(Ref(Player().TimedTextTracks()[0]));
        ASSERT_TRUE(user_->WaitUntil([&] { return words("First") && words("Second"); })) << first;
        for (const QSize size : {QSize(1200, 900), QSize(480, 270)}) {
            app_->Window().resize(size);
            user_->Wait(200ms);
            // One pixel is taken off above and below, so a slight touch is no overlap: boxes at
            // 100 to 120 and 119 to 139 become 101 to 119 and 120 to 138.
            const auto place = [](const QQuickItem* item) {
                return item->mapRectToScene(item->boundingRect()).adjusted(0, 1, 0, -1);
            };
            EXPECT_FALSE(place(words("First")).intersects(place(words("Second")))) << first << size.width();
        }
        // The film is opened again for each pair, since the subtitles have to be fetched anew to
        // carry the new places.
        Service<Pryx::Logic::INavigationService>()->NavigateBack();
    }
}

TEST_F(Subtitles, StandAboveTheControlsAndTheirMenuScrolls) {
    StartAtHome();
    Open();
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    Player().SetSelectedTimedTextTrack(Ref(Player().TimedTextTracks()[0]));
    const auto cue = [&] {
        return FindItem([](QQuickItem* item) { return item->property("isLow").toBool(); });
    };
    ASSERT_TRUE(user_->WaitUntil([&] { return cue() != nullptr; }));
    // Paused while a cue is up, so that it stays for the comparisons below.
    Player().Pause();
    auto& controls = *Model().Controls();
    controls.Show();
    const auto top = [](const QQuickItem* item) { return item->mapToScene({0, 0}).y(); };
    const auto bottom = [](const QQuickItem* item) { return item->mapToScene({0, item->height()}).y(); };
    // Scene coordinates grow downwards, so a smaller bottom means higher up. The lookup of the cue
    // comes first because bottom would dereference a null item.
    EXPECT_TRUE(user_->WaitUntil([&] { return cue() && bottom(cue()) < top(Find("Timeline")); }));
    user_->SavePicture("subtitles");

    using namespace Pryx::Logic;
    const auto hint =
        Service<INotificationService>()->OpenNotification(NotificationType::TandroPlayerControls);
    const QString text = Service<IAppStringService>()->tandro_player_controls_tooltip();
    const auto note = [&] {
        return FindItem([&](QQuickItem* item) { return item->property("text") == text; });
    };
    EXPECT_TRUE(user_->WaitUntil([&] { return cue() && note() && bottom(cue()) < top(note()); }));
    user_->SavePicture("subtitles-and-hint");
    Service<INotificationService>()->CloseNotification(hint);

    // Thirty made-up tracks, far more than the panel can show at once, so that the menu has to
    // scroll.
    List<Ref<Pryx::Media::TimedTextTrack>> tracks;
    for (int i = 0; i < 30; ++i)
        tracks.Add(
            New<Pryx::Media::TimedTextTrack>(Streaming::Rendition{.Name = QString("Language %1").arg(i)}, i)
        );
    controls.SetTimedTextTrackSource(tracks);
    controls.SetSelectedTimedTextTrack(tracks[0]);
    controls.OpenMenu();
    user_->Press(Qt::Key_Right);
    // The selected track is number 0, so 25 steps down from it end at "Language 25".
    for (int i = 0; i < 25; ++i)
        user_->Press(Qt::Key_Down);
    EXPECT_EQ(app_->Window().activeFocusItem()->property("text").toString(), "Language 25");
    EXPECT_GE(top(Find("MenuPanel")), 0);
    // The focused entry has to be scrolled into the panel, not merely hold the focus below its
    // edge.
    EXPECT_TRUE(user_->WaitUntil([&] {
        return bottom(app_->Window().activeFocusItem()) <= bottom(Find("MenuPanel"));
    }));
    user_->SavePicture("subtitle-menu");
}
