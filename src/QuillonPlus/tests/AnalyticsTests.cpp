#include "ApplicationTest.h"
#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingService.h"

using namespace Pryx::Logic;

namespace {
class AnalyticsTest : public ApplicationTest {
protected:
    template <class T>
    Ref<T> Service() const {
        return app_->Services().Resolve<T>();
    }

    Json Collected() const {
        RunToEnd(Service<Kest::Sdk::SdkSession>()->Telemetry->ForceMervoReportAsync());
        const auto answer = RunToEnd(http_->Send({.Url = service_->Url("/control/analytics")}));
        return Json::Parse(RunToEnd(answer->Body()));
    }

    // What the service has got since the last call, once one of them has this text. Which containers are seen
    // depends on how fast they load, so they are left out.
    std::string EventsUntil(const QString& text) {
        QStringList lines;
        Testing::Driver::WaitUntil([&] {
            events_ = Collected()[u"events"].Members();
            lines.clear();
            for (std::size_t i = read_; i < events_.size(); ++i)
                if (const QString line = Describe(events_[i]); !line.startsWith("containerView"))
                    lines += line;
            return lines.join(u' ').contains(text);
        });
        read_ = events_.size();
        return lines.join("; ").toStdString();
    }

    static QString Describe(const Json& event) {
        QStringList parts{event[u"event"].ToText().section(u':', -1)};
        for (const QString field :
             {"operationName", "operationState", "pageName", "elementType", "inputValue"})
            if (const Json* value = event[u"data"].Find(field))
                parts += value->ToText();
        return parts.join(u' ');
    }

    Json Last(const QString& name) const {
        for (auto event = events_.rbegin(); event != events_.rend(); ++event)
            if ((*event)[u"event"].ToText().endsWith(name))
                return (*event)[u"data"];
        return Json::Object();
    }

    Ref<System::IHttpClient> http_ = System::MakeHttpClient();
    std::vector<Json> events_;
    std::size_t read_ = 0;
};
} // namespace

TEST_F(AnalyticsTest, AWalkThroughTheApplicationReachesTheServiceInOrder) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    const QString start = QString::fromStdString(EventsUntil("pageView collection"));
    EXPECT_TRUE(
        start.startsWith("lifecycle coldStart start; lifecycle coldStart end; appInstall; app-launched; ")
    ) << start.toStdString();
    EXPECT_EQ(start.count("pageView collection"), 1) << start.toStdString();
    EXPECT_EQ(Last("pageView")[u"adobeMID"].ToText(), "1");
    EXPECT_NE(Last("pageView")[u"pageId"].ToText(), "error");

    Service<INavigationService>()->NavigateToPage(NavigationPage::SearchPage);
    ASSERT_TRUE(Shows("Browse by genre"));
    EXPECT_EQ(EventsUntil("pageView"), "pageView collection");
    QKeyEvent press(QEvent::KeyPress, Qt::Key_H, Qt::NoModifier, "h");
    QCoreApplication::sendEvent(&app_->Window(), &press);
    EXPECT_EQ(EventsUntil("input"), "input collection input_form h");
    EXPECT_EQ(Last("input")[u"containerKey"].ToText(), "search_form");
    EXPECT_FALSE(alerts_.Lines.join(' ').contains("exception:")) << WhatIsSeen();
}

TEST_F(AnalyticsTest, AChosenTileIsOneThatWasSeen) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    EventsUntil("pageView collection");
    user_->Press({Qt::Key_Down, Qt::Key_Down});
    ASSERT_TRUE(Testing::Driver::WaitUntil([&] {
        return Collected().Write().contains(R"("verticalPosition":2)");
    }));
    user_->Press(Qt::Key_Return);
    EXPECT_TRUE(EventsUntil("interaction").starts_with("interaction collection tile"));
    const Json click = Last("interaction");
    const auto view = std::ranges::find_if(events_, [&](const Json& event) {
        return event[u"data"][u"containerViewId"].ToText() == click[u"containerViewId"].ToText();
    });
    const Json& seen = (*view)[u"data"];
    ASSERT_FALSE(seen[u"elements"].Members().empty()) << click.Write().toStdString();
    EXPECT_EQ(seen[u"elements"].Members()[0][u"id"].ToText(), click[u"elementId"].ToText());
    EXPECT_EQ(seen[u"pageViewId"].ToText(), click[u"pageViewId"].ToText());
    EXPECT_EQ(click[u"elementIndex"].ToInteger(), 0);
}

TEST_F(AnalyticsTest, ABeaconHasAllThatTheApplicationKnows) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    Service<ITrackingService>()->TrackEvent(OnboardingUrns::LogInSuccessUrn, {});
    ASSERT_TRUE(Testing::Driver::WaitUntil([&] { return !Collected()[u"beacons"].Members().empty(); }))
        << WhatIsSeen();
    const Json beacon = Collected()[u"beacons"].Members()[0];
    QStringList values;
    for (const QString name :
         {"pev2", "MID", "loggedIn", "userVisitorState", "userCurrentProfileViewer", "deviceLanguage"})
        values += beacon[name].ToText();
    EXPECT_EQ(values.join(u'|').toStdString(), "Log In Success|1|true|New|Robin|en");
    EXPECT_FALSE(beacon[u"pryxAccountId"].ToText().isEmpty());
}

TEST_F(AnalyticsTest, TheFirstLaunchAfterAnUpdateSaysSo) {
    const auto launch = [&] {
        Start();
        EXPECT_TRUE(Shows("New this month"));
        EventsUntil("pageView collection");
        const Json launched = Last("app-launched");
        Collected();
        Stop();
        return std::pair(bool(launched.Find(u"installTimestamp")), bool(launched.Find(u"updateTimestamp")));
    };
    EXPECT_EQ(launch(), std::pair(true, false));
    ++System::Machine::Current().Package.Version.Revision;
    EXPECT_EQ(launch(), std::pair(false, true));
    EXPECT_EQ(launch(), std::pair(false, false));
}

TEST_F(AnalyticsTest, NeitherSilentServersNorABadConfigurationHoldUpTheUser) {
    for (const char* where : {"/id", "/b/ss/*", "/telemetry/*"})
        AddFault(R"({"delay": 3600, "where": ")" + QByteArray(where) + "\"}");
    Start(
        {}, R"({"configuration": {"analytics": {"brisca": {
        "appPerformanceCorrelationId": "", "analyticsKillswitches": {"disabledNamespacePatterns": ["("]}}}}})"
    );
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    Service<INavigationService>()->NavigateToPage(NavigationPage::SearchPage);
    EXPECT_TRUE(Shows("Browse by genre"));
    EXPECT_TRUE(alerts_.Lines.join(' ').contains("Unable to set up a tracker")) << WhatIsSeen();
}
