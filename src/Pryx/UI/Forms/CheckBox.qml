import QtQuick
import Pryx.Logic.Forms
import Pryx.UI.Common
import Pryx.UI.Forms

// Something to agree to, or one of several choices, with a text of any length beside it. With a field it can be required.
Pressable {
    id: box
    property FormField field
    property bool isChecked: field?.isChecked ?? false
    property bool isRadio: false
    property string detail

    readonly property color ink: isFocused ? Theme.ink : Theme.text

    role: Accessible.CheckBox // also for a choice: of a radio button, a screen reader tells the state only after the space bar
    description: Array.of(text, detail).filter(part => part).join(", ")
    Accessible.checkable: true
    Accessible.checked: isChecked
    implicitWidth: 720
    implicitHeight: texts.height + 36
    onClicked: if (field) field.isChecked = !field.isChecked
    onActiveFocusChanged: if (!activeFocus) field?.validate()

    RoundedRectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: box.isFocused ? Theme.text : box.isHovered ? Theme.glass : "transparent"
    }
    RoundedRectangle {
        x: 24
        y: 16
        width: 36
        height: 36
        radius: box.isRadio ? 18 : 8
        color: box.isChecked ? Theme.accent : "transparent"
        border { width: box.isChecked ? 0 : 3; color: box.isFocused ? Theme.inkSoft : Theme.textFaint }
        Icon { anchors.centerIn: parent; visible: box.isChecked; name: "check"; size: 26; color: Theme.ink }
    }
    Column {
        id: texts
        x: 80
        y: 18
        width: parent.width - x - 24
        spacing: 6
        Label { width: parent.width; text: box.text; color: box.ink; wrapMode: Text.WordWrap; Accessible.ignored: true }
        BalancedLabel {
            width: parent.width
            visible: text
            text: box.detail
            color: box.isFocused ? Theme.inkSoft : Theme.textFaint
            font.pixelSize: Theme.small
            Accessible.ignored: true
        }
        RefusalNote { maximumWidth: parent.width; text: box.field?.refusal ?? "" }
    }
}
