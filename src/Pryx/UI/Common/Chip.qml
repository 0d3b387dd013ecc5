import QtQuick
import Ui
import Pryx.UI.Common

// One of several filters or sections side by side.
Pressable {
    id: chip
    property bool isSelected: false
    readonly property color ink: isFocused ? Theme.ink : isSelected ? Theme.accent : Theme.textSoft

    onIsSelectedChanged: if (isSelected && activeFocus) Announcer.say(description) // a screen reader does so only after the space bar
    role: Accessible.PageTab
    Accessible.selected: isSelected
    implicitWidth: Math.ceil(label.implicitWidth) + 48
    implicitHeight: 56
    RoundedRectangle {
        anchors { fill: parent; margins: chip.isFocused ? -2 : 0 }
        radius: height / 2
        color: chip.isFocused ? Theme.text : chip.isHovered ? Theme.glassLit : chip.isSelected ? Theme.glass : "transparent"
        border { width: chip.isFocused ? 0 : 2; color: chip.isSelected ? Theme.accent : Theme.line }
    }
    Label {
        id: label
        anchors.centerIn: parent
        width: Math.min(implicitWidth, chip.width - 48)
        text: chip.text
        color: chip.ink
        font { pixelSize: Theme.small; weight: Font.DemiBold }
        Accessible.ignored: true
    }
}
