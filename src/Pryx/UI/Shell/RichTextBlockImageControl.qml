import QtQuick
import Pryx.UI.Common
import Pryx.UI.Shell

RichTextBlockImageControlCode {
    id: control
    property alias lineHeight: label.lineHeight
    property alias textTrimming: label.elide
    property alias color: label.color
    property alias font: label.font
    property alias horizontalAlignment: label.horizontalAlignment
    property string accessibleName: spoken

    implicitWidth: label.implicitWidth
    implicitHeight: label.implicitHeight

    BalancedLabel {
        id: label
        width: parent.width
        text: control.content
        textFormat: Text.StyledText
        Accessible.name: control.accessibleName
    }
}
