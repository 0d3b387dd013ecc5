import QtQuick
import Pryx.UI.Common
import Pryx.UI.Shell

NotificationLayerCode {
    id: layer

    component Notes: Column {
        id: notes
        property alias items: repeater.model
        property real alignment: 0.5
        spacing: 16
        move: Transition {
            NumberAnimation { property: "y"; duration: Theme.durationMedium; easing.type: Easing.OutCubic }
        }
        Repeater {
            id: repeater
            NotificationControl { x: (notes.width - width) * notes.alignment }
        }
    }
    Notes { // in the corner where pages have nothing to press
        anchors { top: parent.top; topMargin: Theme.isTenFoot ? Theme.safeTop : Theme.menuBar + 16; right: parent.right; rightMargin: Theme.farEdge }
        Behavior on anchors.topMargin { NumberAnimation { duration: Theme.durationMedium; easing.type: Easing.OutCubic } }
        alignment: 1
        items: layer.main
    }
    Notes { // above the player's controls
        anchors { bottom: parent.bottom; bottomMargin: 200; horizontalCenter: parent.horizontalCenter }
        items: layer.bottomCenter
    }
}
