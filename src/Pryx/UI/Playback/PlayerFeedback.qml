import QtQuick
import Pryx.Logic.Playback
import Pryx.UI.Common

// Answers play, pause and a skip at once, before the picture can.
Item {
    id: feedback
    required property CustomPlayerTransportControls controls
    property string icon
    property int side: 0 // -1 back, 1 forward

    function follow(state: string) {
        pulse.stop()
        opacity = 0
        if (state === "UserInvokedStateComplete" || controls.isCompact)
            return
        side = state === "SkipForward" ? 1 : state === "SkipBackward" ? -1 : 0
        icon = side > 0 ? "turn-forward" : side < 0 ? "turn-back" : state === "Play" ? "play" : "pause"
        pulse.start()
    }

    opacity: 0
    visible: opacity > 0
    Connections {
        target: feedback.controls
        function onUserInvokedStateChanged() { feedback.follow(feedback.controls.userInvokedState) }
    }
    RoundedRectangle {
        id: disc
        anchors { centerIn: parent; horizontalCenterOffset: feedback.side * feedback.width / 4 }
        height: width
        radius: width / 2
        color: Theme.fade(Theme.black, 0.55)
        Icon { anchors.centerIn: parent; name: feedback.icon; size: feedback.side ? 96 : 72 }
        Label {
            anchors { centerIn: parent; verticalCenterOffset: 4 }
            visible: feedback.side !== 0
            text: feedback.controls.skipSeconds
            font { pixelSize: Theme.heading; weight: Font.Bold }
            Accessible.ignored: true
        }
    }
    ParallelAnimation {
        id: pulse
        NumberAnimation { target: disc; property: "width"; from: 144; to: 176; duration: Theme.durationLong; easing.type: Easing.OutCubic }
        NumberAnimation { target: feedback; property: "opacity"; from: 1; to: 0; duration: Theme.durationLong; easing.type: Easing.InCubic }
    }
}
