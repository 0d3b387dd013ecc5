/*
 * Runs the application from start to stop against a service that answers wrongly, and against a
 * locked keyring, damaged files and a token that comes late. The first half is one parameterised
 * test: each table row supplies a change to the service's answers and the text that must then be
 * seen, and a last start with honest answers shows that nothing bad was stored. The second half
 * begins from a finished sign-in and swaps parts of Machine::Current() or edits stored files
 * between starts, so the order of Start, Stop and those swaps matters.
 */
#include "ApplicationTest.h"
#include "LyingService.h"
#include "Platform/System/Keyring.h"

#include <QBuffer>
#include <QDir>
#include <sys/resource.h>

using namespace System;

namespace {
const QString Home = "New this month";
const QString Trouble = "Something went wrong. Please try again.";

// The comma expression assigns the answer and then yields true, so the change counts as made only
// where the path matches. The lambda copies the pointer and not the text, so the path has to be a
// string literal or outlive the change.
Change InPlaceOf(const char* path, QByteArray answer) {
    return
        [=](const QUrl& url, QByteArray& body) { return url.path().contains(path) && (body = answer, true); };
}

// The pattern takes the closing brace at the very end of the body. The three braces after the
// token close "sdk", "extensions" and the body itself, whose own brace was replaced.
Change WithToken(const QString& token) {
    return Replacing(
        "supportedUiLanguages", {{R"(\}\s*$)", R"(,"extensions":{"sdk":{"token":)" + token + "}}}"}}
    );
}

bool MakeTall(const QUrl&, QByteArray& body) {
    // JPEG files begin with FF D8 and PNG files with 89 and "PNG". Other bodies are left alone and
    // are not counted as changed.
    if (!body.startsWith("\xFF\xD8") && !body.startsWith("\x89PNG"))
        return false;
    // One pixel wide and 600 high: fitted to a width of 300 with its proportions kept, it would be
    // 180,000 pixels high.
    QImage picture(1, 600, QImage::Format_RGB32);
    picture.fill(Qt::darkCyan);
    QBuffer file;
    // A buffer has no file suffix to tell the format by, so it has to be named.
    picture.save(&file, "PNG");
    body = file.data();
    return true;
}

// Linux gives ru_maxrss in kilobytes. It is the peak of the process and does not fall, so a
// difference of two calls is the growth of that peak, and 0 if an earlier test had already gone
// higher.
long PeakMegabytes() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

struct WrongAnswer {
    const char* Name;
    Change Lie;
    // A text other than Home also makes the test sign in beforehand and try again after the
    // trouble.
    QString Text = Home; // what the user sees then
    int Lies = 1;        // before the test goes on
    int Sockets = 0;     // likewise, attempts to connect
};

class WrongAnswer_ : public ApplicationTest, public testing::WithParamInterface<WrongAnswer> {};
} // namespace

TEST_P(WrongAnswer_, IsBorneAndLeavesNothingBehind) {
    const WrongAnswer& wrong = GetParam();
    const long memoryBefore = PeakMegabytes();
    const TimeSpan begun = Clock::Elapsed();
    const bool stopsTheStart = wrong.Text != Home;
    if (stopsTheStart) { // so that there is a sign-in to lose
        Start();
        ASSERT_TRUE(Shows(Home)) << WhatIsSeen();
        Stop();
        Machine::Current().Cache = MakeFolder(); // which would help out
    }
    const auto liar = New<LyingService>();
    liar->Lie = wrong.Lie;
    Machine::Current().Http = liar;
    const auto sockets = std::make_shared<int>();
    // Counts before the socket is made, so attempts that fail count too. The counter is shared
    // because the factory may outlive this test's body.
    Machine::Current().MakeWebSocket = [sockets] { return ++*sockets, MakeWebSocket(); };

    Start();
    ASSERT_TRUE(Shows(wrong.Text)) << WhatIsSeen();
    ASSERT_TRUE(Testing::Driver::WaitUntil([&] {
        return liar->Lies >= wrong.Lies && *sockets >= wrong.Sockets;
    }));
    // Two attempts are free and each further one needs 250 ms: after one second at most 2 + 4 = 6.
    // RetriesWithoutRest, which waits for 5 sockets, thus fails if they come within less than 750
    // ms.
    EXPECT_LE(*sockets, 2 + (Clock::Elapsed() - begun) / 250ms);
    if (stopsTheStart) {
        // From here the answers pass unchanged, so Return on the error page must be enough to
        // reach home without a new start.
        liar->Lie = [](const QUrl&, QByteArray&) { return false; };
        user_->Press(Qt::Key_Return);
        EXPECT_TRUE(Shows(Home)) << WhatIsSeen();
    }
    Stop();

    Machine::Current().Http = liar->Honest;
    service_->Options.SignsNewDevicesIn = false; // so home needs what the first start has stored
    Start();
    EXPECT_TRUE(Shows(Home)) << WhatIsSeen();
    // Catches answers that are read without a limit, such as /dev/zero in EndlessFile, which has
    // no end.
    EXPECT_LT(PeakMegabytes() - memoryBefore, 1200);
}

