import QtQuick
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Playback

// The top of the player's controls: what plays, and the way back or to the menu.
Item {
    id: header
    required property CustomPlayerTransportControls controls
    property int margin
    readonly property bool isDesktop: controls.inputMode === "DesktopTablet"

    height: 280
    Rectangle { // keeps it readable over any picture
        anchors.fill: parent
        gradient: Gradient {
            GradientStop { position: 0; color: Theme.fade(Theme.black, 0.78) }
            GradientStop { position: 0.5; color: Theme.fade(Theme.black, 0.45) }
            GradientStop { position: 1; color: Theme.fade(Theme.black, 0) }
        }
    }
    PlayerButton {
        id: back
        objectName: "BackButton"
        x: header.margin - 20
        anchors.verticalCenter: texts.verticalCenter
        visible: header.isDesktop && header.controls.isBackButtonVisible
        icon: "back"
        description: DrevikStrings.btn_back
        command: header.controls.goBackCommand
    }
    Column {
        id: texts
        x: header.isDesktop ? back.x + back.width + 16 : header.margin
        y: Theme.safeTop
        width: (hint.visible ? hint.x - 48 : offers.x - 24) - x
        spacing: 4
        Label { width: parent.width; text: header.controls.title; font { pixelSize: Theme.title; weight: Font.Bold } }
        Row {
            spacing: 16
            PictureOrText {
                id: channel
                height: 36
                visible: String(source) !== ""
                source: header.controls.subtitleLogoUri
                text: header.controls.subtitleLogoAccessibilityText
            }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                width: texts.width - x
                visible: text.trim() !== ""
                text: header.controls.subtitle
                color: Theme.textSoft
            }
        }
        Label {
            width: parent.width
            visible: text !== ""
            text: header.controls.description
            wrapMode: Text.Wrap
            maximumLineCount: 2
            color: Theme.textSoft
            font.pixelSize: Theme.small
        }
    }
    Row { // what a title or an advertisement offers beside the film
        id: offers
        anchors { right: parent.right; rightMargin: header.margin - 16; verticalCenter: texts.verticalCenter }
        spacing: 8
        PlayerButton {
            objectName: "MoreInfoButton"
            visible: header.isDesktop && header.controls.isMoreInfoButtonVisible
            icon: "info"
            description: Strings.btn_details
            command: header.controls.moreInfoCommand
        }
        PlayerButton {
            objectName: "ShareButton"
            visible: header.isDesktop && header.controls.shareCommand !== null
            icon: "share"
            description: AccessibilityStrings.videoplayer_share
            command: header.controls.shareCommand
        }
    }
    Row {
        id: hint
        anchors { right: parent.right; rightMargin: header.margin }
        y: Theme.safeTop + 12
        spacing: 12
        visible: !header.isDesktop
        opacity: header.controls.isScrubbing ? 0 : 1
        Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }
        Icon { anchors.verticalCenter: parent.verticalCenter; name: "up"; size: 28; color: Theme.textSoft }
        Label { text: AccessibilityStrings.videoplayer_menu; color: Theme.textSoft; font.weight: Font.DemiBold }
        TapHandler { onTapped: header.controls.openMenuCommand.execute() }
    }
}
