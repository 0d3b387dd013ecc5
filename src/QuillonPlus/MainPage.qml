import QtQuick
import Ui
import Pryx.UI.Shell
import QuillonPlus.Shell

MainPageCode {
    Frame {
        objectName: "MainFrame"
        anchors.fill: parent
        loadingView: LoadingView {}
        errorView: ErrorView {}
    }
    ModalLayer { anchors.fill: parent }
    NotificationLayer { anchors.fill: parent }
    ModalLayer { anchors.fill: parent; isForDevelopers: true }
}
