import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Tiles

// Tiles side by side, which scroll under the edges of the page.
TileListViewCode {
    id: list
    property alias isScrollWheelEnabled: pager.isScrollWheelEnabled
    scrollArea: pager.scrollArea
    tilePanel: tiles

    startMargin: Theme.edge
    endMargin: Theme.farEdge   // shows that there is more
    spacing: Theme.tileGap
    isLeftEdgeStateHidden: true   // the menu lies there
    leftOffset: startMargin - 1
    height: tiles.height

    PagingScroller {
        id: pager
        anchors.fill: parent
        contentWidth: tiles.width + list.startMargin + list.endMargin
        padding: width - list.columns * (list.tileWidth + list.spacing)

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
}
