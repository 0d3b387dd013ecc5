import QtQuick
import Pryx.Logic.Forms
import Pryx.UI.Common
import Pryx.UI.Forms

// A field for a new password: it says how good that is, and what it must have.
Column {
    id: control
    required property FormField field
    property alias box: box
    property string passwordRequirementsDescription
    property var strengthTexts: ["", "", "", ""] // weak, fair, good, great

    readonly property int level: [0, 0, 1, 1, 2, 3, 3, 4][PasswordMeter.getStrength(field.text) + 1]
    readonly property color color: level > 2 ? Theme.good : level > 1 ? Theme.accent : Theme.bad

    spacing: 12

    TogglePasswordBox { id: box; width: parent.width; field: control.field }
    Row {
        opacity: box.isFocused || control.field.text ? 1 : 0.4 // while nobody enters one, it keeps quiet
        height: Theme.small + 8
        spacing: 8
        Repeater {
            model: 4
            RoundedRectangle {
                required property int index
                anchors.verticalCenter: parent.verticalCenter
                width: 72
                height: 6
                radius: 3
                color: index < control.level ? control.color : Theme.line
            }
        }
        Label {
            leftPadding: 12
            text: control.level ? control.strengthTexts[control.level - 1] : ""
            color: control.color
            font { pixelSize: Theme.small; weight: Font.DemiBold }
        }
    }
    BalancedLabel {
        width: parent.width
        text: control.passwordRequirementsDescription
        color: Theme.textFaint
        font.pixelSize: Theme.small
    }
}
