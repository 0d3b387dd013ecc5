import QtQuick
import Ui
import Pryx.UI.Common

// A column that stands in the middle of its place, and scrolls with focus and wheel when that is too low.
Flickable {
    id: scroller
    property alias columnX: column.x
    property alias columnWidth: column.width
    property alias spacing: column.spacing
    property bool isCentered: true
    default property alias content: column.data

    contentHeight: column.height + 2 * column.y
    boundsBehavior: Flickable.StopAtBounds
    interactive: contentHeight > height

    Column {
        id: column
        y: scroller.isCentered ? Math.max(Theme.safeTop, Math.floor((scroller.height - height) / 2)) : Theme.safeTop
        width: scroller.width
        spacing: Theme.gap
        Element.onBringIntoViewRequested: request => { // with a glimpse of what comes next
            const place = request.targetRect
            request.targetRect = Qt.rect(place.x, place.y - 140, place.width, place.height + 280)
        }
    }
}
