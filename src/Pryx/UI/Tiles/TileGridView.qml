import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Tiles

// Tiles in lines, as many as there are: the page scrolls through them.
TileListViewCode {
    id: list
    tilePanel: tiles
    property int tilesBeforeMore: 0   // 0: as the row says

    startMargin: Theme.edge
    endMargin: Theme.farEdge
    spacing: Theme.tileGap
    isTopEdgeStateFaded: Theme.isTenFoot
    height: tiles.height

    ItemsPanel {
        id: tiles
        objectName: "Tiles"
        x: list.startMargin
        width: list.columns * (list.tileWidth + list.spacing) - list.spacing
        orientation: Qt.Vertical
        columns: list.columns
        spacing: list.spacing
        items: list.shownTiles
        itemsBeforeMore: list.tilesBeforeMore || (list.row?.itemsBeforeMore ?? 1)
        itemTemplateSelector: templates.select
    }
    TileTemplates { id: templates; list: list; hasCaptions: false }
}
