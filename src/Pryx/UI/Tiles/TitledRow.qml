import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// What shelves and grids share: a title, their tiles, and room for the texts below these.
Item {
    id: titled
    required property ContentAssetContainer item
    property int index
    property int focusedRow
    property bool dimsOthers: false
    property real scrolled: 0
    property TileListViewCode tileList
    readonly property real tilesTop: title.isWanted ? title.height + Theme.rowTitleGap : 0
    readonly property bool isPassed: y + height < scrolled + 100   // only its last texts would be in sight

    height: tilesTop + tileList.height + Theme.rowGap + Theme.captionLine * tileList.textLines
    opacity: isPassed ? 0 : dimsOthers && index !== focusedRow ? Theme.dimmed : 1
    Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }
    Accessible.role: Accessible.List
    Accessible.name: item.title

    RowBackground { row: titled.item }
    RowTitle { id: title; row: titled.item }
}
