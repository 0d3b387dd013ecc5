import QtQuick
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Playback

// The bottom of the player's controls. On the television the keys do everything, and it only shows how things stand.
Item {
    id: bar
    required property CustomPlayerTransportControls controls
    property int margin
    readonly property bool isDesktop: controls.inputMode === "DesktopTablet"
    readonly property bool hasButtons: isDesktop && controls.interactivityMode !== "Limited"
    readonly property bool isReloading: controls.reloadingState === "Reloading"
    readonly property bool isLive: controls.layoutType === "Live" && (controls.isLive || isReloading) // one that is over is a recording
    readonly property bool hasTimes: controls.timelineSlider.maximum > 0 && controls.remainingText !== ""
    readonly property Item liveButton: live
    readonly property Item volumeSlider: flyout.slider
    readonly property Item miniButton: mini

    component Time: Label {
        anchors.verticalCenter: parent.verticalCenter
        visible: bar.hasTimes && !bar.isLive
        font.weight: Font.DemiBold
    }

    height: isDesktop ? 184 : 168
    Rectangle { // keeps it readable over any picture
        anchors.bottom: parent.bottom
        width: parent.width
        height: 320
        gradient: Gradient {
            GradientStop { position: 0; color: Theme.fade(Theme.black, 0) }
            GradientStop { position: 0.5; color: Theme.fade(Theme.black, 0.55) }
            GradientStop { position: 1; color: Theme.fade(Theme.black, 0.88) }
        }
    }
    Timeline {
        id: timeline
        objectName: "Timeline"
        x: bar.margin
        width: parent.width - 2 * bar.margin
        controls: bar.controls
    }
    Item {
        id: line
        anchors { left: timeline.left; right: timeline.right; top: timeline.bottom }
        height: bar.isDesktop ? 100 : 64

        MouseArea { anchors.fill: parent; enabled: bar.isDesktop } // a click beside a button, or on one that is off, hides nothing
        Row {
            height: parent.height
            spacing: bar.isDesktop ? 10 : 20
            Time { text: bar.controls.elapsedText }
            Icon { // how it stands; a sign while the film plays would look like a button
                anchors.verticalCenter: parent.verticalCenter
                visible: !bar.isDesktop && (bar.controls.isPaused || bar.controls.isScrubbing)
                name: "pause"
                size: 36
            }
            Time { visible: bar.hasTimes && !bar.isLive && bar.isDesktop; text: "·"; color: Theme.textFaint; Accessible.ignored: true }
            Time { visible: bar.hasTimes && !bar.isLive && bar.isDesktop; text: "−" + bar.controls.remainingText; color: Theme.textSoft }
            Row { // at the live edge there is nothing to press
                anchors.verticalCenter: parent.verticalCenter
                visible: bar.isLive && !bar.isReloading && !live.visible
                spacing: 12
                RoundedRectangle { anchors.verticalCenter: parent.verticalCenter; width: 14; height: 14; radius: 7; color: Theme.bad }
                Label { text: MediaStrings.indicator_at_live; font.weight: Font.DemiBold }
            }
            ActionButton {
                id: live
                objectName: "GoLiveButton"
                anchors.verticalCenter: parent.verticalCenter
                height: 56
                visible: bar.isLive && !bar.isReloading && bar.controls.isGoLiveEnabled
                icon: "live"
                text: MediaStrings.indicator_at_live
                command: bar.controls.goLiveCommand
            }
        }
        Time {
            anchors.right: parent.right
            visible: bar.hasTimes && !bar.isLive && !bar.isDesktop
            text: "−" + bar.controls.remainingText
            color: Theme.textSoft
        }
        PlayerButtons { anchors.centerIn: parent; visible: bar.hasButtons; controls: bar.controls }
        ActionButton { // all that is left to do where the film may not be steered
            objectName: "ResumeButton"
            anchors.centerIn: parent
            height: 64
            visible: bar.isDesktop && !bar.hasButtons && bar.controls.isPaused
            icon: "play"
            text: Strings.btn_resume
            command: bar.controls.resumeCommand
        }
        Row {
            anchors { right: parent.right; rightMargin: -16; verticalCenter: parent.verticalCenter }
            visible: bar.hasButtons
            spacing: 8
            PlayerButton {
                id: volume
                objectName: "VolumeButton"
                icon: flyout.level > 0 ? "sound" : "sound-off"
                description: AccessibilityStrings.videoplayer_volume
                VolumeFlyout { id: flyout; button: volume; controls: bar.controls }
            }
            PlayerButton {
                objectName: "MenuButton"
                icon: "subtitles"
                description: AccessibilityStrings.videoplayer_menu
                command: bar.controls.openMenuCommand
            }
            PlayerButton {
                id: mini
                objectName: "MiniOverlayButton"
                icon: "mini-player"
                description: AccessibilityStrings.videoplayer_mini_player
                command: bar.controls.miniOverlayCommand
            }
            PlayerButton {
                objectName: "FullScreenButton"
                visible: bar.controls.isFullScreenButtonVisible
                icon: bar.controls.isFullScreenShown ? "window" : "fullscreen"
                description: bar.controls.isFullScreenShown ? AccessibilityStrings.videoplayer_leave_fullscreen : AccessibilityStrings.videoplayer_fullscreen
                command: bar.controls.fullScreenCommand
            }
        }
    }
}
