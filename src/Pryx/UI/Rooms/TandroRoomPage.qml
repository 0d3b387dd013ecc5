import QtQuick
import Pryx.Logic.Rooms
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Details
import Pryx.UI.Rooms
import Pryx.UI.Shell

// What the group will watch, who is there, and the way to begin.
TandroRoomPageCode {
    id: page
    mustBeSeen: true
    readonly property RoomTitleViewModel title: vm.title

    restoresFocus: false
    narrated: [header, message]

    PageFrame {
        vm: page.vm
        artwork: page.title.artwork
        artworkOpacity: 0.16

        Item {
            id: content
            anchors.fill: parent

            NumberAnimation on opacity {
                running: page.vm.isExiting
                to: 0
                duration: Theme.durationMedium
                onFinished: page.vm.viewExitCompleteCommand.execute()
            }

            RoomBackground { anchors.centerIn: members; size: 720 * members.unit }
            TandroProfilesControl {
                id: members
                anchors { fill: parent; margins: Theme.safeSide; leftMargin: Theme.edge + facts.columnWidth }
                currentProfile: page.vm.currentProfile
                profile1: page.vm.profile1
                profile2: page.vm.profile2
                profile3: page.vm.profile3
                profile4: page.vm.profile4
                profile5: page.vm.profile5
                profile6: page.vm.profile6
            }
            ScrollingColumn {
                id: facts
                anchors.fill: parent
                columnX: Theme.edge
                columnWidth: Math.min(800, width * 0.48)
                spacing: 16

                Label {
                    id: header
                    text: Strings.tandro_room_header
                    color: Theme.accent
                    font { pixelSize: Theme.heading; weight: Font.DemiBold }
                    Accessible.name: page.vm.pageLoadAccessibleText
                }
                PictureView {
                    width: height * 16 / 9
                    height: Math.min(288, page.height / 4)
                    source: page.title.tandroLobbyImage
                    radius: Theme.radius
                    visible: !isMissing
                    Accessible.role: Accessible.Graphic
                    Accessible.name: page.title.accessibilityContentName
                }
                Heading { topPadding: 8; text: page.title.name }
                Paragraph { text: page.title.seasonAndEpisodeWithTitleText; color: Theme.text; maximumLineCount: 1 }
                BadgeRow { width: parent.width; ratings: page.title.ratings; formats: page.title.supportedFormats }
                Paragraph { text: page.title.facts; font.pixelSize: Theme.small }
                Paragraph { width: parent.width - 80; text: page.title.description; font.pixelSize: Theme.small; maximumLineCount: 3 }
                Row {
                    topPadding: Theme.gap
                    bottomPadding: 8
                    spacing: 16

                    PictureView {
                        anchors.verticalCenter: message.verticalCenter
                        width: 48
                        height: 48
                        visible: page.vm.tandroMessage === Strings.tandro_ctv_invite_cta && !isMissing
                        source: page.vm.phoneIconUrl
                        isWhole: true
                    }
                    Paragraph { id: message; width: facts.columnWidth - x; text: page.vm.tandroMessage; color: Theme.text }
                }
                Flow {
                    width: parent.width + Theme.edge
                    spacing: 16

                    ActionButton {
                        objectName: "StartStreamButton"
                        width: Math.max(implicitWidth, 240)
                        isPrimary: true
                        icon: "play"
                        text: page.vm.tandroStartJoinText
                        description: page.vm.tandroStartJoinAccessibleText
                        command: page.vm.joinVideoPlaybackCommand
                        enabled: isAllowed || activeFocus // focus stays while the page is busy

                        ProgressLine {
                            anchors { left: parent.left; right: parent.right; top: parent.bottom; topMargin: 16 }
                            visible: progress > 0
                            progress: page.vm.progress
                        }
                    }
                    ActionButton {
                        objectName: "ChangeEpisodeButton"
                        visible: page.vm.isChangeEpisodeVisible
                        text: Strings.tandro_change_episode_btn
                        command: page.vm.changeEpisodeCommand
                    }
                    ActionButton {
                        objectName: "LeaveTandroButton"
                        text: Strings.tandro_leave_group_btn
                        command: page.vm.leaveGroupCommand
                        enabled: isAllowed || activeFocus
                    }
                }
            }
        }
    }
}
