// What the analytics servers get from the whole application.
#include "FilmTest.h"
#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Core/tests/LogLines.h"
#include "Pryx/Logic/CoViewing/ITandroService.h"
#include "Pryx/Logic/Navigation/Parameters/RoomParameters.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingService.h"

using namespace Pryx::Logic;

namespace {
// Runs the application against the test's service and reads back what has arrived there.
// EventsUntil fetches the events and gives them as short lines for comparison; Last looks up the
// full data of one event among those fetched. Last asks nobody itself, so EventsUntil has to be
// called first, or events_ be filled by hand.
class AnalyticsTest : public FilmTest {
protected:
    // The report is forced first, so that events still waiting in the SDK are sent before the
    // service is asked. Needs a running application with a session, because the telemetry is taken
    // from there. The answer holds all that came since the beginning of the test, not just what is
    // new.
    Json Collected() const {
        RunToEnd(Service<Kest::Sdk::SdkSession>()->Telemetry->ForceMervoReportAsync());
        const auto answer = RunToEnd(http_->Send({.Url = service_->Url("/control/analytics")}));
        return Json::Parse(RunToEnd(answer->Body()));
    }

    // What the service has got since the last call, once one of them has this text.
    std::string EventsUntil(const QString& text) {
        // The lines are built anew on each try, from the first unread event on, or events would be
        // listed twice. The search joins them with spaces, so a text may reach across two events,
        // as in "pageView collection pageView collection"; the result has semicolons. If the text
        // does not come in time, the lines so far are returned, for the caller's comparison to
        // show.
        QStringList lines;
        Testing::Driver::WaitUntil([&] {
            events_ = Collected()[u"events"].Members();
            lines.clear();
            for (std::size_t i = read_; i < events_.size(); ++i)
                if (IsExpectable(events_[i]))
                    lines += Describe(events_[i]);
            return lines.join(u' ').contains(text);
        });
        // Moves past all that was fetched, including events that were filtered out and those after
        // the wanted one. The next call does not see them again.
        read_ = events_.size();
        return lines.join("; ").toStdString();
    }

    // Which rows are seen depends on how fast they load, and what the player tells of its downloads on the
    // line.
    static bool IsExpectable(const Json& event) {
        // Of the media events those ending in ":exited" pass. A containerView passes on a page
        // such as welcome, but not on collection or movie_details. Everything else passes.
        const QString name = event[u"event"].ToText();
        if (name.contains(":fed:media:"))
            return name.endsWith(":exited");
        const QString page = event[u"data"][u"pageName"].ToText();
        return !name.endsWith(":containerView") || (page != "collection" && page != "movie_details");
    }

    static QString Describe(const Json& event) {
        // Begins with the last part of the event's name and adds those of the fields that the
        // event has, in this order. A click on the welcome page thus reads "interaction welcome
        // button log_in".
        QStringList parts{event[u"event"].ToText().section(u':', -1)};
        for (const QString field :
             {"operationName", "operationState", "pageName", "elementType", "elementName", "inputValue"})
            if (const Json* value = event[u"data"].Find(field))
                parts += value->ToText();
        // The key goes to the end, as in "containerView welcome onboarding_cta", which tells the
        // containers of one page apart.
        if (parts[0] == "containerView")
            parts += event[u"data"][u"containerKey"].ToText();
        return parts.join(u' ');
    }

    // Searches from the newest event back and compares just the end of the name. It also finds
    // events that IsExpectable keeps out of the lines. Without a match the result is an empty
    // object, in which Find finds nothing.
    Json Last(const QString& name) const {
        for (auto event = events_.rbegin(); event != events_.rend(); ++event)
            if ((*event)[u"event"].ToText().endsWith(name))
                return (*event)[u"data"];
        return Json::Object();
    }

    Ref<System::IHttpClient> http_ = System::MakeHttpClient();
    std::vector<Json> events_;
    // Where the next EventsUntil begins. It counts in the service's whole list and so stays right
    // when the application is stopped and started again within a test.
    std::size_t read_ = 0;
};
} // namespace

