import QtQuick
import Ui
import Pryx.UI.Common

// Turns a page of a list, for a mouse: its wheel scrolls the page around the list. Keys never come here.
RoundedRectangle {
    id: button
    property bool isForward: true
    signal clicked

    Element.keepsClicks: true
    width: 64
    height: 64
    radius: 32
    color: hover.hovered ? Theme.text : Theme.fade(Theme.raised, 0.85)
    Accessible.ignored: true
    HoverHandler { id: hover }
    TapHandler { gesturePolicy: TapHandler.ReleaseWithinBounds; onTapped: button.clicked() }
    Icon {
        anchors.centerIn: parent
        name: "back"
        mirror: button.isForward
        color: hover.hovered ? Theme.background : Theme.text
    }
}
