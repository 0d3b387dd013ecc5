import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Profiles
import Pryx.UI.Shell

AgeVerificationPageCode {
    id: page
    narrated: frame.narrated
    QuestionFrame {
        id: frame
        vm: page.vm
        above: ProfileLine { vm: page.vm }
        heading: PconStrings.r21_dob_enter
        sentence: PconStrings.r21_dob_verify
        DateBox {
            field: page.vm.birthdate
            description: frame.heading
            next: verify
            command: page.vm.verifyAgeCommand
        }
        ActionButton { id: verify; isPrimary: true; width: parent.width; text: PconStrings.r21_dob_verify_button; command: page.vm.verifyAgeCommand }
    }
}