// Neither the page that asked already nor one that was left long ago comes back before it.
TEST_F(AnalyticsTest, TheQuestionWhoIsWatchingIsTheOnlyPageAfterTheSystemHasEndedTheApplication) {
    // With a cutoff of zero, even the short break between the two starts is too long for the
    // application to go on where it was.
    constexpr char Impatient[] = R"({"configuration": {"inactiveCutoffTime": "00:00:00"}})";
    const QString question = "Who’s watching?";
    // The first round ends the application at the question itself, the second on the home page
    // after a profile was chosen. After both, the new start has to ask again and report a single
    // page.
    for (const bool hasEntered : {false, true}) {
        choosesProfile_ = hasEntered;
        Start({}, Impatient);
        ASSERT_TRUE(Shows(hasEntered ? "New this month" : question)) << WhatIsSeen();
        EventsUntil(hasEntered ? "pageView collection" : "pageView whos_watching");
        // The application gets its chance to save its state, as when the system is about to end
        // it. Without this there would be no old page that could come back.
        RunToEnd(System::Machine::Current().LifeCycle->SuspendAsync());
        Stop();
        choosesProfile_ = false;
        Start({}, Impatient);
        ASSERT_TRUE(Shows(question)) << WhatIsSeen();
        // Waits for the container, which is reported after its page, so that a wrong page reported
        // before it would be counted, too.
        const std::string events = EventsUntil("containerView whos_watching");
        EXPECT_EQ(QString::fromStdString(events).count("pageView"), 1) << events;
        Stop();
    }
}

TEST_F(AnalyticsTest, AWalkFromTheWelcomeToAFilmReachesTheServiceInOrder) {
    // With no account signed in and no profile chosen by the fixture, the walk starts at the
    // welcome page and each step is one that the test takes.
    service_->Options.SignsNewDevicesIn = false;
    choosesProfile_ = false;
    // Has to exist before Start to catch the warnings of the whole walk; they are looked through
    // at the end.
    const Pryx::LogLines log(Pryx::Core::LogLevel::Warning);
    Start({}, R"({"configuration": {"analytics": {"brisca": {"isEventValidationEnabled": true}}}})");
    ASSERT_TRUE(Shows("Great stories start here")) << WhatIsSeen();
    PlayWithoutSound();
    EXPECT_EQ(
        EventsUntil("containerView welcome"),
        "lifecycle coldStart start; lifecycle coldStart end; appInstall; app-launched; "
        "pageView welcome; containerView welcome onboarding_cta"
    );
    EXPECT_EQ(Last("pageView")[u"adobeMID"].ToText(), "1");

    ASSERT_TRUE(Choose("Log in")) << WhatIsSeen();
    ASSERT_TRUE(Answer("Log in with your email", "robin@quillon.example")) << WhatIsSeen();
    ASSERT_TRUE(Answer("Forgot password?", "lantern-harbour-7")) << WhatIsSeen();
    ASSERT_TRUE(Choose("Robin")) << WhatIsSeen();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    // Each step gives the click on the old page, then the new page and its container. The list
    // ends with the collection alone, because IsExpectable leaves out the containers of that page.
    EXPECT_EQ(
        EventsUntil("pageView collection"),
        "interaction welcome button log_in; "
        "pageView log_in__enter_email; containerView log_in__enter_email onboarding_cta; "
        "interaction log_in__enter_email button agree_&_continue; "
        "pageView log_in__enter_password; containerView log_in__enter_password onboarding_cta; "
        "interaction log_in__enter_password button continue; "
        "pageView whos_watching; containerView whos_watching settings_cta; "
        "interaction whos_watching button profile; "
        "pageView collection"
    );

    ASSERT_TRUE(Choose("Search") && Shows("Browse by genre")) << WhatIsSeen();
    // Each letter is reported with the text so far, which gives the three input events expected
    // below: l, lo and low.
    Type("low");
    ASSERT_TRUE(Shows("Low Orbit")) << WhatIsSeen();
    // Goes down until the tile has the focus. The limit of five keeps the test from running on for
    // ever if the tile cannot be reached.
    for (int step = 0; step < 5 && user_->Focused() != "low-orbit"; ++step)
        user_->Press(Qt::Key_Down);
    user_->Press(Qt::Key_Return);
    ASSERT_TRUE(Choose("Play") && Plays()) << WhatIsSeen();
    EXPECT_EQ(
        EventsUntil("containerView video_player"),
        "pageView collection; input collection input_form search l; input collection input_form search lo; "
        "input collection input_form search low; interaction collection tile; "
        "pageView movie_details; interaction movie_details button play; "
        "pageView video_player; containerView video_player video_player"
    );
    // Kept for the check after playback: the end of the video has to name the press on Play that
    // began it.
    const QString playId = Last("interaction")[u"interactionId"].ToText();

    user_->Press(Ui::GamepadButton::GamepadB);
    EXPECT_EQ(EventsUntil("pageView"), "exited; pageView movie_details");
    EXPECT_EQ(Last("exited")[u"exitReason"].ToText(), "user");
    EXPECT_EQ(Last("exited")[u"interactionId"].ToText(), playId);

    // Beacons are read from the complete collection, so the list covers the walk from its first
    // page on and not just the last step.
    QStringList beacons;
    const Json collected = Collected();
    for (const Json& beacon : collected[u"beacons"].Members())
        beacons += (beacon.Find(u"pev2") ? beacon[u"pev2"] : beacon[u"pageName"]).ToText();
    beacons.sort(); // each has a connection of its own, so the later of two may be there first
    EXPECT_EQ(
        beacons.join("; ").toStdString(),
        "Log In - Enter Email; Log In - Enter Email : Continue Click; "
        "Log In - Enter Password; Log In - Enter Password : Continue Click; Log In Success; "
        "Welcome; Welcome : Log In Click"
    );
    // EventsUntil keeps the service's whole list in events_, so this goes over all events from the
    // start up to the return to the details.
    for (const Json& event : events_) // what a page has forgotten to say
        EXPECT_NE(event[u"data"][u"pageId"].ToText(), "error") << event.Write().toStdString();
    EXPECT_EQ(log.Lines().filter("BRISCA"), QStringList()); // all have the fields that the service demands
    EXPECT_EQ(alerts_.Lines, QStringList());
}

