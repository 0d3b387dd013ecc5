import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.Startup
import QuillonPlus.Shell

WindowContentCode {
    id: window
    rootFrame: frame

    ScaledLayout {
        anchors.fill: parent
        isTenFoot: window.isTenFoot
        isViewbox: window.isViewbox
        Frame {
            id: frame
            name: "RootFrame"
            anchors.fill: parent
            loadingView: SplashView {}
            errorView: ErrorView {}
        }
        ModalLayer { anchors.fill: parent }
        Loader { anchors.fill: parent; active: window.hasSession; sourceComponent: NotificationLayer {} }
        ModalLayer { anchors.fill: parent; isForDevelopers: true }
    }
}
