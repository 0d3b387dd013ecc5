#include "WindowKeyTrigger.h"

#include <QKeyEvent>

namespace Ui {

WindowKeyTrigger::WindowKeyTrigger() {
    keys_ = FocusManager::Instance().KeyInWindow.Connect([this](WindowKey& key) {
        if (key.IsHandled || !IsEnabled() || !Matches(key.Key))
            return;
        key.IsHandled = true;
        Q_EMIT triggered();
    });
}

bool WindowKeyTrigger::Matches(const QKeyEvent& event) const {
    if (event.isAutoRepeat() || (event.type() == QEvent::KeyRelease) != IsOnRelease())
        return false;
    if (const GamepadButton pressed = ButtonOf(event); pressed != Input::NoButton)
        return pressed == Button();
    return event.key() == Key() && int(event.modifiers().toInt()) == Modifiers();
}

} // namespace Ui

#include "moc_WindowKeyTrigger.cpp"