TEST_F(AnalyticsTest, ARoomIsReportedWithItsGroup) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    const auto tandro = Service<ITandroService>();
    ASSERT_TRUE(RunToEnd(tandro->TryIsEnabledAsync({})));
    // The group is created through the service's API and not on the screen, so that the test knows
    // its id and can look for it in the event.
    const auto room = New<TandroNavigation>();
    room->GroupId =
        RunToEnd(tandro->Api()->CreateGroupAsync("the-varn-ferry.s1.e1", 1h, {})).Playhead->GroupId;
    Service<INavigationService>()->NavigateToPage(NavigationPage::TandroRoomPage, room);
    EventsUntil("containerView host_tandro_room tandro_room");
    // QUuid writes braces by default, while the event has the id without them.
    EXPECT_EQ(Last("pageView")[u"groupId"].ToText(), room->GroupId.toString(QUuid::WithoutBraces));
}

TEST_F(AnalyticsTest, AChosenTileIsOneThatWasSeen) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    EventsUntil("pageView collection");
    user_->Press({Qt::Key_Down, Qt::Key_Down});
    // Waits until the row that was moved to has been reported as seen. If Return came earlier, the
    // click could arrive before the view that it refers to.
    ASSERT_TRUE(Testing::Driver::WaitUntil([&] {
        return Collected().Write().contains(R"("verticalPosition":2)");
    }));
    user_->Press(Qt::Key_Return);
    // Compares just the beginning, because events that follow the click may have arrived by the
    // same time.
    EXPECT_TRUE(EventsUntil("interaction").starts_with("interaction collection tile"));
    const Json click = Last("interaction");
    // Looks through all events, since the views of a collection are missing from the lines. The
    // click carries the same id itself, so the search finds at least that one; the check for
    // elements below tells a real view from it.
    const auto view = std::ranges::find_if(events_, [&](const Json& event) {
        return event[u"data"][u"containerViewId"].ToText() == click[u"containerViewId"].ToText();
    });
    const Json& seen = (*view)[u"data"];
    ASSERT_FALSE(seen[u"elements"].Members().empty()) << click.Write().toStdString();
    EXPECT_EQ(seen[u"elements"].Members()[0][u"id"].ToText(), click[u"elementId"].ToText());
    EXPECT_EQ(seen[u"pageViewId"].ToText(), click[u"pageViewId"].ToText());
    // Nobody has moved sideways, so the chosen tile is the first of its row: element 0 in the view
    // and index 0 in the click.
    EXPECT_EQ(click[u"elementIndex"].ToInteger(), 0);
}

