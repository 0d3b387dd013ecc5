import QtQuick
import Pryx.Logic.Details
import Pryx.Logic.Strings
import Pryx.UI.Common

// Watching together: how far a group has come shows below the icon, and a note beside it says what it is for.
ActionButton {
    id: button
    required property TandroButtonViewModel vm

    objectName: "WatchTogether"
    visible: vm.isVisible
    icon: "people"
    description: vm.accessibleName
    caption: vm.isTooltipVisible ? "" : AccessibilityStrings.details_tandro_default_btn

    ProgressLine {
        anchors { bottom: parent.bottom; bottomMargin: 10; horizontalCenter: parent.horizontalCenter }
        visible: button.vm.isInProgress && progress > 0
        width: 28
        color: Theme.fade(button.ink, 0.3)
        progress: button.vm.watchedShare
    }
    RoundedRectangle {
        anchors { left: parent.right; leftMargin: 20; verticalCenter: parent.verticalCenter }
        width: note.contentWidth + 40 // its lines are balanced
        height: note.height + 28
        radius: Theme.radius
        color: Theme.raised
        visible: opacity > 0
        opacity: button.vm.isTooltipVisible ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.durationMedium } }

        BalancedLabel {
            id: note
            x: 20
            anchors.verticalCenter: parent.verticalCenter
            width: Math.min(implicitWidth, 400)
            text: button.vm.tooltipText
            font.pixelSize: Theme.small
            Accessible.ignored: true // the button says it
        }
    }
}
