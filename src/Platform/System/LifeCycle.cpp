#include "LifeCycle.h"

#include "CrashNote.h"
#include "Files.h"
#include "LoginManager.h"
#include "Machine.h"
#include "SingleInstance.h"

#include <csignal>
#include <fcntl.h>
#include <QDir>
#include <QFile>
#include <QGuiApplication>
#include <QSocketNotifier>
#include <QWindow>
#include <unistd.h>

namespace System {

namespace {
// Signals interrupt the process anywhere: the handler only writes a byte, which the event loop reads.
class EndingSignals {
public:
    explicit EndingSignals(std::function<void(int signal)> received) {
        static int ends[2];
        if (pipe2(ends, O_CLOEXEC | O_NONBLOCK) < 0)
            return;
        heard_ = std::make_unique<QSocketNotifier>(ends[0], QSocketNotifier::Read);
        QObject::connect(heard_.get(), &QSocketNotifier::activated, [this, received] {
            heard_->setEnabled(false);
            char signal = 0;
            (void)!read(ends[0], &signal, 1);
            received(signal);
        });
        struct sigaction action{};
        action.sa_handler = [](int signal) {
            const char number = char(signal);
            (void)!write(ends[1], &number, 1);
        };
        action.sa_flags = int(SA_RESTART | SA_RESETHAND); // a second one ends us at once
        for (const int signal : {SIGTERM, SIGINT, SIGHUP})
            sigaction(signal, &action, nullptr);
    }

private:
    std::unique_ptr<QSocketNotifier> heard_;
};

// A file that is there since the first run: empty while the process runs, and when it has crashed.
class Marker {
public:
    explicit Marker(const QString& folder) : folder_(folder) {}

    PreviousEnd Read() const {
        QFile file(Path());
        if (!file.open(QFile::ReadOnly))
            return PreviousEnd::NeverRan;
        const QByteArray content = file.readAll();
        return content.isEmpty()      ? PreviousEnd::Crashed
            : content == "terminated" ? PreviousEnd::Terminated
                                      : PreviousEnd::Closed;
    }

    void Write(QByteArrayView content) const {
        QDir().mkpath(folder_);
        QFile file(Path());
        if (!file.open(QFile::WriteOnly) || file.write(content.data(), content.size()) < 0)
            Alert("The next start will not know how this run ended: " + file.errorString());
    }

private:
    QString Path() const { return folder_ + "/LastRun"; }

    QString folder_;
};

// Hears of windows that begin or cease to be drawn, which no signal tells.
class ExposureFilter : public QObject {
public:
    explicit ExposureFilter(std::function<void()> changed) : changed_(std::move(changed)) {}

    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::Expose)
            changed_();
        return false;
    }

private:
    std::function<void()> changed_;
};

// A Wayland desktop raises a window only for the token that it gave to the new process.
constexpr char RaisingToken[] = "XDG_ACTIVATION_TOKEN";

class LifeCycle final : public ILifeCycle {
public:
    LifeCycle(const QString& applicationName, const QString& folder)
        : folder_(folder),
          marker_(folder),
          instance_(applicationName, [this](const QString& launch) {
              qputenv(RaisingToken, launch.section(u' ', 2).toUtf8()); // Qt takes it from there
              const QString form = launch.section(u' ', 1, 1);
              Activate({QUrl(launch.section(u' ', 0, 0)), false, !form.isEmpty() && form != OwnForm()});
          }) {}

