import QtQuick
import Streaming
import Ui
import Pryx.UI.Common
import Pryx.UI.Playback
import Pryx.UI.Shell

VideoPageCode {
    id: page
    videoView: video
    playerControls: controls
    initialFocus: controls
    restoresFocus: false
    onReady: ConnectedAnimations.tryStart("VideoPage", picture)

    Connections {
        target: page.vm
        function onIsGoingUpNextChanged() { ConnectedAnimations.prepare("UpNextPage", picture) }
    }

    Rectangle { anchors.fill: parent; color: Theme.black }
    ScaleVideoBehavior {
        id: picture
        anchors.fill: parent
        isScaling: page.vm.scaleVideo
        activeAspectRatio: page.vm.activeAspectRatio
        view: VideoView { id: video }
    }
    PlayerControls {
        id: controls
        anchors.fill: parent
        controls: page.vm.controls
        waitingText: page.vm.progressIndicationText

        SkipButton {
            readonly property bool makesRoom: notes.bottomCenter.count > 0 && page.width < 1500 // a note is as wide
            anchors { right: parent.right; rightMargin: controls.margin; bottom: parent.bottom }
            anchors.bottomMargin: !controls.isShown ? 2 * Theme.safeTop
                : controls.barHeight + Theme.gap + (makesRoom ? 94 : 0)
            Behavior on anchors.bottomMargin { NumberAnimation { duration: Theme.durationMedium; easing.type: Easing.OutCubic } }
            buttons: page.vm.skipButtons
            isCovered: page.vm.controls.isMenuOpen || page.vm.controls.isVolumeFlyoutOpen || controls.isCompact
            restingPlace: controls
        }
    }
    NotificationLayerCode { id: notes } // shows none: it only tells which notes are open
    SubtitleView {
        anchors.fill: parent
        player: video.player
        makesRoom: controls.isShown
        isCompact: controls.isCompact
        hasNotice: page.vm.controls.isFlashMessageShown || notes.bottomCenter.count > 0
        visible: !page.vm.controls.isMenuOpen && !page.vm.controls.isScrubbing
    }
}