TEST_F(AnalyticsTest, EachCollectionIsReportedUnderItsOwnId) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    EventsUntil("pageView collection");
    EXPECT_EQ(Last("pageView")[u"pageId"].ToText(), "home");
    // The ids cannot be derived from the labels: Movies and Series have "page-" before the name,
    // Watchlist and Originals do not.
    const std::pair<const char*, const char*> pages[]{
        {"Movies", "page-movies"},
        {"Watchlist", "watchlist"},
        {"Series", "page-series"},
        {"Originals", "originals"}
    };
    for (const auto& [label, id] : pages) {
        ASSERT_TRUE(Choose(label)) << WhatIsSeen();
        // Each round has to fetch up to its own page; otherwise Last would still give the page
        // before.
        EventsUntil("pageView collection");
        EXPECT_EQ(Last("pageView")[u"pageId"].ToText(), id) << label;
    }
}

// The episode to go on with is a new one: its button says Play.
TEST_F(AnalyticsTest, APressedButtonIsOneOfThoseSeen) {
    const auto robin = service_->State.Accounts[0]->Profiles[0];
    // Set in the service before the application starts, so that the series page finds it when it
    // opens.
    robin->Remember("the-varn-ferry.s1.e4", 60s, 60s, 50s);
    Start("quillonplus://series_details/the-varn-ferry");
    ASSERT_TRUE(Choose("Play")) << WhatIsSeen();
    EventsUntil("interaction series_details");
    const Json click = Last("interaction");
    EXPECT_EQ(click[u"elementName"].ToText(), "play");
    const Json* seen = nullptr;
    // Runs to the end without stopping, so that the last view of these buttons counts, which is
    // the one nearest to the click. The pointer leads into events_, which must not be fetched
    // again while it is in use.
    for (const Json& event : events_)
        if (event[u"data"][u"containerKey"].ToText() == "details_cta" && event[u"data"].Find(u"elements"))
            seen = &event[u"data"];
    ASSERT_TRUE(seen);
    // A missing index becomes -1 and, as size_t, the largest number there is. The next check then
    // fails before anything is read beyond the list.
    const auto index = std::size_t(click[u"elementIndex"].ToInteger().value_or(-1));
    ASSERT_LT(index, (*seen)[u"elements"].Members().size()) << click.Write().toStdString();
    EXPECT_EQ((*seen)[u"elements"].Members()[index][u"name"].ToText(), "play");
}

// Only the first of the two is in sight before the page has glided to its tabs.
TEST_F(AnalyticsTest, BothVersionsOfAFilmAreSeenAndTheSecondIsPressed) {
    Start("quillonplus://movie_details/the-pearl-interpreter");
    ASSERT_TRUE(Choose("Versions")) << WhatIsSeen();
    // EventsUntil cannot wait for this, because it leaves out the containers of movie_details. So
    // events_ is filled here for Last to search, while read_ stays where it was.
    ASSERT_TRUE(Testing::Driver::WaitUntil([this] {
        events_ = Collected()[u"events"].Members();
        const Json seen = Last("containerView");
        return seen[u"containerKey"].ToText() == "details_versions" &&
            seen[u"elements"].Members().size() == 2;
    })) << Last("containerView").Write().toStdString();
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Return});
    EventsUntil("interaction movie_details");
    // The index counts from 0, so 1 is the second version.
    EXPECT_EQ(Last("interaction")[u"elementIndex"].ToInteger(), 1);
}

