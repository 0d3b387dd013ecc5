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
    property bool isCentered: false
    readonly property string narrationText: Array.of(headingText, copyText).filter(text => text.trim()).join(". ")
    readonly property Item defaultButton: (message?.isSecondaryButtonDefault ?? false) ? secondary : primary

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
        width: parent.width
        visible: text
        text: control.headingText
        horizontalAlignment: control.isCentered ? Text.AlignHCenter : Text.AlignLeft
        lineHeight: 1.1
        font { pixelSize: control.copyText ? Theme.title : 36; weight: Font.Bold }
    }
    BalancedLabel {
        width: parent.width
        visible: text
        text: control.copyText
        color: Theme.textSoft
        horizontalAlignment: control.isCentered ? Text.AlignHCenter : Text.AlignLeft
        lineHeight: 1.25
    }
    Item { width: 1; height: 8; visible: buttons.visible }
    // Side by side where both fit, else one below the other.
    Grid {
        id: buttons
        readonly property real widest: Math.max(primary.implicitWidth, secondary.implicitWidth)
        readonly property bool isStacked: primary.implicitWidth + secondary.implicitWidth + spacing > control.width
        anchors.horizontalCenter: control.isCentered ? parent.horizontalCenter : undefined
        visible: control.primaryButtonContent
        columns: isStacked || !secondary.visible ? 1 : 2
        spacing: 20
        ActionButton {
            id: primary
            width: buttons.isStacked ? Math.min(buttons.widest, control.width) : implicitWidth
            text: control.primaryButtonContent
            description: control.message?.primaryButtonAccessibleName || text
            command: control.primaryButtonCommand
            isPrimary: !isDangerous
            isDangerous: control.message?.isPrimaryButtonDangerous ?? false
        }
        ActionButton {
            id: secondary
            width: buttons.isStacked ? Math.min(buttons.widest, control.width) : implicitWidth
            visible: text
            text: control.secondaryButtonContent
            description: control.message?.secondaryButtonAccessibleName || text
            command: control.secondaryButtonCommand
        }
    }
}
