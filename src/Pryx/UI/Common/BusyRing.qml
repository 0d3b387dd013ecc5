import QtQuick
import Pryx.UI.Common

// Turns in a control whose command takes long. Short waits don't show it.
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
        onRunningChanged: if (running) hasPassed = false
        onTriggered: hasPassed = true
    }
}
