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
    property real maximumHeight: Infinity // beyond it the list scrolls with the focus
    signal closed

    width: 460
    height: Math.min(list.y + column.height + 24, maximumHeight)
    radius: 24
    color: Theme.raised
    Keys.onEscapePressed: closed()
    Keys.onBackPressed: closed()
    Accessible.role: Accessible.PopupMenu
    Accessible.name: title

    Shadow { z: -1 }
    Label {
        id: heading
        x: 48
        y: 24
        text: menu.title
        color: Theme.textFaint
        font { pixelSize: Theme.small; weight: Font.DemiBold }
    }
    Flickable {
        id: list
        y: heading.y + heading.height + 16
        width: parent.width
        height: parent.height - y - 24
        contentHeight: column.height
        boundsBehavior: Flickable.StopAtBounds
        clip: contentHeight > height

        function reveal(row: Item) { // with half of its neighbour, so that one sees that there is more
            const top = row.y - row.height / 2
            const wanted = Math.max(top + 2 * row.height - height, Math.min(contentY, top))
            contentY = Math.max(0, Math.min(wanted, contentHeight - height))
        }
        Column {
            id: column
            x: 24
            width: list.width - 48
            spacing: 4
            Repeater {
                model: menu.choices
                ListRow {
                    id: row
                    required property TrackChoice item
                    width: column.width
                    text: item.text
                    isChecked: item.isSelected
                    command: menu.command
                    parameter: item
                    onActiveFocusChanged: if (activeFocus) list.reveal(row)
                }
            }
        }
    }
}
