#pragma once
// WindowKeyTrigger: acts on a key or a button of the game pad wherever focus is, also under a modal.
//     WindowKeyTrigger { key: Qt.Key_D; modifiers: Qt.ControlModifier; button: Input.GamepadView; onTriggered: … }
// For a key on one element, there are Keys.onPressed and Keys.onReleased.

#include "Control.h"
#include "FocusManager.h"

namespace Ui {

class WindowKeyTrigger : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(int, Key, key, 0)
    PROPERTY(int, Modifiers, modifiers, Qt::NoModifier)
    PROPERTY(Ui::Input::GamepadButton, Button, button, Input::NoButton)
    PROPERTY(bool, IsOnRelease, isOnRelease, false)
    PROPERTY(bool, IsEnabled, isEnabled, true)

public:
    WindowKeyTrigger();

    Q_SIGNAL void triggered();

private:
    bool Matches(const QKeyEvent& event) const;

    Connection keys_;
};

} // namespace Ui
