import QtQuick
import Pryx.UI.Common

// A short fact beside a title: an age, a format. Filled ones ask for attention.
RoundedRectangle {
    id: badge
    property alias text: label.text
    property bool isFilled: false

    width: label.width + 18
    height: Theme.tiny + 12
    radius: 6
    color: isFilled ? Theme.accent : "transparent"
    border { width: isFilled ? 0 : 2; color: Theme.fade(Theme.white, 0.5) }
    Label {
        id: label
        anchors.centerIn: parent
        color: badge.isFilled ? Theme.background : Theme.textSoft
        font { pixelSize: Theme.tiny; weight: Font.Bold }
    }
}
