import QtQuick
import Pryx.UI.Common

Icon {
    id: ring
    name: "ring"
    size: 120
    RotationAnimator on rotation {
        from: 0
        to: 360
        duration: 900
        loops: Animation.Infinite
        running: ring.visible
    }
}
