import QtQuick
import Ui
import Pryx.UI.Common

// What a modal shows: its content in the middle of a darkened page, as high as it needs.
Item {
    id: card
    property int cardWidth: 760
    property int margin: 56
    property string description // for screen readers
    default property alias content: column.data
    property real presence // comes with the card

    anchors.fill: parent
    Keys.onEscapePressed: event => event.accepted = FocusManager.requestBack()
    opacity: presence
    NumberAnimation on presence { from: 0; to: 1; duration: Theme.durationMedium; easing.type: Easing.OutCubic }
    Accessible.role: Accessible.Dialog
    Accessible.name: description
    Rectangle { anchors.fill: parent; color: Theme.scrim }
    RoundedRectangle {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: (1 - card.presence) * 24
        Shadow { z: -1 }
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
