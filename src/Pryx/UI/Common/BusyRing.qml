import QtQuick
import Ui
import Pryx.UI.Common

// Turns in a control whose command takes long. Short waits don't show it, nor does a command that waits for the user, who
// is asked in front of it.
WaitingRing {
    id: ring
    required property bool isBusy
    objectName: "BusyRing"
    visible: isBusy && patience.hasPassed
    Timer {
        id: patience
        property bool hasPassed: false
        interval: Theme.busyDelay
        running: ring.isBusy
        repeat: true
        onRunningChanged: if (running) hasPassed = false
        onTriggered: hasPassed = FocusManager.isReachable(ring)
    }
}
