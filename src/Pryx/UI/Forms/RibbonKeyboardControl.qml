import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms

// The keyboard above the results: one line of letters or digits.
KeyboardControlCode {
    id: keyboard

    kind: KeyboardKind.Ribbon
    implicitHeight: 56

    Row {
        width: parent.width
        spacing: 6
        KeyGroup {
            width: parent.width - 3 * (change.width + 6)
            keyboard: keyboard
            keys: keyboard.keys1
        }
        KeyButton {
            id: change
            width: 84
            height: 56
            keyboard: keyboard
            character: "input"
            text: keyboard.inputKeyLabel
            description: keyboard.inputState === KeyboardInputState.Primary ? AccessibilityStrings.cdsearch_switch_numeric
                                                                            : AccessibilityStrings.cdsearch_switch_alpha
        }
        KeyButton {
            width: change.width
            height: 56
            keyboard: keyboard
            character: " "
            icon: "space"
            description: AccessibilityStrings.cdsearch_space
        }
        KeyButton {
            width: change.width
            height: 56
            keyboard: keyboard
            character: "\b"
            icon: "backspace"
            description: AccessibilityStrings.cdsearch_backspace
        }
    }
}
