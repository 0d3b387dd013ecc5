import QtQuick
import Ui
import Pryx.Logic.Common
import Pryx.Logic.Strings
import Pryx.UI.Common

// Stands in the place of a page that takes long. A page that is quick never flashes it.
Item {
    id: view
    required property PageViewModel vm
    readonly property bool isWanted: (vm as SimpleViewModelBase)?.isActivationProgressEnabled ?? true

    LoadingDots {
        id: dots
        anchors.centerIn: parent
        visible: view.isWanted
        description: AccessibilityStrings.videoplayer_loading
        SequentialAnimation on opacity {
            PropertyAction { value: 0 }
            PauseAnimation { duration: 400 }
            NumberAnimation { to: 1; duration: Theme.calm }
        }
    }
}