// The prefix is empty and the names come from Name, so each must be unique and fit for a test
// name. In ProfileDeletedElsewhere, (?1) repeats the first group to match nested braces, and "^."
// takes the opening brace so that "errors" can go in front of the rest. Bottomless is well-formed
// JSON, 20,000 arrays deep.
INSTANTIATE_TEST_SUITE_P(
    ,
    WrongAnswer_,
    testing::Values(
        WrongAnswer{"NoAccessToken", WithToken(R"({"refreshToken":"r","expiresIn":3600})"), Trouble},
        WrongAnswer{"TokenOfTwoLines", WithToken(R"({"accessToken":"a\nb","expiresIn":3600})"), Trouble},
        WrongAnswer{
            "NoProfilesForAMoment",
            Replacing(
                R"("profiles":[)",
                {{"^.*$", R"({"data":{"me":{"account":null}},"errors":[{"message":"m"}]})"}}
            ),
            Trouble
        },
        WrongAnswer{
            "AgeCheckThatNoProfileMayLack",
            Replacing(
                R"("profiles":[)",
                {{"^.*$",
                  R"({"data":{"me":{"account":{"profiles":null}}},"errors":[{"message":"m",)"
                  R"("path":["me","account","profiles",0,"isAge21Verified"]}]})"}}
            ),
            Trouble
        },
        WrongAnswer{
            "ProfileDeletedElsewhere",
            Replacing(
                R"("profiles":[)",
                {{R"("activeProfile":(\{(?:[^{}]|(?1))*\}))", R"("activeProfile":null)"},
                 {"^.",
                  R"({"errors":[{"message":"m","path":["me","account","activeProfile"],)"
                  R"("extensions":{"code":"account.profile.not.found"}}],)"}}
            )
        },
        WrongAnswer{
            "EndlessFile", InPlaceOf("/configs/", R"({"crantle":{"crantleBaseUrl":"file:///dev/zero?"}})")
        },
        WrongAnswer{.Name = "TallPictures", .Lie = MakeTall, .Lies = 6},
        WrongAnswer{
            "HeroWithoutRest", InPlaceOf("/configs/", R"({"content":{"heroAutoRotateDuration":"00:00:00"}})")
        },
        WrongAnswer{
            .Name = "RetriesWithoutRest",
            .Lie = Replacing(
                "retryBasePeriod",
                {{R"("retryBasePeriod":\s*\d+)", R"("retryBasePeriod":0)"},
                 {R"("retryMaxAttempts":\s*\d+)", R"("retryMaxAttempts":100000)"},
                 {R"(ws://127\.0\.0\.1:\d+)", "ws://127.0.0.1:1"}}
            ),
            .Sockets = 5
        },
        WrongAnswer{
            "NullFormat", Replacing("supportedUiLanguages", {{R"("formats":\s*\[)", R"("formats":[null,)"}})
        },
        WrongAnswer{
            "Bottomless",
            InPlaceOf("/configs/", QByteArray(20'000, '[') + QByteArray(20'000, ']')),
            "QuillonPlus couldn’t start. Please try again in a few minutes."
        }
    ),
    [](const auto& each) { return std::string(each.param.Name); }
);

// ---- Trouble on this machine

namespace {
// Passes calls on to the real secrets, but throws SecretFailure as long as it is locked.
struct LockedKeyring : Object, ISecrets {
    explicit LockedKeyring(Ref<ISecrets> secrets) : Secrets(std::move(secrets)) {}

    Ref<ISecrets> Unlocked() const { return IsLocked ? throw SecretFailure() : Secrets; }
    Task<QString> GetAsync(QString name) override { co_return co_await Unlocked()->GetAsync(name); }
    Task<> SetAsync(QString name, QString secret) override { co_await Unlocked()->SetAsync(name, secret); }
    Task<> RemoveAsync(QString name) override { co_await Unlocked()->RemoveAsync(name); }
    Task<QByteArray> ProtectAsync(QByteArray content) override {
        co_return co_await Unlocked()->ProtectAsync(content);
    }
    Task<QByteArray> UnprotectAsync(QByteArray content) override {
        co_return co_await Unlocked()->UnprotectAsync(content);
    }
    // This alone unlocks it. Raising KeyringUnlockedLate does not touch the flag, so a test that
    // raises it depends on the application calling this in answer.
    Task<> UseLateKeyAsync() override {
        IsLocked = false;
        co_return;
    }

    const Ref<ISecrets> Secrets;
    bool IsLocked = true;
};

// After a start in which the user has signed in; nobody else is.
class Stored_ : public ApplicationTest {
protected:
    void SetUp() override {
        // A fatal failure inside VisitHome only leaves VisitHome; the macro makes it end SetUp as
        // well. New devices are refused only afterwards, since this first visit has to sign in.
        ASSERT_NO_FATAL_FAILURE(VisitHome());
        service_->Options.SignsNewDevicesIn = false;
    }

    void VisitHome() {
        Start();
        ASSERT_TRUE(Shows(Home)) << WhatIsSeen();
        Stop();
    }

    // Of a file of the service client.
    static QString NameOf(const QString& key) {
        // "any" merely leads to the folder of the cache. The result is relative, and the tests use
        // it for Local as well as Cache. Without a matching folder it would begin with a slash, so
        // a start must have filled the current cache before.
        const QDir cache = QFileInfo(Machine::Current().Cache->PathOf("any")).dir();
        return cache.entryList({"kest.sdk.*"}).value(0) + '/' + key + ".json";
    }
};
} // namespace

TEST_F(Stored_, TheSignInOutlastsAStartWithoutTheKeyringAndAnEmptiedCache) {
    const auto secrets = Machine::Current().Secrets;
    Machine::Current().Secrets = New<LockedKeyring>(secrets);
    Start();
    // Stopping earlier could end the run before it has tried, and failed, to store its own Access.
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] {
        return !alerts_.Lines.filter("Unable to store Access").empty();
    }));
    Stop();
    Machine::Current().Secrets = secrets;
    Machine::Current().Cache = MakeFolder();
    VisitHome();
}

