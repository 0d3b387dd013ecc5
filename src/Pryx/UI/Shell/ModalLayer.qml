import QtQuick
import Pryx.UI.Common
import Pryx.UI.Shell

ModalLayerCode {
    id: layer
    property int countBefore: 0

    loadingView: ModalStandIn { id: loading; LoadingView { anchors.fill: parent; vm: loading.vm } }
    errorView: ModalStandIn { id: failed; ErrorView { anchors.fill: parent; vm: failed.vm } }
    onOpenCountChanged: {
        if (openCount < countBefore)
            returning.restart()
        countBefore = openCount
    }

    Rectangle {
        anchors.fill: parent
        color: layer.keptBackground
        visible: color.a > 0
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
