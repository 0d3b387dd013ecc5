import QtQuick
import Pryx.UI.Common

// An entry of the menu beside the pages: an icon, with its name while the menu is wide.
Pressable {
    id: entry
    property string icon
    property string badge // an icon that asks for attention
    property bool showsBadgeAtRest: false
    property bool isCurrent: false
    property bool isWide: false
    readonly property color ink: isFocused ? Theme.ink : Theme.text

    role: Accessible.MenuItem
    Accessible.selected: isCurrent
    implicitWidth: isWide ? Math.max(260, label.x + label.implicitWidth + (badge ? 58 : 32)) : 64
    implicitHeight: 64

    RoundedRectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: entry.isFocused ? Theme.text : entry.isHovered ? Theme.glass : "transparent"
    }
    Icon {
        x: 17
        anchors.verticalCenter: parent.verticalCenter
        visible: name
        name: entry.icon
        color: entry.ink
        opacity: entry.isFocused || entry.isHovered || entry.isCurrent ? 1 : 0.6
    }
    Label {
        id: label
        x: 72
        anchors.verticalCenter: parent.verticalCenter
        text: entry.text
        color: entry.ink
        font.weight: entry.isCurrent ? Font.Bold : Font.Medium
        opacity: entry.isWide ? 1 : 0
        Accessible.ignored: true
        Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }
    }
    Icon {
        visible: name && (entry.isWide || entry.showsBadgeAtRest)
        anchors { right: parent.right; rightMargin: entry.isWide ? 16 : 4; verticalCenter: parent.verticalCenter }
        anchors.verticalCenterOffset: entry.isWide ? 0 : -16
        name: entry.badge
        size: entry.isWide ? 26 : 20
        color: entry.isFocused ? Theme.ink : Theme.accent
    }
    RoundedRectangle {
        visible: entry.isCurrent && !entry.isFocused
        x: 0
        anchors.verticalCenter: parent.verticalCenter
        width: 4
        height: 28
        radius: 2
        color: Theme.accent
    }
}