// What is on the disk when the process ends is all that the next one has.
TEST_F(Stored_, WhoeverClosesTheApplicationWhileItsTokenIsRenewedStaysSignedIn) {
    const auto readAccess = [] { return RunToEnd(Machine::Current().Local->ReadAsync(NameOf("Access"))); };
    service_->Options.TakesTokensOnce = true;
    // The renewal is caught once during a start, because the stored token lasted only 1 s, and
    // once in a running application that is told to renew.
    for (const bool isStarting : {true, false}) {
        SCOPED_TRACE(isStarting);
        service_->Options.AccessLifetime = isStarting ? 1s : 4h;
        VisitHome();
        service_->Options.AccessLifetime = 4h;
        bool isRenewing = false;
        const Connection asked = service_->Asked.Connect([&](const LocalService::Request& request) {
            isRenewing |= request.Path == "/token";
        });
        // The delay keeps the exchange open while the application is suspended and the file is
        // read.
        if (isStarting)
            AddFault(R"({"where": "token/exchange", "delay": 4.5})");
        Start();
        if (!isStarting) {
            ASSERT_TRUE(Shows(Home)) << WhatIsSeen();
            AddFault(R"({"where": "token/exchange", "delay": 4.5})");
            const auto session = app_->Services().Resolve<Kest::Sdk::SdkSession>();
            Detach(session->ReauthorizeAsync(), "Unable to renew the token");
        }
        ASSERT_TRUE(Testing::Driver::WaitUntil([&] { return isRenewing; }));
        const QByteArray old = readAccess();
        RunToEnd(Machine::Current().LifeCycle->SuspendAsync());
        // What the file holds once suspending is done is what a process ending now would leave
        // behind.
        const QByteArray kept = readAccess();
        Stop();
        // The file has to change before the kept content is put back; a later write would replace
        // it, and the last visit would prove nothing.
        ASSERT_TRUE(Testing::Driver::WaitUntil([&] { return readAccess() != old; }));
        service_->Faults.Clear();
        RunToEnd(Machine::Current().Local->WriteAsync(NameOf("Access"), kept));
        VisitHome();
    }
}

