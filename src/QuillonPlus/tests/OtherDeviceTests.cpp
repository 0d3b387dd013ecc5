/*
 * Signs a ten-foot device in with the help of another one, either by a code entered elsewhere or
 * by a phone on the local network. The fixture starts signed out against the local service;
 * Control plays the website on which a code is entered, and StartPhone and Answer play the phones.
 * Most tests confirm something at an awkward moment, such as after going back, twice, or during a
 * failure, and then check whose session is left. Options and standings that the application reads
 * at its start are set before Start, faults just before the step they disturb.
 */
#include "ApplicationTest.h"
#include "LocalService/Accounts/Phone.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Account/ActionGrants.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/SignIn/SignInViewModelBase.h"
#include "Pryx/Logic/Tracking/TrackingService.h"

#include <QUdpSocket>

using namespace Pryx::Logic;
using LocalService::Fields;
using LocalService::Phone;
using Testing::Driver;

namespace {
const QString Welcome = "Great stories start here";
const QString Greeting = "You’re ready to watch";
const QString Choice = "Who’s watching?";
const QString Home = "New this month";
const QString Robin = "robin@quillon.example", RobinsPassword = "lantern-harbour-7";

// Gives codes that are over at once.
struct HastyCodes : QuillonIdentityService {
    using QuillonIdentityService::QuillonIdentityService;
    // The plate itself is real and known to the service; just its lifetime is cut to 0 seconds, so
    // that the page has to renew it as soon as it allows itself to.
    Task<Ref<LicensePlate>> RequestLicensePlateAsync(CancellationToken cancellation) override {
        const auto plate = co_await QuillonIdentityService::RequestLicensePlateAsync(cancellation);
        plate->ExpiresInSeconds = 0;
        co_return plate;
    }
};

// What the pairing reports.
struct PairingReports : Object, ITracker {
    QStringList Lines;
    void TrackEvent(const QString& urn, const Values&) override {
        // Keeps the last three parts of the name, so "a:b:ctvActivation:state:Activated" becomes
        // "ctvActivation:state:Activated". Events of other kinds are dropped, which lets a test
        // compare the whole list in order.
        if (urn.contains("ctvActivation") || urn.contains("onboarding"))
            Lines += urn.section(':', -3);
    }
};

class OtherDevice : public ApplicationTest {
protected:
    // Runs before Start, so the application finds no account on its first request. Tests that need
    // somebody signed in set SignsNewDevicesIn back to true before they start.
    OtherDevice() {
        service_->Options.SignsNewDevicesIn = false;
        System::Machine::Current().Device.Family = System::DeviceFamily::TenFoot;
        choosesProfile_ = false;
    }

    template <class Service>
    Ref<Service> The() const {
        return app_->Services().Resolve<Service>();
    }
    bool IsLoggedIn() const { return The<IKestIdentityService>()->IsLoggedIn(); }
    bool Focuses(const QString& name) const {
        return Driver::WaitUntil([&] { return user_->Focused() == name; });
    }
    // Waits for the modals to go, since they may close a little after the press that dismisses
    // them.
    bool HasNoModal() const {
        return Driver::WaitUntil([&] { return !The<IModalService>()->HasView(); });
    }
    // Acts on the service directly, past the application, as somebody at another device would. An
    // answer other than 204 fails the test here, before a missing effect is looked for on the
    // screen.
    void Control(const QString& what, const Json& content) const {
        const auto answer = RunToEnd(System::Machine::Current().Http->Send(
            {.Method = "POST", .Url = service_->Url("/control/" + what), .Body = content.Write()}
        ));
        EXPECT_EQ(answer->Status, 204);
    }

