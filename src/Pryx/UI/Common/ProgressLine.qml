import QtQuick
import Pryx.UI.Common

RoundedRectangle {
    property real progress: 0 // 0 to 1

    height: 5
    radius: height / 2
    color: Theme.fade(Theme.white, 0.4)
    RoundedRectangle {
        width: Math.max(parent.height, parent.width * Math.min(1, parent.progress))
        height: parent.height
        radius: parent.radius
        color: Theme.accent
        visible: parent.progress > 0
    }
}
