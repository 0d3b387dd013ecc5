import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.Subscribe

NotEntitledPageCode {
    id: page
    narrated: frame.narrated
    initialFocus: callToAction

    QuestionFrame {
        id: frame
        vm: page.vm
        shadesMiddle: true
        artwork: page.vm.backgroundImageUri
        heading: page.vm.header
        sentence: page.vm.subHeader
        above: Logo { size: Theme.title; description: AccessibilityStrings.image_quillonplus_logo }

        ActionButton {
            id: callToAction
            width: parent.width
            isPrimary: true
            text: page.vm.callToActionLabel
            command: page.vm.callToActionCommand
            description: page.vm.callToActionAccessibilityText
        }
        Footnote { visible: text; text: page.vm.remark }
        ActionButton {
            width: parent.width
            text: page.vm.logOutButtonLabel
            command: page.vm.logOutCommand
            description: AccessibilityStrings.restartsubscription_logout
        }
    }
}
