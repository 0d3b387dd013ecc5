/*
 * Turns keys, media keys, mouse moves and taps into calls on the transport controls, and keeps
 * focus and cursor in step with whether these are showing. Attach builds the two key handlers and
 * connects the events, OnLoaded ties in the window, and either may come first. Presses arrive
 * through keyPressEvent, or through eventFilter while the menu has the focus, but releases and Tab
 * come from KeyInWindow. OnUnloaded clears keys_, and without it presses and taps do nothing here
 * until the next Attach.
 */
#include "PlayerControls.h"

#include "TrackList.h"

#include <QKeyEvent>
#include <QQuickWindow>

namespace Pryx::UI {

using Ui::FocusManager;

PlayerControls::PlayerControls(QQuickItem* parent) : Control(parent) {
    setActiveFocusOnTab(true);
}

PlayerControls::~PlayerControls() {
    RestorePointerCursor();
}

void PlayerControls::Attach(
    const Ref<Logic::IMediaSessionService>& session, Ref<Ui::Command> userInteractedCommand
) {
    const Ref controls(Controls());
    keys_ = New<Logic::PlayerTransportControlsKeyDownBehavior>(
        controls, session, std::move(userInteractedCommand)
    );
    attachedAt_ = Clock::Elapsed();
    mediaKeys_ = New<Logic::SystemTransportControlsBehavior>(controls, *session);
    // Attaching again starts afresh, or an event would be handled twice.
    connections_.clear();
    const auto follow = [this](auto& event, auto handler) { connections_.push_back(event.Connect(handler)); };
    follow(FocusManager::Instance().KeyInWindow, [this](Ui::WindowKey& key) { OnKeyInWindow(key.Key); });
    follow(mediaKeys_->StopRequested, [this] {
        // Holds the controls while the event runs, for going back can take the page away.
        const Ref leaving(Controls());
        leaving->BackClicked.Raise();
    });
    follow(session->MediaController()->MediaError, [this] { RestorePointerCursor(); });
    follow(controls->PropertyChanged, [this](Ui::PropertyChange& change) {
        const Ref controls(Controls()); // hidden behind a question, where the pointer was needed
        if (change.Name == Logic::CustomPlayerTransportControls::IsPlayingProperty && controls->IsPlaying() &&
            !controls->AreTransportControlsShowing())
            HidePointerCursor();
    });
    follow(controls->Opened, [this] { RestorePointerCursor(); });
    follow(controls->Closed, [this] { OnClosed(); });
    follow(controls->MenuOpened, [this] { FollowMenu(); });
    follow(controls->MenuClosed, [this] { FollowMenu(); });
    follow(controls->Timeline()->ScrubStarted, [this] { // no button must take its Return
        focusedBeforeScrub_ = FocusManager::Instance().GetFocusedElement();
        TakeFocus();
    });
    follow(controls->Timeline()->ScrubCompleted, [this] {
        // If the focus has moved elsewhere during the scrub, it stays there.
        if (hasActiveFocus())
            FocusManager::Instance().TryFocus(focusedBeforeScrub_);
    });
    Menu()->installEventFilter(this);
    if (IsLoaded())
        OnLoaded();
}

void PlayerControls::OnLoaded() {
    if (!keys_)
        return;
    Controls()->UseWindow(window());
    window()->installEventFilter(this);
}

void PlayerControls::OnUnloaded() {
    RestorePointerCursor();
    connections_.clear();
    keys_ = nullptr;
    mediaKeys_ = nullptr;
    if (Menu())
        FocusManager::Instance().PopRoot(Menu(), false);
}

// While the menu is open it is the focus root itself; otherwise the root has to contain this item,
// which the root of a modal does not.
bool PlayerControls::IsInUse() const {
    const QQuickItem* root = FocusManager::Instance().Root();
    return keys_ && isVisible() && isEnabled() && (root == Menu() || Ui::IsWithin(this, root));
}

bool PlayerControls::IsDesktop() const {
    return Controls()->InputMode() == Logic::TransportControlInputMode::DesktopTablet;
}

// ---- Keys

void PlayerControls::OnKeyInWindow(const QKeyEvent& key) {
    // Comes before IsInUse, so that a key pressed over the film and let go under a modal still
    // gets its release.
    if (key.type() == QEvent::KeyRelease) {
        keys_->KeyUp(key);
        return;
    }
    if (!IsInUse())
        return;
    if (!FocusManager::Instance().GetFocusedElement()) // a button has gone away with it
        TakeFocus();
    if (key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab) // no element is offered these
        keys_->KeyDown(key);
}

void PlayerControls::keyPressEvent(QKeyEvent* event) {
    const auto mediaKeys = mediaKeys_; // a key may leave the page
    const bool isShortcut = event->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
    // An early press stays accepted and does nothing but show the controls. A repeating key skips
    // the media keys and goes straight to keys_.
    if (!keys_ || isShortcut)
        event->ignore();
    else if (IsStillOpening(*event))
        Controls()->Show();
    else
        event->setAccepted(
            (!event->isAutoRepeat() && mediaKeys->PressKey(event->key())) || keys_->KeyDown(*event)
        );
}

// Who presses twice to open a film does not want to pause it. Events without a time come from no user.
bool PlayerControls::IsStillOpening(const QKeyEvent& press) const {
    const bool isSame =
        press.key() == Qt::Key_Return || press.key() == Qt::Key_Enter || press.key() == Qt::Key_Select;
    // With attachedAt_ at 10 s, a Return at 10.4 s is still part of the opening, and one at 11 s
    // counts.
    return isSame && press.timestamp() != 0 && Clock::Elapsed() - attachedAt_ < 1s;
}

bool PlayerControls::eventFilter(QObject* watched, QEvent* event) {
    if (watched == Menu() && event->type() == QEvent::KeyPress) { // keys rise no further than the open menu
        keyPressEvent(static_cast<QKeyEvent*>(event));
        return true;
    }
    if (!keys_ || watched != window())
        return false;
    // Once the window loses the focus, the release of a held key may not arrive here.
    if (event->type() == QEvent::FocusOut)
        keys_->ReleaseKeys();
    else if (event->type() == QEvent::MouseMove)
        OnPointerMoved(static_cast<QMouseEvent&>(*event));
    return false;
}

// ---- Focus

void PlayerControls::TakeFocus() {
    if (IsInUse())
        FocusManager::Instance().TryFocus(FocusManager::Instance().Root() == Menu() ? Menu() : this);
}

void PlayerControls::OnGettingFocus(Ui::FocusChange& change) {
    if (!keys_ || Controls()->IsMenuOpen())
        return;
    if (change.State() == Ui::FocusState::Pointer) // after a click, the space bar still pauses
        change.TrySetNewFocusedElement(this);
    else if (change.State() == Ui::FocusState::Keyboard && IsDesktop())
        Controls()->Show();
}

void PlayerControls::OnClosed() {
    HidePointerCursor();
    // Focus moves only if it was in the panel that hides, or nowhere; a skip button outside the
    // panel keeps it.
    const QQuickItem* focused = FocusManager::Instance().GetFocusedElement();
    if (!focused || Ui::IsWithin(focused, Panel()))
        TakeFocus();
}

void PlayerControls::FollowMenu() {
    // Taken off first, so that two calls in a row do not push the menu twice.
    FocusManager::Instance().PopRoot(Menu());
    if (!Controls()->IsMenuOpen())
        return;
    // The rows need their places before a list can reveal the selected one.
    Ui::UpdateLayout(Menu());
    for (TrackList* list : Menu()->findChildren<TrackList*>())
        list->revealSelected();
    FocusManager::Instance().PushRoot(Menu());
}

// ---- The pointer

void PlayerControls::tap() {
    if (keys_)
        keys_->Tap();
}

void PlayerControls::OnPointerMoved(const QMouseEvent& move) {
    const bool isTouch = move.deviceType() == QInputDevice::DeviceType::TouchScreen;
    // A touch leaves pointer_ as it is. A mouse event at the place already stored, say (100, 50)
    // twice, is dropped, or it would bring the controls back though the mouse has not moved.
    if (isTouch || std::exchange(pointer_, move.scenePosition()) == move.scenePosition())
        return;
    RestorePointerCursor();
    if (IsDesktop() && IsInUse())
        Controls()->Show();
}

void PlayerControls::HidePointerCursor() {
    if (!IsDesktop() || !IsInUse())
        return;
    // Remembers the window itself, since this item may have left it by the time the cursor is
    // restored.
    cursorHiddenIn_ = window();
    cursorHiddenIn_->setCursor(Qt::BlankCursor);
}

void PlayerControls::RestorePointerCursor() {
    // Empties the member as it reads it, so a second call leaves the window's cursor alone.
    if (QWindow* window = std::exchange(cursorHiddenIn_, nullptr))
        window->unsetCursor();
}

} // namespace Pryx::UI

#include "moc_PlayerControls.cpp"
