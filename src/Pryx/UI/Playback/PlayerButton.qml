import QtQuick
import Pryx.UI.Common

// A button over the film: only its icon, until the mouse or focus comes.
Pressable {
    id: button
    property string icon
    property string number // inside the icon
    property int size: 72
    property bool isFilled: false
    readonly property color ink: isFocused || isFilled ? Theme.ink : Theme.text

    implicitWidth: size
    implicitHeight: size
    opacity: isAvailable ? 1 : 0.4

    RoundedRectangle {
        anchors { fill: parent; margins: button.isPressed ? 3 : button.isFilled && button.isHovered ? -3 : 0 }
        radius: height / 2
        color: button.isFocused || button.isFilled ? Theme.text : button.isHovered ? Theme.glassLit : Theme.fade(Theme.white, 0)
        Behavior on anchors.margins { NumberAnimation { duration: Theme.durationShort } }
    }
    FocusRing { visible: button.isFilled && button.isFocused; targetRadius: button.size / 2 }
    Icon {
        id: picture
        anchors.centerIn: parent
        name: button.icon
        size: button.size * (button.number ? 0.66 : 0.52)
        color: button.ink
    }
    Label {
        anchors { centerIn: parent; verticalCenterOffset: picture.size / 24 }
        visible: text
        text: button.number
        color: button.ink
        font { pixelSize: picture.size * 0.36; weight: Font.Bold }
        Accessible.ignored: true
    }
}
