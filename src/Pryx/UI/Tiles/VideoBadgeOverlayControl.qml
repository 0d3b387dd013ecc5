import QtQuick
import Pryx.UI.Common

// Says of an event that it is on the air, when it will be, or that it is shown again.
Rectangle {
    id: badge
    property alias text: label.text
    property bool isLive: false
    property bool isLarge: false

    visible: text
    width: label.width + (isLarge ? 24 : 18)
    height: Theme.tiny + (isLarge ? 18 : 12)
    radius: 6
    color: isLive ? Theme.accent : Theme.fade(Theme.surface, 0.85)
    Label {
        id: label
        anchors.centerIn: parent
        color: badge.isLive ? Theme.background : Theme.text
        font { pixelSize: Theme.tiny; weight: Font.Bold }
    }
}
