import QtQuick
import Ui
import Pryx.Logic.Forms
import Pryx.UI.Common
import Pryx.UI.Forms

// One of a few texts, which unfold below it. The field holds the chosen one.
Column {
    id: combo
    required property FormField field
    property string title
    property var choices: []
    property bool isOpen: false

    spacing: 4
    Keys.onEscapePressed: event => {
        event.accepted = isOpen
        if (isOpen)
            close()
    }
    Element.onPreviewKeyDown: key => {
        key.isHandled = isOpen && key.button === Input.GamepadB
        if (key.isHandled)
            close()
    }
    function close() {
        FocusManager.tryFocus(opener)
        isOpen = false
    }
    function choose(choice: string) { // last, since the answer may be a dialog or other choices
        close()
        field.text = choice
    }

    ListRow {
        id: opener
        width: parent.width
        text: combo.title
        value: combo.field.text
        opensPage: true
        onClicked: combo.isOpen = !combo.isOpen
        onActiveFocusChanged: if (!activeFocus && !combo.isOpen) combo.field.validate()
    }
    Repeater {
        model: combo.isOpen ? combo.choices : []
        CheckBox {
            required property string modelData
            width: combo.width
            isRadio: true
            text: modelData
            isChecked: text === combo.field.text
            onClicked: combo.choose(text)
        }
    }
    RefusalNote { maximumWidth: parent.width; text: combo.field.refusal }
}
