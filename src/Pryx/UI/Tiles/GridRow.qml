import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// Tiles in lines under their title.
Item {
    id: grid
    required property ContentAssetContainer item
    property int index
    property int focusedRow

    height: tiles.y + tiles.height + 88

    RowTitle { id: title; row: grid.item; isLit: grid.index === grid.focusedRow }
    TileGridView {
        id: tiles
        y: title.visible ? title.height + 20 : 0
        width: parent.width
        row: grid.item
    }
}
