import QtQuick
import Ui
import Pryx.Media.Controls
import Pryx.UI.Common
import Pryx.UI.Playback

TrackListCode {
    id: list
    required property var choices
    required property Command command
    property bool isRow: false
    property int inset: 0 // before and after a row

    panel: items
    implicitHeight: isRow ? 88 : Math.max(items.height, Theme.control) // without a height it would make no rows
    onVisibleChanged: if (visible) revealSelected()

    Flickable {
        anchors.fill: parent
        contentWidth: list.isRow ? items.width + 2 * list.inset : width
        contentHeight: list.isRow ? height : items.height
        boundsBehavior: Flickable.StopAtBounds
        clip: !list.isRow
        ItemsPanel {
            id: items
            x: list.inset
            y: list.isRow ? 8 : 0
            width: list.isRow ? implicitWidth : list.width
            items: list.choices
            orientation: list.isRow ? Qt.Horizontal : Qt.Vertical
            spacing: list.isRow ? 16 : 4
            itemTemplate: list.isRow ? button : line
            Element.onBringIntoViewRequested: request => { // with a glimpse of its neighbours
                const place = request.targetRect
                request.targetRect = list.isRow ? Qt.rect(place.x - 160, place.y, place.width + 320, place.height)
                                                : Qt.rect(place.x, place.y - 40, place.width, place.height + 80)
            }
        }
    }
    Component {
        id: line
        ListRow {
            required property TrackChoice item
            width: list.width
            text: item.text
            role: Accessible.CheckBox // a screen reader tells the state of no other after Return
            isChecked: item.isSelected
            command: list.command
            parameter: item
        }
    }
    Component {
        id: button
        ActionButton {
            required property TrackChoice item
            text: item.text
            icon: item.isSelected ? "check" : ""
            iconSize: 26
            command: list.command
            parameter: item
            role: Accessible.CheckBox
            Accessible.checked: item.isSelected
        }
    }
}
