import QtQuick
import Ui
import Pryx.UI.Common

// The name of the service, and a sign of life when the start takes longer than usual.
Item {
    id: view
    property PageViewModel vm

    Logo {
        id: name
        anchors.centerIn: parent
        size: 96
    }
    LoadingDots { anchors { horizontalCenter: parent.horizontalCenter; top: name.bottom; topMargin: 64 } }
}
