import QtQuick
import Ui
import Pryx.UI.Common

// Says that something takes long. What is quick never shows it.
Row {
    id: dots
    objectName: "LoadingDots"
    property string description // for screen readers
    property int delay: Theme.busyDelay // 0: at once

    spacing: 18
    Accessible.role: Accessible.Indicator
    Accessible.name: description
    Timer { interval: 2000; running: dots.visible; onTriggered: if (FocusManager.isReachable(dots)) Announcer.say(dots.description) }
    SequentialAnimation on opacity {
        running: dots.visible
        PropertyAction { value: dots.delay ? 0 : 1 }
        PauseAnimation { duration: dots.delay }
        NumberAnimation { to: 1; duration: Theme.durationMedium }
    }
    Repeater {
        model: 3
        RoundedRectangle {
            id: dot
            required property int index
            width: 16
            height: 16
            radius: 8
            color: Theme.text
            SequentialAnimation on opacity {
                running: dots.visible && dots.opacity > 0
                loops: Animation.Infinite
                PropertyAction { value: 0.15 }
                PauseAnimation { duration: dot.index * 160 }
                NumberAnimation { from: 0.15; to: 0.9; duration: Theme.durationMedium }
                NumberAnimation { from: 0.9; to: 0.15; duration: Theme.durationMedium }
                PauseAnimation { duration: (2 - dot.index) * 160 }
            }
        }
    }
}
