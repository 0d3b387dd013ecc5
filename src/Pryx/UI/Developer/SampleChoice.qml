import QtQuick
import Pryx.Logic.Forms
import Pryx.UI.Forms

// A choice that changes a sample. It begins with the first.
ComboBoxControl {
    id: choice
    readonly property int index: choices.indexOf(field.text)

    width: parent.width
    field: FormField { text: choice.choices[0] }
}
