/*
 * Tests the desktop services against doubles on a private bus, or against a bare X server. Where a
 * process of its own is needed, Child runs one of the disabled tests there, and the parent reads
 * line by line what that one says. The bus or the server has to be up before the child starts,
 * because the child finds it through its environment. Reading a line also keeps both processes in
 * step: the parent goes on only when the child has got that far. The tests of addresses and of the
 * launcher need no child.
 */
#include "Platform/System/Connectivity.h"
#include "Platform/System/Desktop.h"
#include "Platform/System/MobileNetwork.h"
#include "Platform/System/WebAddress.h"
#include "Platform/System/X11.h"
#include "Platform/Testing/Bus.h"
#include "Platform/Testing/Child.h"
#include "Platform/Testing/XServer.h"

#include <csignal>
#include <QDesktopServices>
#include <QDir>
#include <QGuiApplication>
#include <QTemporaryDir>
#include <QWindow>
#include <X11/extensions/scrnsaver.h>

using namespace System;
using namespace Testing;

static void WaitUntil(const std::function<bool()>& condition) {
    // Gives up after 500 rounds of 10 ms, some 5 s. The event loop runs in between, since the
    // doubles answer from this very thread.
    for (int i = 0; i < 500 && !condition(); ++i)
        RunToEnd(Delay(10ms));
    EXPECT_TRUE(condition());
}

// Three sleeps in one life: one that waits for the saving, one that ends before it, and then a
// kill while awake. The lines have to come in exactly this order.
TEST(Desktop, SleepWaitsForWhatWasDeferred) {
    Bus bus;
    LoginManagerDouble logins;
    bus.Serve("org.freedesktop.login1", "/org/freedesktop/login1", &logins);
    const QTemporaryDir folder;
    Child child(folder.path(), "Lives", "app:/");
    EXPECT_EQ(child.ReadLine(), "after NeverRan");
    EXPECT_EQ(child.ReadLine(), "first app:/");
    WaitUntil([&] { return logins.Requests.size() == 1; });
    EXPECT_EQ(logins.Requests[0], "sleep|QuillonPlus|Saves where you are|delay");
    RunToEnd(Delay(50ms)); // our own copies of the delay are closed by now

    Q_EMIT logins.PrepareForSleep(true);
    EXPECT_EQ(child.ReadLine(), "background");
    EXPECT_EQ(child.ReadLine(), "suspending");
    // The saving is still under way, so the program must hold its end of the pipe until it has
    // said "saved".
    EXPECT_TRUE(logins.IsDelayed());
    EXPECT_EQ(child.ReadLine(), "saved");
    WaitUntil([&] { return !logins.IsDelayed(); });

    Q_EMIT logins.PrepareForSleep(false);
    EXPECT_EQ(child.ReadLine(), "resuming");
    EXPECT_EQ(child.ReadLine(), "foreground");
    // A delay serves for one sleep, so after waking a second request has to arrive.
    WaitUntil([&] { return logins.Requests.size() == 2 && logins.IsDelayed(); });

    Q_EMIT logins.PrepareForSleep(true); // a machine that waits no longer is awake again before we are done
    EXPECT_EQ(child.ReadLine(), "background");
    EXPECT_EQ(child.ReadLine(), "suspending");
    Q_EMIT logins.PrepareForSleep(false);
    // The machine wakes while the saving still runs, so "saved" comes last here and not before
    // "resuming".
    for (const char* line : {"resuming", "foreground", "saved"})
        EXPECT_EQ(child.ReadLine(), line);
    // Time enough for the late saving to give up the delay by mistake.
    RunToEnd(Delay(100ms));
    EXPECT_TRUE(logins.IsDelayed()); // the next time
    child.Signal(SIGKILL);
    child.WaitForEnd();
    // The same folder, so that this process finds what the killed one left behind. That one was
    // awake and in the foreground, hence a crash.
    Child next(folder.path(), "Lives", "app:/");
    EXPECT_EQ(next.ReadLine(), "after Crashed");
}

