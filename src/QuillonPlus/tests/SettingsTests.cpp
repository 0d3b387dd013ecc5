// The settings and all behind them, in the whole application.
#include "FilmTest.h"
#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Platform/System/Desktop.h"
#include "Pryx/Core/UI/SuspensionManager.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Account/QuillonIdentityService.h"
#include "Pryx/Logic/MediaSession/AppStoreReviewService.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Settings/LegalCenterPageViewModel.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

#include <QAccessible>
#include <QDirIterator>
#include <QRegularExpression>

using namespace Pryx;
using namespace Pryx::Logic;
using Testing::Driver;

namespace {
// The texts here and below are compared with what the application displays, so a changed wording
// in the interface has to be changed here too. Robin's address is also the key by which the
// fixture finds the account in the service.
const QString Robin = "robin@quillon.example", RobinsPassword = "lantern-harbour-7";
const QString NewAddress = "robin@harbour.example", NewPassword = "tall-ladder-93";
const QString Home = "New this month", Welcome = "Great stories start here";
const QString Everywhere = "Log out of all devices";
const QString Unexpected = "Something went wrong. Please try again.";
const QString Privacy = "Privacy Policy";

// Opens nothing and merely returns Works, so a test can play a launcher that fails by setting it
// to false.
struct Browser : Object, System::ILauncher {
    bool Works = true;
    bool Open(const QUrl&) override { return Works; }
};

// Names grows in the order of the reports until EventsOf empties it, whereas Last is overwritten
// by each event and so belongs to the latest one.
struct Events : Object, ITracker {
    QStringList Names;
    Values Last;
    void TrackEvent(const QString& name, const Values& variables) override {
        Names += name;
        Last = variables;
    }
};

// The void helpers assert for themselves, because a fatal assertion of GoogleTest needs a function
// without a result. It ends just the helper, not the test that called it. The helpers that return
// bool are meant to be joined with && inside an assertion, where the first step that fails skips
// those after it.
class Settings : public ApplicationTest {
protected:
    // Reads from the running application, so it may be called only after a start, and what is set
    // on a service has to be set again after the next one.
    template <class T>
    Ref<T> Service() const {
        return app_->Services().Resolve<T>();
    }

    // New devices are signed in by the service for this one start and no longer afterwards. A
    // later start therefore shows whether the machine has kept its session, which
    // OtherDeviceStartsAt relies on. The tracker is registered with the services of the
    // application just started, so events from before Home are not recorded.
    void StartAtHome() {
        service_->Options.SignsNewDevicesIn = true;
        Start();
        ASSERT_TRUE(Shows(Home)) << WhatIsSeen();
        service_->Options.SignsNewDevicesIn = false;
        Service<TrackingService>()->RegisterTracker(events_);
    }

    // Starts the application only if none is running. A test that needs a fault, a replaced
    // service or a changed configuration can thus call StartAtHome first, prepare it, and then
    // come here.
    void OpenSettings() {
        if (!app_)
            StartAtHome();
        Service<INavigationService>()->NavigateToPage(NavigationPage::SettingsPage);
        ASSERT_TRUE(Shows("App settings")) << WhatIsSeen();
    }

    // The address is read from the service's account at the time of the call, so this also works
    // after a test has changed it.
    void OpenAccount() {
        OpenSettings();
        ASSERT_TRUE(Choose("AccountButton") && Shows(account_->Email)) << WhatIsSeen();
    }

    // What the page has reported since the last call, once that is as much as expected.
    std::string EventsOf(const QString& page, int count = 1) const {
        // The colons on both sides keep "settings" from matching "accountSettings". The greedy
        // expression below then cuts up to the last colon: a name ending in
        // ":settings:HelpClicked" becomes "HelpClicked".
        const auto own = [&] { return events_->Names.filter(':' + page + ':'); };
        // The result of the wait is left aside on purpose: after a timeout the names that did come
        // are returned, and the comparison in the test shows them. With a count of 0 it does not
        // wait at all.
        Driver::WaitUntil([&] { return own().size() >= count; });
        const QString names = own().replaceInStrings(QRegularExpression(".*:"), "").join(' ');
        // This drops the events of all pages, not just of the one asked for, so what another page
        // has reported must be asked for before.
        events_->Names.clear();
        return names.toStdString();
    }

    // Forty backspaces empty a field of up to forty characters, which is more than the tests enter
    // anywhere.
    void Replace(const QString& text) const { Type(QString(40, '\b') + text); }
    // The code is looked up by the address the account has at that moment. While a change of
    // address is being confirmed this is still the old one.
    bool GivesPassCode() const {
        if (!Asks("Check your email"))
            return false;
        Type(service_->Passcodes[account_->Email] + '\n');
        return true;
    }
    // The password is typed without a line break, because that would submit the page before the
    // box for logging out everywhere could be ticked.
    bool SetsNewPassword(bool logsOutEverywhere) const {
        if (!GivesPassCode() || !Asks("Create a new password"))
            return false;
        Type(NewPassword);
        return (!logsOutEverywhere || Choose(Everywhere)) && Choose("Continue");
    }
    // Stops at the empty field for the new address, with the pass code already given, so that a
    // test can add its fault between the confirmation and the change.
    void OpenEmailChange() {
        OpenAccount();
        ASSERT_TRUE(Choose("ChangeEmailButton") && GivesPassCode() && Asks("Change email")) << WhatIsSeen();
    }

