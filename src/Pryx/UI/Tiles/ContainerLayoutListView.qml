import QtQuick
import Ui
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

ContainerLayoutListViewCode {
    id: list
    rowPanel: rows
    readonly property alias offset: scroller.contentY
    property real topMargin: 0      // above the first row
    property real bottomMargin: 80
    property bool opensMenu: true   // to the left of the first tile, where nothing else is

    areNonFirstRowItemsTopAligned: true
    isHidingEdgeStatesEnabled: Theme.isTenFoot
    additionalVerticalOffset: 128   // shows the title of the row with focus, and where one comes from

    Flickable {
        id: scroller
        objectName: "ScrollViewer"
        anchors.fill: parent
        contentWidth: width
        contentHeight: rows.y + rows.height + list.bottomMargin
        flickableDirection: Flickable.VerticalFlick
        boundsBehavior: Flickable.StopAtBounds

        ItemsPanel {
            id: rows
            objectName: "Rows"
            y: list.topMargin
            width: scroller.width
            orientation: Qt.Vertical
            itemsBeforeMore: 5
            items: list.items
            itemTemplateSelector: row => {
                switch (row.kind) {
                case RowKind.Hero:
                case RowKind.FullBleedHero:
                case RowKind.SingleHero: return hero
                case RowKind.InteractiveHero: return interactiveHero
                case RowKind.InlineHero: return inlineHero
                case RowKind.EmptyHero: return emptyHero
                case RowKind.Grid: return grid
                case RowKind.Tabs: return null
                default: return shelf
                }
            }
        }
    }
    Component { id: hero; HeroRow { scrolled: list.offset; pageHeight: list.height } }
    Component { id: interactiveHero; InteractiveHeroRow { scrolled: list.offset; pageHeight: list.height } }
    Component { id: inlineHero; InlineHeroRow {} }
    Component { id: emptyHero; Item { required property ContentAssetContainer item; height: Theme.edge } }
    Component {
        id: shelf
        ShelfRow {
            focusedRow: list.focusedRow
            scrolled: list.offset - list.topMargin
            tiles.isLeftFocusConstrained: list.opensMenu
        }
    }
    Component {
        id: grid
        GridRow {
            focusedRow: list.focusedRow
            scrolled: list.offset - list.topMargin
            tiles.isLeftFocusConstrained: list.opensMenu
        }
    }
}
