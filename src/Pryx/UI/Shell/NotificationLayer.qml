import QtQuick
import Pryx.UI.Common
import Pryx.UI.Shell

NotificationLayerCode {
    id: layer
    property real pageTop: 0

    component Notes: Column {
        id: notes
        property alias items: repeater.model
        signal noteAdded
        spacing: 16
        move: Transition {
            NumberAnimation { property: "y"; duration: Theme.durationMedium; easing.type: Easing.OutCubic }
        }
        Repeater {
            id: repeater
            onItemAdded: notes.noteAdded()
            NotificationControl { anchors.horizontalCenter: notes.horizontalCenter }
        }
    }
    Notes {
        anchors { top: parent.top; topMargin: Theme.isTenFoot ? Theme.safeTop : layer.pageTop + 16; horizontalCenter: parent.horizontalCenter }
        items: layer.main
        onNoteAdded: layer.pageTop = layer.topOfPage()
    }
    Notes { // above the player's controls
        anchors { bottom: parent.bottom; bottomMargin: 200; horizontalCenter: parent.horizontalCenter }
        items: layer.bottomCenter
    }
}
