import QtQuick
import Pryx.UI.Tiles

// Tiles in lines under their title.
TitledRow {
    id: titled
    property alias tiles: tiles

    tileList: tiles
    TileGridView { id: tiles; y: titled.tilesTop; width: parent.width; row: titled.item }
}
