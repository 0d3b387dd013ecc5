import QtQuick
import Ui
import Pryx.UI.Common

// A small panel above its button, which it is a child of. It opens when the button gets focus or is pressed, and
// closes when the user steers away or presses the button again.
RoundedRectangle {
    id: flyout
    required property Pressable button
    default property alias content: place.data
    property bool isOpen: false
    property bool openedWithFocus: false // which a press on the button brings before its click

    function hasFocusNear(): bool { // in it or on its button
        let item = Window.activeFocusItem
        while (item && item !== button)
            item = item.parent
        return item !== null
    }

    anchors { bottom: parent.top; bottomMargin: 16; horizontalCenter: parent.horizontalCenter }
    width: place.width + 40
    height: place.height + 40
    radius: Theme.radius
    color: Theme.raised
    opacity: isOpen ? 1 : 0
    visible: opacity > 0
    enabled: isOpen
    Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }

    Keys.onReturnPressed: {} // these would rise to the button, and press it
    Keys.onEnterPressed: {}
    Keys.onSpacePressed: {}
    Keys.onPressed: event => {
        if ([Qt.Key_Left, Qt.Key_Right, Qt.Key_Up, Qt.Key_Down].includes(event.key)) {
            FocusManager.tryFocus(button)
            isOpen = false
        }
    }
    WindowKeyTrigger { // before the page takes it as a wish to leave
        key: Qt.Key_Escape
        button: Input.GamepadB
        isEnabled: flyout.isOpen
        onTriggered: {
            if (flyout.hasFocusNear())
                FocusManager.tryFocus(flyout.button)
            flyout.isOpen = false
        }
    }
    Connections {
        target: flyout.button
        function onActiveFocusChanged() {
            if (!flyout.button.activeFocus)
                return
            flyout.openedWithFocus = !flyout.isOpen
            flyout.isOpen = true
        }
        function onClicked() {
            flyout.isOpen = !flyout.isOpen || flyout.openedWithFocus
            flyout.openedWithFocus = false
        }
    }
    Connections {
        target: flyout.Window.window
        enabled: flyout.isOpen
        function onActiveFocusItemChanged() { flyout.isOpen = flyout.hasFocusNear() }
    }
    Shadow { z: -1 }
    Item { id: place; anchors.centerIn: parent; width: childrenRect.width; height: childrenRect.height }
}
