import QtQuick
import Pryx.UI.Common

// A line in a list of settings or choices: a text, perhaps a second line, and at its end a value, a mark or a switch.
Pressable {
    id: row
    property string detail
    property string value
    property string icon
    property string badge // an icon that asks for attention
    property bool isChecked: false
    property bool isSelected: false // what stands beside the list belongs to it
    property bool isSwitch: false  // shows `isChecked` as a switch
    property bool opensPage: false
    readonly property color ink: isFocused ? Theme.ink : Theme.text
    readonly property color inkSoft: isFocused ? Theme.inkSoft : Theme.textFaint

    isSilent: isSwitch // its state is said
    role: isSwitch ? Accessible.CheckBox : Accessible.ListItem
    description: Array.of(text, detail, value).filter(part => part).join(", ")
    Accessible.checkable: isSwitch
    Accessible.checked: isChecked
    Accessible.selected: isSelected
    implicitWidth: 720
    implicitHeight: texts.height + 40
    opacity: isAvailable ? 1 : 0.4

    RoundedRectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: row.isFocused ? Theme.text : row.isHovered || row.isSelected ? Theme.glass : "transparent"
    }
    Icon {
        id: mark
        x: 24
        anchors.verticalCenter: parent.verticalCenter
        visible: name
        name: row.icon
        color: row.ink
    }
    Column {
        id: texts
        x: row.icon ? 78 : 24
        width: ending.x - x - 24
        anchors.verticalCenter: parent.verticalCenter
        spacing: 4
        Label {
            width: parent.width
            text: row.text
            color: row.ink
            wrapMode: Text.WordWrap
            maximumLineCount: 2
            font.weight: row.isSelected || row.isChecked && !row.isSwitch ? Font.Bold : Font.Medium
            Accessible.ignored: true
        }
        BalancedLabel {
            width: parent.width
            visible: text
            text: row.detail
            color: row.inkSoft
            font.pixelSize: Theme.small
            Accessible.ignored: true
        }
    }
    Row {
        id: ending
        anchors { right: parent.right; rightMargin: 24; verticalCenter: parent.verticalCenter }
        spacing: 14
        BusyRing { anchors.verticalCenter: parent.verticalCenter; isBusy: row.isBusy; size: 26; color: row.ink }
        Icon {
            anchors.verticalCenter: parent.verticalCenter
            visible: name
            name: row.badge
            color: row.isFocused ? Theme.ink : Theme.accent
        }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            visible: text
            text: row.value
            color: row.inkSoft
            Accessible.ignored: true
        }
        Icon {
            anchors.verticalCenter: parent.verticalCenter
            visible: row.isChecked && !row.isSwitch
            name: "check"
            size: 26
            color: row.ink
        }
        RoundedRectangle {
            visible: row.isSwitch
            anchors.verticalCenter: parent.verticalCenter
            width: 60
            height: 34
            radius: 17
            color: row.isChecked ? Theme.accent : row.isFocused ? Theme.textSoft : row.isHovered ? Theme.inkSoft : Theme.line
            Behavior on color { ColorAnimation { duration: Theme.durationShort } }
            RoundedRectangle {
                x: row.isChecked ? 30 : 4
                anchors.verticalCenter: parent.verticalCenter
                width: 26
                height: 26
                radius: 13
                color: row.isChecked ? Theme.background : Theme.text
                Behavior on x { NumberAnimation { duration: Theme.durationShort; easing.type: Easing.OutCubic } }
            }
        }
        Icon {
            anchors.verticalCenter: parent.verticalCenter
            visible: row.opensPage
            name: "forward"
            size: 26
            color: row.inkSoft
        }
    }
}
