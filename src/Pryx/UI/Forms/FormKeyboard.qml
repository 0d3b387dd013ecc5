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
    component WideKey: Key { width: keyboard.isNumeric ? keyboard.keyWidth : 2 * keyboard.keyWidth + keyboard.spacing }

    spacing: 8
    onTargetChanged: if (target) target.keyboard = keyboard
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
        if (event.key === Qt.Key_Backspace)
            target.erased()
        else if (event.accepted && !(isNumeric && event.isAutoRepeat))
            target.typed(event.text)
    }

    Repeater {
        model: keyboard.lines
        Row {
            id: line
            required property string modelData
            spacing: keyboard.spacing
            Repeater {
                model: line.modelData.split("")
                Key {
                    required property string modelData
                    text: keyboard.isShifted && modelData !== "ß" ? modelData.toUpperCase() : modelData
                    onClicked: keyboard.target.typed(text)
                }
            }
        }
    }
    Row {
        spacing: keyboard.spacing
        WideKey { visible: !keyboard.isNumeric; text: keyboard.isShifted ? "abc" : "ABC"; onClicked: keyboard.isShifted = !keyboard.isShifted }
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
        WideKey { objectName: "Done"; icon: "check"; description: Strings.btn_ok; onClicked: keyboard.target.accepted() }
    }
}
