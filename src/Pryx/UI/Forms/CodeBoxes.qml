import QtQuick
import Ui
import Pryx.Logic.Forms
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms

// One box for each digit of a PIN, a pass code or a date. The row takes focus as a whole.
FormInput {
    id: control
    required property CodeField field
    property bool isSecret: false
    property bool showValidatedIndicator: false
    property string description
    property var digitDescriptions: Array.from(field.digits, (_, index) => Strings.fill(
        AccessibilityStrings.code_digit, {number: index + 1, count: field.digits.length}))
    readonly property string text: isSecret && field.digits[field.position] ? "•" : field.digits[field.position]
    property var hints: []
    property var partEnds: []
    property real boxWidth: 88
    property Pressable next // on the television, has the focus once all boxes are full; gives it back when it refuses them

    isNumeric: true
    implicitWidth: boxes.width
    implicitHeight: boxes.height + Math.max(note.visible ? note.height + 14 : 0, 48)
    activeFocusOnTab: true
    // Focus stays on the row, and screen readers don't follow its name: they are told of the next box, and of what stands
    // there. Qt hides the name of what is secret, but not the description.
    readonly property string spoken: Array.of(field.position ? "" : description, digitDescriptions[field.position], text)
        .filter(part => part).join(", ")
    onSpokenChanged: if (activeFocus || isTarget) settled.restart()
    Accessible.role: Accessible.EditableText
    Accessible.name: spoken
    Accessible.description: Array.of(isSecret ? spoken : "", field.refusal).filter(part => part).join(", ")
    Accessible.passwordEdit: isSecret

    onTyped: text => { if (!isHeld) field.type(text) }
    onErased: if (!isHeld) field.erase()
    onPasted: text => typed(text)
    Keys.onPressed: event => {
        event.accepted = true
        if (event.matches(StandardKey.Paste)) {
            paste()
        } else if (event.key === Qt.Key_Backspace) {
            erased()
        } else if (event.key === Qt.Key_Return || event.key === Qt.Key_Enter) {
            if (!event.isAutoRepeat)
                accepted()
        } else if (event.key === Qt.Key_PageUp || event.key === Qt.Key_Left && !Theme.isTenFoot) {
            event.accepted = field.move(-1)
        } else if (event.key === Qt.Key_PageDown || event.key === Qt.Key_Right && !Theme.isTenFoot) {
            const leadsToKeyboard = event.key === Qt.Key_Right && control.keyboard?.visible
            event.accepted = field.move(1) || !leadsToKeyboard
        } else if (/^[0-9]$/.test(event.text)) {
            if (!event.isAutoRepeat)
                typed(event.text)
        } else {
            event.accepted = false
        }
    }
    Timer { id: settled; interval: 0; onTriggered: Announcer.say(control.spoken) } // a key changes it more than once

    Connections {
        target: control.field
        // As if the user had moved it: the next press is meant for this button.
        function onCompleted() { if (control.next && Theme.isTenFoot) FocusManager.tryFocus(control.next, Input.Keyboard) }
    }
    Connections {
        target: control.next
        function onClicked() { if (control.field.refusal) FocusManager.tryFocus(control) }
    }
    Row {
        id: boxes
        spacing: control.boxWidth / 6
        Repeater {
            model: control.field.digits.length
            Item {
                id: place
                required property int index
                readonly property string digit: control.field.digits[index]
                readonly property bool isCurrent: index === control.field.position
                width: control.boxWidth + (control.partEnds.includes(index) ? 20 : 0)
                height: 104
                RoundedRectangle {
                    width: control.boxWidth
                    height: parent.height
                    radius: Theme.radius
                    color: place.isCurrent ? Theme.raised : Theme.surface
                    border.width: place.isCurrent ? 3 : 2
                    border.color: control.showValidatedIndicator && control.field.validationState === Validation.Valid ? Theme.good
                        : place.isCurrent && control.activeFocus ? Theme.text
                        : control.field.validationState === Validation.Invalid ? Theme.bad
                        : place.isCurrent ? Theme.accent : Theme.line
                    Label {
                        anchors.centerIn: parent
                        text: !place.digit ? control.hints[place.index] ?? "" : control.isSecret ? "•" : place.digit
                        color: place.digit ? Theme.text : Theme.textFaint
                        font { pixelSize: place.digit ? Theme.title : Theme.body; weight: Font.DemiBold }
                        Accessible.ignored: true
                    }
                    TapHandler { onTapped: control.field.position = place.index }
                }
            }
        }
    }
    RefusalNote { id: note; y: boxes.height + 14; maximumWidth: control.parent.width; text: control.field.refusal }
}
