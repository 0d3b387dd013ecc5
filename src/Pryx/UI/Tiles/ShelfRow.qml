import QtQuick
import Pryx.UI.Tiles

// A row of tiles under its title.
TitledRow {
    id: titled
    property alias tiles: tiles

    tileList: tiles
    TileListView { id: tiles; y: titled.tilesTop; width: parent.width; row: titled.item }
}
