import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Shell
import Pryx.UI.SignIn

OneTimePassCodePageCode {
    id: page
    Connections {
        target: page.vm.passCode
        function onCleared() { FocusManager.tryFocus(code) }
    }
    Connections { target: page.vm; function onPassCodeRefused() { FocusManager.tryFocus(code) } }
    narrated: frame.narrated
    QuestionFrame {
        id: frame
        vm: page.vm
        above: SignInLogos { vm: page.vm; showsApplication: page.vm.isLoggingIn }
        heading: Strings.check_email_title
        sentence: page.vm.forgotPasswordMessage
        CodeBoxes {
            id: code
            field: page.vm.passCode
            description: page.vm.passCodeAccessibleText
            next: verify
            command: page.vm.verifyPassCodeCommand
        }
        ActionButton {
            id: verify
            width: parent.width
            isPrimary: true
            text: Strings.btn_continue
            description: AccessibilityStrings.emailcode_continue
            command: page.vm.verifyPassCodeCommand
            Keys.onPressed: event => { // a user who sees a wrong digit now just mends it
                event.accepted = event.key === Qt.Key_Backspace && FocusManager.tryFocus(code)
                if (event.accepted)
                    code.erased()
            }
        }
        Footnote { text: Strings.resend_email; Accessible.name: AccessibilityStrings.emailcode_resend }
        ActionButton {
            width: parent.width
            text: Strings.btn_resend_email_code
            description: AccessibilityStrings.login_resendemail_uwp
            command: page.vm.resendEmailCommand
        }
    }
}
