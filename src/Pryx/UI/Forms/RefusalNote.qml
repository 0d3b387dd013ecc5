import QtQuick
import Ui
import Pryx.UI.Common

// What is wrong with a field, below it.
Row {
    id: note
    property string text
    property real maximumWidth

    visible: text
    spacing: 10
    onTextChanged: if (text) Announcer.say(text)

    Icon { y: 2; name: "warning"; size: Theme.small + 2; color: Theme.bad }
    Label {
        width: Math.min(implicitWidth, note.maximumWidth - x)
        text: note.text
        color: Theme.bad
        wrapMode: Text.WordWrap
        font.pixelSize: Theme.small
    }
}
