import QtQuick
import Ui
import Pryx.UI.Common

// A long text under its heading. It scrolls by the wheel, and by the keys while it has focus.
Item {
    id: reader
    property alias heading: heading.text
    property alias text: body.text
    readonly property int padding: 48
    readonly property real end: Math.max(0, scroller.contentHeight - scroller.height)

    activeFocusOnTab: true
    onTextChanged: scroller.ScrollViewer.place(0, 0) // two documents may have one heading
    Keys.onUpPressed: scroller.ScrollViewer.scrollBy(0, -scroller.height / 4)
    Keys.onDownPressed: scroller.ScrollViewer.scrollBy(0, scroller.height / 4)
    Accessible.role: Accessible.Document
    Accessible.name: heading.text + ". " + body.text

    RoundedRectangle {
        anchors.fill: parent
        radius: 2 * Theme.radius
        color: Theme.raised
        border { width: reader.activeFocus && !FocusManager.usesPointer ? 3 : 0; color: Theme.text }
    }
    Flickable {
        id: scroller
        anchors { fill: parent; topMargin: Theme.gap; bottomMargin: Theme.gap }
        clip: true
        contentHeight: column.height
        boundsBehavior: Flickable.StopAtBounds
        Column {
            id: column
            x: reader.padding
            width: scroller.width - 2 * x
            topPadding: Theme.gap
            bottomPadding: Theme.gap
            spacing: Theme.gap
            Heading { id: heading; font.pixelSize: Theme.heading }
            Paragraph { id: body; wrapMode: Text.Wrap; elide: Text.ElideNone }
        }
    }
    RoundedRectangle { // how far one has come
        visible: reader.end > 0
        x: reader.width - Theme.gap
        y: scroller.y + (scroller.height - height) * scroller.contentY / Math.max(1, reader.end)
        width: 6
        height: Math.max(reader.padding, scroller.height * scroller.visibleArea.heightRatio)
        radius: 3
        color: Theme.glassLit
    }
}
