import QtQuick
import Ui
import Pryx.Logic.Forms
import Pryx.UI.Forms

// A date of birth. It is checked when the user goes on.
CodeBoxes {
    id: box
    readonly property DateField date: field as DateField

    boxWidth: 68
    hints: date.hints
    partEnds: date.partEnds
    Element.onLosingFocus: change => {
        if (change.direction === Input.Next || change.direction === Input.Down)
            field.validate()
    }
}
