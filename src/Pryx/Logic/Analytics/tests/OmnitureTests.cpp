#include "../Omniture/OmnitureTrackingMapper.h"
#include "Fixtures.h"
#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Testing/FakeProfiles.h"

#include <QUrlQuery>

using namespace Pryx;
using namespace Pryx::Logic;

namespace {
struct Servers : Object, System::IHttpClient {
    Task<Ref<System::HttpResponse>> Send(
        System::HttpRequest request, CancellationToken cancellation, System::Until
    ) override {
        const auto response = New<Response>();
        if (request.Url.path() != "/id") {
            Beacons += request.Url;
            co_return response;
        }
        ++IdRequests;
        co_await Delay(IdDelay, cancellation);
        response->Status = IdStatus;
        response->Bytes = Id;
        co_return response;
    }

    QByteArray Id = R"({"d_mid": "M", "id_sync_ttl": 3600})";
    int IdStatus = 200;
    TimeSpan IdDelay{};
    int IdRequests = 0;
    QList<QUrl> Beacons;
};

Ref<Config::AnalyticsConfiguration> MakeConfiguration() {
    const auto configuration = New<Config::AnalyticsConfiguration>();
    configuration->Omniture->Rsid = "R";
    configuration->Omniture->ReportingUrl = "localhost/b/ss/{rsid}/0?g=analytics";
    configuration->Omniture->IdUrl = "https://localhost/id";
    return configuration;
}

class OmnitureTest : public testing::Test {
protected:
    // These parameters of the beacon for an event; empty without one.
    std::string Track(const char* eventUrn, const Values& variables, const QString& names) {
        RunToEnd(service_->GetMidAsync());
        servers_->Beacons.clear();
        mapper_->CreateOmnitureTracker()->TrackEvent(eventUrn, WithGlobals(variables));
        RunToEnd(NextTurn());
        QStringList parts;
        for (const QUrl& beacon : servers_->Beacons)
            for (const QString& name : names.split(u' '))
                parts += QUrlQuery(beacon).queryItemValue(name, QUrl::FullyDecoded);
        return parts.join(u'|').toStdString();
    }

    Testing::AlertLog alerts_;
    Ref<Servers> servers_ = New<Servers>();
    Ref<FakeProfiles> profiles_ = New<FakeProfiles>();
    Ref<Config::AnalyticsConfiguration> configuration_ = MakeConfiguration();
    Ref<OmnitureService> service_ =
        New<OmnitureService>(New<OmnitureProvider>(servers_, configuration_), configuration_);
    Ref<OmnitureTrackingMapper> mapper_ = New<OmnitureTrackingMapper>(OmnitureTrackingMapper::Needs{
        service_,
        New<OmnitureContextData>(
            OmnitureContextData::Needs{configuration_, New<FakeDeepLinks>(), profiles_, {}}
        ),
        configuration_
    });
};
} // namespace

TEST_F(OmnitureTest, ABeaconCarriesItsDataInGroups) {
    const std::pair<Values, const char*> cases[]{
        {{{".loggedIn", "true"},
          {"adobeRsid", "R"},
          {".s.events", "prodView"},
          {"a.action", "Welcome : Log In Click"}},
         "&adobeRsid=R&MID=M&c.&loggedIn=true&s.events=prodView&a.&action=Welcome%20:%20Log%20In%20Click&.a&."
         "c"},
        {{{"s.events", "x"}}, "&s.events=x&MID=M"},
        {{{".name", "Tom & Änn #1 + 100%"}}, "&MID=M&c.&name=Tom%20%26%20%C3%84nn%20%231%20%2B%20100%25&.c"},
    };
    for (const auto& [data, parameters] : cases) {
        RunToEnd(service_->TrackPageViewAsync("A&B", data));
        EXPECT_EQ(
            servers_->Beacons.last().toEncoded().toStdString(),
            std::string("https://localhost/b/ss/R/0?g=analytics&pageName=A%26B") + parameters
        );
    }
    RunToEnd(service_->TrackActionAsync("  ", {}));
    EXPECT_EQ(servers_->Beacons.size(), 3);
    EXPECT_EQ(alerts_.Lines.size(), 1);
}

TEST_F(OmnitureTest, TheVisitorKeepsTheIdUntilThereIsABetterOne) {
    const Testing::FrozenClock clock;
    const auto after = [&](TimeSpan time) {
        Clock::Advance(time);
        const auto mid = service_->GetMidAsync();
        Clock::Advance(1ms);
        return RunToEnd(mid) + QString::number(servers_->IdRequests);
    };
    EXPECT_EQ(after(0s), "M1");
    EXPECT_EQ(after(59min), "M1");
    servers_->Id = R"({"error": "no"})";
    EXPECT_EQ(after(2min), "M2");
    servers_->Id = R"({"d_mid": "N"})";
    servers_->IdStatus = 500;
    EXPECT_EQ(after(0s), "M3");
    servers_->IdStatus = 200;
    EXPECT_EQ(after(0s), "N4");
}

