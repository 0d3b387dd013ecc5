import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// A row of tiles under its title.
Item {
    id: shelf
    required property ContentAssetContainer item
    property int index
    property int focusedRow

    height: tiles.y + tiles.height + 88   // with room for the text of the tile with focus

    RowTitle { id: title; row: shelf.item; isLit: shelf.index === shelf.focusedRow }
    TileListView {
        id: tiles
        y: title.visible ? title.height + 20 : 0
        width: parent.width
        row: shelf.item
    }
}
