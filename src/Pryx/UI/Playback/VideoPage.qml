import QtQuick
import Streaming
import Pryx.UI.Common
import Pryx.UI.Playback

VideoPageCode {
    id: page
    initialFocus: controls

    Rectangle { anchors.fill: parent; color: Theme.black }
    ScaleVideoBehavior {
        anchors.fill: parent
        activeAspectRatio: page.vm.activeAspectRatio
        view: VideoView { id: video }
    }
    PlayerControls {
        id: controls
        anchors.fill: parent
        controls: page.vm.controls
    }
    SubtitleView {
        anchors.fill: parent
        player: video.player
        makesRoom: controls.isShown
        visible: !page.vm.controls.isMenuOpen
    }
}
