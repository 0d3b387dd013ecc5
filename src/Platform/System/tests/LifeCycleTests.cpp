/*
 * Follows an application from its start through background, suspension and resumption to its end,
 * and checks what the next start learns of that end. Some tests run a child that prints a line for
 * each event; the parent reads these lines in order, so a missing or extra one shows at the next
 * read. The children of one test share a folder, so that each finds what the one before has left.
 * The other tests drive a life cycle or a single instance within the test process itself.
 */
#include "Platform/System/Machine.h"
#include "Platform/System/SingleInstance.h"
#include "Platform/Testing/Child.h"

#include <csignal>
#include <QLocalSocket>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QWindow>
#include <thread>

using namespace System;
using namespace Testing;

// An application without windows that prints what its life cycle tells.
TEST(Child, DISABLED_Lives) {
    UseThisMachine("Tester");
    const Ref<ILifeCycle> life = Machine::Current().LifeCycle;
    // Connected before Start, so that the first activation is not missed.
    life->Activated.Connect(life.Owner(), [&](ActivatedArgs& e) {
        const QStringList crash = QString::fromUtf8(life->LastCrash()).split(u'\n');
        // Only a report of more than three lines names a reason, as the first word of its first
        // line; an empty one splits into a single line and adds nothing.
        const QString reason = crash.size() > 3 ? " by " + crash[0].section(u' ', 0, 0) : QString();
        if (e.Link.query() != "early") // before anybody could report it
            life->ForgetLastCrash();
        if (e.IsFirst)
            Child::Say("after " + NameOf(life->LastEnd()) + reason);
        const QString token = qEnvironmentVariable("XDG_ACTIVATION_TOKEN"); // by which Qt raises a window
        Child::Say((e.IsFirst ? "first " : "later ") + e.Link.toString() + ' ' + token);
        if (e.WantsOtherForm)
            Child::Say("in the other form");
        if (e.Link.path() == "/crash")
            abort();
        // An exception that leaves a thread's function ends the process through std::terminate, so
        // join never returns.
        if (e.Link.path() == "/fail")
            std::thread([] { throw FileFailure(); }).join();
        // The exit code is 7 either way; a query makes the next start see a termination instead of
        // a closing.
        if (e.Link.path() == "/exit")
            life->Exit(7, e.Link.hasQuery() ? PreviousEnd::Terminated : PreviousEnd::Closed);
        if (e.Link.path() == "/awake")
            (void)Machine::Current().KeepAwake->Request("Playing");
        if (e.Link.path() == "/hide") {
            static QWindow window;
            window.show();
            window.requestActivate();
            QCoreApplication::processEvents();
            window.showMinimized();
            window.showNormal();
        }
    });
    life->Suspending.Connect(life.Owner(), [&](SuspendingArgs& e) {
        Child::Say("suspending");
        e.Defer(Async([]() -> Task<> {
            // Even 100 ms is long enough that the process would be gone before saying "saved" if
            // nobody waited for the deferral.
            co_await Delay(Child::Argument() == "app:/slow" ? 1min : 100ms);
            Machine::Current().Settings->Set("deferred", true);
            Child::Say("saved");
        }));
    });
    life->Resuming.Connect(life.Owner(), [] { Child::Say("resuming"); });
    life->EnteredBackground.Connect(life.Owner(), [] { Child::Say("background"); });
    life->LeavingBackground.Connect(life.Owner(), [] { Child::Say("foreground"); });
    // This reference outlasts the clearing of Machine::Current() below and is let go only while
    // statics are destroyed in exit.
    static const Ref<ISettings> heldToTheEnd = Machine::Current().Settings;
    const auto leave = [](const char* why) {
        Child::Say(why);
        std::_Exit(0); // questions to the system are still open, which would count as leaks
    };
    try {
        if (!life->Start(QUrl(Child::Argument())))
            leave("handed over");
    } catch (const InstanceElsewhere&) {
        leave("elsewhere");
    }
    const int code = QCoreApplication::exec();
    Machine::Current() = {}; // as the application would do
    exit(code);
}

