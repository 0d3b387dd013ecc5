import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms

// The keyboard beside the results: the characters of the language in lines, and above them what changes the text or the
// keys.
KeyboardControlCode {
    id: keyboard

    implicitWidth: 496
    implicitHeight: keys.y + keys.height

    Column { // first, so that focus begins here
        id: keys
        y: functions.height + spacing
        width: parent.width
        spacing: 12
        KeyGroup { width: parent.width; keyboard: keyboard; keys: keyboard.keys1 }
        KeyGroup { width: parent.width; keyboard: keyboard; keys: keyboard.keys2 }
    }
    Row {
        id: functions
        readonly property int count: change.visible ? 3 : 2
        width: parent.width
        spacing: 6
        KeyButton {
            id: change
            visible: text
            width: (functions.width + 6) / functions.count - 6
            height: 56
            keyboard: keyboard
            character: "input"
            text: keyboard.inputKeyLabel
            description: keyboard.inputState === KeyboardInputState.Primary ? AccessibilityStrings.cdsearch_switch_secondary
                                                                            : AccessibilityStrings.cdsearch_switch_primary
        }
        KeyButton {
            width: (functions.width + 6) / functions.count - 6
            height: 56
            keyboard: keyboard
            character: " "
            icon: "space"
            description: AccessibilityStrings.cdsearch_space
        }
        KeyButton {
            width: (functions.width + 6) / functions.count - 6
            height: 56
            keyboard: keyboard
            character: "\b"
            icon: "backspace"
            description: AccessibilityStrings.cdsearch_backspace
        }
    }
}
