import QtQuick
import Pryx.UI.Common

// What a modal shows: its content in the middle of a darkened page, as high as it needs.
Item {
    id: card
    property int cardWidth: 760
    property int margin: 56
    default property alias content: column.data

    anchors.fill: parent
    Rectangle { anchors.fill: parent; color: Theme.veil }
    Rectangle {
        anchors.centerIn: parent
        width: Math.min(card.cardWidth, card.width - 96)
        height: column.height + 2 * card.margin
        radius: 24
        color: Theme.raised
        Column {
            id: column
            anchors.centerIn: parent
            width: parent.width - 2 * card.margin
            spacing: 32
        }
    }
}