TEST_F(AnalyticsTest, ABeaconHasAllThatTheApplicationKnows) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    // Reported by hand, because the fixture starts with a signed-in account and never passes the
    // login page.
    Service<ITrackingService>()->TrackEvent(OnboardingUrns::LogInSuccessUrn, {});
    ASSERT_TRUE(Testing::Driver::WaitUntil([&] { return !Collected()[u"beacons"].Members().empty(); }))
        << WhatIsSeen();
    const Json beacon = Collected()[u"beacons"].Members()[0];
    QStringList values;
    for (const QString name :
         {"pev2", "MID", "loggedIn", "userVisitorState", "userCurrentProfileViewer", "deviceLanguage"})
        values += beacon[name].ToText();
    // One comparison shows all the values at once; a missing one would leave a gap between two
    // bars.
    EXPECT_EQ(values.join(u'|').toStdString(), "Log In Success|1|true|New|Robin|en");
    EXPECT_FALSE(beacon[u"pryxAccountId"].ToText().isEmpty());
}

TEST_F(AnalyticsTest, TheFirstLaunchAfterAnUpdateSaysSo) {
    // Starts the application once and tells whether its launch event has the time of an
    // installation and that of an update, in this order.
    const auto launch = [&] {
        Start();
        EXPECT_TRUE(Shows("New this month"));
        EventsUntil("pageView collection");
        const Json launched = Last("app-launched");
        // Called for the report that it forces, so that nothing of this launch is left to be sent
        // when the application stops. The answer is not needed.
        Collected();
        Stop();
        return std::pair(bool(launched.Find(u"installTimestamp")), bool(launched.Find(u"updateTimestamp")));
    };
    EXPECT_EQ(launch(), std::pair(true, false));
    // A changed revision is enough to make the next start the first one after an update. The start
    // after that has the same version and reports neither.
    ++System::Machine::Current().Package.Version.Revision;
    EXPECT_EQ(launch(), std::pair(false, true));
    EXPECT_EQ(launch(), std::pair(false, false));
}

TEST_F(AnalyticsTest, SilentServersHoldNobodyUp) {
    // With such a delay neither address answers while the test runs.
    for (const char* where : {"/id", "/b/ss/*"})
        AddFault(R"({"delay": 3600, "where": ")" + QByteArray(where) + "\"}");
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    ASSERT_TRUE(Choose("Search") && Shows("Browse by genre")) << WhatIsSeen();
    // The two pages are home and search, which are both reported as collection.
    EventsUntil("pageView collection pageView collection"); // of one server, while the other is silent
    // While one server is silent, the pages are reported without this field instead of being held
    // back.
    EXPECT_FALSE(Last("pageView").Find(u"adobeMID"));

    // From here on the events cannot arrive either, so the test looks at the screen alone.
    AddFault(R"({"delay": 3600, "where": "/telemetry/*"})");
    ASSERT_TRUE(Choose("Home") && Shows("New this month")) << WhatIsSeen();
}

// It comes from the network, and would be there again at the next start.
TEST_F(AnalyticsTest, ABadPatternCostsOnlyTheTrackersThatHaveIt) {
    // The single bracket opens a group that is never closed, so the pattern cannot be used as a
    // regular expression.
    Start(
        {}, R"({"configuration": {"analytics": {"brisca": {
        "appPerformanceCorrelationId": "", "analyticsKillswitches": {"disabledNamespacePatterns": ["("]}}}}})"
    );
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    EXPECT_EQ(alerts_.Lines.filter("Unable to set up a tracker").size(), 2) << WhatIsSeen();
    Service<ITrackingService>()->TrackEvent(OnboardingUrns::LogInSuccessUrn, {});
    // A beacon has to arrive first. The empty list of events after it then means that none were
    // sent, and not that the check came too early.
    EXPECT_TRUE(user_->WaitUntil([this] { return !Collected()[u"beacons"].Members().empty(); }));
    EXPECT_TRUE(Collected()[u"events"].Members().empty());
}
