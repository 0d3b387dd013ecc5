import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Profiles
import Pryx.UI.Shell

CreateProfilePinPageCode {
    id: page
    narrated: frame.narrated
    QuestionFrame {
        id: frame
        vm: page.vm
        above: ProfileLine { vm: page.vm }
        heading: page.vm.isR21 ? PconStrings.r21_createpin_createpin : DrevikStrings.set_profile_pin_title
        sentence: page.vm.isR21 ? PconStrings.r21_createpin_securemessage : ""
        CodeBoxes { field: page.vm.pinCode; description: frame.heading; next: create; command: page.vm.createPinCommand }
        ActionButton {
            id: create
            width: parent.width
            isPrimary: true
            text: page.vm.isR21 ? PconStrings.r21_createpin_setpin : DrevikStrings.btn_set_profile_pin
            command: page.vm.createPinCommand
        }
        Footnote { text: page.vm.isR21 ? PconStrings.r21_createpin_setanytime : DrevikStrings.set_profile_pin_anytime_reminder }
    }
}
