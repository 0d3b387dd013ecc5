import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Settings
import Pryx.UI.Shell

AccountChangeEmailPageCode {
    id: page
    narrated: [vm.loadedNarrationString]
    QuestionFrame {
        vm: page.vm
        heading: Strings.email_change_title
        sentence: Strings.email_change_copy
        ValidationTextBox {
            width: parent.width
            field: page.vm.newEmail
            hint: Strings.email_new
            input.inputMethodHints: Qt.ImhEmailCharactersOnly | Qt.ImhNoAutoUppercase
            command: page.vm.saveEmailCommand
        }
        CheckBox {
            x: -24 // its mark stands below the text above
            width: parent.width + 48
            text: Strings.log_out_all_devices_cta
            detail: Strings.log_out_all_devices_change_email_copy
            isChecked: page.vm.logoutAllDevices
            enabled: !page.vm.saveEmailCommand.isExecuting
            onClicked: page.vm.logoutAllDevices = !isChecked
        }
        ActionButton { isPrimary: true; width: parent.width; text: Strings.btn_save; command: page.vm.saveEmailCommand }
        Footnote { text: page.vm.currentEmail; wrapMode: Text.Wrap }
    }
}
