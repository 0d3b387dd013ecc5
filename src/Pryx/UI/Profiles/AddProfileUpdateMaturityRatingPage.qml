import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Profiles
import Pryx.UI.Shell

AddProfileUpdateMaturityRatingPageCode {
    id: page
    mustBeSeen: true
    narrated: frame.narrated
    QuestionFrame {
        id: frame
        vm: page.vm
        above: ProfileLine { vm: page.vm }
        heading: DrevikStrings.add_profile_update_maturity_rating_title
        RichTextBlockImageControl {
            width: parent.width
            text: DrevikStrings.update_maturity_rating_action
            richTextBlockImageModel: page.vm.highestRatingImage
        }
        Paragraph { text: DrevikStrings.add_profile_update_maturity_rating_description; bottomPadding: 16 }
        ActionButton { isPrimary: true; width: parent.width; text: DrevikStrings.btn_fullcatalog; command: page.vm.continueWithMaturityUpdateCommand }
        ActionButton { width: parent.width; text: DrevikStrings.btn_notnow; command: page.vm.closeCommand }
        Footnote { text: page.vm.updateMaturityRatingNotNowInfo }
    }
}
