import QtQuick
import Ui
import Pryx.UI.Common

// A button with a text, an icon or both; without a text it is round, and says below it what it does once it has focus or
// the mouse. The one that a page wants pressed is `isPrimary`: it alone is bright with a mouse, where nothing has focus to
// see, and on the desktop also while the user types into a field.
Pressable {
    id: button
    property string icon
    property int iconSize: 30
    property string caption: text ? "" : description
    property bool isPrimary: false
    property bool isDangerous: false
    property alias extras: words.data // a word's space after the text; the page that adds them widens the button
    readonly property real room: 56 + (icon ? iconSize + content.spacing : 0) // beside the text
    readonly property bool isLit: isFocused || isPrimary
        && (FocusManager.usesPointer || !Theme.isTenFoot && !(Window.activeFocusItem as Pressable))
    readonly property color ink: isLit ? (isDangerous ? Theme.inkBad : Theme.ink)
                                       : isDangerous ? Theme.bad : Theme.text

    opacity: isAvailable ? 1 : 0.4
    implicitWidth: text ? Math.ceil(label.implicitWidth) + room : height
    implicitHeight: Theme.control

    RoundedRectangle {
        anchors { fill: parent; margins: button.isPressed ? 2 : button.isFocused ? -3 : 0 }
        radius: button.text ? Theme.radius : height / 2
        color: button.isLit ? (button.isHovered ? Theme.white : Theme.text)
                            : button.isHovered ? Theme.glassLit : Theme.glass
        Behavior on anchors.margins { NumberAnimation { duration: Theme.durationShort } }
    }
    Row {
        id: content
        anchors.centerIn: parent
        spacing: 14
        Item {
            id: mark
            anchors.verticalCenter: parent.verticalCenter
            visible: button.icon
            width: button.iconSize
            height: width
            Icon { visible: !waiting.visible; name: button.icon; size: button.iconSize; color: button.ink }
        }
        Row {
            id: words
            anchors.verticalCenter: parent.verticalCenter
            spacing: 7
            Label {
                id: label
                visible: text
                opacity: waiting.visible && !button.icon ? 0 : 1
                width: Math.min(implicitWidth, button.width - button.room)
                text: button.text
                color: button.ink
                font.weight: Font.DemiBold
                Accessible.ignored: true
            }
        }
    }
    Label {
        anchors { top: parent.bottom; topMargin: 10 }
        visible: button.caption && (button.isFocused || button.isHovered)
        text: button.caption
        color: Theme.textSoft
        font { pixelSize: Theme.small; weight: Font.Medium }
        Accessible.ignored: true
    }
    BusyRing { // in place of the icon, or of the text where there is none
        id: waiting
        parent: button.icon ? mark : button
        anchors.centerIn: parent
        isBusy: button.isBusy
        size: button.iconSize
        color: button.ink
    }
}