    // The page shows a code in two texts, the first four characters and the rest: "ABCD123" is
    // found as "ABCD" and "123". Old plates stay in the service's list, so a test that waits for a
    // renewed code passes the one before as otherThan. The result is empty when no code appears in
    // time, and callers compare it with "".
    QString WaitForCode(const QString& otherThan = {}) const {
        QString shown;
        Driver::WaitUntil([&] {
            for (const auto& [code, plate] : service_->Plates)
                if (code != otherThan && Texts().contains(code.left(4)) && Texts().contains(code.mid(4)))
                    shown = code;
            return !shown.isEmpty();
        });
        return shown;
    }
    // Also gives an empty string when the welcome page or the button is not there, so one check by
    // the caller covers each step.
    QString OpenCode(const QString& button) const {
        return Shows(Welcome) && Choose(button) ? WaitForCode() : QString();
    }
    void StartWithCodes() {
        Start();
        ASSERT_TRUE(Shows(Welcome)) << WhatIsSeen();
        // With this switched off "Log in" leads to a code instead of the form for email and
        // password. It is set once the welcome page is shown and before the button is chosen.
        The<Pryx::Config::WelcomeConfiguration>()->IsLogInOnDeviceEnabled = false;
    }

    // Each host number stands for another device in the network. Returns once the phone has heard
    // "pair", which doesn't mean that the user is asked about it yet: phones wait for their turn.
    // The credentials are merely kept here and go out with Answer.
    Ref<Phone> StartPhone(int host, const QString& name, const QString& password = RobinsPassword) const {
        const auto phone = New<Phone>(*service_, host);
        phone->Name = name;
        phone->Credentials = Fields({{"email", Robin}, {"password", password}});
        RunToEnd(phone->StartAsync());
        EXPECT_TRUE(Hears(phone, "pair")) << WhatIsSeen();
        return phone;
    }
    static bool Hears(const Ref<Phone>& phone, const QString& type) {
        return Driver::WaitUntil([&] { return phone->Heard.contains(type); });
    }
    // Hides the Answer of ApplicationTest, which fills in a form; tests that need that one name
    // its class. The credentials are sent along with any type, also with a refusal.
    static void Answer(const Ref<Phone>& phone, const QString& type) {
        ASSERT_TRUE(Hears(phone, "login.request"));
        RunToEnd(phone->SendAsync(phone->Envelope(type, phone->Credentials)));
    }
};
} // namespace

TEST_F(OtherDevice, ACodeLeadsHome) {
    StartWithCodes();
    const QString code = OpenCode("Log in");
    ASSERT_NE(code, "") << WhatIsSeen();
    EXPECT_TRUE(Shows("Log in with your phone or computer"));
    // Leaving the page and coming back must give a new code, so the next one is waited for with
    // the first excluded.
    user_->Press(Ui::Input::GamepadB);
    ASSERT_TRUE(Shows(Welcome) && Choose("Log in")) << WhatIsSeen();

    const QString next = WaitForCode(code);
    // The delay holds the page between the confirmation and the greeting, long enough to see the
    // dots beside the code that is still shown.
    AddFault(R"({"where": "orchestration/me", "delay": 1, "times": 1})");
    Control("activate", Fields({{"licensePlate", next}}));
    EXPECT_TRUE(ShowsDots() && Texts().contains(next.left(4))) << WhatIsSeen();
    ASSERT_TRUE(Shows(Greeting) && Choose("Start watching") && HasNoModal()) << WhatIsSeen();
    // Entering a code for an existing account proves no password, so there is no grant. With
    // signUp there is one, as later tests check.
    EXPECT_EQ(The<ActionGrants>()->Get({AuthenticateReason::CreateProfile}), "");
    ASSERT_TRUE(Shows(Choice) && Choose("Robin")) << WhatIsSeen();
    EXPECT_TRUE(Shows(Home)) << WhatIsSeen();
    EXPECT_FALSE(The<INavigationService>()->CanNavigateBack());
}

TEST_F(OtherDevice, ACodeLeadsAnAccountWithoutASubscriptionToOne) {
    const QString sam = "sam@quillon.example";
    StartWithCodes();
    // The exchange fails once and nobody enters the code a second time, so the page has to try
    // again by itself.
    AddFault(R"({"where": "token/exchange", "status": 503, "times": 1})"); // the other device says it is done
    Control("activate", Fields({{"licensePlate", OpenCode("Log in")}, {"email", sam}}));
    ASSERT_TRUE(Shows("One last step") && Choose("Complete subscription")) << WhatIsSeen();
    ASSERT_NE(WaitForCode(), "") << WhatIsSeen();
    Control("shop", Fields({{"email", sam}, {"standing", "Active"}})); // without the code
    // The second Shows runs only when the first has given up, which doubles the time allowed for
    // the page to ask.
    EXPECT_TRUE(Shows(Greeting) || Shows(Greeting)) << WhatIsSeen();   // the page asks every 15 s
}

