import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Shell
import Pryx.UI.SignIn

LogInPageCode {
    id: page
    narrated: [vm.isAtPassword
        ? Strings.fill(AccessibilityStrings.login_password_pageload, {"x-application/enter_your_password": Strings.enter_your_password})
        : Strings.fill(AccessibilityStrings.login_email_pageload, {"x-application/enter_email_title": Strings.enter_email_title})]
    Connections {
        target: page.vm
        function onMoveFocusToEmail() { FocusManager.tryFocus(email.input) }
        function onMoveFocusToPassword() { FocusManager.tryFocus(password.input) }
        function onIsAtPasswordChanged() { if (page.isReady) Announcer.say(page.narrated[0]) }
    }
    QuestionFrame {
        vm: page.vm
        above: SignInLogos { vm: page.vm }
        heading: page.vm.isAtPassword ? Strings.enter_your_password : Strings.log_in_title
        sentence: page.vm.isAtPassword ? page.vm.email.text.trim() : page.vm.browserHint

        Column {
            width: parent.width
            visible: !page.vm.isAtPassword
            spacing: 16
            ValidationTextBox {
                id: email
                width: parent.width
                field: page.vm.email
                hint: Strings.enter_email_title
                input.inputMethodHints: Qt.ImhEmailCharactersOnly | Qt.ImhNoAutoUppercase
                onAccepted: page.vm.emailCommand.execute() // meanwhile the user may correct the address
            }
            ActionButton { isPrimary: true; width: parent.width; text: Strings.btn_continue; command: page.vm.emailCommand }
            Footnote { visible: page.vm.showAccountLogo; text: Strings.quillon_account_copy }
        }
        Column {
            width: parent.width
            visible: page.vm.isAtPassword
            spacing: 16
            TogglePasswordBox {
                id: password
                width: parent.width
                field: page.vm.password
                hint: Strings.password
                selectsAllOnFocus: !Theme.isTenFoot
                revealPasswordAccessibilityName: AccessibilityStrings.pw_btn_showpassword
                hidePasswordAccessibilityName: AccessibilityStrings.pw_btn_hidepassword
                onRevealClicked: page.vm.revealPasswordClickedCommand.execute()
                command: page.vm.passwordCommand
            }
            ActionButton { isPrimary: true; width: parent.width; text: Strings.btn_login; command: page.vm.passwordCommand }
            ActionButton {
                width: parent.width
                text: Strings.btn_login_forgot_password
                description: AccessibilityStrings.login_forgotpassword_uwp
                command: page.vm.forgotPasswordCommand
            }
            Footnote { text: Strings.forgot_password }
        }
    }
}
