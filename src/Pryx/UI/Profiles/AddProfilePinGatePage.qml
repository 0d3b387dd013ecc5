import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Profiles
import Pryx.UI.Shell

AddProfilePinGatePageCode {
    id: page
    narrated: frame.narrated
    QuestionFrame {
        id: frame
        vm: page.vm
        above: ProfileLine { vm: page.vm; showsName: true }
        heading: DrevikStrings.secure_profile_pin_action
        sentence: DrevikStrings.add_profile_secure_profile_pin_description
        ActionButton { isPrimary: true; width: parent.width; text: DrevikStrings.btn_create_pin; command: page.vm.createProfilePinCommand }
        ActionButton { width: parent.width; text: DrevikStrings.btn_notnow; command: page.vm.dismissPinCreationCommand }
        Footnote { text: DrevikStrings.add_profile_secure_profile_pin_anytime_reminder }
    }
}
