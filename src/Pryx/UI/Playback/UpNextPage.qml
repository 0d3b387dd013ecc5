import QtQuick
import Streaming
import Ui
import Pryx.Logic.CoViewing
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Playback
import Pryx.UI.Shell
import Pryx.UI.Tiles

UpNextPageCode {
    id: page
    mustBeSeen: true
    videoView: video
    readonly property int layout: vm.upNextContentState
    readonly property bool isHosting: layout === UpNextContentStates.TandroEpisode
    readonly property bool isInGroup: isHosting || layout === UpNextContentStates.TandroGuest
                                      || layout === UpNextContentStates.TandroComplete
    readonly property real playerWidth: Math.min(640, Math.round(width / 3))

    function stopCountdown() { vm.stopAutoStartCountdownCommand.execute() }

    initialFocus: !isInGroup ? play : isHosting ? playTogether : leave
    restoresFocus: false
    Keys.onSpacePressed: stopCountdown() // which was to pause the film
    onIsHostingChanged: if (isHosting && isReady) promoted.start()
    narrated: isInGroup ? [header, title] : [eyebrow]
    onReady: if (vm.isMediaPlayerShown) ConnectedAnimations.tryStart("UpNextPage", player)

    Timer { id: promoted; interval: 0; onTriggered: FocusManager.tryFocus(playTogether) } // the user has become host
    Connections {
        target: page.vm
        function onIsReturningToVideoChanged() { ConnectedAnimations.prepare("VideoPage", player) }
        function onIsMediaPlayerShownChanged() { if (player.activeFocus) FocusManager.tryFocus(page.initialFocus) }
    }

    TitleFrame {
        vm: page.vm
        backdrop: page.vm.backgroundImageUri
        titleArt: page.vm.logoImageUri
        title: page.vm.logoText
        titleShare: page.isInGroup ? 0.3 : 0.42

        Column {
            width: parent.width
            spacing: 8
            Label {
                id: eyebrow
                width: parent.width
                text: page.vm.becauseYouWatchedTitle || page.vm.sneakPeekText || AccessibilityStrings.postplay_pageload
                visible: !page.isInGroup
                color: Theme.accent
                font.weight: Font.DemiBold
                Accessible.name: (page.vm.accessibleTitleText || AccessibilityStrings.postplay_pageload) + " "
                                 + page.vm.becauseYouWatchedTitle + page.vm.sneakPeekText
            }
            Heading { id: header; text: page.vm.tandroHeader }
            Heading {
                id: title
                text: page.vm.titleText
                topPadding: page.isInGroup ? 16 : 0
                font.pixelSize: page.isInGroup ? Theme.heading : Theme.title
            }
        }
        Row {
            visible: !page.isInGroup
            spacing: 16
            Repeater {
                model: page.vm.ratings
                PictureOrText {
                    required property var modelData
                    anchors.verticalCenter: parent.verticalCenter
                    height: Theme.tiny + 12
                    source: modelData.imageUri ?? ""
                    text: modelData.accessibilityText ?? ""
                }
            }
            Label {
                readonly property string runtime: page.layout === UpNextContentStates.UpNextSeries ? "" : page.vm.runtime
                readonly property string separator: page.vm.releaseYear && runtime ? ` ${Strings.bullet_separator} ` : ""
                anchors.verticalCenter: parent.verticalCenter
                text: page.vm.releaseYear + separator + runtime
                color: Theme.textSoft
                font.weight: Font.DemiBold
            }
        }
        Paragraph {
            width: Math.min(parent.width, player.x - Theme.edge - 2 * Theme.gap)
            text: page.vm.description || page.vm.tandroSubheader
            maximumLineCount: 3
        }
        Row {
            visible: page.isInGroup
            width: parent.width // the members come a moment later, and move nothing
            height: anybody.implicitHeight
            spacing: Theme.gap
            AvatarControl { id: anybody; visible: false; showsName: true }
            Repeater {
                model: page.vm.tandroProfiles
                AvatarControl {
                    required property TandroProfileItemViewModel item
                    avatarUri: item.avatarUri
                    profileName: item.displayName
                    showsName: true
                }
            }
        }
        Row {
            topPadding: 16
            spacing: 16
            ActionButton {
                id: play
                objectName: "PlayButton"
                ignoresSpace: page.vm.isAutoStart // it stops the countdown first
                visible: !page.isInGroup
                width: Math.max(implicitWidth + countdown.width + 7, 288) // the numbers move nothing
                icon: "play"
                isPrimary: true
                text: page.vm.playButtonLabel
                extras: TextAnimatingControl {
                    id: countdown
                    objectName: "Countdown"
                    visible: page.vm.isAutoStart
                    text: page.vm.autoPlayTimeRemainingText
                    color: play.ink
                    Accessible.ignored: true
                }
                description: page.vm.playButtonAccessibilityLabel
                command: page.vm.playUpNextCommand
            }
            ActionButton {
                objectName: "MoreButton"
                visible: !page.isInGroup
                text: page.vm.moreButtonLabel
                command: page.vm.moreCommand
                onActiveFocusChanged: if (activeFocus) page.stopCountdown()
            }
            ActionButton {
                id: playTogether
                objectName: "TandroNextEpisodeButton"
                visible: page.isHosting
                icon: "play"
                isPrimary: true
                text: Strings.tandro_player_postplay_nextepisode_cta
                command: page.vm.tandroPlayUpNextCommand
            }
            ActionButton {
                id: leave
                objectName: "LeaveTandroButton"
                visible: page.isInGroup
                icon: "leave"
                text: Strings.tandro_player_postplay_leave_cta
                command: page.vm.leaveTandroCommand
            }
        }
    }
    TapHandler { onTapped: page.stopCountdown() } // a click beside the buttons

    MediaPlayerButton {
        id: player
        objectName: "MediaPlayerButton"
        anchors { right: parent.right; rightMargin: Theme.safeSide; bottom: parent.bottom; bottomMargin: Theme.safeSide }
        width: page.playerWidth
        height: Math.round(width * 9 / 16)
        opacity: page.vm.isMediaPlayerShown ? 1 : 0
        visible: opacity > 0
        Behavior on opacity { enabled: page.isReady; NumberAnimation { duration: Theme.durationMedium } }
        description: page.vm.playerButtonAccessibilityLabel
        command: page.vm.returnToVideoCommand
        onActiveFocusChanged: if (activeFocus) page.stopCountdown()
        VideoView { id: video; anchors.fill: parent }
    }
    RatingsOverlay {
        anchors { left: player.left; bottom: player.top; bottomMargin: 16 }
        maximumWidth: page.playerWidth - 32
        overlay: page.vm.ratingsOverlay
        visible: player.visible && opacity > 0 // it belongs to the small picture
    }
}
