import QtQuick
import Pryx.UI.Common

// Says of an event that it is on the air, when it will be, or that it is shown again.
Rectangle {
    id: badge
    property alias text: label.text
    property bool isLive: false
    property bool isLarge: false
    property real maximumWidth: 600
    readonly property int room: isLarge ? 24 : 18 // beside the text

    visible: text
    width: label.width + room
    height: Theme.tiny + (isLarge ? 18 : 12)
    radius: 6
    color: isLive ? Theme.accent : Theme.fade(Theme.surface, 0.85)
    Label {
        id: label
        anchors.centerIn: parent
        width: Math.min(implicitWidth, badge.maximumWidth - badge.room)
        color: badge.isLive ? Theme.background : Theme.text
        font { pixelSize: Theme.tiny; weight: Font.Bold }
    }
}
