import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Tiles

PagingScrollerCode {
    id: pager
    default property alias content: scroller.flickableData
    property alias contentWidth: scroller.contentWidth
    property alias contentHeight: scroller.contentHeight
    property real buttonMargin: Theme.tileGap
    property bool isScrollWheelEnabled: false   // else the wheel scrolls the page around it
    property Item fadeBackgroundElement   // content that overflows an edge fades into it
    readonly property bool isHorizontal: orientation === Qt.Horizontal

    scrollArea: scroller

    WheelHandler { enabled: pager.isScrollWheelEnabled; onWheel: event => pager.scrollBy(-event.angleDelta.y) }
    HoverHandler { id: hover; acceptedDevices: PointerDevice.Mouse | PointerDevice.TouchPad | PointerDevice.Stylus }
    Flickable {
        id: scroller
        objectName: "Scroller"
        anchors.fill: parent
        contentWidth: width
        contentHeight: height
        flickableDirection: pager.isHorizontal ? Flickable.HorizontalFlick : Flickable.VerticalFlick
        boundsBehavior: Flickable.StopAtBounds
    }
    Loader {
        anchors.fill: parent
        active: pager.fadeBackgroundElement && pager.isHorizontal
        sourceComponent: Item {
            BackgroundOpacityMask {
                width: Theme.rail
                height: parent.height
                visible: pager.hasPreviousPage
                source: pager.fadeBackgroundElement
                edge: Qt.LeftEdge
            }
            BackgroundOpacityMask {
                x: parent.width - width
                width: Theme.rail
                height: parent.height
                visible: pager.hasNextPage
                source: pager.fadeBackgroundElement
                edge: Qt.RightEdge
            }
        }
    }
    Loader {
        anchors { fill: parent; leftMargin: pager.buttonMargin; rightMargin: pager.buttonMargin }
        active: hover.hovered && FocusManager.usesPointer
        sourceComponent: Item {
            PagingButton {
                objectName: "PreviousPage"
                x: pager.isHorizontal ? 0 : (parent.width - width) / 2
                y: pager.isHorizontal ? (parent.height - height) / 2 : 0
                rotation: pager.isHorizontal ? 0 : 90
                isForward: false
                visible: pager.hasPreviousPage
                onClicked: pager.scrollToPreviousPage()
            }
            PagingButton {
                objectName: "NextPage"
                x: (parent.width - width) / (pager.isHorizontal ? 1 : 2)
                y: (parent.height - height) / (pager.isHorizontal ? 2 : 1)
                rotation: pager.isHorizontal ? 0 : 90
                visible: pager.hasNextPage
                onClicked: pager.scrollToNextPage()
            }
        }
    }
}
