import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Shell
import Pryx.UI.SignIn

MarketingOptInPageCode {
    id: page
    mustBeSeen: true
    narrated: frame.narrated
    QuestionFrame {
        id: frame
        vm: page.vm
        above: SignInLogos { vm: page.vm }
        heading: Strings.docomo_marketing_optin_title
        sentence: page.vm.subcopy
        CheckBox {
            x: -24 // its mark stands below the text above
            width: parent.width + 48
            text: page.vm.consentText
            isChecked: page.vm.acceptOffers
            onClicked: page.vm.acceptOffers = !isChecked
        }
        ActionButton { isPrimary: true; width: parent.width; text: Strings.docomo_marketing_optin_cta; command: page.vm.continueCommand }
        ActionButton { width: parent.width; text: Strings.docomo_marketing_optin_cta2; command: page.vm.viewPoliciesCommand }
        Footnote { text: page.vm.disclaimerText }
    }
}
