import QtQuick
import Pryx.UI.Common
import Pryx.UI.Shell

// The frame of settings and long texts: a list under its heading, and beside it what belongs to it.
PageFrame {
    id: frame
    property string heading
    property string sentence
    property real listShare: 0.55 // of the width
    readonly property int barHeight: isBelowMenu || Theme.isTenFoot ? 0 : Theme.topBar // of the menu, in whose place the way back stands
    property alias detail: detail.data
    default property alias content: list.data

    readonly property var narrated: [title, copy]

    ScrollingColumn {
        id: column
        anchors.fill: parent
        isCentered: false
        columnX: Theme.edge
        columnWidth: Math.floor((width - Theme.edge - Theme.farEdge) * frame.listShare)
        Heading { id: title; text: frame.heading; topPadding: Theme.headingTop - Theme.safeTop + frame.barHeight }
        Paragraph { id: copy; text: frame.sentence }
        Column { id: list; x: -24; width: parent.width + 24; spacing: 4 }
    }
    Item {
        id: detail
        anchors { fill: parent; margins: Theme.safeTop + Theme.gap; topMargin: Theme.safeTop + Theme.gap + frame.barHeight; rightMargin: Theme.farEdge }
        anchors.leftMargin: column.columnX + column.columnWidth + 80
    }
}
