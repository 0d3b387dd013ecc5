import QtQuick
import Pryx.UI.Common

RoundedRectangleCode {
    id: plate
    Loader {
        anchors.fill: parent
        active: !plate.isPainted
        sourceComponent: Rectangle {
            color: plate.color
            radius: plate.radius
            border { width: plate.border.width; color: plate.border.color }
        }
    }
}
