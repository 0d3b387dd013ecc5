import QtQuick
import Ui
import Pryx.Logic.Shell
import Pryx.UI.Common

// A heading, a text and one or two buttons: in a modal, or in the place of a page. It shows a message of a view model,
// or what it is given.
Column {
    id: control
    property MessageViewModel message
    property string headingText: message ? message.title || message.message : ""
    property string copyText: message && message.title ? message.message : ""
    property string icon
    property url imageSource: message?.imageUri ?? ""
    property string primaryButtonContent: message?.primaryButtonContent ?? ""
    property Command primaryButtonCommand: message?.primaryButtonCommand ?? null
    property string secondaryButtonContent: message?.secondaryButtonContent ?? ""
    property Command secondaryButtonCommand: message?.secondaryButtonCommand ?? null
    property int primaryButtonState: MessageButtonState.Normal
    property int secondaryButtonState: MessageButtonState.Normal
    property alias primaryButton: primary // for its style
    property alias secondaryButton: secondary
    property bool isProgressIndicationEnabled: false
    property bool isCentered: false
    readonly property string narrationText: Array.of(headingText, copyText).filter(text => text.trim()).join(". ").replace(/([.!?])\.(?=\s)/, "$1")
    // Of several sentences without a title, the first is the heading.
    readonly property string text: headingText
    readonly property int breakAt: copyText ? -1 : headingText.search(/[.!?] [^a-zäöü]/)
    readonly property string heading: breakAt < 0 ? headingText : headingText.slice(0, breakAt + 1).replace(/\.$/, "")
    readonly property string copy: breakAt < 0 ? copyText : headingText.slice(breakAt + 2)
    readonly property int defaultButton: message?.defaultButton ?? ContentDialogButton.Primary
    readonly property bool hasDefaultButton: defaultButton === ContentDialogButton.Primary || defaultButton === ContentDialogButton.Secondary
    // Without a default button, Return answers nothing until the user has gone to a button.
    readonly property Item firstFocus: !hasDefaultButton ? title
        : defaultButton === ContentDialogButton.Secondary ? secondary : primary

    function widthFor(button: Item, state: int): real {
        const least = state === MessageButtonState.Long ? 440 : state === MessageButtonState.Short ? 0 : 160
        return Math.min(Math.max(least, buttons.isStacked ? buttons.widest : button.implicitWidth), control.width)
    }

    spacing: 24
    PictureView {
        width: parent.width
        height: 160
        visible: source != ""
        source: control.imageSource
        isWhole: true
        alignment: control.isCentered ? Qt.AlignCenter : Qt.AlignLeft
    }
    Emblem {
        anchors.horizontalCenter: control.isCentered ? parent.horizontalCenter : undefined
        visible: name
        name: control.icon
    }
    BalancedLabel {
        id: title
        width: parent.width
        visible: text
        activeFocusOnTab: !control.hasDefaultButton
        Element.xyDown: primary
        text: control.heading
        horizontalAlignment: control.isCentered ? Text.AlignHCenter : Text.AlignLeft
        lineHeight: 1.1
        font { pixelSize: control.copy ? Theme.title : 36; weight: Font.Bold }
    }
    BalancedLabel {
        width: parent.width
        visible: text
        text: control.copy
        color: Theme.textSoft
        horizontalAlignment: control.isCentered ? Text.AlignHCenter : Text.AlignLeft
        lineHeight: 1.25
    }
    LoadingDots {
        anchors.horizontalCenter: control.isCentered ? parent.horizontalCenter : undefined
        visible: control.isProgressIndicationEnabled
    }
    Item { width: 1; height: 8; visible: buttons.visible }
    // Side by side where both fit, else one below the other.
    Grid {
        id: buttons
        readonly property real widest: Math.max(primary.implicitWidth, secondary.implicitWidth)
        readonly property bool isStacked: control.primaryButtonState === MessageButtonState.Long
            || primary.implicitWidth + secondary.implicitWidth + spacing > control.width
        anchors.horizontalCenter: control.isCentered ? parent.horizontalCenter : undefined
        visible: control.primaryButtonContent
        columns: isStacked || !secondary.visible ? 1 : 2
        spacing: 20
        ActionButton {
            id: primary
            width: control.widthFor(primary, control.primaryButtonState)
            text: control.primaryButtonContent
            description: control.message?.primaryButtonAccessibleName || text
            command: control.primaryButtonCommand
            isPrimary: control.hasDefaultButton && !isDangerous
            isDangerous: control.message?.isPrimaryButtonDangerous ?? false
        }
        ActionButton {
            id: secondary
            width: control.widthFor(secondary, control.secondaryButtonState)
            visible: text
            text: control.secondaryButtonContent
            description: control.message?.secondaryButtonAccessibleName || text
            command: control.secondaryButtonCommand
        }
    }
}
