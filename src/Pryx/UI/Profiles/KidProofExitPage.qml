import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Profiles
import Pryx.UI.Shell

KidProofExitPageCode {
    id: page
    narrated: frame.narrated
    QuestionFrame {
        id: frame
        vm: page.vm
        heading: PconStrings.kidproof_dialog_title
        Heading { objectName: "SpelledCode"; text: page.vm.generatedPinCodeString; color: Theme.accent; bottomPadding: 16 }
        CodeBoxes { field: page.vm.pinCode; digitDescriptions: page.vm.digitAccessibilityStrings }
    }
}