    bool Start(const QUrl& link) override {
        if (!qEnvironmentVariableIsSet(RaisingToken)) // older desktops have but this name for it
            qputenv(RaisingToken, qgetenv("DESKTOP_STARTUP_ID"));
        // Those who follow a link are content with either form.
        const bool hasWish = link.isEmpty() || OwnForm() != NameOf(DeviceFamily::Desktop);
        const QStringList launch{
            QString::fromLatin1(link.toEncoded()),
            hasWish ? OwnForm() : QString(),
            qEnvironmentVariable(RaisingToken)
        };
        if (!instance_.ClaimOrHandOver(launch.join(u' ')))
            return false;
        lastEnd_ = marker_.Read();
        marker_.Write("");
        if (const QByteArray note = KeepCrashNotes(folder_ + "/LastCrash"); !note.isEmpty())
            Guarded("Unable to keep the note of a crash", [&] { ReplaceFile(KeptCrashPath(), note); })();
        QObject::connect(qApp, &QCoreApplication::aboutToQuit, &context_, [this] {
            marker_.Write(end_ == PreviousEnd::Terminated ? "terminated" : "closed");
        });
        QGuiApplication::setQuitOnLastWindowClosed(false);
        QObject::connect(qApp, &QGuiApplication::lastWindowClosed, &context_, [this] {
            Exit(0, PreviousEnd::Closed);
        });
        QObject::connect(qApp, &QGuiApplication::focusWindowChanged, &context_, [this](QWindow* window) {
            if (!window)
                return;
            window->installEventFilter(&context_);
            QObject::disconnect(window, &QWindow::visibilityChanged, &context_, nullptr);
            QObject::connect(window, &QWindow::visibilityChanged, &context_, [this] { LookAtWindows(); });
        });
        signals_.emplace([this](int signal) {
            const bool isFromKeyboard = signal == SIGINT;
            Exit(0, isFromKeyboard ? PreviousEnd::Closed : PreviousEnd::Terminated);
        });
        login_.emplace(
            [this](const LoginManager::Delay& delay) { Detach(FallAsleep(delay), "Unable to fall asleep"); },
            Guarded("Unable to wake up", [this] { WakeUp(); }),
            [this](bool isLocked) { OnLocked(isLocked); }
        );
        Activate({link});
        return true;
    }

    PreviousEnd LastEnd() const override { return lastEnd_; }
    QByteArray LastCrash() const override {
        QFile note(KeptCrashPath());
        return note.open(QFile::ReadOnly) ? note.readAll() : QByteArray();
    }
    void ForgetLastCrash() override { QFile::remove(KeptCrashPath()); }

    void Exit(int code, PreviousEnd end) override {
        if (std::exchange(isEnding_, true))
            return;
        end_ = end;
        instance_.Retire();
        Detach(End(code), "Unable to end in order");
    }

private:
    QString KeptCrashPath() const { return folder_ + "/UnreportedCrash"; }

    static QString OwnForm() { return NameOf(Machine::Current().Device.ActualFamily); }

    void Activate(ActivatedArgs activated) {
        const AnyRef self(this);
        Activated.Raise(activated);
    }

    // Settings reach the disk by themselves a moment later, which there may not be.
    Task<> SaveAsync(const char* failure) {
        co_await Try(SuspendAsync(), failure, Also::Cancellations);
        co_await Try(Machine::Current().Settings->SaveAsync(), failure, Also::Cancellations);
    }

    Task<> FallAsleep(LoginManager::Delay delay) {
        constexpr TimeSpan Patience = 4s; // the machine sleeps after some 5 s, and may never wake up
        const auto saved = SaveAsync("Unable to save before the machine sleeps");
        co_await Settle(Wait(saved, {}, Patience));
        if (isAsleep_) // still: a machine that did not wait may be awake again
            marker_.Write("terminated");
        co_await saved;
        delay = {};
    }

    void WakeUp() {
        if (isEnding_)
            return;
        marker_.Write("");
        Resume();
    }

    void OnLocked(bool isLocked) {
        if (std::exchange(isLocked_, isLocked) != isLocked)
            LookAtWindows();
    }

    Task<> End(int code) {
        co_await SaveAsync("Unable to save before the end");
        // Posted, so that it also ends an event loop that has yet to begin.
        Post([code] { QCoreApplication::exit(code); });
    }