// It sleeps after some 5 s, and may never wake up.
TEST(Desktop, AMachineThatSleepsBeforeAllIsSavedCountsAsTheEnd) {
    Bus bus;
    LoginManagerDouble logins;
    bus.Serve("org.freedesktop.login1", "/org/freedesktop/login1", &logins);
    const QTemporaryDir folder;
    Child child(folder.path(), "Lives", "app:/slow");
    for (const char* line : {"after NeverRan", "first app:/slow"})
        EXPECT_EQ(child.ReadLine(), line);
    WaitUntil([&] { return logins.Requests.size() == 1; });
    Q_EMIT logins.PrepareForSleep(true);
    // Just short of those 5 s. By now an orderly end has to be on record although the saving goes
    // on, or the kill would count as a crash.
    RunToEnd(Delay(4500ms));
    child.Signal(SIGKILL);
    child.WaitForEnd();
    Child next(folder.path(), "Lives", "app:/");
    EXPECT_EQ(next.ReadLine(), "after Terminated");
}

TEST(Desktop, NobodyIsThereWhileTheScreenIsLocked) {
    Bus bus;
    SessionDouble session;
    bus.Serve("org.freedesktop.login1", "/org/freedesktop/login1/session/auto", &session);
    const QTemporaryDir folder;
    Child child(folder.path(), "Lives", "app:/hide");
    // All that is said before the session changes is read here, so each later line answers one
    // change.
    for (const char* line : {"after NeverRan", "first app:/hide", "background", "foreground"})
        EXPECT_EQ(child.ReadLine(), line);
    const auto change = [&](bool& fact) { // some desktops show the greeter instead, and say nothing of a lock
        fact = !fact;
        session.TellChange(bus.Connection());
        return child.ReadLine();
    };
    // Each fact is flipped twice, away and back, so the second is tested while the first is at
    // rest again.
    for (bool* fact : {&session.IsLocked, &session.IsActive}) {
        EXPECT_EQ(change(*fact), "background");
        EXPECT_EQ(change(*fact), "foreground");
    }
}

TEST(Desktop, TheDisplayIsKeptOnAsLongAsAsked) {
    Bus bus;
    ScreenSaverDouble saver;
    bus.Serve("org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver", &saver);
    const QTemporaryDir folder;
    const Child child(folder.path(), "Lives", "app:/awake");
    // A wish to this service is ended by handing back the number that it was answered with, so the
    // second call is a bare number.
    WaitUntil([&] { return saver.Calls.size() == 2; });
    EXPECT_EQ(saver.Calls, QStringList({"QuillonPlus: Playing", "42"}));
}

// The request is dropped within the statement, and no event loop runs here that could take the
// answer first.
TEST(Child, DISABLED_StaysAwakeToTheEnd) {
    (void)MakeKeepAwake()->Request("Playing");
}

// The sanitizer sees what is left over.
TEST(Desktop, TheProgramMayEndBeforeTheScreenSaverAnswers) {
    const QTemporaryDir folder;
    // First there is no bus that could be reached, then one on which nobody plays the screen
    // saver. Bus sets the variable anew, and clears it at its end.
    qputenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere");
    EXPECT_EQ(Child(folder.path(), "StaysAwakeToTheEnd").WaitForEnd(), 0);
    const Bus bus;
    EXPECT_EQ(Child(folder.path(), "StaysAwakeToTheEnd").WaitForEnd(), 0);
}

TEST(Child, DISABLED_KeepsABareServersDisplayOn) {
    Display* display = XOpenDisplay(nullptr);
    // The limit has to be far below the patience of WaitUntil, because both halves of this test
    // wait for it to pass.
    XSetScreenSaver(display, 1, 0, DontPreferBlanking, DontAllowExposures); // after 1 s
    XScreenSaverInfo saver{};
    const auto look = [&] { XScreenSaverQueryInfo(display, DefaultRootWindow(display), &saver); };
    AnyRef request = MakeKeepAwake()->Request("Playing");
    // The idle time is in milliseconds: 1500 is well past the limit of 1 s, so a display that is
    // still on has been kept on.
    WaitUntil([&] {
        look();
        return saver.idle > 1500;
    });
    Child::Say(saver.state == ScreenSaverOn ? "dark" : "bright");
    // Without the request the display must go dark after all. This also proves that the server
    // blanks it, and that "bright" meant something.
    request = {};
    WaitUntil([&] {
        look();
        return saver.state == ScreenSaverOn;
    });
    Child::Say("dark");
    XCloseDisplay(display);
}

TEST(Desktop, ABareServersDisplayIsKeptOnToo) {
    const QTemporaryDir folder;
    const XServer server;
    Child child(folder.path(), "KeepsABareServersDisplayOn");
    EXPECT_EQ(child.ReadLine(), "bright");
    EXPECT_EQ(child.ReadLine(), "dark");
}

