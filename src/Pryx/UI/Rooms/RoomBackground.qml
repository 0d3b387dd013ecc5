import QtQuick
import Pryx.UI.Common

// Rings that spread out from the group once, and then glow by turns for as long as it waits. Drawn, not decoded: there is
// nothing to load, and nothing that could fail.
Item {
    id: background
    property real size: 720 // of the group
    property real build

    NumberAnimation on build { from: 0; to: 1; duration: 3 * Theme.durationLong; easing.type: Easing.OutCubic }
    Repeater {
        model: 4
        Rectangle {
            id: ring
            required property int index
            anchors.centerIn: parent
            width: (0.7 + 0.3 * background.build) * background.size * (0.6 + 0.42 * index)
            height: width
            radius: width / 2
            color: Theme.fade(Theme.accent, 0.028 * background.build)
            SequentialAnimation on opacity {
                running: background.visible && background.build === 1
                PauseAnimation { duration: ring.index * Theme.durationLong }
                SequentialAnimation {
                    loops: Animation.Infinite
                    NumberAnimation { to: 0.35; duration: 5 * Theme.durationLong; easing.type: Easing.InOutSine }
                    NumberAnimation { to: 1; duration: 5 * Theme.durationLong; easing.type: Easing.InOutSine }
                }
            }
        }
    }
}
