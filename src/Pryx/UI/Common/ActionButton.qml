import QtQuick
import Ui
import Pryx.UI.Common

// A button with a text, an icon or both; without a text it is round. The one that a page wants pressed is `isPrimary`:
// with a mouse, where nothing has focus to see, it alone is bright.
Pressable {
    id: button
    property string icon
    property int iconSize: 30
    property bool isPrimary: false
    property bool isDangerous: false
    readonly property bool isLit: isFocused || isPrimary && FocusManager.usesPointer
    readonly property color ink: isLit ? (isDangerous ? "#7A1410" : Theme.ground)
                                       : isDangerous ? Theme.bad : Theme.text

    opacity: enabled ? 1 : 0.4
    implicitWidth: text ? content.width + 56 : height
    implicitHeight: Theme.control

    Rectangle {
        anchors { fill: parent; margins: button.isPressed ? 2 : button.isFocused ? -3 : 0 }
        radius: button.text ? Theme.radius : height / 2
        color: button.isLit ? (button.isHovered ? "#FFFFFF" : Theme.text)
                            : button.isHovered ? Theme.glassLit : Theme.glass
        Behavior on anchors.margins { NumberAnimation { duration: Theme.quick } }
        Behavior on color { ColorAnimation { duration: Theme.quick } }
    }
    Row {
        id: content
        anchors.centerIn: parent
        spacing: 14
        Icon {
            anchors.verticalCenter: parent.verticalCenter
            visible: name && !waiting.visible
            name: button.icon
            size: button.iconSize
            color: button.ink
        }
        WaitingRing {
            id: waiting
            anchors.verticalCenter: parent.verticalCenter
            visible: button.isBusy && patience.hasPassed
            size: button.iconSize
            color: button.ink
        }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            visible: text
            text: button.text
            color: button.ink
            font.weight: Font.DemiBold
            Accessible.ignored: true
        }
    }
    Timer { // what is quick never shows that it was busy
        id: patience
        property bool hasPassed: false
        interval: 400
        running: button.isBusy
        onRunningChanged: if (running) hasPassed = false
        onTriggered: hasPassed = true
    }
}
