import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Profiles
import Pryx.UI.Shell

ProfilePinPageCode {
    id: page
    Connections {
        target: page.vm
        function onValidPinCodeEntered() { padlock.play() }
        function onInvalidPinCodeEntered() { shaking.restart() }
    }
    narrated: frame.narrated.concat([help])
    QuestionFrame {
        id: frame
        vm: page.vm
        above: ProfileLine { vm: page.vm; description: page.vm.spokenProfile }
        heading: page.vm.isR21 ? PconStrings.r21_insertpin_enter : PconStrings.profile_entry_pin_access_title
        sentence: page.vm.isR21 ? PconStrings.r21_insertpin_isrequired : ""
        Item {
            width: parent.width
            height: pin.height
            CodeBoxes { id: pin; field: page.vm.pinCode; isSecret: true; showValidatedIndicator: true; description: frame.heading }
            UnlockAnimation {
                id: padlock
                x: pin.width + 48
                y: 8
                width: 58
                height: 84
                visible: !page.vm.isValidationCommandExecuting
                onFinished: page.vm.tryDismissModal()
            }
            WaitingRing { anchors.centerIn: padlock; size: 56; visible: !padlock.visible }
            SequentialAnimation {
                id: shaking
                loops: 3
                NumberAnimation { target: pin; property: "x"; to: 12; duration: 40 }
                NumberAnimation { target: pin; property: "x"; to: -12; duration: 60 }
                NumberAnimation { target: pin; property: "x"; to: 0; duration: 30 }
            }
        }
        Footnote { id: help; text: PconStrings.profile_entry_pin_forgot_pin_cd }
    }
}
