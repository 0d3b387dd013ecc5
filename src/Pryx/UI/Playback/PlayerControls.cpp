#include "PlayerControls.h"

#include "Platform/System/Machine.h"
#include "Platform/Ui/FocusManager.h"

#include <QKeyEvent>
#include <QQuickWindow>

namespace Pryx::UI {

static QQuickItem* FindCheckedRow(const QQuickItem* menu) {
    for (QQuickItem* item : menu->childItems()) {
        if (item->property("isChecked").toBool())
            return item;
        if (QQuickItem* row = FindCheckedRow(item))
            return row;
    }
    return nullptr;
}

void PlayerControls::OnPropertyChanged(const QString& name) {
    if (name != ControlsProperty || !Controls())
        return;
    changes_ =
        Controls()->PropertyChanged.Connect([this](Ui::PropertyChange& change) { Follow(change.Name); });
    Controls()->UseWindow(window());
}

void PlayerControls::OnLoaded() {
    if (Controls())
        Controls()->UseWindow(window());
}

void PlayerControls::FocusPart(const char* name) {
    Ui::FocusManager::Instance().TryFocus(findChild<QQuickItem*>(name));
}

void PlayerControls::Follow(const QString& property) {
    if (property == "IsHidden" && Controls()->IsHidden())
        FocusPart("PlayPause"); // so that Return pauses at once
    if (property != "OpenMenu")
        return;
    auto& focus = Ui::FocusManager::Instance();
    if (QQuickItem* before = std::exchange(menu_, nullptr))
        focus.PopRoot(before);
    if (Controls()->OpenMenu() == Pryx::Media::TrackMenus::None)
        return;
    menu_ = findChild<QQuickItem*>("TrackMenu");
    Ui::UpdateLayout(menu_);
    focus.PushRoot(menu_);
    focus.TryFocus(FindCheckedRow(menu_));
}

bool PlayerControls::GoBackOneStep() {
    if (Controls()->TryCancelScrub())
        return true;
    const bool isTenFoot = System::Machine::Current().Device.Family == System::DeviceFamily::TenFoot;
    if (isTenFoot && !Controls()->IsHidden() && !Controls()->IsWaiting()) {
        Controls()->Hide();
        return true;
    }
    const bool wasFullScreen = Controls()->IsFullScreen();
    Controls()->ExitFullScreen();
    return wasFullScreen && !Controls()->IsFullScreen();
}

// Every key brings hidden controls back. Those that only move focus do nothing else then; left and right
// search in the film at once.
void PlayerControls::OnPreviewKeyDown(Ui::KeyPreview& key) {
    if (!Controls() || menu_)
        return;
    if (Ui::GestureOf(key.Key, Qt::NoModifier) == Ui::Gesture::Back) {
        key.IsHandled = GoBackOneStep();
        return;
    }
    const bool wereHidden = Controls()->IsHidden();
    Controls()->Show();
    const Ui::Direction direction = Ui::DirectionOf(key.Key);
    if (!wereHidden || direction == Ui::Direction::None)
        return;
    if (direction == Ui::Direction::Left || direction == Ui::Direction::Right)
        FocusPart("Timeline");
    else
        key.IsHandled = true;
}

void PlayerControls::keyPressEvent(QKeyEvent* event) {
    if (!Controls())
        return;
    switch (event->key()) {
    case Qt::Key_Space:
    case Qt::Key_MediaPlay:
    case Qt::Key_MediaPause:
    case Qt::Key_MediaTogglePlayPause: Controls()->PlayPauseCommand()->Execute(); break;
    case Qt::Key_PageUp: SkipCommand()->Execute(-10); break;
    case Qt::Key_PageDown: SkipCommand()->Execute(10); break;
    case Qt::Key_F: Controls()->FullScreenCommand()->Execute(); break;
    default: event->ignore();
    }
}

} // namespace Pryx::UI

#include "moc_PlayerControls.cpp"
