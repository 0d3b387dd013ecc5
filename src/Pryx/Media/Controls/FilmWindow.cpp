#include "FilmWindow.h"

#include <QGuiApplication>
#include <QScreen>

namespace Pryx::Media {

static Qt::WindowState StateOf(const QWindow& window) {
    const Qt::WindowStates states = window.windowStates();
    return states & Qt::WindowFullScreen ? Qt::WindowFullScreen
        : states & Qt::WindowMaximized   ? Qt::WindowMaximized
                                         : Qt::WindowNoState;
}

static bool IsOnWayland() {
    return QGuiApplication::platformName().startsWith("wayland");
}

// Wayland has no place on top. There, Qt would only make a new frame, and the desktop would go back to the
// old size with it.
static void KeepOnTop(QWindow& window, bool isOnTop) {
    if (!IsOnWayland())
        window.setFlag(Qt::WindowStaysOnTopHint, isOnTop);
}

// On Wayland, Qt tells the desktop a new size and then shows one more picture of the old one. GNOME takes
// that picture's size for the window's, and gives it back after the full screen. Windows have no position
// there, but a new one makes Qt tell the size again.
static void TellSizeAgain(QWindow& window) {
    window.setPosition(window.position() + QPoint(1, 0));
    window.requestUpdate(); // it counts from the next picture on
}

FilmWindow& FilmWindow::Of(QWindow& window) {
    auto* found = window.findChild<FilmWindow*>({}, Qt::FindDirectChildrenOnly);
    return found ? *found : *new FilmWindow(window);
}

FilmWindow::FilmWindow(QWindow& window) : QObject(&window), window_(window) {
    for (const auto changed : {&QWindow::widthChanged, &QWindow::heightChanged})
        connect(&window, changed, this, [this] {
            Wait(200ms);
            if (IsOnWayland()) // before the next step asks for another state
                newSize_ = Timer(100ms, [this] { TellSizeAgain(window_); });
        });
    connect(&window, &QWindow::windowStateChanged, this, [this] {
        Wait(200ms);
        Changed.Raise();
    });
    FollowMinimizing();
}

// The title bar that Qt draws on Wayland takes the window out of the maximised state when it minimises it.
void FilmWindow::FollowMinimizing() {
    connect(&window_, &QWindow::windowStateChanged, this, [this, last = window_.windowStates()]() mutable {
        const Qt::WindowStates now = window_.windowStates();
        if (now == Qt::WindowMinimized && last != now)
            returnsMaximized_ = last.testFlag(Qt::WindowMaximized);
        last = now;
    });
    connect(&window_, &QWindow::activeChanged, this, [this] {
        if (window_.isActive() && std::exchange(returnsMaximized_, false))
            window_.setWindowStates(Qt::WindowMaximized);
    });
}

Qt::WindowState FilmWindow::OwnState() const {
    return form_ != WindowForm::Own || stepsLeft_ > 0 ? own_
        : returnsMaximized_                           ? Qt::WindowMaximized
                                                      : StateOf(window_);
}

void FilmWindow::Wait(TimeSpan span) {
    next_ = Timer(span, [this] { TakeStep(); });
}

bool FilmWindow::IsMini() const {
    return large_ && StateOf(window_) == Qt::WindowNoState;
}

bool FilmWindow::IsFullScreen() const {
    return stepsLeft_ > 0 ? form_ == WindowForm::FullScreen : StateOf(window_) == Qt::WindowFullScreen;
}

void FilmWindow::Take(WindowForm form) {
    rested_ = WindowForm::Own; // who chooses a form wants no other to come back
    if (form == form_)
        return;
    if (IsMini())
        small_ = PlaceNow();
    own_ = OwnState();
    form_ = form;
    KeepOnTop(window_, form == WindowForm::Mini);
    Arrange();
}

void FilmWindow::LeaveFullScreen() {
    if (form_ != WindowForm::Own)
        return Take(WindowForm::Own);
    own_ = Qt::WindowNoState;
    Arrange();
}

void FilmWindow::Rest() {
    const WindowForm form = form_;
    Take(WindowForm::Own);
    rested_ = form;
}

void FilmWindow::GoOn(bool isPlaying) {
    if (rested_ == WindowForm::FullScreen || (rested_ == WindowForm::Mini && isPlaying))
        Take(rested_);
}

void FilmWindow::Arrange() {
    constexpr int Most = 8; // a window manager may refuse
    if (std::exchange(stepsLeft_, Most) == 0)
        TakeStep();
}

void FilmWindow::TakeStep() {
    constexpr TimeSpan Patience = 1s;
    const Qt::WindowState state = StateOf(window_);
    const Qt::WindowState wanted = form_ == WindowForm::FullScreen ? Qt::WindowFullScreen
        : form_ == WindowForm::Mini                                ? Qt::WindowNoState
                                                                   : own_;
    if (window_.windowStates() & Qt::WindowMinimized) // it changes again when it comes back
        return;
    if (large_ && form_ == WindowForm::Own && state == Qt::WindowNoState) {
        Grow();
        Wait(Patience);
        return Changed.Raise();
    }
    if (stepsLeft_ == 0 && form_ != WindowForm::Own && state != wanted) { // the user has changed it
        own_ = state;
        return Take(WindowForm::Own);
    }
    if (stepsLeft_ == 0)
        return;
    if (--stepsLeft_ == 0)
        return Changed.Raise();
    if (state != wanted) {
        // Maximised beneath the full screen: on Wayland, KWin does not go from the one to the other.
        window_.setWindowStates(form_ == WindowForm::FullScreen ? wanted | own_ : wanted);
        if (form_ == WindowForm::Own) // then the user has it
            stepsLeft_ = 1;
    } else {
        if (form_ == WindowForm::Mini)
            Shrink();
        stepsLeft_ = 0;
    }
    if (stepsLeft_ > 0)
        Wait(Patience);
    Changed.Raise();
}

FilmWindow::Place FilmWindow::PlaceNow() const {
    return {window_.geometry(), window_.screen()->virtualGeometry()};
}

bool FilmWindow::IsThere(const Place& place) const {
    return place.Desktop == window_.screen()->virtualGeometry();
}

void FilmWindow::Shrink() {
    constexpr QSize Size(480, 270);
    constexpr QPoint Margin(24, 24);
    if (!large_)
        large_ = {PlaceNow(), window_.minimumSize()};
    QRect place({}, Size);
    place.moveBottomRight(window_.screen()->availableGeometry().bottomRight() - Margin);
    window_.setMinimumSize(Size);
    window_.setGeometry(small_ && IsThere(*small_) ? small_->Geometry : place);
}

void FilmWindow::Grow() {
    const Large large = *std::exchange(large_, std::nullopt);
    window_.setMinimumSize(large.MinimumSize);
    if (IsThere(large.Place))
        return window_.setGeometry(large.Place.Geometry);
    constexpr QSize Frame(0, 80); // the title, and what else the desktop does not tell of
    const QRect available = window_.screen()->availableGeometry();
    QRect place({}, large.Place.Geometry.size().boundedTo(available.size() - Frame));
    place.moveCenter(available.center());
    window_.setGeometry(place);
}

} // namespace Pryx::Media

#include "moc_FilmWindow.cpp"
