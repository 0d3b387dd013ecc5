import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.SignIn

TvConnectSuccessPageCode {
    id: page
    narrated: frame.narrated
    ChoiceFrame {
        id: frame
        vm: page.vm
        contentWidth: 900
        above: Emblem { name: "check"; color: Theme.raised }
        heading: page.vm.hasLumraAccess ? DrevikStrings.cd_success_lumra_title : OffDeviceStrings.cd_success_title
        sentence: page.vm.successLumraCopy
        ActionButton {
            anchors.horizontalCenter: parent.horizontalCenter
            isPrimary: true
            text: DrevikStrings.btn_start_streaming
            command: page.vm.startWatchingCommand
        }
    }
}
