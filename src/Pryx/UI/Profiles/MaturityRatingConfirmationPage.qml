import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Profiles

MaturityRatingConfirmationPageCode {
    id: page
    mustBeSeen: true
    initialFocus: gotIt
    Card {
        id: card
        description: page.vm.yourMaturityRatingText
        NumberAnimation {
            target: card
            property: "presence"
            to: 0
            running: page.vm.isExiting
            duration: Theme.durationShort
            easing.type: Easing.InCubic
            onFinished: page.vm.viewExitCompleteCommand.execute()
        }
        ProfileLine { vm: page.vm }
        Heading { text: page.vm.yourMaturityRatingText }
        Paragraph { text: DrevikStrings.maturity_rating_banner_subcopy }
        Row {
            spacing: 20
            ActionButton { id: gotIt; isPrimary: true; text: DrevikStrings.btn_got_it; command: page.vm.gotItCommand }
            ActionButton { visible: !page.vm.hideBackButton; text: DrevikStrings.btn_back; command: page.vm.backCommand }
        }
        Footnote { visible: !page.vm.hideBackButton; text: DrevikStrings.maturity_rating_back_copy }
    }
}