    // A missing entry gets a text of its own, or it would pass for an entry without a badge, which
    // is the empty string.
    std::string AccountBadge() const {
        const QQuickItem* entry = FindButton("AccountButton");
        return entry ? entry->property("badge").toString().toStdString() : "no entry";
    }
    // Merges the one flag into the attributes and leaves the others as they are. The tests call it
    // while no application is running, so the next start finds the account unverified.
    void MakeUnverified() const {
        const Json change = Json::Parse(R"({"attributes": {"userVerified": false}})");
        account_->Attributes = LocalService::Merged(account_->Attributes, change);
    }
    bool IsLoggedIn() const { return Service<IKestIdentityService>()->IsLoggedIn(); }
    bool IsFocusNamed() const {
        const auto* focused = AccessibleFocus();
        return focused && !focused->text(QAccessible::Name).isEmpty();
    }
    // Finds a piece of a longer text. The texts are joined by line breaks, so a match cannot run
    // from one into the next.
    bool ShowsPart(const QString& text) const {
        return Driver::WaitUntil([&] { return Texts().join('\n').contains(text); });
    }

    // The service answers that it has not done it, without an error.
    void Decline(const QString& operation) const {
        // Replaces the handler of the route for good, unlike a fault with "times". As the former
        // handler no longer runs, the account stays unchanged. For "logoutAllDevices" the answer
        // is {"data": {"logoutAllDevices": {"accepted": false}}}. The operation must be one that
        // the service has a route for.
        const auto* route = service_->Routes.Find({.Method = "POST", .Path = "/graph/" + operation}).Route;
        const_cast<LocalService::Route*>(route)->Run = [operation](const auto&) {
            return Json::Parse(QString(R"({"data": {"%1": {"accepted": false}}})").arg(operation).toUtf8());
        };
    }

    // Signs in on a machine of its own, which is then put aside.
    void SignInOtherDevice() {
        // The application is stopped before the machines are exchanged, so that its session stays
        // with the one put aside. The new machine knows nothing of it, and the next StartAtHome
        // signs in a second device of the same account. Only the connection is handed on.
        StartAtHome();
        Stop();
        otherDevice_ = std::exchange(System::Machine::Current(), System::MakeMachine());
        System::Machine::Current().Connectivity = line_;
    }
    // Works once after SignInOtherDevice, since it takes the machine out of otherDevice_. Home has
    // to appear directly, which proves that the session still holds. For another page the notice
    // about the log out must come first and be answered.
    bool OtherDeviceStartsAt(const QString& page) {
        Stop();
        System::Machine::Current() = std::exchange(otherDevice_, {});
        Start();
        return (page == Home ||
                (Shows("You’ve been logged out. You can log in again now.") && Choose("Try again"))) &&
            Shows(page);
    }

    // This is the service's own record, not what the application believes. Tests read the outcome
    // from it and change it to play events on the server. It stays the same record when the
    // address changes.
    const Ref<LocalService::Account> account_ = service_->State.FindByEmail(Robin);
    const Ref<Events> events_ = New<Events>();
    System::Machine otherDevice_;
};
} // namespace

// ---- The settings page

TEST_F(Settings, EveryEntryLeadsToItsPageAndBackAndIsReported) {
    OpenSettings();
    EXPECT_TRUE(Texts().contains("Version " + System::Machine::Current().Package.Version.ToText()));
    EXPECT_FALSE(FindButton("TestHarnessButton"));
    EXPECT_EQ(EventsOf("settings", 2), "Activated ContainerViewed");
    const struct {
        QString Entry, Text;
        std::string Event;
    } entries[]{
        {"AppSettingsButton", "Save data", "AppSettingsClicked"},
        {"AccountButton", "Manage your subscription at quillonplus.com.", "AccountClicked"},
        {"HelpButton", "help.quillonplus.com", "HelpClicked"},
        {"LegalCenterButton", Privacy, "LegalClicked"},
    };
    // Each round goes in and comes back, and the focus must return to the entry it left from.
    // Otherwise somebody with a keyboard or remote control would lose their place.
    for (const auto& entry : entries) {
        ASSERT_TRUE(Choose(entry.Entry) && Shows(entry.Text)) << WhatIsSeen();
        // The name of the focused item is awaited, because the focus may arrive later than the
        // text of the page.
        EXPECT_TRUE(Driver::WaitUntil([&] { return IsFocusNamed(); }))
            << "A screen reader would say nothing.";
        EXPECT_EQ(EventsOf("settings"), entry.Event);
        user_->Press(Qt::Key_Escape);
        ASSERT_TRUE(Driver::WaitUntil([&] { return user_->Focused() == entry.Entry; })) << WhatIsSeen();
        if (entry.Entry != "LegalCenterButton") // a modal leaves the page as it is
            EXPECT_EQ(EventsOf("settings", 2), "Activated ContainerViewed");
    }
    // Logging out comes last, as it leaves the settings and ends the session the other entries
    // need.
    ASSERT_TRUE(Choose("LogoutButton") && Shows(Welcome)) << WhatIsSeen();
    EXPECT_FALSE(IsLoggedIn());
    EXPECT_EQ(EventsOf("settings"), "LogOutClicked");
    EXPECT_EQ(alerts_.Lines, QStringList());
}

TEST_F(Settings, AreThereWithoutAConnection) {
    StartAtHome();
    // A lost connection and an answer that is very long in coming are different troubles: one
    // fails, the other keeps the caller waiting. The entries have to be there in both cases, so
    // the page must not depend on the answer.
    for (const char* trouble : {R"({"drop": true})", R"({"delay": 600})"}) {
        AddFault(trouble);
        OpenSettings();
        EXPECT_TRUE(FindButton("HelpButton") && FindButton("LogoutButton")) << trouble;
        Service<INavigationService>()->NavigateBack();
    }
}