// The machine sleeps in some 5 s, also while a page or a group waits for the same silent line.
TEST_F(Stored_, ATokenThatDoesNotComeLeavesTimeToSaveThePlace) {
    Start();
    ASSERT_TRUE(Shows(Home)) << WhatIsSeen();
    AddFault(R"({"where": "token/exchange", "delay": 600})");
    Detach(app_->Services().Resolve<Kest::Sdk::SdkSession>()->ReauthorizeAsync(), {});
    // Asked for before suspending, so that the signal cannot pass unheard. Only the time up to the
    // saved state is measured; the rest of the suspension is awaited after that.
    const auto saved = app_->Services().Resolve<Pryx::Core::UI::SuspensionManager>()->StateSaved.Next();
    const TimeSpan told = Clock::Elapsed();
    const auto suspended = Machine::Current().LifeCycle->SuspendAsync();
    RunToEnd(saved);
    EXPECT_LT(Clock::Elapsed() - told, 3s);
    RunToEnd(suspended);
}

TEST_F(Stored_, WhoeverUnlocksTheKeyringLateIsSignedInAgain) {
    const auto keyring = New<LockedKeyring>(Machine::Current().Secrets);
    Machine::Current().Secrets = keyring;
    for (const bool isStarting : {false, true}) {
        // The round before has unlocked it.
        keyring->IsLocked = true;
        // With these answers held back, the keyring is unlocked in the middle of the start; in the
        // other round the application already shows its page for signing in.
        if (isStarting)
            AddFault(R"({"where": "/kest-sdk/*", "delay": 600})");
        Start();
        ASSERT_TRUE(user_->WaitUntil([&] {
            return isStarting ? !alerts_.Lines.filter("Unable to read the stored Access").empty()
                              : Texts().contains("Great stories start here");
        })) << WhatIsSeen();
        service_->Faults.Clear();
        KeyringUnlockedLate().Raise();
        EXPECT_TRUE(Shows(Home)) << WhatIsSeen();
        Stop();
        // A line left from the first round could end the second round's wait before its start has
        // read anything.
        alerts_.Lines.clear();
    }
}

TEST_F(Stored_, WhoeverHasSignedInBeforeTheKeyringIsUnlockedIsKept) {
    const auto readAccess = [] { return RunToEnd(Machine::Current().Local->ReadAsync(NameOf("Access"))); };
    const QByteArray before = readAccess();
    const auto keyring = New<LockedKeyring>(Machine::Current().Secrets);
    Machine::Current().Secrets = keyring;
    service_->Options.SignsNewDevicesIn = true;
    Start();
    ASSERT_TRUE(Shows(Home)) << WhatIsSeen();
    // While the keyring is locked, the new sign-in is shown but the stored one stays untouched. It
    // may be replaced only after the unlocking.
    EXPECT_EQ(readAccess(), before);
    KeyringUnlockedLate().Raise();
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return readAccess() != before; }));
    EXPECT_TRUE(Texts().contains(Home)) << WhatIsSeen();
}

TEST_F(Stored_, WhoeverIsTypingWhenTheKeyringIsUnlockedGoesOn) {
    const auto keyring = New<LockedKeyring>(Machine::Current().Secrets);
    Machine::Current().Secrets = keyring;
    Start();
    const QString question = "Log in with your email";
    ASSERT_TRUE(Choose("Log in") && Asks(question)) << WhatIsSeen();
    Type("mika@");
    KeyringUnlockedLate().Raise();
    // Gives the application time to leave the page, which it must not do while an address is half
    // typed.
    user_->Wait(1s);
    EXPECT_TRUE(Texts().contains("mika@")) << WhatIsSeen();
    user_->Press(Qt::Key_Escape); // and a user who gives up finds the one who was there before
    EXPECT_TRUE(Shows(Home)) << WhatIsSeen();
}

TEST_F(Stored_, ATokenThatCannotBeSentLeadsBackToTheGrant) {
    // In the raw string \n is a JSON escape, so the token read from it has a line break, which an
    // HTTP header cannot carry.
    const QByteArray access = R"({"context":{"access_token":"a\nb","refresh_token":"r"},"mode":["kest"]})";
    RunToEnd(Machine::Current().Local->WriteAsync(NameOf("Access"), access));
    Start();
    const auto isReplaced = [&] {
        return RunToEnd(Machine::Current().Local->ReadAsync(NameOf("Access"))) != access;
    };
    EXPECT_TRUE(Testing::Driver::WaitUntil(isReplaced)) << WhatIsSeen();
    // Still one device: the new token was got without registering a second.
    EXPECT_EQ(service_->State.Devices.size(), 1);
}

TEST_F(Stored_, DamagedTelemetryIsToldOfOnce) {
    // JSON that breaks off. The second visit must add no further alert, so the first has to deal
    // with the damaged file and not only report it.
    RunToEnd(Machine::Current().Cache->WriteAsync(NameOf("StreamSampleBuffer"), "[{"));
    VisitHome();
    VisitHome();
    EXPECT_EQ(alerts_.Lines.filter("telemetry of the last run").size(), 1);
}
