import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Shell

GlobalNavigationViewCode {
    id: view
    paneDisplayMode: Theme.isTenFoot ? PaneDisplayMode.Left : PaneDisplayMode.Top
    onTopPaneChanged: place(topPane, topPlace)
    onContentChanged: place(content, contentPlace)
    onLeftPaneChanged: place(leftPane, panePlace)

    function place(item, home) {
        if (!item)
            return
        item.parent = home
        item.anchors.top = home.top
        item.anchors.bottom = home.bottom
        item.anchors.left = home.left
        if (home !== panePlace)
            item.anchors.right = home.right
    }

    Binding { target: Theme; property: "menuBar"; value: contentPlace.y }
    Component.onDestruction: Theme.menuBar = 0
    Item {
        id: topPlace
        z: 1
        width: parent.width
        height: Theme.topBar
        visible: view.isTopPaneVisible
        Element.closedEdges: Qt.LeftEdge | Qt.RightEdge // only down leads from the menu into the page
    }
    Item {
        id: contentPlace
        anchors { fill: parent; topMargin: view.isTopPaneVisible ? topPlace.height : 0 }
        clip: view.isTopPaneVisible // a click on the menu goes to nothing that has scrolled below it
        // The rail stands beside the page: what lies nearest may be one of its icons. It is entered where the page ends.
        Element.closedEdges: view.paneDisplayMode === PaneDisplayMode.Left ? Qt.TopEdge | Qt.BottomEdge | Qt.LeftEdge : 0
    }
    Rectangle { // the page steps back while the menu is open
        anchors.fill: parent
        color: Theme.background
        opacity: view.isLeftPaneOpen ? 0.8 : 0
        visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: Theme.durationMedium } }
        MouseArea { // a click beside the menu closes it and does nothing else
            anchors.fill: parent
            enabled: view.isLeftPaneOpen
            hoverEnabled: true
            onClicked: view.isLeftPaneOpen = false
        }
    }
    Item {
        id: panePlace
        width: parent.width
        height: parent.height
        visible: !view.isContentFullScreen // else it would fade out over the title of a film
                 && (view.isLeftPaneVisible || opacity > 0) // it takes focus before it has faded in
        opacity: view.isLeftPaneVisible ? 1 : 0
        x: view.isLeftPaneVisible ? 0 : -40
        Behavior on opacity { NumberAnimation { duration: Theme.durationMedium } }
        Behavior on x { NumberAnimation { duration: Theme.durationMedium; easing.type: Easing.OutCubic } }
    }
}
