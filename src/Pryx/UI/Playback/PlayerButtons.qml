import QtQuick
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Playback

// Back, play or pause, forward.
Row {
    id: buttons
    required property CustomPlayerTransportControls controls
    property int size: 72

    spacing: size / 3
    PlayerButton {
        objectName: "SkipBackButton"
        anchors.verticalCenter: parent.verticalCenter
        size: buttons.size
        icon: "turn-back"
        number: buttons.controls.skipSeconds
        description: Strings.fill(AccessibilityStrings.videoplayer_skip_back, {seconds: number})
        command: buttons.controls.skipBackCommand
    }
    PlayerButton {
        objectName: "PlayPause"
        readonly property bool plays: buttons.controls.isPaused || buttons.controls.isScrubbing
        size: buttons.size * 7 / 6
        isFilled: true
        isSilent: true // the place is said
        icon: plays ? "play" : "pause"
        description: plays ? Strings.btn_play : AccessibilityStrings.videoplayer_pause
        command: buttons.controls.playPauseCommand
    }
    PlayerButton {
        objectName: "SkipForwardButton"
        anchors.verticalCenter: parent.verticalCenter
        size: buttons.size
        enabled: !buttons.controls.isLive || buttons.controls.isGoLiveEnabled
        icon: "turn-forward"
        number: buttons.controls.skipSeconds
        description: Strings.fill(AccessibilityStrings.videoplayer_skip_forward, {seconds: number})
        command: buttons.controls.skipForwardCommand
    }
}
