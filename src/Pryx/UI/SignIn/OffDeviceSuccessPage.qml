import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.SignIn

OffDeviceSuccessPageCode {
    id: page
    narrated: frame.narrated
    ChoiceFrame {
        id: frame
        vm: page.vm
        above: Item {
            width: emblem.width
            height: emblem.height
            Emblem { id: emblem; visible: picture.isMissing; name: "check"; color: Theme.raised }
            PictureView { id: picture; anchors.fill: parent; isWhole: true; source: page.vm.successImageUrl }
        }
        heading: OffDeviceStrings.cd_success_title
        ActionButton {
            anchors.horizontalCenter: parent.horizontalCenter
            isPrimary: true
            text: OffDeviceStrings.btn_cd_sign_up
            description: AccessibilityStrings.purchasesuccess_startwatching
            command: page.vm.startWatchingCommand
        }
    }
}
