import QtQuick
import Ui
import Pryx.Logic.Shell
import Pryx.Logic.Strings
import Pryx.UI.Common

// What every page puts around its content. While the page works, it says so over the content; before it is shown and
// when it cannot be, others stand in its place: see LoadingView and ErrorView.
Item {
    id: place
    required property SimpleViewModelBase vm
    default property alias content: sheet.data

    anchors.fill: parent
    onVisibleChanged: if (visible) arriving.restart()
    NumberAnimation { id: arriving; target: place; property: "opacity"; from: 0; to: 1; duration: Theme.durationShort }
    Item {
        id: sheet
        anchors.fill: parent
        property Item focused // gets focus again after the content was hidden
        visible: !place.vm.isPageContentHidden
        Element.onGotFocus: source => focused = source
        Connections {
            target: place.vm
            function onIsPageContentHiddenChanged() { refocusing.restart() }
        }
        Timer { id: refocusing; interval: 0; onTriggered: sheet.refocus() }
        function refocus() {
            if (visible && !Window.activeFocusItem?.activeFocusOnTab && !FocusManager.tryFocus(focused))
                FocusManager.tryFocus(sheet)
        }
        opacity: place.vm.isProgressIndicationEnabled ? 0.12 : 1   // the dots stand over it
        Behavior on opacity {
            id: dimming
            SequentialAnimation {
                PauseAnimation { duration: dimming.targetValue < 1 ? Theme.busyDelay : 0 }
                NumberAnimation { duration: Theme.durationMedium }
            }
        }
    }
    Column {
        anchors.centerIn: parent
        visible: place.vm.isProgressIndicationEnabled
        spacing: 40
        LoadingDots {
            anchors.horizontalCenter: parent.horizontalCenter
            description: place.vm.progressIndicationText || AccessibilityStrings.videoplayer_loading
        }
        Label {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: text.trim()
            text: place.vm.progressIndicationText
            font { pixelSize: Theme.heading; weight: Font.DemiBold }
        }
    }
}
