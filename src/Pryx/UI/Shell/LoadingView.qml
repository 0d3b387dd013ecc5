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
    readonly property bool awaitsRows: "assets" in vm || awaitsTitle
    readonly property bool awaitsFew: "enlargesFew" in vm // in a grid of larger tiles
    readonly property bool awaitsGrid: awaitsFew || "selectedCategory" in vm // dense, below its categories
    readonly property int mostColumns: awaitsFew ? 3 : 5
    readonly property int margins: Theme.edge + Theme.farEdge
    readonly property int columns: awaitsGrid ? Math.max(2, Math.floor(mostColumns * (width - margins) / (1920 - margins))) : 6
    readonly property real tileWidth: awaitsGrid ? (width - margins - (columns - 1) * Theme.tileGap) / columns : 320
    readonly property var collection: vm // the page of a collection knows what stands above its rows
    readonly property bool awaitsTitle: "playSelectedCommand" in vm || collection?.beginsWithArtwork === true
    readonly property real rowsTop: awaitsTitle ? Math.max(520, height * 0.6) : Theme.headingTop + Theme.title + Theme.rowGap

    component Plate: RoundedRectangle { radius: Theme.radius; color: Theme.surface }

    Item { // the ghost of what is to come
        id: ghost
        anchors.fill: parent
        visible: view.isWanted && view.awaitsRows
        Accessible.role: Accessible.Indicator
        Accessible.name: AccessibilityStrings.videoplayer_loading
        Timer {
            interval: 2000
            running: ghost.visible
            onTriggered: if (FocusManager.isReachable(ghost)) Announcer.say(AccessibilityStrings.videoplayer_loading)
        }
        SequentialAnimation on opacity {
            PropertyAction { value: 0 }
            PauseAnimation { duration: Theme.busyDelay }
            NumberAnimation { to: 1; duration: Theme.durationMedium }
        }
        Column {
            x: Theme.edge
            y: view.rowsTop - height - Theme.rowGap
            visible: view.awaitsTitle
            spacing: Theme.gap
            Plate { width: 480; height: 120 }
            Plate { width: 640; height: 64 }
            Row {
                spacing: Theme.gap
                Plate { width: 180; height: Theme.control }
                Plate { visible: "playSelectedCommand" in view.vm; width: 180; height: Theme.control }
            }
        }
        Column {
            x: Theme.edge
            y: view.rowsTop
            spacing: view.awaitsGrid ? Theme.tileGap : 96
            Repeater {
                model: "assets" in view.vm ? 6 : 0 // what stands below a title, only its own page knows
                Row {
                    spacing: Theme.tileGap
                    Repeater { model: view.columns; Plate { width: view.tileWidth; height: Math.round(width / 1.78) } }
                }
            }
        }
    }
    LoadingDots {
        id: dots
        anchors.centerIn: parent
        visible: view.isWanted && !view.awaitsRows
        description: AccessibilityStrings.videoplayer_loading
    }
    Label {
        anchors { horizontalCenter: parent.horizontalCenter; top: dots.bottom; topMargin: 40 }
        visible: dots.visible && text !== ""
        opacity: dots.opacity
        text: view.page?.progressIndicationText ?? ""
        color: Theme.textSoft
        onVisibleChanged: if (visible) Announcer.say(text)
    }
    PagingButton { // a film's own way back comes with its controls
        x: Theme.backButtonMargin
        y: x
        objectName: "LeaveLoading"
        isForward: false
        visible: "skipButtons" in view.vm && FocusManager.usesPointer
        onClicked: FocusManager.requestBack()
    }
}
