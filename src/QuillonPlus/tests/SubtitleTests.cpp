#include "FilmTest.h"
#include "Pryx/Logic/Shell/NotificationService.h"
#include "Pryx/Logic/Strings/AppStrings.h"

using Subtitles = FilmTest;

TEST_F(Subtitles, StandAboveTheControlsAndTheirMenuScrolls) {
    StartAtHome();
    Open();
    ASSERT_TRUE(Plays()) << WhatIsSeen();
    Player().SetSelectedTimedTextTrack(Ref(Player().TimedTextTracks()[0]));
    const auto cue = [&] {
        return FindItem([](QQuickItem* item) { return item->property("isLow").toBool(); });
    };
    ASSERT_TRUE(user_->WaitUntil([&] { return cue() != nullptr; }));
    Player().Pause();
    auto& controls = *Model().Controls();
    controls.Show();
    const auto top = [](const QQuickItem* item) { return item->mapToScene({0, 0}).y(); };
    const auto bottom = [](const QQuickItem* item) { return item->mapToScene({0, item->height()}).y(); };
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

    List<Ref<Pryx::Media::TimedTextTrack>> tracks;
    for (int i = 0; i < 30; ++i)
        tracks.Add(
            New<Pryx::Media::TimedTextTrack>(Streaming::Rendition{.Name = QString("Language %1").arg(i)}, i)
        );
    controls.SetTimedTextTrackSource(tracks);
    controls.SetSelectedTimedTextTrack(tracks[0]);
    controls.OpenMenu();
    user_->Press(Qt::Key_Right);
    for (int i = 0; i < 25; ++i)
        user_->Press(Qt::Key_Down);
    EXPECT_EQ(app_->Window().activeFocusItem()->property("text").toString(), "Language 25");
    EXPECT_GE(top(Find("MenuPanel")), 0);
    EXPECT_TRUE(user_->WaitUntil([&] {
        return bottom(app_->Window().activeFocusItem()) <= bottom(Find("MenuPanel"));
    }));
    user_->SavePicture("subtitle-menu");
}
