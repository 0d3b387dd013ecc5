import QtQuick
import Pryx.UI.Common
import Pryx.UI.Forms

// One key of an on-screen keyboard: a character, or what the icon says.
Pressable {
    id: key
    repeats: character === "\b"
    ignoresSpace: true // it is typed
    isSilent: character.length === 1 // the text says what it has typed
    required property KeyboardControlCode keyboard
    property string character
    property string icon
    readonly property bool isHeld: isPressed || character !== "" && keyboard.heldKey === character
    readonly property color ink: isFocused || isHeld ? Theme.background : Theme.text

    KeyboardKey.character: character
    text: character
    onClicked: keyboard.handleKey(character)

    Rectangle {
        anchors { fill: parent; margins: key.isHeld ? 3 : key.isFocused ? -3 : 0 }
        radius: 10
        color: key.isFocused || key.isHeld ? Theme.text : key.isHovered ? Theme.glassLit : Theme.raised
    }
    Icon {
        anchors.centerIn: parent
        visible: name
        name: key.icon
        color: key.ink
    }
    Label {
        anchors.centerIn: parent
        visible: !key.icon
        text: key.text
        color: key.ink
        font { pixelSize: key.height < 80 ? Theme.body : Theme.heading; weight: Font.Medium }
        Accessible.ignored: true
    }
}