TEST_F(Settings, ALogOutThatTakesLongShowsThatItIsUnderWay) {
    OpenSettings();
    // Added after the settings have opened, so that the delay falls on the log out and not on the
    // way there.
    AddFault(R"({"where": "*", "delay": 1.5})");
    ASSERT_TRUE(Choose("LogoutButton")) << WhatIsSeen();
    const auto* ring = FindButton("LogoutButton")->findChild<QQuickItem*>("BusyRing");
    ASSERT_TRUE(ring && !ring->isVisible());
    // The button is looked for first, as the ring belongs to it and must not be touched once the
    // button is gone. The wait ends in either case, and the next line tells which it was.
    EXPECT_TRUE(Driver::WaitUntil([&] { return !FindButton("LogoutButton") || ring->isVisible(); }));
    EXPECT_TRUE(FindButton("LogoutButton")) << "It has ended without a sign.";
}

TEST_F(Settings, AChildIsOfferedNeitherAccountNorHelp) {
    // Keeps the start from choosing a profile, so that the test can pick the child's. OpenSettings
    // then finds the application running and does not start it again.
    choosesProfile_ = false;
    Start();
    ASSERT_TRUE(Choose("Pip") && Shows(Home)) << WhatIsSeen();
    OpenSettings();
    // Walks down the page as a user would and compares the whole list in order. An entry that was
    // merely hidden from view but still reachable would be noticed.
    EXPECT_EQ(
        user_->ReachableBy(std::vector{Qt::Key_Down}).filter("Button").join(' ').toStdString(),
        "AppSettingsButton LegalCenterButton LogoutButton"
    );
}

TEST_F(Settings, ANewPriceIsPointedOutUntilTheAccountWasOpened) {
    StartAtHome();
    // The date belongs to the configuration of the running application and has to lie ahead before
    // the settings are opened, or there would be nothing to point out.
    Service<Config::NotificationConfiguration>()->PriceIncrease2021Q1NotificationStopDate = Clock::Now() + 1h;
    OpenSettings();
    EXPECT_EQ(AccountBadge(), "info");
    ASSERT_TRUE(Choose("AccountButton") && ShowsPart("The price of your subscription")) << WhatIsSeen();
    user_->Press(Qt::Key_Escape);
    ASSERT_TRUE(Shows("App settings"));
    EXPECT_EQ(AccountBadge(), "");
}

// ---- The account

TEST_F(Settings, AnAccountIsVerifiedByAPassCode) {
    MakeUnverified();
    OpenSettings();
    EXPECT_EQ(AccountBadge(), "warning");
    ASSERT_TRUE(Choose("AccountButton") && Choose("Verify account") && Asks("Check your email"));
    // The first attempt is given up at the pass code: the account must still offer to be verified,
    // with the focus back on that button.
    user_->Press(Qt::Key_Escape);
    ASSERT_TRUE(Driver::WaitUntil([&] { return user_->Focused() == "VerifyAccountButton"; })) << WhatIsSeen();

    ASSERT_TRUE(Choose("Verify account") && GivesPassCode() && Shows("Your account is verified"))
        << WhatIsSeen();
    EXPECT_FALSE(FindButton("Verify account"));
    // The button that was used has vanished with the verification, so the focus has to go to
    // another one instead of getting lost.
    EXPECT_EQ(user_->Focused(), "ChangeEmailButton");
    user_->Press(Qt::Key_Escape);
    ASSERT_TRUE(Shows("App settings"));
    EXPECT_EQ(AccountBadge(), "");
}

