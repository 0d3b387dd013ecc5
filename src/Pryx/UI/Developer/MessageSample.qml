import QtQuick
import Pryx.UI.Common
import Pryx.UI.Developer
import Pryx.UI.Shell

// A message beside the choices that change it.
Section {
    id: section
    property url image
    readonly property var buttonStyles: ["PrimaryButtonStyle", "SecondaryButtonStyle", "DeletePrimaryButtonStyle"]
    readonly property var buttonStates: ["Normal", "Short", "Long"] // in the order of MessageButtonState

    name: "Message control"
    Column {
        width: Math.min(800, section.width)
        SampleChoice {
            id: style
            title: "Style"
            choices: ["FullBleedBlockGenericMessageControlStyle", "FullBleedBlockErrorMessageControlStyle",
                      "ModalDialogMessageControlStyle"]
        }
        SampleChoice { id: primaryStyle; title: "Primary button"; choices: section.buttonStyles }
        SampleChoice { id: primaryState; title: "Primary button's width"; choices: section.buttonStates }
        SampleChoice {
            id: secondaryStyle
            title: "Secondary button"
            choices: section.buttonStyles
            Component.onCompleted: field.text = choices[1]
        }
        SampleChoice { id: secondaryState; title: "Secondary button's width"; choices: section.buttonStates }
        SampleSwitch { id: showsImage; text: "Show image" }
        SampleSwitch { id: showsHeading; text: "Show heading"; isChecked: true }
        SampleSwitch { id: showsCopy; text: "Show copy"; isChecked: true }
        SampleSwitch { id: showsPrimary; text: "Show primary button"; isChecked: true }
        SampleSwitch { id: showsSecondary; text: "Show secondary button"; isChecked: true }
        SampleSwitch { id: showsProgress; text: "Show progress" }
    }
    RoundedRectangle {
        width: 760
        height: message.height + 112
        radius: 24
        color: message.isCentered ? Theme.background : Theme.raised
        border { width: 1; color: Theme.line }
        MessageControl {
            id: message
            x: 56
            y: 56
            width: parent.width - 2 * x
            isCentered: style.index < 2
            icon: style.index === 1 ? "warning" : ""
            imageSource: showsImage.isChecked ? section.image : ""
            headingText: showsHeading.isChecked ? "A short heading" : ""
            copyText: showsCopy.isChecked ? "A quiet sentence says what has happened, and what to do now." : ""
            primaryButtonContent: showsPrimary.isChecked ? "Go on" : ""
            primaryButtonState: primaryState.index
            primaryButton { isPrimary: primaryStyle.index === 0; isDangerous: primaryStyle.index === 2 }
            secondaryButtonContent: showsSecondary.isChecked ? "Later" : ""
            secondaryButtonState: secondaryState.index
            secondaryButton { isPrimary: secondaryStyle.index === 0; isDangerous: secondaryStyle.index === 2 }
            isProgressIndicationEnabled: showsProgress.isChecked
        }
    }
}
