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
    property int tilesBeforeMore: 0 // of grids; 0: as each says
    property int wantedColumns: 0   // the same
    property bool enlargesFew: false // a grid of few titles has larger tiles, and fills the page
    property bool fadesPassedRows: Theme.isTenFoot // unless something stands above the list
    readonly property bool dimsRows: hasFocusInTiles && !FocusManager.usesPointer

    function scrollToTop() { scroller.contentY = 0 }

    areNonFirstRowItemsTopAligned: true
    isHidingEdgeStatesEnabled: Theme.isTenFoot
    additionalVerticalOffset: Math.round(height * 0.26)   // shows the title of the row with focus, and the row before it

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
                case RowKind.Hero: return carousel
                case RowKind.FullBleedHero: return fullBleedCarousel
                case RowKind.SingleHero: return singleHero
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
    Rectangle { // passed rows fade away at the edge of the screen
        width: parent.width
        height: 200
        visible: list.fadesPassedRows && opacity > 0
        opacity: scroller.contentY / 400
        gradient: Gradient {
            GradientStop { position: 0.1; color: Theme.background }
            GradientStop { position: 1; color: Theme.fade(Theme.background, 0) }
        }
    }
    Component { id: carousel; InfiniteCarouselListView { opensMenu: list.opensMenu } }
    Component {
        id: fullBleedCarousel
        FullBleedCarouselListView { scrolled: list.offset; pageHeight: list.height; opensMenu: list.opensMenu }
    }
    Component { id: singleHero; SingleHeroControl { scrolled: list.offset; pageHeight: list.height } }
    Component {
        id: interactiveHero
        InteractiveHeroControl { scrolled: list.offset; pageHeight: list.height; tiles.isLeftFocusConstrained: list.opensMenu }
    }
    Component { id: inlineHero; InlineHeroRow { tiles.isLeftFocusConstrained: list.opensMenu } }
    Component {
        id: emptyHero
        Item {
            required property ContentAssetContainer item
            height: Theme.edge
            PageBackground { height: 640 } // in place of its artwork, also behind the next rows
        }
    }
    Component {
        id: shelf
        ShelfRow {
            dimsOthers: list.dimsRows
            focusedRow: list.focusedRow
            scrolled: list.offset - list.topMargin
            tiles.isLeftFocusConstrained: list.opensMenu
        }
    }
    Component {
        id: grid
        GridRow {
            readonly property int count: item.assets.count
            dimsOthers: list.dimsRows
            tiles.wantedColumns: !list.enlargesFew || item.style === "poster" || count > 16 ? list.wantedColumns : count > 9 ? 4 : 3
            tiles.tilesBeforeMore: list.tilesBeforeMore
            focusedRow: list.focusedRow
            scrolled: list.offset - list.topMargin
            tiles.isLeftFocusConstrained: list.opensMenu
        }
    }
}