TEST(Child, DISABLED_HasADarkFrame) {
    QWindow window;
    X11::DarkenFrame(window);
    window.show();
    Display* display = qGuiApp->nativeInterface<QNativeInterface::QX11Application>()->display();
    const std::pair<const char*, const char*> properties[]{
        {"_GTK_THEME_VARIANT", "UTF8_STRING"}, {"_KDE_NET_WM_COLOR_SCHEME", "STRING"}
    }; // with the type that the desktop asks for
    for (const auto& [property, typeName] : properties) {
        // Asked for with this type, a property of another one yields no text. The parent's
        // comparison thus covers the type as well, though only the text is sent.
        Atom type = XInternAtom(display, typeName, False);
        int bits = 0;
        unsigned long count = 0, rest = 0;
        unsigned char* text = nullptr;
        const Atom name = XInternAtom(display, property, False);
        // The length counts units of 4 bytes, so 100 reads up to 400 bytes, enough for the path of
        // a color scheme.
        XGetWindowProperty(
            display, window.winId(), name, 0, 100, False, type, &type, &bits, &count, &rest, &text
        );
        Child::Say(QString::fromUtf8(reinterpret_cast<char*>(text), qsizetype(count)));
        XFree(text);
    }
}

TEST(Desktop, TheFrameIsDarkLikeTheApplication) {
    const QTemporaryDir folder;
    QDir(folder.path()).mkdir("color-schemes");
    const QString colors = folder.filePath("color-schemes/BreezeDark.colors");
    // It may stay empty, since only its path goes to the window.
    ASSERT_TRUE(QFile(colors).open(QFile::WriteOnly));
    const XServer server;
    Child child(folder.path(), "HasADarkFrame");
    EXPECT_EQ(child.ReadLine(), "dark");
    EXPECT_EQ(child.ReadLine(), colors);
}

TEST(Child, DISABLED_FollowsTheNetwork) {
    const Ref<IConnectivity> network = MakeConnectivity(Child::Argument());
    const auto tell = [&] { Child::Say(NameOf(network->Kind())); };
    const Connection telling = network->Changed.Connect(tell);
    // Tells the kind at the start, before any change; the parent reads this line first.
    tell();
    QCoreApplication::exec();
}

TEST(Desktop, ConnectivityFollowsTheNetwork) {
    enum : uint { Asleep = 10, Disconnected = 20, Connecting = 40, Local = 50, Site = 60, Global = 70 };
    enum : uint { Nothing = 1, Portal = 2, Limited = 3, Full = 4 };
    // Address, prefix length, source, its prefix length and next hop, as the kernel lists IPv6
    // routes. A prefix length of 00 fits every address.
    const QByteArray zeros(32, '0'), ipv6 = zeros + " 00 " + zeros + " 00 " + zeros; // to anywhere
    // No way out: the first row has a mask and so leads to one network only, and the second leads
    // to anywhere but over lo.
    const QByteArray onlyNear = "docker0\t000011AC\t00000000\t0001\t0\t0\t0\t0000FFFF\t0\t0\t0\n" + ipv6 +
        " ffffffff 00000001 00000000 00200200       lo\n";
    // Destination and mask are both zero, so this row leads to anywhere over eth0.
    const QByteArray byIpv4 = onlyNear + "eth0\t00000000\t0101A8C0\t0003\t0\t0\t0\t00000000\t0\t0\t0\n";
    const QByteArray byIpv6 = onlyNear + ipv6 + " 00000400 00000002 00000000 00000003     eth0\n";
    // Each row expects another kind than the row before, beginning after the "Wired" that is read
    // first. Keep it so when adding rows: the child speaks on changes, and the parent waits for
    // one line per row.
    const struct {
        uint State;
        uint Connectivity;
        QString Type;
        QByteArray Routes;
        QString Kind;
    } cases[]{
        {Global, Full, "802-11-wireless", byIpv4, "Wireless"},
        {Asleep, Nothing, "", onlyNear, "None"},
        {Global, Full, "gsm", byIpv4, "Cellular"},
        {Connecting, Nothing, "", onlyNear, "None"},
        {Site, Limited, "802-3-ethernet", byIpv4, "Wired"}, // its check is blocked, as companies do
        {Site, Portal, "802-11-wireless", byIpv4, "None"},
        {Global, Full, "bridge", byIpv4, "Wired"},
        {Local, Nothing, "", onlyNear, "None"},
        {Disconnected, Nothing, "", byIpv6, "Unknown"}, // another program has the line
        {Disconnected, Nothing, "", onlyNear, "None"},
        {Disconnected, Nothing, "", byIpv4, "Unknown"},
    };
    const QTemporaryDir folder;
    // Both files get the rows of both forms, so a reader has to pass over those that are not of
    // its own.
    const auto setRoutes = [&](const QByteArray& routes) {
        for (const char* table : {"route", "ipv6_route"}) { // the kernel has one for each kind
            QFile file(folder.filePath(table));
            file.open(QFile::WriteOnly);
            file.write(routes);
        }
    };
    Bus bus;
    NetworkManagerDouble network;
    bus.Serve("org.freedesktop.NetworkManager", "/org/freedesktop/NetworkManager", &network);
    Child child(folder.path(), "FollowsTheNetwork", folder.path());
    // The first line comes before the network manager has answered, the second from the values
    // that the double starts with.
    EXPECT_EQ(child.ReadLine(), "Unknown");
    EXPECT_EQ(child.ReadLine(), "Wired");
    for (const auto& [state, connectivity, type, routes, kind] : cases) {
        // The routes have to be in place before the signal, because the child may read them as
        // soon as it hears of the change.
        setRoutes(routes);
        network.State = state;
        network.Connectivity = connectivity;
        network.PrimaryConnectionType = type;
        network.TellChange(bus.Connection());
        EXPECT_EQ(child.ReadLine(), kind) << state;
    }
}

