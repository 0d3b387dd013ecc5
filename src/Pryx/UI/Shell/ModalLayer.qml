import QtQuick
import Pryx.UI.Shell

ModalLayerCode {
    id: layer
    loadingView: LoadingView {}
    errorView: ErrorView {}

    Rectangle {
        anchors.fill: parent
        color: layer.keptBackground
        visible: color.a > 0
    }
}
