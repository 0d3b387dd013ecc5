import QtQuick
import Pryx.UI.Common

// Running text that can be selected and copied with the mouse, for an address. Keys pass it by.
Paragraph {
    id: paragraph
    property bool takesKeys: false
    Accessible.ignored: true // what has focus speaks for both

    TextEdit { // lies over the text, and draws only what is selected
        readonly property string content: paragraph.text.replace(/&/g, "&amp;").replace(/</g, "&lt;")
        anchors.fill: parent
        leftPadding: paragraph.leftPadding
        rightPadding: paragraph.rightPadding
        readOnly: true
        selectByMouse: !Theme.isTenFoot
        activeFocusOnTab: paragraph.takesKeys || (selectByMouse && (hover.hovered || activeFocus))
        text: `<p style="margin: 0; line-height: ${paragraph.lineHeight * 100}%">${content}</p>`
        textFormat: Text.RichText
        wrapMode: Text.WordWrap
        horizontalAlignment: paragraph.horizontalAlignment
        font: paragraph.font
        color: "transparent"
        selectionColor: Theme.accent
        selectedTextColor: Theme.background
        Accessible.role: Accessible.StaticText
        Accessible.name: paragraph.text
        HoverHandler { id: hover; cursorShape: Qt.IBeamCursor }
    }
}