TEST(LifeCycle, TellsACrashFromAnExit) {
    const QTemporaryDir folder;
    struct Run {
        const char* Link;
        int Signal;
        const char* Before;
        int Code;
    };
    // Each Before tells how the run above it ended. A crash report stays until a launch forgets
    // it: "early" leaves it in place, so the fifth run still names SIGSEGV although the fourth
    // ended as Terminated. SIGKILL leaves no report, hence the bare "Crashed" in the sixth.
    // SIGTERM counts as Terminated, SIGINT as Closed.
    const Run runs[] = {
        {"app:/crash", 0, "after NeverRan", -1},
        {"app:/fail", 0, "after Crashed by SIGABRT", -1},
        {"app:/", SIGSEGV, "after Crashed by N6System11FileFailureE", -1},
        {"app:/exit?early", 0, "after Crashed by SIGSEGV", 7},
        {"app:/", SIGKILL, "after Terminated by SIGSEGV", -1},
        {"app:/exit", 0, "after Crashed", 7},
        {"app:/", SIGTERM, "after Closed", 0},
        {"app:/", SIGINT, "after Terminated", 0},
        {"app:/exit", 0, "after Closed", 7},
    };
    for (const Run& run : runs) {
        Child child(folder.path(), "Lives", run.Link);
        EXPECT_EQ(child.ReadLine(), run.Before);
        EXPECT_EQ(child.ReadLine(), QString("first ") + run.Link);
        if (run.Signal)
            child.Signal(run.Signal);
        // A code of -1 stands for an end by a signal or a crash, after which no farewell lines
        // come.
        if (run.Code >= 0) {
            EXPECT_EQ(child.ReadLine(), "background");
            EXPECT_EQ(child.ReadLine(), "suspending");
            EXPECT_EQ(child.ReadLine(), "saved"); // a deferral is awaited
        }
        EXPECT_EQ(child.WaitForEnd(), run.Code);
    }
    // Set by the deferral just before "saved", so it shows that the settings too were written
    // before the end.
    const QString settings = folder.filePath("Tester/settings.json");
    EXPECT_EQ(OpenSettings(settings)->Get("deferred").As<bool>(), true);
}

TEST(LifeCycle, LaterLaunchesHandOverTheirLinkAndTheRightToRaiseTheWindow) {
    const QTemporaryDir folder;
    Child first(folder.path(), "Lives", "app:/one");
    EXPECT_EQ(first.ReadLine(), "after NeverRan");
    EXPECT_EQ(first.ReadLine(), "first app:/one");
    qputenv("XDG_ACTIVATION_TOKEN", "token");
    // A launch may come without a link; the other link has an escape and a letter outside ASCII,
    // which must survive the way to the first instance.
    for (const QString link : {"app:/two?a=%20b&c=ä", ""}) {
        Child later(folder.path(), "Lives", link);
        EXPECT_EQ(later.ReadLine(), "handed over");
        EXPECT_EQ(later.WaitForEnd(), 0);
        EXPECT_EQ(first.ReadLine(), "later " + QUrl(link).toString() + " token");
    }
    qunsetenv("XDG_ACTIVATION_TOKEN");
    for (const QString link : {"", "app:/two"}) {
        const QString program = QFileInfo(QCoreApplication::applicationFilePath()).fileName();
        const QString lives = "--gtest_filter=Child.DISABLED_Lives";
        Child later(folder.path(), program, {"--gtest_also_run_disabled_tests", lives, "--ten-foot", link});
        EXPECT_EQ(later.ReadLine(), "handed over");
        EXPECT_EQ(first.ReadLine(), QString("later " + link).trimmed());
        EXPECT_EQ(first.ReadLine(), "in the other form");
    }
    first.Signal(SIGKILL);
    first.WaitForEnd();
    Child next(folder.path(), "Lives", "app:/three"); // takes the place of the killed one
    EXPECT_EQ(next.ReadLine(), "after Crashed");
    EXPECT_EQ(next.ReadLine(), "first app:/three");

    // Once "background" is read, the end has begun but the 100 ms deferral still runs, so the next
    // launch meets an instance that is leaving. It must neither hand over to it nor start before
    // its end is recorded.
    next.Signal(SIGTERM);
    EXPECT_EQ(next.ReadLine(), "background");
    Child last(folder.path(), "Lives", "app:/four"); // waits for the end of the one that is just ending
    EXPECT_EQ(last.ReadLine(), "after Terminated");
    EXPECT_EQ(last.ReadLine(), "first app:/four");
}

TEST(LifeCycle, ALaunchOnAnotherDisplayIsNotHandedOver) {
    const QTemporaryDir folder;
    const QByteArray x11 = qgetenv("DISPLAY"), wayland = qgetenv("WAYLAND_DISPLAY");
    const auto launch = [&](const char* link, const char* itsX11, const char* itsWayland) {
        qputenv("DISPLAY", itsX11);
        qputenv("WAYLAND_DISPLAY", itsWayland);
        return Child(folder.path(), "Lives", link);
    };
    Child first = launch("app:/one", ":1", "wayland-0");
    EXPECT_EQ(first.ReadLine(), "after NeverRan");
    EXPECT_EQ(first.ReadLine(), "first app:/one");
    // Only displays that both sides name are compared: :2 and wayland-1 differ from the first,
    // :1.0 is screen 0 of the same :1, and a launch that names none goes along with what runs.
    EXPECT_EQ(launch("app:/", ":2", "").ReadLine(), "elsewhere");
    EXPECT_EQ(launch("app:/", "", "wayland-1").ReadLine(), "elsewhere");
    EXPECT_EQ(launch("app:/two", ":1.0", "").ReadLine(), "handed over");
    EXPECT_EQ(launch("app:/three", "", "").ReadLine(), "handed over"); // from a service
    EXPECT_EQ(first.ReadLine().trimmed(), "later app:/two");
    EXPECT_EQ(first.ReadLine().trimmed(), "later app:/three");
    qputenv("DISPLAY", x11);
    qputenv("WAYLAND_DISPLAY", wayland);
}

