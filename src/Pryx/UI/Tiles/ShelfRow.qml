import QtQuick
import Ui
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// A row of tiles under its title.
Item {
    id: shelf
    required property ContentAssetContainer item
    property int index
    property int focusedRow
    property alias tiles: tiles
    readonly property bool isPassed: index < focusedRow && !FocusManager.usesPointer

    height: tiles.y + tiles.height + 88   // with room for the text of the tile with focus
    opacity: isPassed ? 0.08 : 1
    Behavior on opacity { NumberAnimation { duration: Theme.calm } }

    Label {
        id: title
        x: Theme.edge
        visible: shelf.item.shouldRenderTitle
        text: shelf.item.title
        font { pixelSize: Theme.heading; weight: Font.DemiBold }
        opacity: shelf.index === shelf.focusedRow ? 1 : 0.82
        Accessible.role: Accessible.Heading
    }
    TileListView {
        id: tiles
        y: title.visible ? title.height + 20 : 0
        width: parent.width
        row: shelf.item
    }
}
