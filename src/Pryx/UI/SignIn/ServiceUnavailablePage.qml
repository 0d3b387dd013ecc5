import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.SignIn

ServiceUnavailablePageCode {
    id: page
    narrated: frame.narrated
    QuestionFrame {
        id: frame
        vm: page.vm
        above: Logo { size: 40; bottomPadding: 16; description: AccessibilityStrings.image_quillonplus_logo }
        heading: Strings.service_unavailable_title
        sentence: Strings.service_unavailable_subtitle
        ActionButton {
            width: parent.width
            isPrimary: true
            text: page.vm.offersLogOut ? Strings.btn_logout : Strings.btn_login
            command: page.vm.offersLogOut ? page.vm.logOutCommand : page.vm.logInCommand
        }
    }
}
