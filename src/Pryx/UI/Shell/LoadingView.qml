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

    LoadingDots {
        anchors.centerIn: parent
        visible: view.isWanted
        description: AccessibilityStrings.videoplayer_loading
    }
}
