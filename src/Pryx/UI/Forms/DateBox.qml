import QtQuick
import Pryx.Logic.Forms
import Pryx.UI.Forms

// A date of birth. It is checked when the user goes on.
CodeBoxes {
    id: box
    readonly property DateField date: field as DateField

    boxWidth: 68
    hints: date.hints
    partEnds: date.partEnds
    onDeparted: field.validate()
}
