import QtQuick
import Pryx.UI.Common

// A padlock that opens: its shackle dips and lifts, while the keyhole lightens. Play it, or set `progress`.
Item {
    id: lock
    property real progress: 0 // 0 to 1
    signal finished
    function play() { playing.restart() }

    // How far it is between two moments.
    function between(from: real, to: real): real {
        return Math.max(0, Math.min(1, (progress - from) / (to - from)))
    }
    function soften(t: real): real { return t * t * (3 - 2 * t) }
    readonly property real dip: { // along a curve that begins slowly: the time is that of (0, 0) (1, 0) (0.667, 1) (1, 1)
        const time = between(0.4286, 0.5476)
        let t = time
        for (let i = 0; i < 6; ++i)
            t -= (((2 * t - 4) * t + 3) * t - time) / ((6 * t - 8) * t + 3)
        return soften(t)
    }
    readonly property real shackleY: Math.pow(1 - dip, 3) * 404 + 3 * Math.pow(1 - dip, 2) * dip * 405
        + 3 * (1 - dip) * dip * dip * 417.333 + Math.pow(dip, 3) * 410 - 50 * soften(between(0.5476, 0.7381))

    implicitWidth: 192
    implicitHeight: 277
    Accessible.ignored: true

    NumberAnimation { id: playing; target: lock; property: "progress"; from: 0; to: 1; duration: 1401; onFinished: lock.finished() }
    Item {
        scale: lock.height / lock.implicitHeight
        Item { // the bow of the shackle, with its short end
            width: 192
            height: lock.shackleY - 250
            clip: true
            RoundedRectangle {
                x: 29
                y: lock.shackleY - 358
                width: 136
                height: 250 - y
                radius: 68
                color: "transparent"
                border { width: 24; color: Theme.white }
            }
        }
        Rectangle { x: 29; y: lock.shackleY - 251; width: 24; height: Math.max(0, 150 - y); color: Theme.white }
        RoundedRectangle { x: 0.9; y: 138; width: 190.1; height: 137.8; radius: 27; color: Theme.white }
        RoundedRectangle {
            x: 75.5
            y: 187.2
            width: 43.7
            height: width
            radius: width / 2
            color: Qt.tint(Theme.keyhole, Theme.fade(Theme.keyholeLit, lock.between(0.5, 0.6667)))
        }
    }
}
