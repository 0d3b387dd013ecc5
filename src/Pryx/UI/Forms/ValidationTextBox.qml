import QtQuick
import Ui
import Pryx.Logic.Forms
import Pryx.UI.Common
import Pryx.UI.Forms

// A line to type into, for a FormField of a view model.
TextField {
    id: box
    required property FormField field
    property bool showValidatedIndicator: false

    text: field.text
    error: field.refusal
    keepsRoomForError: true
    onEdited: field.text = text
    // Typing has ended the binding.
    Connections { target: box.field; function onTextChanged() { box.text = box.field.text } }
    // A visit to the keyboard on the screen is no reason to find fault.
    Element.onLosingFocus: change => {
        for (let item = change.newElement; item; item = item.parent)
            if (item === box)
                return // to the button that reveals it
        if (change.direction === Input.Next || change.direction === Input.Down)
            field.validate()
    }

    Icon {
        x: box.width - (box.isSecret ? 110 : 56)
        y: box.input.parent.y + 23
        visible: box.showValidatedIndicator && box.field.validationState === Validation.Valid
        name: "check"
        color: Theme.good
    }
}
