import QtQuick
import Ui
import Pryx.UI.Common

// A column that stands in the middle of its place, and scrolls with focus and wheel when that is too low.
Flickable {
    id: scroller
    property alias columnX: column.x
    property alias columnWidth: column.width
    property alias spacing: column.spacing
    readonly property alias columnHeight: column.height
    property bool isCentered: true
    property real columnY: isCentered ? (height - columnHeight) / 2 : Theme.safeTop
    default property alias content: column.data

    contentHeight: column.y + column.height + Theme.safeTop
    boundsBehavior: Flickable.StopAtBounds
    interactive: contentHeight > height

    Column {
        id: column
        y: Math.max(Theme.safeTop, Math.floor(scroller.columnY))
        width: scroller.width
        spacing: Theme.gap
        Element.onBringIntoViewRequested: request => { // with a glimpse of what comes next
            const place = request.targetRect
            if (place.height < scroller.height)
                request.targetRect = Qt.rect(place.x, place.y - 140, place.width, place.height + 280)
        }
    }
}
