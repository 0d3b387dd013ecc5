import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.Media.Controls
import Pryx.UI.Common
import Pryx.UI.Playback

PlayerControlsCode {
    id: view
    readonly property bool isShown: !controls.isHidden
    readonly property bool isWide: width > 1700  // there is room for words
    readonly property bool isFull: controls.interactivityMode !== "Limited"
    readonly property int margin: 96
    readonly property Item playButton: playPause
    property string spokenTime                   // when focus came: a name that changes is read again and again

    function describe(text) { return Strings.fill(text, {time: spokenTime, playhead_time: spokenTime}) }
    Element.onGotFocus: spokenTime = controls.elapsedText

    HoverHandler {
        readonly property point position: point.position // `point` also changes while the mouse rests
        cursorShape: view.isShown ? Qt.ArrowCursor : Qt.BlankCursor
        onPositionChanged: if (FocusManager.usesPointer) view.controls.show()
    }
    // The film itself. While the controls are hidden it lies over them: a finger finds no more than an eye does.
    MouseArea {
        anchors.fill: parent
        z: view.isShown ? -1 : 1
        onClicked: event => {
            if (event.source === Qt.MouseEventNotSynthesized)
                view.controls.playPauseCommand.execute()
            else if (view.isShown)
                view.controls.hide()
            else
                view.controls.show()
        }
        onDoubleClicked: {
            view.controls.playPauseCommand.execute() // takes back what the first click did
            view.controls.fullScreenCommand.execute()
        }
    }
    WaitingRing { anchors.centerIn: parent; visible: view.controls.isWaiting }

    Item {
        id: panel
        anchors { fill: parent; margins: view.controls.panelMargin }
        opacity: view.isShown ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: view.isShown ? Theme.durationShort : Theme.durationMedium } }

        // Shades keep everything readable over any picture.
        Rectangle {
            width: parent.width
            height: 320
            gradient: Gradient {
                GradientStop { position: 0; color: Theme.fade(Theme.black, 0.72) }
                GradientStop { position: 1; color: Theme.fade(Theme.black, 0) }
            }
        }
        Rectangle {
            anchors.bottom: parent.bottom
            width: parent.width
            height: 560
            gradient: Gradient {
                GradientStop { position: 0; color: Theme.fade(Theme.black, 0) }
                GradientStop { position: 0.55; color: Theme.fade(Theme.black, 0.6) }
                GradientStop { position: 1; color: Theme.fade(Theme.black, 0.9) }
            }
        }

        Row {
            x: view.margin
            y: 64
            width: parent.width - 2 * view.margin
            spacing: 28
            ActionButton {
                id: back
                visible: command && view.controls.isBackButtonVisible
                icon: "back"
                description: DrevikStrings.btn_back
                command: view.controls.goBackCommand
            }
            Column {
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width - back.width - info.width - 2 * parent.spacing
                spacing: 4
                Label {
                    width: parent.width
                    text: view.controls.title
                    font { pixelSize: Theme.title; weight: Font.Bold }
                }
                Label {
                    width: parent.width
                    visible: text
                    text: view.controls.description
                    color: Theme.textSoft
                    font.pixelSize: Theme.small
                }
            }
            ActionButton {
                id: info
                visible: command && view.controls.isMoreInfoButtonVisible
                icon: "info"
                description: Strings.nav_details
                command: view.controls.moreInfoCommand
            }
        }

        Timeline {
            id: timeline
            objectName: "Timeline"
            anchors { left: parent.left; right: parent.right; bottom: times.top; bottomMargin: 2 }
            anchors { leftMargin: view.margin; rightMargin: view.margin }
            controls: view.controls
        }
        Item {
            id: times
            anchors { left: timeline.left; right: timeline.right; bottom: buttons.top; bottomMargin: 12 }
            height: elapsed.height
            Label {
                id: elapsed
                text: view.controls.elapsedText
                font { pixelSize: Theme.small; weight: Font.DemiBold }
            }
            Label {
                anchors.right: parent.right
                text: view.controls.durationText
                color: Theme.textSoft
                font { pixelSize: Theme.small; weight: Font.DemiBold }
            }
        }

        Row {
            id: buttons
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 64 }
            spacing: 24
            visible: view.isFull
            component Round: ActionButton { anchors.verticalCenter: parent.verticalCenter; iconSize: 36 }
            Round {
                icon: "rewind"
                description: view.describe(AccessibilityStrings.videoplayer_rewind_x1)
                command: view.controls.rewindCommand
            }
            Round {
                icon: "skip-back"
                description: view.describe(AccessibilityStrings.videoplayer_skipped_back10)
                command: view.controls.replayCommand
            }
            ActionButton {
                id: playPause
                objectName: "PlayPause"
                height: 92
                icon: view.controls.isPlaying ? "pause" : "play"
                iconSize: 44
                isPrimary: true
                description: view.controls.isPlaying
                             ? view.describe(AccessibilityStrings.videoplayer_playhead)
                             : Strings.btn_play
                command: view.controls.playPauseCommand
            }
            Round {
                icon: "skip-forward"
                description: view.describe(AccessibilityStrings.videoplayer_skipped_forward10)
                command: view.skipCommand
                parameter: 10
            }
            Round {
                icon: "fast-forward"
                description: view.describe(AccessibilityStrings.videoplayer_fastforward_x1)
                command: view.controls.fastForwardCommand
            }
        }
        Row {
            anchors { left: timeline.left; verticalCenter: buttons.verticalCenter }
            spacing: 16
            visible: view.controls.isLive && view.isFull
            ActionButton {
                icon: "live"
                text: MediaStrings.indicator_at_live
                command: view.controls.goLiveCommand
                enabled: view.controls.isGoLiveEnabled
            }
            ActionButton {
                visible: !view.controls.timelineSlider.isEnabled // the viewer has fallen out of the live window
                text: Strings.btn_resume
                command: view.controls.resumeCommand
            }
        }
        Row {
            id: choices
            anchors { right: timeline.right; verticalCenter: buttons.verticalCenter }
            spacing: 16
            visible: view.isFull
            ActionButton {
                objectName: "AudioTracksButton"
                visible: view.controls.isAudioMenuVisible
                icon: "speech"
                text: view.isWide ? Strings.nav_audio : ""
                description: Strings.nav_audio
                enabled: view.controls.audioTrackCommand.isEnabled
                onClicked: view.controls.openMenu = TrackMenus.Audio
            }
            ActionButton {
                objectName: "TimedTextTracksButton"
                visible: view.controls.isTimedTextMenuVisible
                icon: "subtitles"
                text: view.isWide ? Strings.subtitles_media_player : ""
                description: Strings.subtitles_media_player
                enabled: view.controls.timedTextTrackCommand.isEnabled
                onClicked: view.controls.openMenu = TrackMenus.TimedText
            }
            ActionButton {
                visible: view.controls.isTimedTextToggleVisible
                icon: "subtitles"
                isPrimary: view.controls.isTimedTextToggled
                description: view.controls.timedTextToggleText
                command: view.controls.timedTextToggleCommand
            }
            ActionButton {
                visible: !Theme.isTenFoot && view.controls.isFullScreenButtonVisible
                icon: view.controls.isFullScreenShown ? "window" : "fullscreen"
                description: AccessibilityStrings.videoplayer_fullscreen
                command: view.controls.fullScreenCommand
            }
        }
        TrackMenu {
            objectName: "TrackMenu"
            readonly property bool isOfAudio: view.controls.openMenu === TrackMenus.Audio
            anchors { right: choices.right; bottom: choices.top; bottomMargin: 24 }
            visible: view.controls.openMenu !== TrackMenus.None
            title: isOfAudio ? Strings.nav_audio : Strings.subtitles_media_player
            choices: isOfAudio ? view.controls.audioChoices : view.controls.timedTextChoices
            command: isOfAudio ? view.controls.audioTrackCommand : view.controls.timedTextTrackCommand
            maximumHeight: choices.y - 2 * anchors.bottomMargin
            onClosed: view.controls.openMenu = TrackMenus.None
        }
    }
}
