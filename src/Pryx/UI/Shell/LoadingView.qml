import QtQuick
import Ui
import Pryx.Logic.Shell
import Pryx.Logic.Strings
import Pryx.UI.Common

// Stands in the place of a page that takes long.
Item {
    id: view
    required property PageViewModel vm
    readonly property SimpleViewModelBase page: vm as SimpleViewModelBase
    readonly property bool isWanted: !page || page.isActivationProgressEnabled || page.isProgressIndicationEnabled
    readonly property bool awaitsRows: "assets" in vm

    Column { // the ghost of the rows to come
        x: Theme.edge
        y: 120
        visible: view.isWanted && view.awaitsRows
        spacing: 96
        Accessible.role: Accessible.Indicator
        Accessible.name: AccessibilityStrings.videoplayer_loading
        SequentialAnimation on opacity {
            PropertyAction { value: 0 }
            PauseAnimation { duration: Theme.busyDelay }
            NumberAnimation { to: 1; duration: Theme.durationMedium }
        }
        Repeater {
            model: view.awaitsRows ? 4 : 0
            Row {
                spacing: 32
                Repeater {
                    model: 6
                    RoundedRectangle { width: 320; height: 180; radius: Theme.radius; color: Theme.surface }
                }
            }
        }
    }
    LoadingDots {
        anchors.centerIn: parent
        visible: view.isWanted && !view.awaitsRows
        description: AccessibilityStrings.videoplayer_loading
    }
}
