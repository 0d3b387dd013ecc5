import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Details

VideoItemListViewCode {
    id: list
    property alias itemTemplate: tiles.itemTemplate
    property alias itemsBeforeMore: tiles.itemsBeforeMore
    property bool showsScrollMark: !Theme.isTenFoot
    property real hiddenShare: 0 // up to 1, when little more than a line is in sight: then also its last one can be the first
    readonly property int overhang: Theme.gap // a tile with focus grows into it
    tilePanel: tiles
    Accessible.role: Accessible.List

    Flickable {
        id: scroller
        anchors { fill: parent; leftMargin: -list.overhang; rightMargin: -list.overhang }
        clip: true
        readonly property real rest: tiles.height + list.overhang + Theme.safeTop - height
        readonly property bool endsInLines: rest > 0 && (Theme.isTenFoot || list.columns === 1) // and cuts off no tile there
        readonly property real end: endsInLines ? Math.ceil(rest / tiles.pitch) * tiles.pitch : Math.max(0, rest)
        readonly property real lastLine: tiles.height + tiles.spacing - tiles.pitch
        contentHeight: height + end + list.hiddenShare * Math.max(0, lastLine - end)
        boundsBehavior: Flickable.StopAtBounds
        interactive: list.isInteractive && contentHeight > height
        ItemsPanel {
            id: tiles
            readonly property real pitch: (height + spacing) / Math.max(1, Math.ceil((items?.count ?? 0) / columns))
            x: list.overhang
            y: list.overhang
            width: list.width
            orientation: Qt.Vertical
            columns: list.columns
            spacing: 32
            items: list.items
            Element.closedEdges: Qt.RightEdge | Qt.BottomEdge
            Element.onBringIntoViewRequested: request => { // whole lines, and a glimpse of what comes next
                const line = mapFromItem(request.targetElement, 0, 0).y
                const inLines = y => Math.max(0, Math.ceil(y / pitch - 0.01) * pitch)
                const least = inLines(line + pitch + list.overhang + 100 - scroller.height)
                const top = Math.min(line, Math.max(least, inLines(scroller.contentY)))
                request.targetRect = Qt.rect(0, top - line - list.overhang, request.targetElement.width, scroller.height)
            }
        }
    }
    ScrollMark { scroller: scroller; visible: list.showsScrollMark && scroller.interactive }
}
