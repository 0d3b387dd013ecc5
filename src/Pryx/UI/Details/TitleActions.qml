import QtQuick
import Ui
import Pryx.Logic.Details
import Pryx.Logic.Strings
import Pryx.UI.Common

// How far the user has come with a title, and its buttons. Those of the page stand `before` and `after` them.
Column {
    id: actions
    required property TitlePageViewModelBase vm
    property bool canPlay: vm.content !== null
    property alias before: before.data
    property alias after: after.data
    property bool hasButtonBefore: false

    width: parent.width
    spacing: Theme.gap
    topPadding: 8

    Row {
        visible: actions.vm.canRestart
        spacing: 20
        ProgressLine { anchors.verticalCenter: parent.verticalCenter; width: 280; height: 6; progress: actions.vm.watchedShare }
        Label { text: actions.vm.remainingTimeDescription; color: Theme.textSoft; font.pixelSize: Theme.small }
    }
    Row {
        spacing: 16
        Element.closedEdges: Qt.LeftEdge | Qt.RightEdge

        Row { id: before; visible: actions.hasButtonBefore }
        ActionButton {
            objectName: "Play"
            visible: actions.canPlay
            isPrimary: true
            icon: "play"
            text: actions.vm.playButtonLabel
            description: actions.vm.playButtonAccessibleString
            command: actions.vm.playSelectedCommand
            parameter: actions.vm.content
            isBusy: activeFocus && command.isExecuting
        }
        ActionButton {
            objectName: "Restart"
            visible: actions.vm.canRestart
            icon: "restart"
            text: Strings.btn_details_restart
            description: AccessibilityStrings.details_restart
            command: actions.vm.restartSelectedCommand
            parameter: actions.vm.content
            onVisibleChanged: if (!visible && activeFocus) gone.start() // the next episode has not begun

            Timer { id: gone; interval: 0; onTriggered: FocusManager.tryFocus(actions) }
        }
        ActionButton {
            objectName: "Trailer"
            visible: actions.vm.trailer !== null
            isPrimary: actions.vm.shouldShowTrailerWithIcon
            icon: isPrimary ? "play" : ""
            text: Strings.btn_play_trailer
            command: actions.vm.playSelectedCommand
            parameter: actions.vm.trailer
            isBusy: false
        }
        SilentToggleButton {
            objectName: "Watchlist"
            isChecked: actions.vm.isInWatchlist
            text: actions.vm.shouldShowWatchlistWithLabel ? Strings.nav_watchlist : ""
            description: actions.vm.isInWatchlist ? AccessibilityStrings.details_watchlist_remove
                                                  : AccessibilityStrings.details_watchlist
            command: actions.vm.modifyWatchlistCommand
        }
        Row { id: after }
    }
}
