import QtQuick
import Ui
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Playback

// Mute and volume, above their button.
Flyout {
    id: flyout
    required property CustomPlayerTransportControls controls
    readonly property real level: controls.isMuted ? 0 : controls.volume
    readonly property Item slider: track

    function setLevel(value: real) {
        controls.volume = Math.round(Math.max(0, Math.min(1, value)) * 100) / 100
        controls.isMuted = controls.volume === 0
    }

    function turn(by: real) { // by a key
        if (by > 0 || !controls.isMuted)
            setLevel(level + by)
        if (!track.activeFocus) // else a screen reader follows the value
            Announcer.say(track.value)
    }

    anchors.bottomMargin: 64 // above the timeline
    radius: height / 2
    onIsOpenChanged: controls.isVolumeFlyoutOpen = isOpen
    Connections {
        target: flyout.controls
        function onIsVolumeFlyoutOpenChanged() {
            if (!flyout.controls.isVolumeFlyoutOpen && flyout.controls.isPaused && flyout.hasFocusNear())
                FocusManager.tryFocus(flyout.button) // it has closed by itself, and the controls stay
            flyout.isOpen = flyout.controls.isVolumeFlyoutOpen
        }
    }

    Item {
        width: 320
        height: 48
        MouseArea {
            anchors { fill: parent; margins: -20 }
            onWheel: wheel => flyout.setLevel(flyout.level + wheel.angleDelta.y / 120 * 0.05)
        }
        PlayerButton {
            id: mute
            objectName: "MuteButton"
            x: -8
            anchors.verticalCenter: parent.verticalCenter
            size: 64
            icon: flyout.level > 0 ? "sound" : "sound-off"
            description: flyout.controls.isMuted ? AccessibilityStrings.videoplayer_unmute : AccessibilityStrings.videoplayer_mute
            command: flyout.controls.muteCommand
        }
        Item {
            id: track
            objectName: "VolumeSlider"
            // For screen readers
            readonly property real value: Math.round(flyout.level * 100)
            readonly property real minimumValue: 0
            readonly property real maximumValue: 100
            anchors { left: mute.right; right: parent.right; leftMargin: 20; rightMargin: 20 }
            height: parent.height
            activeFocusOnTab: true
            Keys.onLeftPressed: flyout.turn(-0.05)
            Keys.onDownPressed: flyout.turn(-0.05)
            Keys.onRightPressed: flyout.turn(0.05)
            Keys.onUpPressed: flyout.turn(0.05)
            Accessible.role: Accessible.Slider
            Accessible.name: AccessibilityStrings.videoplayer_volume

            Rectangle {
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width
                height: 6
                radius: 3
                color: Theme.glassLit
                Rectangle { width: parent.width * flyout.level; height: 6; radius: 3; color: Theme.accent }
            }
            RoundedRectangle {
                x: track.width * flyout.level - width / 2
                anchors.verticalCenter: parent.verticalCenter
                width: 24
                height: width
                radius: width / 2
                color: Theme.text
                FocusRing { target: track; targetRadius: 12 }
            }
            MouseArea {
                anchors { fill: parent; leftMargin: -16; rightMargin: -16; topMargin: -20; bottomMargin: -20 } // as high as the panel
                onPressed: event => flyout.setLevel((event.x - 16) / track.width)
                onPositionChanged: event => flyout.setLevel((event.x - 16) / track.width)
            }
        }
    }
}
