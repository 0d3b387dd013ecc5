import QtQuick
import Ui
import Pryx.Media.Controls
import Pryx.UI.Common
import Pryx.UI.Playback

// The languages to hear, or to read.
Rectangle {
    id: menu
    required property string title
    required property var choices
    required property Command command
    signal closed

    width: 460
    height: column.height + 48
    radius: 24
    color: Theme.raised
    Keys.onEscapePressed: closed()
    Keys.onBackPressed: closed()
    Accessible.role: Accessible.PopupMenu
    Accessible.name: title

    Shadow { z: -1 }
    Column {
        id: column
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: 24 }
        spacing: 4
        Label {
            leftPadding: 24
            bottomPadding: 12
            text: menu.title
            color: Theme.textFaint
            font { pixelSize: Theme.small; weight: Font.DemiBold }
        }
        Repeater {
            model: menu.choices
            ListRow {
                required property TrackChoice item
                width: column.width
                text: item.text
                isChecked: item.isSelected
                command: menu.command
                parameter: item
            }
        }
    }
}