TEST_F(Settings, TheAccountIsShownThoughItsSubscriptionIsNotToBeHad) {
    StartAtHome();
    // Added after the start, so signing in is not touched by it. Just the requests for the
    // subscription are refused, and a single alert must come of it, however often the page asks.
    AddFault(R"({"where": "subscription/*", "status": 400})");
    OpenAccount();
    EXPECT_FALSE(Texts().join(' ').contains("Manage your subscription"));
    EXPECT_EQ(alerts_.Lines.filter("Unable to load subscription information.").size(), 1) << WhatIsSeen();
}

TEST_F(Settings, TheAddressChangesAfterEveryRefusalWasExplained) {
    OpenAccount();
    ASSERT_TRUE(Choose("ChangeEmailButton"));
    EXPECT_EQ(EventsOf("accountSettings", 3), "Activated ContainerViewed ChangeEmailClick");
    ASSERT_TRUE(GivesPassCode() && Asks("Change email")) << WhatIsSeen();
    EXPECT_EQ(EventsOf("accountChangeEmail"), "Activated");
    const QString unusable = "This email address can’t be used. Please enter another one.";
    // Rows without a code rely on the refusal the application or the service gives by itself. Rows
    // with one make the service answer with that code, to see which text and which event it is
    // turned into. An empty event means that nothing may be reported, as for an address of blanks.
    const struct {
        QString Address;
        QByteArray Code; // of the service's refusal, where it has none of its own
        QString Text;
        std::string Event;
    } refusals[]{
        {"  ", "", "Please enter a valid email address.", ""},
        {"robin", "", unusable, "InvalidEmailError"},
        {"Robin@quillon.example",
         "",
         "This is your email already. Please enter another one.",
         "InvalidEmailError"},
        {"sam@quillon.example",
         "",
         "Another account already uses this email. Please enter another one.",
         "InvalidEmailError"},
        {NewAddress, "idp.error.identity.invalid-email", unusable, "InvalidEmailError"},
        {NewAddress, "unheard.of", Unexpected, "UnexpectedError"},
        {NewAddress,
         "idp.error.identity.bad-credentials",
         "Your confirmation has expired. Please go back and begin again.",
         "InvalidCredentialsError"},
    };
    for (const auto& refusal : refusals) {
        SCOPED_TRACE((refusal.Address + refusal.Code).toStdString());
        // The fault holds for one request, so it is used up by its own row and does not reach the
        // next.
        if (!refusal.Code.isEmpty())
            AddFault(
                R"({"where": "orchestration/updateEmail*", "status": 400, "times": 1, "code": ")" +
                refusal.Code + "\"}"
            );
        // The refused address is still in the field and has to be removed before the next is
        // typed.
        Replace(refusal.Address + '\n');
        ASSERT_TRUE(Shows(refusal.Text)) << WhatIsSeen();
        // The message about something unexpected has to be closed with OK before the page can be
        // used again. After any of these refusals the user must be able to try another address.
        ASSERT_TRUE((refusal.Text != Unexpected || Choose("OK")) && Asks("Change email"));
        EXPECT_EQ(EventsOf("accountChangeEmail", !refusal.Event.empty()), refusal.Event);
        EXPECT_EQ(account_->Email, Robin);
    }
    // The era is what a log out everywhere changes. The box for it is not ticked here, so the
    // number has to be the same after the change.
    const int era = account_->Era;
    // The blanks around the address must be removed before it is sent, as the account is compared
    // with the bare address below. The last refusal ended the confirmation, which is why a pass
    // code is asked for once more.
    Replace(' ' + NewAddress + " \n");
    ASSERT_TRUE(
        GivesPassCode() && Shows("Your email has been updated") && Shows("Account") && Shows(NewAddress)
    ) << WhatIsSeen();
    EXPECT_EQ(account_->Email, NewAddress);
    EXPECT_EQ(account_->Era, era);
}

TEST_F(Settings, AnAddressThatWasNotAcceptedIsNoSuccess) {
    OpenEmailChange();
    // The answer carries no error, only "accepted": false. Whoever looks for errors alone would
    // announce a success here, although the address is still the old one.
    Decline("updateEmailWithActionGrant");
    Type(NewAddress + '\n');
    ASSERT_TRUE(Shows(Unexpected) && Choose("OK") && Asks("Change email")) << WhatIsSeen();
    EXPECT_FALSE(Texts().contains("Your email has been updated"));
}

TEST_F(Settings, AnAddressThatWasChangedIsNotRefusedAsTakenWhenTheAnswerWasLost) {
    OpenEmailChange();
    // The service makes the change but its answer does not arrive. A second attempt would then
    // find the address taken, by the very account that asked for it. The fault added next also
    // makes the first look at the account fail, so one failed check must not be taken for a
    // refusal.
    AddFault(R"({"where": "orchestration/updateEmail*", "broken": true, "times": 1})");
    AddFault(R"({"where": "orchestration/me", "status": 503, "times": 1})");
    Type(NewAddress + '\n');
    ASSERT_TRUE(Shows("Your email has been updated")) << WhatIsSeen();
    EXPECT_EQ(account_->Email, NewAddress);
    EXPECT_TRUE(IsLoggedIn());
}

// The first answer is lost, the second says that this session is over: so the first attempt has succeeded.
TEST_F(Settings, ALostAnswerToAChangeThatLogsOutEverywhereIsNoFailure) {
    OpenEmailChange();
    // The pattern covers the change of the address and, when the fault is added again below, that
    // of the password.
    AddFault(R"({"where": "orchestration/update*", "broken": true, "times": 1})");
    Type(NewAddress);
    ASSERT_TRUE(Choose(Everywhere) && Choose("Save") && Shows("Log in again with your new email."))
        << WhatIsSeen();
    EXPECT_EQ(account_->Email, NewAddress);
    Stop();

    // The first machine was logged out by its own change. A fresh one is signed in by StartAtHome,
    // which OpenAccount calls as nothing is running.
    System::Machine::Current() = System::MakeMachine(); // another one, where somebody is signed in
    System::Machine::Current().Connectivity = line_;
    OpenAccount();
    AddFault(R"({"where": "orchestration/update*", "broken": true, "times": 1})");
    ASSERT_TRUE(Choose("ChangePasswordButton") && SetsNewPassword(true)) << WhatIsSeen();
    EXPECT_TRUE(Shows("Your password has been updated")) << WhatIsSeen();
    EXPECT_TRUE(Shows(Welcome) && account_->HasPassword(NewPassword)) << WhatIsSeen();
}

TEST_F(Settings, WhoWasLoggedOutElsewhereIsNotToldOfANewAddress) {
    OpenEmailChange();
    // Plays a log out from another device while the page is open: the session here belongs to the
    // former era. The request is refused at the first attempt, unlike in the test before, so it is
    // no proof that the address was changed.
    ++account_->Era;
    Type(NewAddress);
    ASSERT_TRUE(Choose(Everywhere) && Choose("Save") && Shows(Welcome)) << WhatIsSeen();
    EXPECT_EQ(account_->Email, Robin);
}

TEST_F(Settings, TheChangeOfTheAddressIsNotLeftBeforeItsAnswer) {
    OpenEmailChange();
    AddFault(R"({"where": "orchestration/updateEmail*", "delay": 1, "times": 1})");
    Type(NewAddress + '\n');
    // The fault counts for one request, so an empty list means that the request has reached the
    // service and its answer is outstanding. Going back any earlier would test something else.
    ASSERT_TRUE(Driver::WaitUntil([this] { return service_->Faults.All().empty(); }));
    const auto arrow = Service<Pryx::Core::UI::NavigationHelper>();
    EXPECT_TRUE(Driver::WaitUntil([&] { return !arrow->IsBackButtonVisible(); }));
    // The arrow has gone, but the key could still lead back. If it did, the user would leave
    // without learning whether the address was changed.
    user_->Press(Qt::Key_Escape);
    EXPECT_TRUE(Shows("Your email has been updated")) << WhatIsSeen();
}

TEST_F(Settings, ALostAuthenticationEndsTheChangeOfTheAddressSignedOut) {
    struct Refusing : QuillonIdentityService {
        using QuillonIdentityService::QuillonIdentityService;
        // The co_return is never reached, yet it makes this a coroutine. The exception is
        // therefore kept in the task and met by whoever awaits it, as with a real request, instead
        // of leaving the call itself.
        Task<> UpdateEmailAsync(QString, QString, bool, CancellationToken) override {
            throw Kest::Sdk::Identity::Kest::AuthenticationRequiredException();
            co_return;
        }
    };
    StartAtHome();
    // Has to come after the start, which creates the services, and before the page is opened, so
    // that the page finds this one.
    app_->Services().Use<IQuillonIdentityService>(New<Refusing>(Service<Kest::Sdk::Orchestration::IQueries>())
    );
    OpenEmailChange();
    Type(NewAddress + '\n');
    ASSERT_TRUE(Shows("Please log in again to continue.") && Choose("OK") && Shows(Welcome)) << WhatIsSeen();
    EXPECT_FALSE(IsLoggedIn());
}

TEST_F(Settings, TheGrantIsNotStoredAndANewPassCodeReplacesIt) {
    OpenEmailChange();
    // The grant is taken from the parameter of the open page, since after the restart there would
    // be nothing to search the files for.
    const QString grant = Service<INavigationService>()
                              ->GetCurrentPageInstance()
                              ->GetViewModel()
                              ->Parameter()
                              .To<AccountChangeEmailNavigation>()
                              ->ActionGrant;
    // The signal is asked for before the suspension begins, or it could be missed. Suspending is
    // not awaited itself; the test goes on once the state is saved.
    const auto saved = Service<Core::UI::SuspensionManager>()->StateSaved.Next();
    Detach(System::Machine::Current().LifeCycle->SuspendAsync(), "Unable to suspend");
    RunToEnd(saved);
    Stop();
    QByteArray stored;
    // Asks for the path of an invented file and cuts off its one-letter name, which leaves the
    // folder. All files below it are then read into one text.
    const QString folder = System::Machine::Current().Local->PathOf("x").chopped(1);
    for (QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories); files.hasNext();)
        if (QFile file(files.next()); file.open(QFile::ReadOnly))
            stored += file.readAll();
    // Shows first that the page was stored at all. Without this, the search for the grant would
    // also succeed on an empty folder.
    EXPECT_TRUE(stored.contains("AccountChangeEmailNavigation"));
    EXPECT_FALSE(stored.contains(grant.toUtf8()));

    Start();
    ASSERT_TRUE(Asks("Change email")) << WhatIsSeen();
    AddFault(
        R"({"where": "orchestration/updateEmail*", "status": 400, "times": 1,
            "code": "account.error.action-grant.invalid"})"
    );
    // The page has come back without its grant, so a pass code is needed before anything is sent.
    // The service then refuses the new grant once. Saving again must not reuse it but ask for
    // another code, with the address still in the field.
    Type(NewAddress + '\n');
    ASSERT_TRUE(GivesPassCode() && Shows("Your confirmation has expired. Please go back and begin again."))
        << WhatIsSeen();
    ASSERT_TRUE(Choose("OK") && Choose("Save") && GivesPassCode()) << WhatIsSeen();
    ASSERT_TRUE(Shows("Your email has been updated")) << WhatIsSeen();
    EXPECT_EQ(account_->Email, NewAddress);
}

TEST_F(Settings, ANewAddressLogsOutEverywhereAndIsNotShownToTheNextAccount) {
    SignInOtherDevice();
    OpenEmailChange();
    Type(NewAddress);
    ASSERT_TRUE(Choose(Everywhere) && Choose("Save"));
    ASSERT_TRUE(Shows("Log in again with your new email.")) << WhatIsSeen();
    // Going back must be impossible too, or the pages of the account that was logged out could be
    // reached from here.
    EXPECT_FALSE(IsLoggedIn() || Service<INavigationService>()->CanNavigateBack());
    ASSERT_TRUE(Shows(Welcome)) << WhatIsSeen();

    const auto mika = service_->State.FindByEmail("mika@quillon.example");
    // Without these demands the sign-in goes straight through. It uses the services instead of the
    // pages, in the same running application, so anything left over from Robin's account would
    // appear on the page opened below.
    mika->MustRenewPassword = mika->MustConsent = false;
    RunToEnd(Service<IKestSignIn>()->LogInAsync(mika->Email, "paper-compass-4"));
    RunToEnd(Service<IStartupService>()->LoggedInAsync({}));
    ASSERT_TRUE(Shows(Home)) << WhatIsSeen();
    OpenSettings();
    EXPECT_TRUE(Choose("AccountButton") && Shows(mika->Email)) << WhatIsSeen();
    EXPECT_TRUE(OtherDeviceStartsAt(Welcome)) << WhatIsSeen();
}

TEST_F(Settings, ANewPasswordAloneLogsNobodyOut) {
    SignInOtherDevice();
    OpenAccount();
    ASSERT_TRUE(Choose("ChangePasswordButton") && SetsNewPassword(false)) << WhatIsSeen();
    ASSERT_TRUE(Shows("Your password has been updated")) << WhatIsSeen();
    EXPECT_TRUE(account_->HasPassword(NewPassword) && IsLoggedIn());
    // The counterpart to the tests that log out everywhere: the session put aside must still lead
    // to Home without a notice.
    EXPECT_TRUE(OtherDeviceStartsAt(Home)) << WhatIsSeen();
}

// Wherever a new password comes up, the choice to log out everywhere is followed, and explained by it.
class SettingsRoad : public Settings, public testing::WithParamInterface<const char*> {};

TEST_P(SettingsRoad, ANewPasswordLogsOutEverywhere) {
    SignInOtherDevice();
    // Without this the account page would have no button for verifying, which is one of the four
    // roads.
    MakeUnverified();
    OpenAccount();
    Service<Config::NotificationConfiguration>()->PasswordChangedNotificationDuration = 500ms;
    const QString button = GetParam();
    // Two of the roads have no use for a new password by themselves, so the service is made to
    // demand one along the way. It is set after the account was opened, because the sign-in would
    // otherwise meet the demand. The other two get there directly or through the forgotten
    // password.
    account_->MustRenewPassword = button == "ChangeEmailButton" || button == "VerifyAccountButton";
    ASSERT_TRUE(Choose(button) && (button != "LogoutAllDevicesButton" || Choose("Forgot password?")));
    ASSERT_TRUE(SetsNewPassword(true) && Shows("Log in again with your new password.")) << WhatIsSeen();
    ASSERT_TRUE(Shows(Welcome)) << WhatIsSeen();
    EXPECT_TRUE(account_->HasPassword(NewPassword) && !IsLoggedIn());
    EXPECT_TRUE(OtherDeviceStartsAt(Welcome)) << WhatIsSeen();
}

// The prefix is left empty, so the tests are called SettingsRoad.ANewPasswordLogsOutEverywhere/0
// to /3, in the order of the buttons.
INSTANTIATE_TEST_SUITE_P(
    ,
    SettingsRoad,
    testing::Values(
        "ChangePasswordButton", "ChangeEmailButton", "VerifyAccountButton", "LogoutAllDevicesButton"
    )
);

TEST_F(Settings, ThePasswordLogsOutEverywhereAndNothingElseDoes) {
    SignInOtherDevice();
    OpenAccount();
    const QString question = "Forgot password?";
    ASSERT_TRUE(Choose("LogoutAllDevicesButton") && Asks(question)) << WhatIsSeen();
    const int era = account_->Era;
    // In the last row the password is right and the service fails, so "OK" is the button of the
    // message, not a text on the page. A password of blanks is treated like none.
    const struct {
        QString Password;
        QByteArray Fault;
        QString Text;
    } refusals[]{
        {"", "", "Enter your password"},
        {"wrong", "", "This password isn’t right. Please try again."},
        {"   ", "", "Enter your password"},
        {RobinsPassword, R"({"where": "orchestration/logoutAllDevices", "status": 500})", "OK"},
    };
    for (const auto& refusal : refusals) {
        if (!refusal.Fault.isEmpty())
            AddFault(refusal.Fault);
        Replace(refusal.Password + '\n');
        ASSERT_TRUE(Shows(refusal.Text)) << WhatIsSeen();
        ASSERT_TRUE((refusal.Text != "OK" || Choose("OK")) && Asks(question));
        // Neither side may have moved after a refusal: this device keeps its session and the era
        // on the server is the same.
        EXPECT_TRUE(IsLoggedIn() && account_->Era == era);
    }
    // The failure would otherwise last. The right password is still in the field from the last
    // row, so a line break is enough to send it.
    service_->Faults.Clear();
    Type("\n");
    ASSERT_TRUE(Shows(Welcome)) << WhatIsSeen();
    EXPECT_FALSE(IsLoggedIn());
    EXPECT_TRUE(OtherDeviceStartsAt(Welcome)) << WhatIsSeen();
}

TEST_F(Settings, AfterAForgottenPasswordTheNewOneLogsOutEverywhere) {
    OpenAccount();
    const QString question = "Forgot password?", refusal = "This password isn’t right. Please try again.";
    ASSERT_TRUE(Choose("LogoutAllDevicesButton") && Asks(question)) << WhatIsSeen();
    // Leaves a refusal on the page, which has to be gone after the detour: it was about a password
    // that no longer counts.
    Type("wrong\n");
    ASSERT_TRUE(Shows(refusal) && Choose(question) && SetsNewPassword(false)) << WhatIsSeen();
    ASSERT_TRUE(Shows("Your password has been updated") && Asks(question)) << WhatIsSeen();
    EXPECT_FALSE(Texts().contains(refusal) || Texts().contains("Enter your password")) << WhatIsSeen();
    // Typed without clearing the field first, so this also fails if the wrong password was left in
    // it.
    Type(NewPassword + '\n');
    EXPECT_TRUE(Shows(Welcome)) << WhatIsSeen();
}

TEST_F(Settings, ALogOutThatWasNotAcceptedHappensHereAndSaysThatOthersMayStillBeLoggedIn) {
    OpenAccount();
    // The user asked to be logged out, so this device does it even if the service declines. The
    // message has to say what was not achieved.
    Decline("logoutAllDevices");
    ASSERT_TRUE(Choose("LogoutAllDevicesButton") && Asks("Forgot password?"));
    Type(RobinsPassword + '\n');
    ASSERT_TRUE(ShowsPart("Other devices may still be logged in.")) << WhatIsSeen();
    user_->SavePicture("logged out only here");
    ASSERT_TRUE(Choose("OK"));
    EXPECT_TRUE(Shows(Welcome) && !IsLoggedIn()) << WhatIsSeen();
}

// ---- Legal texts

TEST_F(Settings, OnlyTheLegalDocumentChosenLastIsShownAndEachIsFetchedOnce) {
    QStringList fetched;
    // Notes the last part of the path of each document asked for, in order, so that the end of the
    // test can count the requests.
    const Connection asked = service_->Asked.Connect([&](LocalService::Request& request) {
        if (request.Path.contains("/document/"))
            fetched += request.Path.section('/', -1);
    });
    OpenSettings();
    ASSERT_TRUE(Choose("LegalCenterButton") && ShowsPart("This agreement is between")) << WhatIsSeen();

    AddFault(R"({"where": "*/document/*", "status": 400, "times": 1})");
    user_->Press(Qt::Key_Down);
    // The document could not be loaded, but the focus stays on it while the text of the first
    // remains. The event is reported once, for the first document, as a failed one does not count
    // as loaded.
    ASSERT_TRUE(Choose("OK") && Driver::WaitUntil([&] { return user_->Focused() == "privacy-policy"; }))
        << WhatIsSeen();
    EXPECT_TRUE(ShowsPart("This agreement is between"));
    EXPECT_EQ(EventsOf("legalCenter"), "LegalItemLoaded");

    user_->Press({Qt::Key_Return, Qt::Key_Up}); // its text comes after that of the first, which is kept
    EXPECT_EQ(EventsOf("legalCenter", 2), "LegalItemLoaded LegalItemLoaded");
    EXPECT_TRUE(Texts().join(' ').contains("This agreement is between")) << WhatIsSeen();
    // Both texts are there by now, so moving between the entries changes the text at once. The
    // step to the right and back must end on the same entry.
    user_->Press({Qt::Key_Down, Qt::Key_Right, Qt::Key_Left});
    EXPECT_TRUE(Texts().join(' ').contains("Nothing leaves this machine")) << WhatIsSeen();
    EXPECT_EQ(user_->Focused(), "privacy-policy");
    // The privacy policy appears twice because its first request failed. Returning to a document
    // that was loaded adds nothing to the list.
    EXPECT_EQ(fetched.join(' '), "subscriber-agreement privacy-policy privacy-policy");

    user_->Press(Qt::Key_Escape);
    EXPECT_EQ(EventsOf("legalCenter", 2), "LegalItemLoaded BackClicked");
    EXPECT_EQ(events_->Last["legalCenterItemTitle"].ToText(), Privacy);
}

TEST_F(Settings, TheLegalCentreListsWhatItIsOpenedWith) {
    service_->Options.SignsNewDevicesIn = false;
    Start();
    ASSERT_TRUE(Shows(Welcome)) << WhatIsSeen();
    const auto given = [](const char* disclosures) {
        const auto parameter = New<LegalCenterNavigation>();
        // A new parameter already contains the usual documents, as the second case shows, so they
        // are removed before those of the case are added.
        parameter->Disclosures.Clear();
        const Json all = Json::Parse(disclosures);
        for (const Json& each : all.Members())
            parameter->Disclosures.Add(FromJson<Corvent::LegalSiteDisclosure>(each));
        return Value(parameter);
    };
    // Seen joins three parts by "|": with the first case these are both titles, the header of the
    // chosen one and "Thi" from "This agreement is between". A plain string chooses a document by
    // its exact code, and in capitals it falls back to the first. In the last case the empty
    // object and the entry B add nothing, and the header loses the blanks that the list keeps.
    const struct {
        Value Parameter;
        std::string Seen; // the list, the header, the start of the text
    } cases[]{
        {{}, "Subscriber Agreement,Privacy Policy|Subscriber Agreement|Thi"},
        {New<LegalCenterNavigation>(), "Subscriber Agreement,Privacy Policy|Subscriber Agreement|Thi"},
        {QString("privacy-policy"), "Subscriber Agreement,Privacy Policy|Privacy Policy|Not"},
        {QString("PRIVACY-POLICY"), "Subscriber Agreement,Privacy Policy|Subscriber Agreement|Thi"},
        {given("[]"), "||"},
        {given(R"([{"content": {"links": [{"label": "Note", "documentCode": ""}]}}])"), "Note|Note|"},
        {given(R"([{}, {"content": {"links": [{"label": " A ", "documentCode": "privacy-policy"}]}},
                   {"content": {"links": [{"label": "B", "documentCode": "Privacy-Policy"}]}}])"),
         " A |A|Not"},
    };
    const auto modals = Service<IModalService>();
    for (const auto& each : cases) {
        // Not awaited, as the page stays open until Escape is pressed below. The view has to be
        // there as soon as the call returns, though its documents may take longer.
        const auto shown = modals->OpenAsync<Ui::PageViewModel>(ModalView::LegalCenterPage, each.Parameter);
        const auto page = modals->GetCurrentView().As<LegalCenterPageViewModel>();
        ASSERT_TRUE(Driver::WaitUntil([&] { return page->IsViewReady(); })) << WhatIsSeen();
        QStringList titles;
        for (int i = 0; i < page->Documents()->Count(); ++i)
            titles += (*page->Documents())[i]->Title();
        const QStringList seen{titles.join(','), page->DocumentHeader(), page->DocumentText().left(3)};
        EXPECT_EQ(seen.join('|').toStdString(), each.Seen);
        user_->Press(Qt::Key_Escape);
        // The modal must be gone before the next round, which takes the current view for its own.
        ASSERT_TRUE(Driver::WaitUntil([&] { return !modals->HasView(); })) << each.Seen;
    }
}

TEST_F(Settings, TheQuestionForConsentLeadsToTheLegalTexts) {
    service_->Options.SignsNewDevicesIn = false;
    account_->MustConsent = true;
    Start();
    ASSERT_TRUE(Shows(Welcome) && Choose("Log in") && Asks("Log in with your email"));
    Type(Robin + '\n');
    ASSERT_TRUE(Asks("Forgot password?"));
    Type(RobinsPassword + '\n');
    ASSERT_TRUE(Choose("View our policies") && ShowsPart("This agreement is between")) << WhatIsSeen();
    user_->Press(Qt::Key_Escape);
    EXPECT_TRUE(Driver::WaitUntil([&] { return user_->Focused() == "View our policies"; })) << WhatIsSeen();
    // Having looked at the texts is not consent, so the demand must still stand.
    EXPECT_TRUE(account_->MustConsent);
}

// ---- The review

TEST_F(Settings, AReviewIsAskedForRarely) {
    const auto browser = New<Browser>();
    System::Machine::Current().Launcher = browser;
    StartAtHome();
    const auto review = Service<IAppStoreReviewService>();
    const auto storage = Service<LocalStorageService>();
    // Asks twice in a row: the second call must not put another question on top of the first, so
    // exactly one view is expected.
    const auto asksAfter = [&](int videos) {
        for (int i = 0; i < videos; ++i)
            review->OnVideoCompleted();
        review->TryReviewApp();
        review->TryReviewApp();
        return Service<IModalService>()->GetAllViews().size() == 1;
    };
    const auto answer = [&](const QString& first, const QString& second) {
        EXPECT_TRUE(Choose(first) && Choose(second)) << WhatIsSeen();
        RunToEnd(NextTurn());
        EXPECT_FALSE(Service<IModalService>()->HasView());
    };
    // Five videos during the delay bring no question and are not counted. Then the delay is moved
    // into the past, and four videos are one too few. The next asksAfter(1) therefore makes the
    // fifth.
    const auto passMonth = [&] {
        EXPECT_FALSE(asksAfter(5)); // nor do they count
        EXPECT_GT(storage->DelayReviewsUntil.Value(), Clock::Now() + 29 * 24h);
        storage->DelayReviewsUntil.SetValue(Clock::Now() - 1s);
        EXPECT_FALSE(asksAfter(4));
    };

    EXPECT_FALSE(asksAfter(4));
    const auto profile = RunToEnd(Service<IProfileService>()->GetActiveProfileAsync({}));
    const auto setKidsMode = [&](bool isEnabled) {
        profile->IsKidsModeEnabled = isEnabled;
        RunToEnd(Service<IProfileService>()->UpdateProfileAsync(profile, {}));
    };
    // The fifth video is reached in kids mode, where the question is held back but not forgotten:
    // once the mode is off it comes without a further video.
    setKidsMode(true);
    EXPECT_FALSE(asksAfter(1));
    setKidsMode(false);
    ASSERT_TRUE(asksAfter(0));
    answer("No", "OK");
    passMonth();
    // The store cannot be opened, so agreeing to rate has not led to a review, and passMonth shows
    // that the question may come again after the usual delay.
    browser->Works = false;
    ASSERT_TRUE(asksAfter(1));
    answer("Yes", "Rate it");
    passMonth();
    ASSERT_TRUE(asksAfter(1));
    answer("Yes", "Not now");
    EXPECT_FALSE(asksAfter(5)); // three times are enough

    // With the number of requests back at 0 the question comes at once, without touching the delay
    // or adding a video. So it was this number alone that held it back after the third time, and
    // the five videos before were counted.
    storage->NumberOfRequestsMade.SetValue(0);
    browser->Works = true;
    ASSERT_TRUE(asksAfter(0));
    answer("Yes", "Rate it");
    // 36500 days are about a hundred years: once the store was opened the question is over for
    // good. Taking the delay away and completing five more videos does not bring it back.
    EXPECT_GT(storage->DelayReviewsUntil.Value(), Clock::Now() + 36500 * 24h);
    storage->DelayReviewsUntil.SetValue({});
    EXPECT_FALSE(asksAfter(5));
}

// ---- Data usage

using DataUsage = FilmTest;

// The alias gives these tests a suite name of their own on the plain film fixture; the helpers of
// Settings are not available here.
TEST_F(DataUsage, TheChoiceSurvivesARestartAndLimitsTheVariants) {
    std::set<int> fetched; // 0 is the best
    const Connection asked = service_->Asked.Connect([&](LocalService::Request& request) {
        // Picks the number from a path such as "/1.m3u8" and ignores requests of any other form.
        // The set is sorted, so its first element is the best variant fetched so far.
        if (const auto match = QRegularExpression(R"(/(\d)\.m3u8$)").match(request.Path); match.hasMatch())
            fetched.insert(match.captured(1).toInt());
    });
    const struct {
        QString Option;
        int BestVariant;
    } choices[]{{"Save data", 2}, {"Balanced", 1}, {"Automatic", 0}};
    QString before = "Automatic";
    StartAtHome();
    for (const auto& choice : choices) {
        Service<INavigationService>()->NavigateToPage(NavigationPage::AppSettingsPage);
        ASSERT_TRUE(Shows("Streaming quality")) << WhatIsSeen();
        // The focus rests on the option in force, which is the one chosen in the round before. In
        // the second round that is "Save data", so it must have outlived the restart.
        EXPECT_EQ(user_->Focused(), std::exchange(before, choice.Option));
        ASSERT_TRUE(Choose(choice.Option));
        Stop();
        StartAtHome();
        // Forgets what was fetched before, so that only the film opened next is judged.
        fetched.clear();
        Open();
        ASSERT_TRUE(Plays()) << WhatIsSeen();
        // Playback may begin with a lower variant and climb. For "Balanced" the wait ends at 1 or
        // better, and the comparison below then rejects 0, which would be beyond the limit.
        ASSERT_TRUE(Driver::WaitUntil([&] { return *fetched.begin() <= choice.BestVariant; }))
            << choice.Option.toStdString();
        EXPECT_EQ(*fetched.begin(), choice.BestVariant) << choice.Option.toStdString();
    }
}