    // Wayland never says that a window is hidden, covered or on another workspace. It only asks for no more
    // pictures, as a busy desktop does for a moment too.
    void LookAtWindows() {
        constexpr TimeSpan Moment = 2s;
        const QWindowList windows = QGuiApplication::topLevelWindows();
        const bool isOpen = !isLocked_ && std::ranges::any_of(windows, [](const QWindow* window) {
            return window->isVisible() && window->visibility() != QWindow::Minimized;
        });
        const bool isDrawn = !QGuiApplication::platformName().startsWith("wayland") ||
            std::ranges::any_of(windows, &QWindow::isExposed);
        hiding_ = {};
        if (isOpen && !isDrawn)
            hiding_ = Timer(Moment, [this] { SetHidden(true); });
        else
            SetHidden(!isOpen);
    }

    QString folder_;
    Marker marker_;
    PreviousEnd lastEnd_ = PreviousEnd::NeverRan;
    SingleInstance instance_;
    std::optional<EndingSignals> signals_;
    std::optional<LoginManager> login_;
    bool isEnding_ = false;
    PreviousEnd end_ = PreviousEnd::Closed; // as the next run will hear
    bool isLocked_ = false;                 // X never says that a window is behind the lock screen
    Timer hiding_;
    ExposureFilter context_{[this] { LookAtWindows(); }}; // ends the connections with us
};

class QuietLifeCycle final : public ILifeCycle {
public:
    QuietLifeCycle() {
        Suspending.Connect(this, [this] { lastEnd_ = PreviousEnd::Terminated; });
        Resuming.Connect(this, [this] { lastEnd_ = PreviousEnd::NeverRan; });
    }

    bool Start(const QUrl& link) override {
        isAsleep_ = false; // the application of another test run may have left it so
        Activated.Raise({link, true});
        return true;
    }

    PreviousEnd LastEnd() const override { return lastEnd_; }
    QByteArray LastCrash() const override { return {}; }
    void ForgetLastCrash() override {}
    void Exit(int, PreviousEnd end) override {
        if (!std::exchange(isEnding_, true)) // a handler may ask for the end again
            Detach(End(), "Unable to suspend");
        lastEnd_ = end; // for the next application on this machine
    }

private:
    Task<> End() {
        const auto suspended = co_await Settle(SuspendAsync());
        isEnding_ = false;
        co_await suspended.Work;
    }

    PreviousEnd lastEnd_ = PreviousEnd::NeverRan;
    bool isEnding_ = false;
};
} // namespace

void ILifeCycle::SetHidden(bool isHidden) {
    if (std::exchange(isHidden_, isHidden) == isHidden || isAsleep_)
        return;
    if (isHidden)
        EnterBackground();
    else
        Guarded("Unable to come back", [this] { LeavingBackground.Raise(); })();
}

void ILifeCycle::EnterBackground() {
    Guarded("Unable to go to the background", [this] {
        entering_ = Try(EnteredBackground.RaiseAndWait({}), "Unable to finish what the background asks for");
    })();
}

Task<> ILifeCycle::SuspendAsync() {
    constexpr TimeSpan Patience = 2s; // the system waits some 5 s, and saving matters more
    if (!std::exchange(isAsleep_, true) && !isHidden_)
        EnterBackground();
    if (entering_) // also since the window was closed, a moment ago
        co_await Settle(Wait(*entering_, {}, Patience));
    if (isAsleep_) // still
        co_await Wait(Suspending.RaiseAndWait({}), {}, 10s - Patience);
}

void ILifeCycle::Resume() {
    isAsleep_ = false;
    Guarded("Unable to resume", [this] { Resuming.Raise(); })();
    if (!isHidden_)
        Guarded("Unable to come back", [this] { LeavingBackground.Raise(); })();
}

Ref<ILifeCycle> MakeLifeCycle(const QString& applicationName, const QString& folder) {
    return New<LifeCycle>(applicationName, folder);
}

Ref<ILifeCycle> MakeLifeCycle() {
    return New<QuietLifeCycle>();
}

} // namespace System
