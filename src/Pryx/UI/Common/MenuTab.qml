import QtQuick
import Pryx.UI.Common

// An entry of the menu above the pages, or a tab within one: an icon, a text or both, with a line below the current one.
Pressable {
    id: tab
    property string icon
    property int iconSize: icon ? 26 : 0
    property string badge // an icon that asks for attention
    property bool isCurrent: false
    property bool showsText: true
    property int textSize: Theme.small

    readonly property real wholeWidth: label.x + Math.min(260, Math.ceil(label.implicitWidth)) + 16 // with its text
    readonly property color ink: isFocused ? Theme.ink : isCurrent || isHovered ? Theme.text : Theme.textSoft

    role: Accessible.MenuItem
    Accessible.selected: isCurrent
    implicitWidth: showsText ? wholeWidth : iconSize + 28
    implicitHeight: 60

    RoundedRectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: tab.isFocused ? Theme.text : tab.isHovered ? Theme.glass : "transparent"
    }
    Icon { x: 14; anchors.verticalCenter: parent.verticalCenter; visible: name; name: tab.icon; size: tab.iconSize; color: tab.ink }
    Label {
        id: label
        x: tab.iconSize ? tab.iconSize + 24 : 16
        width: Math.min(260, implicitWidth)
        anchors.verticalCenter: parent.verticalCenter
        visible: tab.showsText
        text: tab.text
        color: tab.ink
        font { pixelSize: tab.textSize; weight: Font.DemiBold }
        Accessible.ignored: true
    }
    Icon { x: 30; y: 4; visible: name; name: tab.badge; size: 20; color: tab.isFocused ? Theme.ink : Theme.accent }
    RoundedRectangle {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: 14; rightMargin: 14 }
        visible: tab.isCurrent && !tab.isFocused
        height: 4
        radius: 2
        color: Theme.accent
    }
}
