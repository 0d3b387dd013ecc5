import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Tiles

// Tiles side by side, which scroll under the edges of the page.
TileListViewCode {
    id: list
    scrollArea: scroller
    tilePanel: tiles
    readonly property bool isMouseOver: hover.hovered && FocusManager.usesPointer

    startMargin: Theme.edge
    endMargin: 56       // shows that there is more
    spacing: Theme.gap
    isLeftEdgeStateHidden: true   // the menu lies there
    leftOffset: startMargin - 1
    height: tiles.height

    HoverHandler { id: hover }
    Flickable {
        id: scroller
        objectName: "Scroller"
        anchors.fill: parent
        contentWidth: tiles.width + list.startMargin + list.endMargin
        contentHeight: height
        flickableDirection: Flickable.HorizontalFlick
        boundsBehavior: Flickable.StopAtBounds

        ItemsPanel {
            id: tiles
            objectName: "Tiles"
            x: list.startMargin
            spacing: list.spacing
            items: list.shownTiles
            itemsBeforeMore: list.row?.itemsBeforeMore ?? 1
            itemTemplateSelector: templates.select
        }
    }
    TileTemplates { id: templates; list: list }
    PagingButton {
        isForward: false
        visible: list.isMouseOver && !scroller.atXBeginning
        anchors { left: parent.left; leftMargin: Theme.rail - 20; verticalCenter: parent.verticalCenter }
        onClicked: list.scrollByPage(-1)
    }
    PagingButton {
        visible: list.isMouseOver && !scroller.atXEnd
        anchors { right: parent.right; rightMargin: 32; verticalCenter: parent.verticalCenter }
        onClicked: list.scrollByPage(1)
    }
}
