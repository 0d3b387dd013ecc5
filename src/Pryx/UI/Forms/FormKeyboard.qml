import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms

// The keyboard beside a form, for those who have only a pad or a remote: digits for a code, else all that an address or
// a password may hold. While it has focus, a real keyboard types too, X deletes and Y is a space.
Column {
    id: keyboard
    property FormInput target
    property bool isShifted: false
    property bool showsSigns: false

    readonly property bool isNumeric: target?.isNumeric ?? false
    readonly property bool isCapital: isShifted !== (target?.wantsCapital ?? false)
    readonly property real keyWidth: isNumeric ? 112 : 62
    readonly property var lines: isNumeric ? ["123", "456", "789"]
        : showsSigns ? ["1234567890", "!#$%&*()=?", "+/\\:;,'\"<>", "[]{}^~|`€£", "äöüßéèçñåø"]
        : ["1234567890", "abcdefghij", "klmnopqrst", "uvwxyz-_.@"]

    component Key: Pressable {
        id: key
        property string icon
        width: keyboard.keyWidth
        height: keyboard.isNumeric ? 84 : 62
        RoundedRectangle {
            anchors { fill: parent; margins: key.isPressed ? 3 : key.isFocused ? -3 : 0 }
            radius: 10
            color: key.isFocused ? Theme.text : key.isHovered ? Theme.glassLit : Theme.raised
        }
        Icon { anchors.centerIn: parent; visible: name; name: key.icon; color: key.isFocused ? Theme.ink : Theme.text }
        Label {
            anchors.centerIn: parent
            visible: !key.icon
            text: key.text
            color: key.isFocused ? Theme.ink : Theme.text
            font { pixelSize: keyboard.isNumeric ? Theme.heading : Theme.body; weight: Font.Medium }
            Accessible.ignored: true
        }
    }
    component Line: Row { // its end leads to its beginning, and the lowest one to the uppermost
        id: row
        spacing: keyboard.spacing
        Keys.onRightPressed: event => {
            const isLast = Window.activeFocusItem.x + Window.activeFocusItem.width > width - 1
            event.accepted = isLast && FocusManager.tryFocus(row, Input.Keyboard)
        }
    }
    component WideKey: Key { width: keyboard.isNumeric ? keyboard.keyWidth : 2 * keyboard.keyWidth + keyboard.spacing }

    function enter(line: Item): bool { // in the column of the focused key
        return FocusManager.tryFocus(line.childAt(Window.activeFocusItem.x + 1, 1), Input.Keyboard)
    }
    function start(): Item { return rows.itemAt(isNumeric || showsSigns ? 0 : 1) } // where focus begins

    spacing: 8
    onTargetChanged: {
        isShifted = showsSigns = false // what the last text ended with
        if (target)
            target.keyboard = keyboard
    }
    Element.onGotFocus: target.isTarget = true
    Element.onLostFocus: if (target) target.isTarget = false
    Element.onPreviewKeyDown: key => {
        key.isHandled = key.button === Input.GamepadX || key.button === Input.GamepadY
        if (key.isHandled)
            key.button === Input.GamepadX ? target.erased() : target.typed(" ")
    }
    Keys.onPressed: event => {
        if (event.matches(StandardKey.Paste)) {
            event.accepted = true
            return target.pasted()
        }
        event.accepted = event.key === Qt.Key_Backspace || event.text >= " " && event.key !== Qt.Key_Delete
        if (!event.accepted)
            return
        FocusManager.tryFocus(done, Input.Keyboard) // whoever types on a real one ends with Return
        if (event.key === Qt.Key_Backspace)
            target.erased()
        else if (!isNumeric || !event.isAutoRepeat)
            target.typed(event.text)
    }

    Repeater {
        id: rows
        model: keyboard.lines
        Line {
            id: line
            required property string modelData
            required property int index
            Keys.onUpPressed: event => event.accepted = index === 0 && keyboard.enter(functions)
            Repeater {
                model: line.modelData.split("")
                Key {
                    required property string modelData
                    text: keyboard.isCapital && modelData !== "ß" ? modelData.toUpperCase() : modelData
                    onClicked: keyboard.target.typed(text)
                }
            }
        }
    }
    Line {
        id: functions
        Keys.onDownPressed: event => event.accepted = keyboard.enter(rows.itemAt(0))
        WideKey { visible: !keyboard.isNumeric; text: keyboard.isCapital ? "abc" : "ABC"; onClicked: keyboard.isShifted = !keyboard.isShifted }
        WideKey { visible: !keyboard.isNumeric; text: keyboard.showsSigns ? "abc" : "#+?"; onClicked: keyboard.showsSigns = !keyboard.showsSigns }
        WideKey {
            visible: !keyboard.isNumeric
            icon: "space"
            description: AccessibilityStrings.cdsearch_space
            onClicked: keyboard.target.typed(" ")
        }
        WideKey {
            objectName: "Backspace"
            icon: "backspace"
            repeats: true
            description: AccessibilityStrings.cdsearch_backspace
            onClicked: keyboard.target.erased()
        }
        Key { visible: keyboard.isNumeric; text: "0"; onClicked: keyboard.target.typed(text) }
        WideKey { id: done; objectName: "Done"; icon: "check"; description: Strings.btn_ok; onClicked: keyboard.target.accepted() }
    }
}