TEST(Child, DISABLED_KnowsItsModem) {
    for (int i = 0; i < Child::Argument().toInt(); ++i)
        Child::Say(QString::number(int(RunToEnd(FindMobileGenerationAsync()))));
}

TEST(Desktop, TheModemTellsItsGeneration) {
    const QTemporaryDir folder;
    Bus bus;
    EXPECT_EQ(Child(folder.path(), "KnowsItsModem", "1").ReadLine(), "0"); // nobody manages modems
    enum Kind : uint {
        Edge = 1 << 4,
        Umts = 1 << 5,
        Hspa = 1 << 8,
        Evdo = 1 << 11,
        Lte = 1 << 14,
        Nr = 1 << 15
    };
    ModemManagerDouble modems;
    // One entry for each of the six questions, as sets of bits: Umts | Hspa is 32 + 256 = 288 and
    // expects "1", Lte alone expects "2". Lte | Nr and the empty set both expect "0".
    modems.Kinds = {Edge, Umts | Hspa, Evdo, Lte, Lte | Nr, 0};
    bus.Serve("org.freedesktop.ModemManager1", "/org/freedesktop/ModemManager1", &modems);
    Child child(folder.path(), "KnowsItsModem", "6");
    for (const char* generation : {"0", "1", "1", "2", "0", "0"})
        EXPECT_EQ(child.ReadLine(), generation);
}

TEST(Child, DISABLED_Locates) {
    Clock::Freeze(Clock::Now());
    const Ref<ILocator> locator = MakeLocator();
    // The steps add up: the questions come at 0, 1 and 12 minutes of the frozen clock, plus what
    // the waiting below adds.
    for (const TimeSpan later : {0min, 1min, 11min}) { // each is asked for with a new token
        Clock::Advance(later);
        const auto located = locator->LocateAsync();
        // Half a second of real time for the messages on the bus. The frozen clock stands still
        // meanwhile, so an answer that arrives here counts as "after 0 s".
        for (QDeadlineTimer patience(500ms); !located.IsCompleted() && !patience.hasExpired();)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 10);
        int waited = 0; // s
        // Nobody has answered, so the frozen clock moves on second by second until the locator
        // gives up. This measures its limits without waiting for them.
        for (; !located.IsCompleted() && waited < 60; ++waited)
            Clock::Advance(1s);
        const auto location = RunToEnd(located);
        const QString place =
            location ? QString("%1 %2").arg(location->Latitude).arg(location->Longitude) : "nowhere";
        Child::Say(QString("%1 after %2 s").arg(place).arg(waited));
    }
}

