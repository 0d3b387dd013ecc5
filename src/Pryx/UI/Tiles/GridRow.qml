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
    property real scrolled: 0
    property alias tiles: tiles
    readonly property bool isPassed: y + height < scrolled + 100   // only its last texts would be in sight

    height: tiles.y + tiles.height + 96 + 16 * tiles.lastingTextLines
    opacity: isPassed ? 0 : 1
    Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }
    Accessible.role: Accessible.List
    Accessible.name: item.title

    RowBackground { row: grid.item }
    RowTitle { id: title; row: grid.item; isLit: grid.index === grid.focusedRow }
    TileGridView {
        id: tiles
        y: title.visible ? title.height + 20 : 0
        width: parent.width
        row: grid.item
    }
}
