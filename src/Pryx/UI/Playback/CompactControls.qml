import QtQuick
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Playback

// The controls of the mini player. Its window shows the layout at a third of its size.
Rectangle {
    id: compact
    required property CustomPlayerTransportControls controls
    readonly property alias exit: back

    color: Theme.fade(Theme.black, 0.45)
    PlayerButton {
        id: back
        objectName: "ExitMiniOverlayButton"
        anchors { right: parent.right; top: parent.top; margins: 24 }
        size: 128
        icon: "fullscreen"
        description: AccessibilityStrings.videoplayer_leave_mini_player
        command: compact.controls.miniOverlayCommand
    }
    PlayerButtons { anchors.centerIn: parent; size: 156; controls: compact.controls }
    Timeline {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 48 }
        controls: compact.controls
        weight: 2
    }
}
