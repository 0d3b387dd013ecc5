import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell

ModalLayerCode {
    id: layer
    property int countBefore: 0

    loadingView: ModalStandIn { id: loading; LoadingView { anchors.fill: parent; vm: loading.vm } }
    waitingView: kept
    errorView: ModalStandIn { id: failed; ErrorView { anchors.fill: parent; vm: failed.vm } }
    onOpenCountChanged: {
        if (openCount < countBefore)
            returning.restart()
        countBefore = openCount
    }

    Rectangle {
        id: kept
        anchors.fill: parent
        color: layer.keptBackground
        visible: color.a > 0
        MouseArea { // nothing beneath is clicked unseen
            anchors.fill: parent
            enabled: layer.awaitsNext
            hoverEnabled: true
            acceptedButtons: Qt.AllButtons
            onWheel: wheel => { wheel.accepted = true }
        }
        LoadingDots {
            anchors.centerIn: parent
            visible: layer.awaitsNext
            description: AccessibilityStrings.videoplayer_loading
        }
    }
    Rectangle { // what lay below comes back softly
        id: veil
        anchors.fill: parent
        color: Theme.scrim
        opacity: 0
        visible: opacity > 0
    }
    NumberAnimation { id: returning; target: veil; property: "opacity"; from: 1; to: 0; duration: Theme.durationMedium }
}
