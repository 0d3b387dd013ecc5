import QtQuick
import Pryx.UI.Common
import Pryx.UI.Shell

NotificationLayerCode {
    id: layer

    component Notes: Column {
        id: notes
        property alias items: repeater.model
        spacing: 16
        move: Transition {
            NumberAnimation { property: "y"; duration: Theme.durationMedium; easing.type: Easing.OutCubic }
        }
        Repeater {
            id: repeater
            NotificationControl { anchors.horizontalCenter: notes.horizontalCenter }
        }
    }
    Notes {
        anchors { top: parent.top; topMargin: Theme.isTenFoot ? Theme.safeTop : Theme.topBar + 16; horizontalCenter: parent.horizontalCenter }
        items: layer.main
    }
    Notes { // above the player's controls
        anchors { bottom: parent.bottom; bottomMargin: 200; horizontalCenter: parent.horizontalCenter }
        items: layer.bottomCenter
    }
}
