import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Profiles
import Pryx.UI.Shell

CreateProfilePinGatePageCode {
    id: page
    modalBackground: Theme.background
    narrated: frame.narrated
    QuestionFrame {
        id: frame
        vm: page.vm
        above: ProfileLine { vm: page.vm }
        heading: DrevikStrings.secure_profile_pin_title
        sentence: (page.vm.maturityRatingText + " " + DrevikStrings.secure_profile_pin_description).trim()
        Paragraph { text: DrevikStrings.secure_profile_pin_action; color: Theme.text; font.weight: Font.DemiBold; bottomPadding: 16 }
        ActionButton { isPrimary: true; width: parent.width; text: DrevikStrings.btn_create_pin; command: page.vm.createProfilePinCommand }
        ActionButton { width: parent.width; text: DrevikStrings.btn_remindmelater; command: page.vm.dismissPinCreationCommand }
        Footnote { text: DrevikStrings.secure_profile_pin_anytime_reminder }
    }
}
