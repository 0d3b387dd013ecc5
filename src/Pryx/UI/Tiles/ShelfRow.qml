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
    property real scrolled: 0
    property alias tiles: tiles
    readonly property bool isPassed: y + height < scrolled + 100   // only its last texts would be in sight

    height: tiles.y + tiles.height + 96 + 16 * tiles.lastingTextLines   // with room for the text of the tile with focus
    opacity: isPassed ? 0 : 1
    Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }
    Accessible.role: Accessible.List
    Accessible.name: item.title

    RowBackground { row: shelf.item }
    RowTitle { id: title; row: shelf.item; isLit: shelf.index === shelf.focusedRow }
    TileListView {
        id: tiles
        y: title.visible ? title.height + 20 : 0
        width: parent.width
        row: shelf.item
    }
}
