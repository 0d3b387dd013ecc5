import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Startup
import QuillonPlus.Shell

MainPageCode {
    Frame {
        objectName: "MainFrame"
        anchors.fill: parent
        errorView: StartErrorView {}
    }
}
