import QtQuick
import Pryx.Logic.Forms
import Pryx.UI.Common
import Pryx.UI.Forms

// A line to type into, for a FormField of a view model.
TextField {
    id: box
    required property FormField field
    property bool showValidatedIndicator: false

    error: field.refusal
    keepsRoomForError: true
    onEdited: field.text = text
    onIsRevealedChanged: field.isRevealed = isRevealed
    function take() {
        if (text === field.text)
            return
        if (!isSecret) {
            text = field.text
            return
        }
        input.clear() // set in one step, Qt would tell screen readers both texts in clear
        input.insert(0, field.text)
    }
    Component.onCompleted: take()
    Connections { target: box.field; function onTextChanged() { box.take() } }
    onDeparted: if (!field.refusal) field.validate() // a refusal stays until the text is another one

    Icon {
        x: box.width - (box.isSecret ? 110 : 56)
        y: box.boxTop + 23
        visible: box.showValidatedIndicator && box.field.validationState === Validation.Valid
        name: "check"
        color: Theme.good
    }
}
