import QtQuick
import Pryx.UI.Common
import Pryx.UI.Shell

// A page that only has something to say, in its middle.
PageFrame {
    id: frame
    property alias icon: message.icon
    property alias heading: message.headingText
    property alias sentence: message.copyText
    default property alias below: below.data

    ScrollingColumn {
        anchors.fill: parent
        columnWidth: Math.min(960, width - 2 * Theme.safeSide)
        columnX: Math.floor((width - columnWidth) / 2)
        MessageControl { id: message; width: parent.width; isCentered: true }
        Column { id: below; width: parent.width }
    }
}
