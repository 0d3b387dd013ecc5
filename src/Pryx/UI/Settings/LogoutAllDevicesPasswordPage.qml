import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Settings
import Pryx.UI.Shell

LogoutAllDevicesPasswordPageCode {
    id: page
    narrated: frame.narrated
    Connections { target: page.vm; function onMoveFocusToPassword() { FocusManager.tryFocus(password.input) } }
    QuestionFrame {
        id: frame
        vm: page.vm
        heading: Strings.log_out_all_devices_cta
        sentence: Strings.log_out_all_devices_confirmation_copy
        TogglePasswordBox {
            id: password
            width: parent.width
            field: page.vm.password
            hint: Strings.password
            selectsAllOnFocus: !Theme.isTenFoot
            description: Strings.current_password
            revealPasswordAccessibilityName: AccessibilityStrings.pw_btn_showpassword
            hidePasswordAccessibilityName: AccessibilityStrings.pw_btn_hidepassword
            command: page.vm.logoutCommand
        }
        ActionButton { isPrimary: true; width: parent.width; text: Strings.btn_logout; command: page.vm.logoutCommand }
        ActionButton {
            width: parent.width
            text: Strings.btn_login_forgot_password
            description: AccessibilityStrings.login_forgotpassword_uwp
            command: page.vm.forgotPasswordCommand
        }
        Footnote { text: Strings.forgot_password }
    }
}
