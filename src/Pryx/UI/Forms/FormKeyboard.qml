import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms

// The keyboard beside a form, for those who have only a pad or a remote.
KeyboardControlCode {
    id: form
    property FormInput target
    property bool isShifted: false
    readonly property bool wantsCapital: target?.wantsCapital ?? false
    readonly property bool isForCode: kind === KeyboardKind.Code
    readonly property real keyHeight: isForCode ? 84 : 62

    component Key: KeyButton {
        keyboard: form
        width: (form.width + functions.spacing) / functions.count - functions.spacing
        height: form.keyHeight
    }

    function start(): Item { return getButtonForKey(target.isFilled ? "\r" : keys1[0]) } // where focus begins

    implicitWidth: isForCode ? 352 : 692
    implicitHeight: lines.height
    kind: target?.isNumeric ? KeyboardKind.Code : target?.isName ? KeyboardKind.Name : KeyboardKind.Form
    isCapital: isShifted !== wantsCapital
    onWantsCapitalChanged: isShifted = false // that was meant for one letter
    onTargetChanged: {
        isShifted = false // what the last text ended with
        inputState = KeyboardInputState.Primary
        if (target)
            target.keyboard = form
    }
    onTyped: key => key === "\r" ? target.accepted() : key === "\b" ? target.erased() : target.typed(key)
    Element.onGotFocus: target.isTarget = true
    Element.onLostFocus: if (target) target.isTarget = false
    Keys.onPressed: event => {
        event.accepted = true
        if (event.matches(StandardKey.Paste))
            target.paste()
        else if (event.matches(StandardKey.SelectAll))
            (target as TextField)?.input.selectAll()
        else
            event.accepted = false
    }

    Column {
        id: lines
        width: parent.width
        spacing: functions.spacing
        KeyGroup { visible: !form.isForCode; width: parent.width; keyboard: form; keys: form.keys2; keyHeight: form.keyHeight }
        KeyGroup { width: parent.width; keyboard: form; keys: form.keys1; keyHeight: form.keyHeight }
        Row {
            id: functions
            readonly property int count: form.isForCode ? 3 : 5
            spacing: 6
            Key {
                objectName: "Shift"
                visible: !form.isForCode
                text: form.isCapital ? "abc" : "ABC"
                description: form.isCapital ? AccessibilityStrings.letters_small : AccessibilityStrings.letters_capital
                onClicked: form.isShifted = !form.isShifted
            }
            Key {
                visible: !form.isForCode
                character: "input"
                text: form.isCapital ? form.inputKeyLabel.toUpperCase() : form.inputKeyLabel
                description: form.inputState === KeyboardInputState.Primary ? AccessibilityStrings.cdsearch_switch_numeric
                                                                            : AccessibilityStrings.cdsearch_switch_alpha
            }
            Key { visible: !form.isForCode; character: " "; icon: "space"; description: AccessibilityStrings.cdsearch_space }
            Key { objectName: "Backspace"; character: "\b"; icon: "backspace"; description: AccessibilityStrings.cdsearch_backspace }
            Key { visible: form.isForCode; character: "0" }
            Key { objectName: "Done"; character: "\r"; icon: "check"; description: Strings.btn_ok }
        }
    }
}
