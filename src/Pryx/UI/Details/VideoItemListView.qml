import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Details

VideoItemListViewCode {
    id: list
    property alias itemTemplate: tiles.itemTemplate
    property alias itemsBeforeMore: tiles.itemsBeforeMore
    property bool showsScrollMark: !Theme.isTenFoot
    readonly property int overhang: Theme.gap // a tile with focus grows into it
    tilePanel: tiles
    Accessible.role: Accessible.List

    Flickable {
        id: scroller
        anchors { fill: parent; leftMargin: -list.overhang; rightMargin: -list.overhang }
        clip: true
        contentHeight: tiles.height + list.overhang + Theme.safeTop
        boundsBehavior: Flickable.StopAtBounds
        interactive: list.isInteractive && contentHeight > height
        ItemsPanel {
            id: tiles
            x: list.overhang
            y: list.overhang
            width: list.width
            orientation: Qt.Vertical
            columns: list.columns
            spacing: 32
            items: list.items
            Element.closedEdges: Qt.RightEdge | Qt.BottomEdge
            Element.onBringIntoViewRequested: request => { // with a glimpse of what comes next
                const place = request.targetRect
                request.targetRect = Qt.rect(place.x, place.y - list.overhang, place.width, place.height + 160)
            }
        }
    }
    ScrollMark { scroller: scroller; visible: list.showsScrollMark && scroller.interactive }
}
