import QtQuick
import Ui
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Playback

// The player's menu on the desktop: all choices side by side, above the button that opens it.
RoundedRectangle {
    id: card
    objectName: "MenuPanel"
    required property CustomPlayerTransportControls controls
    property real maximumWidth: Infinity
    property real maximumHeight: Infinity // beyond it the lists scroll
    readonly property int count: audio.visible + subtitles.visible + broadcasts.visible

    component Choices: Column {
        id: column
        property alias title: heading.text
        property var choices
        property Command command
        property bool hasList: true
        property string excuse // stands in place of the list
        width: Math.min(400, (card.maximumWidth - 48) / Math.max(1, card.count) - columns.spacing)
        spacing: 16
        Accessible.role: Accessible.List
        Accessible.name: title
        Label {
            id: heading
            Accessible.ignored: true // the list has this name
            x: 24
            height: 48
            verticalAlignment: Text.AlignVCenter
            color: Theme.textFaint
            font { pixelSize: Theme.small; weight: Font.DemiBold }
        }
        TrackList {
            width: parent.width
            height: Math.min(implicitHeight, card.maximumHeight - 112)
            visible: column.hasList && !column.excuse
            choices: column.choices
            command: column.command
        }
        Label {
            x: 24
            width: parent.width - 48
            topPadding: 20
            bottomPadding: 20
            visible: text
            text: column.excuse
            color: Theme.textSoft
            wrapMode: Text.WordWrap
        }
    }

    width: columns.width + 48
    height: columns.height + 48
    radius: 24
    color: Theme.raised
    Shadow { z: -1 }
    MouseArea { anchors.fill: parent } // a click beside a choice closes nothing
    Row {
        id: columns
        x: 24
        y: 24
        spacing: 16
        Choices {
            id: audio
            visible: card.controls.isAudioMenuVisible
            title: Strings.nav_audio
            choices: card.controls.audioChoices
            command: card.controls.audioTrackCommand
        }
        Choices {
            id: subtitles
            visible: hasList || excuse !== "" || card.controls.isTimedTextToggleVisible
            title: Strings.nav_subtitles
            hasList: card.controls.isTimedTextMenuVisible
            choices: card.controls.timedTextChoices
            command: card.controls.timedTextTrackCommand
            excuse: card.controls.isTimedTextSelectionAvailable ? "" : MediaStrings.subtitles_not_available
            ListRow {
                objectName: "CaptionSwitch"
                role: Accessible.Button
                width: parent.width
                visible: card.controls.isTimedTextToggleVisible
                text: card.controls.timedTextToggleText
                command: card.controls.timedTextToggleCommand
            }
        }
        Choices {
            id: broadcasts
            visible: card.controls.areBroadcastOptionsVisible
            title: MediaStrings.broadcasts_menu
            choices: card.controls.broadcastChoices
            command: card.controls.broadcastCommand
        }
    }
    PlayerButton {
        objectName: "CloseMenuButton"
        anchors { right: parent.right; top: parent.top; margins: 24 }
        size: 48
        icon: "close"
        description: AccessibilityStrings.videoplayer_close_menu
        command: card.controls.closeMenuCommand
    }
}
