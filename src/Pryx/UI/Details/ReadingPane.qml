import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Details
import Pryx.UI.Tiles

// Texts that may be longer than their place: they fade out at an edge beyond which there is more. It takes focus, so that
// keys scroll them and screen readers read them.
Item {
    id: pane
    property string description
    property bool isInteractive: true
    property real maximumHeight
    property Item background: null // which they fade into
    default property alias content: column.data

    height: Math.min(scroller.contentHeight, maximumHeight)
    activeFocusOnTab: true
    Accessible.role: Accessible.StaticText
    Accessible.name: description
    Keys.onUpPressed: event => event.accepted = scroller.ScrollViewer.scrollBy(0, -height / 3)
    Keys.onDownPressed: event => event.accepted = scroller.ScrollViewer.scrollBy(0, height / 3)

    Flickable {
        id: scroller
        anchors.fill: parent
        clip: true
        contentHeight: column.height + 2 * Theme.gap
        boundsBehavior: Flickable.StopAtBounds
        interactive: pane.isInteractive && contentHeight > height
        Column { id: column; x: Theme.gap; y: Theme.gap; width: pane.width - 2 * x; spacing: Theme.gap }
    }
    BackgroundOpacityMask {
        objectName: "TopFade"
        width: parent.width
        height: 2 * Theme.gap
        visible: scroller.contentY > 0
        source: pane.background
    }
    BackgroundOpacityMask {
        objectName: "BottomFade"
        anchors.bottom: parent.bottom
        width: parent.width
        height: 3 * Theme.gap
        visible: scroller.contentY < scroller.contentHeight - scroller.height
        source: pane.background
        edge: Qt.BottomEdge
    }
    RoundedRectangle { // above the masks, which would hide its ends
        anchors.fill: parent
        visible: pane.activeFocus && !FocusManager.usesPointer
        radius: Theme.radius
        color: Theme.glass
    }
    ScrollMark { scroller: scroller; visible: range > 0 }
}
