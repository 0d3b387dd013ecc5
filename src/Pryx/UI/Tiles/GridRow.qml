import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

Item {
    id: grid
    required property ContentAssetContainer item
    property int index

    height: tiles.y + tiles.height + 88

    Label {
        id: title
        x: Theme.edge
        visible: grid.item.shouldRenderTitle
        text: grid.item.title
        font { pixelSize: Theme.heading; weight: Font.DemiBold }
        Accessible.role: Accessible.Heading
    }
    TileGridView {
        id: tiles
        y: title.visible ? title.height + 20 : 0
        width: parent.width
        row: grid.item
    }
}
