import QtQuick
import Pryx.UI.Common
import Pryx.UI.Shell

// The frame of a page that offers a choice: a heading in the middle, and large things to choose from below it.
PageFrame {
    id: frame
    property string heading
    property string sentence
    property real contentWidth: width - 2 * Theme.edge
    property alias spacing: body.spacing
    property alias above: above.data // a sign over the heading
    default property alias content: body.data

    readonly property var narrated: [title, copy]

    ScrollingColumn {
        anchors.fill: parent
        columnWidth: Math.min(frame.contentWidth, width - 2 * Theme.safeSide)
        columnX: Math.floor((width - columnWidth) / 2)
        Column { id: above; anchors.horizontalCenter: parent.horizontalCenter; visible: children.length > 0; bottomPadding: 8 }
        Heading { id: title; text: frame.heading; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.title + 8 }
        Paragraph { id: copy; text: frame.sentence; horizontalAlignment: Text.AlignHCenter }
        Column { id: body; width: parent.width; topPadding: Theme.gap; spacing: 48 }
    }
}
