import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.Startup

Rectangle {
    id: window
    property bool isTenFoot: false
    color: Theme.background

    ScaledLayout {
        anchors.fill: parent
        isTenFoot: window.isTenFoot
        Frame {
            objectName: "RootFrame"
            anchors.fill: parent
            loadingView: SplashView {}
            errorView: ErrorView {}
        }
    }
}
