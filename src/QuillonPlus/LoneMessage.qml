import QtQuick
import Pryx.Logic.Shell
import Pryx.UI.Common
import Pryx.UI.Shell

// All that a start can show when it cannot go on.
Rectangle {
    id: view
    required property MessageViewModel message
    required property bool isTenFoot

    color: Theme.background
    ScaledLayout {
        anchors.fill: parent
        isTenFoot: view.isTenFoot
        MessageControl {
            anchors.centerIn: parent
            width: Math.min(900, parent.width - 2 * Theme.edge)
            isCentered: true
            icon: "warning"
            message: view.message
        }
    }
}
