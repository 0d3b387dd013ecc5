import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.SignIn

CtvActivationPairingPageCode {
    id: page
    mustBeSeen: true
    readonly property bool isOffered: vm.offeredAccount !== ""

    // This appears unasked: a key that was meant for something else must not confirm.
    initialFocus: refuse
    narrated: isOffered ? [vm.deviceText, account, caution] : [vm.deviceText, waiting]
    onIsOfferedChanged: {
        FocusManager.tryFocus(refuse)
        Announcer.say(isOffered ? `${vm.deviceText} ${vm.offeredAccount} ${vm.cautionText}` : vm.deviceText)
    }

    QuestionFrame {
        vm: page.vm
        above: Emblem { name: "phone"; color: Theme.raised }
        heading: page.vm.deviceText
        Row {
            height: 2 * Theme.control - Theme.gap
            spacing: Theme.gap
            Item {
                anchors.verticalCenter: parent.verticalCenter
                width: ring.width
                height: width
                WaitingRing { id: ring; visible: !page.isOffered; size: 40; color: Theme.textSoft }
                Icon { visible: page.isOffered; name: "profile"; size: ring.size; color: Theme.accent }
            }
            Paragraph {
                id: waiting
                anchors.verticalCenter: parent.verticalCenter
                visible: !page.isOffered
                width: refuse.width - x
                text: DrevikStrings.enterpass_online_title
            }
            Label {
                id: account
                anchors.verticalCenter: parent.verticalCenter
                visible: page.isOffered
                width: refuse.width - x
                text: page.vm.offeredAccount
                wrapMode: Text.WrapAnywhere
                maximumLineCount: 2
                font { pixelSize: Theme.heading; weight: Font.DemiBold }
            }
        }
        Paragraph { // keeps its room, so that no button moves under the mouse
            id: caution
            opacity: page.isOffered ? 1 : 0
            text: page.vm.cautionText
            bottomPadding: 8
            Accessible.ignored: !page.isOffered
        }
        ActionButton {
            width: parent.width
            enabled: page.isOffered
            isPrimary: page.isOffered
            text: Strings.btn_login
            description: text + " " + page.vm.offeredAccount
            command: page.vm.confirmCommand
        }
        ActionButton {
            id: refuse
            width: parent.width
            enabled: !page.vm.isLoggingIn
            text: Strings.btn_cancel
            command: page.vm.refuseCommand
        }
    }
}