TEST(LifeCycle, ALaterLaunchKnowsThatTheFirstHangs) {
    SingleInstance first("hanging", [](auto&) {}), later("hanging", [](auto&) {});
    EXPECT_TRUE(first.ClaimOrHandOver(""));
    EXPECT_THROW(later.ClaimOrHandOver("", 50ms), InstanceHangs); // nobody runs the event loop
}

TEST(LifeCycle, ALineWithoutAnEndIsRefused) {
    SingleInstance first("endless", [](auto&) {});
    EXPECT_TRUE(first.ClaimOrHandOver(""));
    QLocalSocket other;
    other.connectToServer(
        QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/endless.socket"
    );
    // These 8 MiB have no line end: the receiver has to give up and close the connection instead
    // of collecting on. The loop waits up to 5 s and runs the events that both ends need.
    other.write(QByteArray(8 << 20, 'x'));
    for (int i = 0; i < 500 && other.state() != QLocalSocket::UnconnectedState; ++i)
        RunToEnd(Delay(10ms));
    EXPECT_EQ(other.state(), QLocalSocket::UnconnectedState);
}

TEST(LifeCycle, TellsWhenNoWindowIsToBeSeen) {
    const QTemporaryDir folder;
    Child child(folder.path(), "Lives", "app:/hide");
    for (const char* line : {"after NeverRan", "first app:/hide", "background", "foreground"})
        EXPECT_EQ(child.ReadLine(), line);
}

// The screen goes dark before the machine sleeps, and is bright again before we hear that it is awake.
TEST(LifeCycle, WindowsThatComeAndGoAroundSleepChangeNoOrder) {
    const Ref<ILifeCycle> life = MakeLifeCycle();
    QStringList told;
    const Connection connections[]{
        life->EnteredBackground.Connect([&] { told += "background"; }),
        life->Suspending.Connect([&] { told += "suspending"; }),
        life->Resuming.Connect([&] { told += "resuming"; }),
        life->LeavingBackground.Connect([&] { told += "foreground"; }),
    };
    const QStringList wholeRound{"background", "suspending", "resuming", "foreground"};
    // Hidden first, the background comes from SetHidden; otherwise the suspension brings it.
    // Either way the windows that come and go while suspended must add nothing before Resume.
    for (const bool isHiddenFirst : {false, true}) {
        told.clear();
        if (isHiddenFirst)
            life->SetHidden(true);
        RunToEnd(life->SuspendAsync());
        life->SetHidden(!isHiddenFirst);
        life->SetHidden(false);
        life->Resume();
        EXPECT_EQ(told, wholeRound);
    }
    life->SetHidden(true);
    RunToEnd(life->SuspendAsync());
    life->Resume();
    EXPECT_EQ(told.last(), "resuming"); // nobody sees it yet

    // From here on entering the background waits for left, so the suspension is still under way
    // when Resume comes.
    const Completion<> left;
    const Connection leaving =
        life->EnteredBackground.Connect([&](SuspendingArgs& background) { background.Defer(left.Task()); });
    life->SetHidden(false);
    const Task<> suspended = life->SuspendAsync();
    life->Resume(); // the machine has not waited for us
    left.Set();
    RunToEnd(suspended);
    EXPECT_EQ(told.last(), "foreground");
}

// The last window is closed, and so hidden, before the process is told to end.
TEST(LifeCycle, WhatTheBackgroundHasDeferredIsDoneBeforeTheSuspension) {
    // The deferral is pending before the suspension begins in one round and arises within it in
    // the other.
    for (const bool isHiddenFirst : {false, true}) {
        const Ref<ILifeCycle> life = MakeLifeCycle();
        const Completion<> left;
        bool isSuspending = false;
        const Connection connections[]{
            life->EnteredBackground.Connect([&](SuspendingArgs& background) { background.Defer(left.Task()); }
            ),
            life->Suspending.Connect([&] { isSuspending = true; }),
        };
        if (isHiddenFirst)
            life->SetHidden(true);
        const Task<> suspended = life->SuspendAsync();
        RunToEnd(Delay(10ms));
        EXPECT_FALSE(isSuspending);
        left.Set();
        RunToEnd(suspended);
        EXPECT_TRUE(isSuspending);
    }
}
