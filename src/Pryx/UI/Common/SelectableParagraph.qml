import QtQuick
import Pryx.UI.Common

// Running text that can be selected and copied with the mouse, for an address. Keys pass it by.
TextEdit {
    width: parent.width
    visible: text
    readOnly: true
    selectByMouse: !Theme.isTenFoot
    activeFocusOnTab: selectByMouse && (hover.hovered || activeFocus)
    color: Theme.textSoft
    selectionColor: Theme.accent
    selectedTextColor: Theme.background
    wrapMode: Text.WordWrap
    textFormat: Text.PlainText
    font { family: Theme.family; pixelSize: Theme.body }
    Accessible.role: Accessible.StaticText
    Accessible.name: text
    HoverHandler { id: hover; cursorShape: Qt.IBeamCursor }
}