TEST_F(OtherDevice, ACodeThatIsNoLongerShownSignsNobodyIn) {
    StartWithCodes();
    const QString code = OpenCode("Log in");
    ASSERT_NE(code, "") << WhatIsSeen();
    user_->Press(Ui::Input::GamepadB);
    ASSERT_TRUE(Shows(Welcome)) << WhatIsSeen();
    The<Pryx::Config::WelcomeConfiguration>()->IsLogInOnDeviceEnabled = true;
    ASSERT_TRUE(Choose("Log in") && ApplicationTest::Answer("Log in with your email", Robin)) << WhatIsSeen();
    ASSERT_TRUE(ApplicationTest::Answer("Forgot password?", RobinsPassword) && Choose("Robin") && Shows(Home))
        << WhatIsSeen();

    // The code of the page that was left is confirmed for another account while Robin is signed
    // in. The session must stay Robin's.
    Control("activate", Fields({{"licensePlate", code}, {"email", "mika@quillon.example"}}));
    user_->Wait(1s);
    const auto session = RunToEnd(The<Kest::Sdk::SdkSession>()->GetSessionAsync());
    EXPECT_EQ(session->Account->Id, service_->State.FindByEmail(Robin)->Id);
}

// It is being exchanged, or the new account is being read.
TEST_F(OtherDevice, ACodeThatIsConfirmedWhileOneGoesBackSignsNobodyIn) {
    StartWithCodes();
    // Going back is tried at both stages: while the code is exchanged for tokens, and while the
    // account behind them is read.
    for (const char* where : {"token/exchange", "orchestration/activeSession"}) {
        SCOPED_TRACE(where);
        ASSERT_TRUE(Shows(Welcome) && Choose("Log in")) << WhatIsSeen();
        const QString code = WaitForCode();
        ASSERT_NE(code, "") << WhatIsSeen();
        bool isAsked = false;
        const Connection asked = service_->Asked.Connect([&](const LocalService::Request& request) {
            // Faults and requests name the same call differently: "token/exchange" arrives as
            // "/token" and "orchestration/activeSession" as "/graph/activeSession".
            isAsked |=
                request.Path == (where == QString("token/exchange") ? "/token" : "/graph/activeSession");
        });
        AddFault(QByteArray(R"({"delay": 5, "where": ")") + where + R"("})");
        Control("activate", Fields({{"licensePlate", code}}));
        // Going back before the request has arrived would test nothing but a code that is no
        // longer shown.
        ASSERT_TRUE(Driver::WaitUntil([&] { return isAsked; }));
        user_->Press(Ui::Input::GamepadB);
        service_->Faults.Clear();
        // Leaves time for a late answer to do its harm before the state is looked at.
        user_->Wait(2s);
        EXPECT_TRUE(Shows(Welcome)) << WhatIsSeen();
        EXPECT_FALSE(IsLoggedIn());
    }
}

TEST_F(OtherDevice, WhoLeavesACodeBeforeAnotherAccountIsReadKeepsTheirOwn) {
    service_->Options.SignsNewDevicesIn = true;
    // Robin is signed in but has never subscribed, which leads to the page with a code while there
    // is already a session to lose.
    service_->State.FindByEmail(Robin)->Standing = LocalService::Standing::Never;
    Start();
    ASSERT_TRUE(Choose("Complete subscription")) << WhatIsSeen();
    const QString code = WaitForCode();
    ASSERT_NE(code, "") << WhatIsSeen();
    bool isAsked = false;
    const Connection asked = service_->Asked.Connect([&](const LocalService::Request& request) {
        isAsked |= request.Path == "/graph/activeSession";
    });
    AddFault(R"({"where": "orchestration/activeSession", "delay": 2})");
    Control("activate", Fields({{"licensePlate", code}, {"email", "mika@quillon.example"}}));
    ASSERT_TRUE(Driver::WaitUntil([&] { return isAsked; }));
    // Set only after Mika's session is being asked for, so that the first exchange has succeeded.
    // The way back to Robin's account therefore can't rely on another exchange.
    AddFault(R"({"where": "token/exchange", "status": 503})"); // the service is in trouble by now
    user_->Press(Ui::Input::GamepadB);
    // Outlasts the delayed answer about Mika's session, which must not replace Robin's.
    user_->Wait(6s);
    const auto session = RunToEnd(The<Kest::Sdk::SdkSession>()->GetSessionAsync());
    EXPECT_EQ(session->Account->Id, service_->State.FindByEmail(Robin)->Id) << WhatIsSeen();
}

TEST_F(OtherDevice, ACodeThatIsConfirmedTwiceSignsNobodyOut) {
    StartWithCodes();
    const Json entered = Fields({{"licensePlate", OpenCode("Log in")}});
    // Holds the first exchange so that the second confirmation arrives while it is still under
    // way.
    AddFault(R"({"where": "token/exchange", "delay": 2, "times": 1})");
    Control("activate", entered);
    Control("activate", entered);
    ASSERT_TRUE(Shows(Greeting)) << WhatIsSeen();
    // The greeting may come from the first confirmation alone; the wait gives the second one time
    // to sign the user out, if it would.
    user_->Wait(2s);
    EXPECT_TRUE(IsLoggedIn());
}

TEST_F(OtherDevice, ACodeThatAnotherAccountConfirmsLeadsInOnceAndWithItsProof) {
    const QString mika = "mika@quillon.example";
    service_->Options.SignsNewDevicesIn = true;
    service_->State.FindByEmail(Robin)->Standing = LocalService::Standing::Never;
    service_->State.FindByEmail(mika)->Profiles[0]->Pin = "2468"; // so that the way in has a question
    Start();
    ASSERT_TRUE(Choose("Complete subscription")) << WhatIsSeen();
    const QString code = WaitForCode();
    ASSERT_NE(code, "") << WhatIsSeen();
    // Collects the pages from here on. Exactly one entry at the end means that the new account led
    // in once, although the old one was being refreshed and left at the same time.
    QStringList opened;
    const Connection navigated =
        The<INavigationService>()->Navigated.Connect([&](auto& page) { opened += NameOf(page.Page); });
    AddFault(R"({"where": "localization/*", "delay": 0.3})"); // the account before takes a while to go
    AddFault(R"({"where": "orchestration/activeSession", "delay": 0.3})"); // and is just being asked about
    // Starts a refresh for Robin's account, and 100 ms later the code is confirmed for Mika's. The
    // two overlap because of the delays above.
    Detach(The<Kest::Sdk::SdkSession>()->Core.Tokens->RefreshAccessTokenAsync(true), "Unable to refresh");
    user_->Wait(100ms);
    Control("activate", Fields({{"licensePlate", code}, {"email", mika}, {"signUp", true}}));
    ASSERT_TRUE(Shows(Greeting) && Choose("Start watching") && HasNoModal()) << WhatIsSeen();
    user_->Wait(1s);
    EXPECT_EQ(opened, QStringList("ProfileSelectionPage"));
    // Signing up counts as proof of who the user is, and the grant must survive the change of
    // account.
    EXPECT_NE(The<ActionGrants>()->Get({AuthenticateReason::CreateProfile}), "");
}

TEST_F(OtherDevice, WhoSignsUpIsIntroducedToTheSecondBrandWithoutAPassword) {
    service_->State.Accounts[0]->Profiles[0]->IsNewToLumra = true;
    Start();
    ASSERT_TRUE(Shows(Welcome));
    user_->Press(Ui::Input::GamepadA);
    ASSERT_TRUE(Shows("Continue on your phone or computer")) << WhatIsSeen();
    Control("activate", Fields({{"licensePlate", WaitForCode()}, {"signUp", true}}));
    ASSERT_TRUE(Shows(Choice)) << WhatIsSeen();
    using enum AuthenticateReason;
    // One grant has to cover the three actions together, so that setting up the profile asks for
    // no password.
    EXPECT_NE(The<ActionGrants>()->Get({UpdateProfileMaturityRating, UpdateProfilePin, CreateProfile}), "");
    EXPECT_TRUE(The<IQuillonAccountService>()->IsNewSubscriberLumraOnboarding());
}

TEST_F(OtherDevice, TheSecondBrandGreetsOnlyThoseWhoMaySeeItAll) {
    service_->Options.SignsNewDevicesIn = true;
    Start();
    ASSERT_TRUE(Shows(Choice));
    const auto profiles = RunToEnd(The<IProfileService>()->GetProfilesAsync({}));
    for (const auto& profile : profiles) {
        // Choosing such a profile would need its PIN.
        if (profile->IsPinProtected)
            continue;
        RunToEnd(The<IProfileService>()->SetActiveProfileAsync(profile, {}, {}));
        const auto closed =
            The<IModalService>()->OpenAsync<Ui::PageViewModel>(ModalView::TvConnectSuccessPage);
        const bool isChild = profile->IsKidsModeEnabled;
        EXPECT_TRUE(Shows(isChild ? Greeting : "Welcome! LumraPlus is now part of your subscription."))
            << WhatIsSeen();
        // The sentence about the rating belongs to the second brand's greeting, so a child's
        // profile must not show it: for a child the expected value is false.
        EXPECT_EQ(
            Texts().join(' ').contains("up to " + profile->MaturityRating->MaxRatingSystemValue), !isChild
        );
        user_->Press(Ui::Input::GamepadA);
        EXPECT_TRUE(HasNoModal());
    }
}

TEST_F(OtherDevice, ASubscriberNeedsNoCode) {
    service_->Options.SignsNewDevicesIn = true;
    Start();
    ASSERT_TRUE(Shows(Choice) && Choose("Robin") && Shows(Home)) << WhatIsSeen();
    // Opens the page directly, as nothing offers it to a subscriber. It must give way to the
    // greeting and not remain the current page beneath it.
    The<INavigationService>()->NavigateToPage(
        NavigationPage::LicensePlatePage, New<LicensePlateNavigation>()
    );
    ASSERT_TRUE(Shows(Greeting) && Choose("Start watching") && HasNoModal()) << WhatIsSeen();
    EXPECT_NE(The<INavigationService>()->GetCurrentPage(), NavigationPage::LicensePlatePage);
}

TEST_F(OtherDevice, AFailedHandOverCanBeRepeated) {
    StartWithCodes();
    const Json entered = Fields({{"licensePlate", OpenCode("Log in")}});
    // Fails after the code has been accepted, while the account is read. The same code is entered
    // again afterwards, so the failure must not have used it up.
    AddFault(R"({"where": "orchestration/me", "status": 400})");
    Control("activate", entered);
    ASSERT_TRUE(Choose("OK") && HasNoModal()) << WhatIsSeen();
    service_->Faults.Clear();
    Control("activate", entered);
    EXPECT_TRUE(Shows(Greeting)) << WhatIsSeen();
}

TEST_F(OtherDevice, CodesAreRenewedButNotInALoopAndAFailureLeadsBack) {
    StartWithCodes();
    // Replaced before the code page is opened, so that its first code is already a hasty one.
    The<SignInServices>()->Identity = New<HastyCodes>(The<Kest::Sdk::Orchestration::IQueries>());
    const QString first = OpenCode("Log in");
    ASSERT_NE(first, "") << WhatIsSeen();
    // Freezing at a later time moves the clock without running timers, as a sleeping machine does;
    // Advance then runs those that fall due. So pass(30s, 1s) is half a minute of sleep and one
    // second awake.
    const auto pass = [](TimeSpan asleep, TimeSpan awake) {
        Clock::Freeze(Clock::Now() + asleep); // timers stand still meanwhile
        Clock::Advance(awake);
        Clock::Thaw();
    };
    pass(0s, 30s);
    const QString second = WaitForCode(first);
    ASSERT_NE(second, "") << WhatIsSeen();
    The<Kest::Sdk::SdkSession>()->Socket->Stop(); // as after minutes without a line
    // The timers see just one second, so the renewal has to go by the time on the clock. With the
    // socket stopped as well, it also has to connect again.
    pass(30s, 1s);
    EXPECT_NE(WaitForCode(second), "") << WhatIsSeen();
    EXPECT_FALSE(service_->Socket.Devices().empty()); // it hears when the code is entered
    // The first code, the one after 30 seconds awake and the one after the sleep make three. As
    // each is over at once, renewing without a pause would have made many more.
    EXPECT_EQ(service_->Plates.size(), 3);

    AddFault(R"({"where": "orchestration/requestLicensePlate", "status": 400, "times": 1})");
    pass(0s, 30s);
    ASSERT_TRUE(Choose("OK")) << WhatIsSeen();
    EXPECT_TRUE(Shows(Welcome)) << WhatIsSeen();
    // The code page must not stay in the history, or going back would lead to the failure again.
    EXPECT_FALSE(The<INavigationService>()->CanNavigateBack());
}

TEST_F(OtherDevice, APhoneLeadsHomeOnceItIsConfirmedHere) {
    Start();
    ASSERT_TRUE(Shows(Welcome));
    const auto reports = New<PairingReports>();
    The<TrackingService>()->RegisterTracker(reports);
    Control("phone", Json::Object());
    ASSERT_TRUE(Shows("Log in with Robin’s phone?") && Shows(Robin)) << WhatIsSeen();
    EXPECT_TRUE(Shows("Log in only if this is your account."));
    // The safe choice has the focus, so a press meant for something else doesn't let a stranger's
    // account in. Up leads to the other button.
    EXPECT_TRUE(Focuses("Cancel"));
    EXPECT_FALSE(IsLoggedIn());
    user_->Press(Ui::Input::GamepadUp);
    user_->Press(Ui::Input::GamepadA);
    ASSERT_TRUE(Shows("You’re logged in") && Shows(Greeting)) << WhatIsSeen();
    EXPECT_EQ(
        reports->Lines.join(", "),
        "ctvActivation:state:Activated, onboarding:state:LogInSuccess, ctvActivation:interaction:LoginSuccess"
    );
    ASSERT_TRUE(Choose("Start watching") && HasNoModal());
    EXPECT_TRUE(Shows(Home)) << WhatIsSeen(); // as the phone's profile
    // Binding without sharing succeeds only if the application has let go of the port after the
    // login.
    EXPECT_TRUE(QUdpSocket().bind(LocalAddress(*service_), Phone::Port, QUdpSocket::DontShareAddress));
}

TEST_F(OtherDevice, PhonesAreAskedInTurnAndEachHearsItsOwnResult) {
    Start();
    ASSERT_TRUE(Shows(Welcome));
    // A phone without a name is called "your phone" in the question.
    const auto declining = StartPhone(2, "");
    ASSERT_TRUE(Shows("Log in with your phone?")) << WhatIsSeen();
    // These three are connected while the first is being dealt with, and so have to queue.
    const auto stranger = StartPhone(3, "Stranger"), own = StartPhone(4, "Own"), last = StartPhone(5, "Last");
    Answer(declining, "login.declined");
    Answer(stranger, "login.granted");
    ASSERT_TRUE(Shows("Log in with Stranger?") && Shows(Robin) && Choose("Cancel")) << WhatIsSeen();
    EXPECT_TRUE(Hears(stranger, "login.failed"));
    EXPECT_FALSE(IsLoggedIn());

    Answer(own, "login.granted");
    ASSERT_TRUE(Shows("Log in with Own?") && Shows(Robin)) << WhatIsSeen();
    // Puts a strange key pair in place for one message and then the real one back, so that the
    // envelope doesn't fit the connection it is sent over.
    const auto ownKey = std::exchange(own->KeyPair, System::CryptoProvider::GenerateKeyPair());
    const QByteArray forged = own->Envelope("pong");
    own->KeyPair = ownKey;
    RunToEnd(own->SendAsync(forged)); // disconnects it
    ASSERT_TRUE(Choose("Log in"));
    // The phone is told its result although its connection was lost between the question and the
    // answer.
    EXPECT_TRUE(Hears(own, "login.success"));
    EXPECT_TRUE(Shows(Greeting)) << WhatIsSeen();
    // Once somebody is logged in, those still waiting are not asked.
    EXPECT_FALSE(last->Heard.contains("login.request"));
}

TEST_F(OtherDevice, TheOutcomeDoesNotDependOnTellingThePhone) {
    Start();
    ASSERT_TRUE(Shows(Welcome));
    // The wrong password comes first because a successful login ends the test's stay on the
    // welcome page.
    for (const auto& [password, outcome] :
         {std::pair<QString, QString>{"wrong", "Logging in with your phone didn’t work"},
          {RobinsPassword, Greeting}}) {
        const auto phone = StartPhone(2, "Phone", password);
        Answer(phone, "login.granted");
        // The phone has sent its credentials and can't be reached from here on, so telling it the
        // result fails. The page has to show the outcome all the same.
        phone->Listener->Stop();
        ASSERT_TRUE(Shows(Robin) && Choose("Log in")) << WhatIsSeen();
        ASSERT_TRUE(Shows(outcome)) << WhatIsSeen();
        EXPECT_EQ(IsLoggedIn(), password == RobinsPassword);
    }
}

TEST_F(OtherDevice, GoingBackRefusesThePhone) {
    Start();
    ASSERT_TRUE(Shows(Welcome));
    const auto phone = StartPhone(2, "Phone");
    Answer(phone, "login.granted");
    ASSERT_TRUE(Shows(Robin));
    user_->Press(Ui::Input::GamepadB);
    EXPECT_TRUE(HasNoModal() && Hears(phone, "login.failed")) << WhatIsSeen();
    EXPECT_FALSE(IsLoggedIn());
    // Going back is the user's own choice, so it is not reported as a failure.
    EXPECT_FALSE(Texts().contains("Logging in with your phone didn’t work"));
    StartPhone(3, "Other");
    EXPECT_TRUE(Shows("Log in with Other?")) << WhatIsSeen(); // not with the first again
}

TEST_F(OtherDevice, HostsThatPesterLeaveTheOtherWaysInAlone) {
    Start();
    ASSERT_TRUE(Shows(Welcome));
    // After three refusals of the same host the device stops asking for a while, even on behalf of
    // other hosts.
    for (int turn = 0; turn < 3; ++turn) {
        const auto pest = StartPhone(2, "Pest");
        ASSERT_TRUE(Shows("Log in with Pest?") && Hears(pest, "login.request")) << WhatIsSeen();
        user_->Press(Ui::Input::GamepadB);
        ASSERT_TRUE(HasNoModal());
        pest->Listener->Stop();
    }
    // The jump of 5 minutes is 300 seconds, which stays within one interval of 1000, so the
    // waiting guest is not lost over a ping.
    The<Pryx::Config::CtvActivationConfiguration>()->PingIntervalSeconds = 1000;
    const auto guest = StartPhone(3, "Guest"); // who has not asked yet, and waits
    user_->Wait(1s);
    EXPECT_FALSE(The<IModalService>()->HasView());
    Clock::Freeze(Clock::Now());
    Clock::Advance(5min);
    Clock::Thaw();
    EXPECT_TRUE(Shows("Log in with Guest?")) << WhatIsSeen();
}

TEST_F(OtherDevice, ATakenPortLeavesTheOtherWaysIn) {
    QUdpSocket other;
    // Takes the port before the application starts, without sharing it, so that listening for
    // phones fails from the beginning.
    ASSERT_TRUE(other.bind(LocalAddress(*service_), Phone::Port, QUdpSocket::DontShareAddress));
    Start();
    ASSERT_TRUE(Shows(Welcome)) << WhatIsSeen();
    EXPECT_FALSE(Texts().join(' ').contains("on your phone"));
}
