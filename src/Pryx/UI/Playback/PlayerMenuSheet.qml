import QtQuick
import Ui
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Playback

// The player's menu on the television: up brings it down from the top, and down leads through it and out again.
Item {
    id: sheet
    required property CustomPlayerTransportControls controls
    readonly property Item currentTab: controls.menuTab === PlayerMenu.Broadcasts ? broadcasts
                                     : controls.menuTab === PlayerMenu.Audio && controls.isAudioMenuVisible ? audio : subtitles

    component Tab: MenuTab {
        id: page
        required property int tab
        textSize: Theme.heading
        height: 72
        role: Accessible.PageTab
        isCurrent: sheet.currentTab === page
        onActiveFocusChanged: if (activeFocus) sheet.controls.menuTab = tab
    }
    component Choices: TrackList {
        y: tabs.y + tabs.height + 32
        width: sheet.width
        isRow: true
        inset: Theme.safeSide
        Element.xyUp: sheet.currentTab
    }

    Rectangle {
        width: parent.width
        height: 680
        gradient: Gradient {
            GradientStop { position: 0; color: Theme.fade(Theme.background, 0.96) }
            GradientStop { position: 0.35; color: Theme.fade(Theme.background, 0.86) }
            GradientStop { position: 0.55; color: Theme.fade(Theme.background, 0.58) }
            GradientStop { position: 0.8; color: Theme.fade(Theme.background, 0.16) }
            GradientStop { position: 1; color: Theme.fade(Theme.background, 0) }
        }
    }
    Row {
        id: tabs
        x: Theme.safeSide
        y: Theme.safeTop + 16
        spacing: Theme.gap
        Element.closedEdges: Qt.LeftEdge | Qt.RightEdge
        Element.onGettingFocus: change => {
            if (change.oldElement?.parent !== tabs && change.state !== Input.Pointer)
                change.trySetNewFocusedElement(sheet.currentTab)
        }
        Element.onGotFocus: sheet.controls.isMenuTabFocused = true
        Element.onLostFocus: sheet.controls.isMenuTabFocused = false
        Tab { id: audio; tab: PlayerMenu.Audio; visible: sheet.controls.isAudioMenuVisible; text: Strings.nav_audio }
        Tab {
            id: subtitles
            tab: PlayerMenu.TimedText
            text: Strings.nav_subtitles
            description: sheet.controls.isTimedTextSelectionAvailable ? text : text + ", " + MediaStrings.subtitles_not_available
        }
        Tab {
            id: broadcasts
            tab: PlayerMenu.Broadcasts
            visible: sheet.controls.areBroadcastOptionsVisible
            text: MediaStrings.broadcasts_menu
        }
    }
    Choices {
        visible: audio.isCurrent
        choices: sheet.controls.audioChoices
        command: sheet.controls.audioTrackCommand
    }
    Choices {
        id: subtitleChoices
        visible: subtitles.isCurrent && sheet.controls.isTimedTextMenuVisible && sheet.controls.isTimedTextSelectionAvailable
        choices: sheet.controls.timedTextChoices
        command: sheet.controls.timedTextTrackCommand
    }
    ActionButton {
        objectName: "CaptionSwitch"
        x: Theme.safeSide
        anchors.verticalCenter: subtitleChoices.verticalCenter
        visible: subtitles.isCurrent && sheet.controls.isTimedTextToggleVisible
        text: sheet.controls.timedTextToggleText
        command: sheet.controls.timedTextToggleCommand
        Element.xyUp: sheet.currentTab
    }
    Choices {
        visible: broadcasts.isCurrent
        choices: sheet.controls.broadcastChoices
        command: sheet.controls.broadcastCommand
    }
    Label {
        x: Theme.safeSide + 16
        anchors.verticalCenter: subtitleChoices.verticalCenter
        visible: subtitles.isCurrent && !sheet.controls.isTimedTextSelectionAvailable
        text: MediaStrings.subtitles_not_available
        color: Theme.textSoft
    }
}
