import QtQuick
import Streaming
import Pryx.UI.Common
import Pryx.UI.Playback

VideoPageCode {
    id: page
    initialFocus: controls.playButton

    Rectangle { anchors.fill: parent; color: Theme.black }
    ScaleVideoBehavior {
        anchors.fill: parent
        activeAspectRatio: page.vm.activeAspectRatio
        view: VideoView { id: video }
    }
    Label {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
        anchors.bottomMargin: page.vm.controls.isHidden ? 90 : 330
        width: Math.min(1200, parent.width - 192)
        text: video.player?.subtitle ?? ""
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        font { pixelSize: Theme.title; weight: Font.DemiBold }
        style: Text.Outline
        styleColor: Theme.fade(Theme.black, 0.75)
        Behavior on anchors.bottomMargin { NumberAnimation { duration: Theme.durationMedium } }
    }
    PlayerControls {
        id: controls
        anchors.fill: parent
        controls: page.vm.controls
        skipCommand: page.vm.skipCommand
    }
}