// Events happen all the time, beacons seldom.
TEST_F(OmnitureTest, AnOutageCostsOneAlertAndFewRequests) {
    const Testing::FrozenClock clock;
    const auto events = [&](TimeSpan apart) {
        for (int i = 0; i < 10; ++i) {
            Clock::Advance(apart);
            const auto mid = service_->GetKnownMidAsync();
            Clock::Advance(1ms);
            RunToEnd(mid);
            RunToEnd(NextTurn());
        }
        return servers_->IdRequests;
    };
    servers_->IdStatus = 503;
    EXPECT_EQ(events(1s), 1);
    EXPECT_EQ(events(1min), 3);
    const auto beacon = service_->TrackActionAsync("Log In Success", {});
    Clock::Advance(1ms);
    RunToEnd(beacon);
    EXPECT_EQ(servers_->IdRequests, 4);
    EXPECT_EQ(alerts_.Lines.size(), 1);

    servers_->IdStatus = 200;
    EXPECT_EQ(events(1min), 5);
    Clock::Advance(2h);
    servers_->IdStatus = 503; // another outage, with an alert of its own
    EXPECT_EQ(events(1s), 6);
    EXPECT_EQ(alerts_.Lines.size(), 2);
    EXPECT_EQ(RunToEnd(service_->GetKnownMidAsync()), "M");
}

TEST_F(OmnitureTest, ASilentServerHoldsUpEventsOnlyOnce) {
    const Testing::FrozenClock clock;
    servers_->IdDelay = 1h;
    const auto first = service_->GetKnownMidAsync();
    const auto second = service_->GetKnownMidAsync();
    EXPECT_EQ(servers_->IdRequests, 1);
    Clock::Advance(3s);
    EXPECT_EQ(RunToEnd(first), "");
    EXPECT_EQ(RunToEnd(second), "");
    EXPECT_TRUE(service_->GetKnownMidAsync().IsCompleted());
    Clock::Advance(3s);
    RunToEnd(NextTurn());
}

TEST_F(OmnitureTest, TheStepsOfSigningInHaveBeacons) {
    Kest::Sdk::ServiceException refusal("refused", 1, "No.", {});
    refusal.Reasons = {New<Kest::Sdk::ErrorReason>("A1"), New<Kest::Sdk::ErrorReason>("B2")};
    const auto failure = New<TrackedFailure>(Caught(std::make_exception_ptr(refusal)));
    configuration_->Omniture->AnalyticsKillswitches->DisabledNamespacePatterns = {"^app:onboarding"};
    const struct {
        const char* Event;
        Values Variables;
        const char* Sent;
    } cases[]{
        {WelcomePageUrns::PageActivatedUrn, {}, "Welcome||Welcome|prodView|"},
        {LogInPageUrns::InvalidPasswordErrorUrn,
         {{"logInState", LogInState::Password}, {"exception", failure}},
         "|Log In - Enter Password : Error|Log In||A1,B2"},
        {UpdatePasswordPageUrns::PageActivatedUrn,
         {{"isAppInLogIn", true}},
         "OTP - Create New Password||Log In||"},
        {UpdatePasswordPageUrns::ContinueClickedUrn,
         {},
         "|OTP - Create New Password : Continue Click|Onboarding||"},
        {OnboardingUrns::LogInSuccessUrn, {}, ""},
        {OnboardingUrns::PurchaseSuccessUrn, {}, "|Purchase Success|Onboarding|purchase|"},
        {NotEntitledPageUrns::RestartClickedUrn, {}, ""},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Track(each.Event, each.Variables, "pageName pev2 section s.events errorCode"), each.Sent);
    EXPECT_TRUE(alerts_.Lines.isEmpty());

    EXPECT_EQ(Track(LogInPageUrns::UnexpectedErrorUrn, {}, "pev2"), ""); // of which step?
    EXPECT_TRUE(alerts_.Lines.join(u' ').startsWith("Tracking exception: app:page:error:logIn:UnexpectedError"
    ));
}

TEST_F(OmnitureTest, ABeaconTellsWhoWatchesAndByWhichLinkTheyCame) {
    const auto child = profiles_->Active;
    child->Id = "2";
    child->Name = "Pip";
    child->IsKidsModeEnabled = true;
    const QString names = "userNumberOfProfiles userProfileMode userCurrentProfileViewer deviceLocale "
                          "deeplinkUrl deeplinkPageLanding";
    const char* event = WelcomePageUrns::PageActivatedUrn;
    EXPECT_EQ(
        Track(
            event,
            {{"profiles", Value::Items{New<Profile>(), child}},
             {"language", "zh-TW"},
             {"deepLink", QUrl("q://watchlist?a=1&b=2")}},
            names
        ),
        "2|child profile|Pip|zh-Hant|q://watchlist?a=1&b=2|Watchlist"
    );
    EXPECT_EQ(Track(event, {}, names), "|||||");
    EXPECT_EQ(
        Track(event, {{"deepLink", QUrl("q://nowhere")}}, names), "||||q://watchlist?a=1&b=2|Watchlist"
    );
}