TEST(Desktop, TheUserDecidesWhetherTheServiceLearnsThePlace) {
    const QTemporaryDir folder;
    const auto locate = [&] {
        Child child(folder.path(), "Locates");
        return QStringList{child.ReadLine(), child.ReadLine(), child.ReadLine()};
    };
    const QStringList known(3, "52.5 13.25 after 0 s");
    const QStringList unknown(3, "nowhere after 0 s");
    const QStringList silence{"nowhere after 10 s", "nowhere after 1 s", "nowhere after 1 s"};
    Bus bus;
    // Nothing is served under that name yet, so the place has to be unknown at once and not after
    // a time limit.
    EXPECT_EQ(locate(), unknown);
    GeoClueDouble geoClue;
    bus.Serve("org.freedesktop.GeoClue2", geoClue);
    EXPECT_EQ(locate(), known);
    EXPECT_EQ(geoClue.Calls.count("Start"), 2);             // in between it is remembered
    geoClue.Latitude = -std::numeric_limits<double>::max(); // as some say that they do not know it
    EXPECT_EQ(locate(), unknown);
    for (const Manner manner : {Manner::Refusing, Manner::Silent}) {
        geoClue.Manner = manner;
        // Otherwise the starts of the earlier rounds would be counted again below.
        geoClue.Calls.clear();
        EXPECT_EQ(locate(), manner == Manner::Silent ? silence : unknown);
        // A refusal is not remembered, so each of the three questions starts anew.
        EXPECT_EQ(
            geoClue.Calls.count("Start"), manner == Manner::Silent ? 2 : 3
        ); // the second waits for the first
    }
}

namespace {
// Takes the place of the user's browser. Qt calls the slot by its name, which is why the class
// needs Q_OBJECT.
class Browser : public QObject {
    Q_OBJECT

public:
    Q_SLOT void Show(const QUrl& address) { Shown += address; }

    QList<QUrl> Shown;
};
} // namespace

TEST(WebAddress, ASiteIsWhatStandsBelowOneRegisteredDomain) {
    const struct {
        const char* Other;
        bool IsSame;
    } cases[]{
        {"https://keys.quillon.example/1", true},
        {"https://keys.quillon.example:8443", false},
        {"http://keys.quillon.example", false},
        {"https://notquillon.example", false},
        {"https://quillon.example.evil.test", false},
        {"https://api.other.example", false},
        {"", false},
    };
    for (const auto& [other, isSame] : cases)
        EXPECT_EQ(IsSameSite(QUrl("https://api.quillon.example/x"), QUrl(other)), isSame) << other;
    // co.uk and cloudfront.net are public suffixes, so what stands before them was registered
    // separately. The two IP addresses share their last three numbers, but have no domain at all.
    for (const auto& [left, right] : // anybody can have one of these
         {std::pair{"https://a.co.uk", "https://b.co.uk"},
          {"https://a.cloudfront.net", "https://b.cloudfront.net"},
          {"https://10.0.0.1", "https://11.0.0.1"}})
        EXPECT_FALSE(IsSameSite(QUrl(left), QUrl(right))) << left;
}

TEST(Desktop, OnlyWebAddressesAreOpened) {
    Browser browser;
    // The forbidden schemes get the handler as well: if one slips through, it shows up in Shown
    // and starts no program of this machine.
    for (const char* scheme : {"https", "http", "file", "javascript", "mailto"})
        QDesktopServices::setUrlHandler(scheme, &browser, "Show");
    const Ref<ILauncher> launcher = MakeLauncher();
    EXPECT_TRUE(launcher->Open(QUrl("https://example.com/a?b=c")));
    for (const char* address :
         {"file:///etc/passwd", "javascript:alert(1)", "mailto:a@b.c", "https:", "/a", ""})
        EXPECT_FALSE(launcher->Open(QUrl(address))) << address;
    EXPECT_EQ(browser.Shown, QList{QUrl("https://example.com/a?b=c")});
    // Handlers hold for the whole process, while the browser ends with this test.
    for (const char* scheme : {"https", "http", "file", "javascript", "mailto"})
        QDesktopServices::unsetUrlHandler(scheme);
}

TEST(Desktop, APageOpensOnceForWhoeverPressesTwice) {
    // With the clock standing still the three presses below fall into one moment, however slow the
    // machine is.
    const FrozenClock clock;
    Browser browser;
    QDesktopServices::setUrlHandler("https", &browser, "Show");
    const Ref<ILauncher> launcher = MakeLauncher();
    const QUrl shop("https://example.com/shop"), help("https://example.com/help");
    // The second press on the shop also returns true, though it opens nothing: for the caller the
    // page is open.
    for (const QUrl& address : {shop, shop, help})
        EXPECT_TRUE(launcher->Open(address));
    Clock::Advance(5s);
    EXPECT_TRUE(launcher->Open(help));
    // Shop, its repetition left out, help, and help once more, because 5 s later it counts as a
    // new wish.
    EXPECT_EQ(browser.Shown, QList({shop, help, help}));
    QDesktopServices::unsetUrlHandler("https");
}

#include "DesktopTests.moc"
