import QtQuick
import Ui

// Scrolls its content by one page at a time, for a mouse, which cannot scroll sideways. Whoever uses it adds the
// buttons and shows them while there is a page to go to:
//     PagingScroller {
//         id: scroller
//         ItemsPanel { … }
//     }
//     PagingButton { visible: scroller.hasNextPage; onClicked: scroller.scrollToNextPage() }
Flickable {
    id: scroller
    property int orientation: Qt.Horizontal
    readonly property bool isHorizontal: orientation === Qt.Horizontal
    readonly property bool isMouseOver: hover.hovered && FocusManager.usesPointer
    readonly property bool hasPreviousPage: isMouseOver && !(isHorizontal ? atXBeginning : atYBeginning)
    readonly property bool hasNextPage: isMouseOver && !(isHorizontal ? atXEnd : atYEnd)

    function scrollToPreviousPage() { scrollBy(-1) }
    function scrollToNextPage() { scrollBy(1) }
    function scrollBy(pages) {
        const page = isHorizontal ? width : height
        const end = isHorizontal ? contentWidth - width : contentHeight - height
        const offset = isHorizontal ? contentX : contentY
        glide.to = Math.max(0, Math.min(end, offset + pages * page))
        glide.restart()
    }

    contentWidth: isHorizontal ? contentItem.childrenRect.width : width
    contentHeight: isHorizontal ? height : contentItem.childrenRect.height
    flickableDirection: isHorizontal ? Flickable.HorizontalFlick : Flickable.VerticalFlick
    boundsBehavior: Flickable.StopAtBounds

    HoverHandler { id: hover; acceptedDevices: PointerDevice.Mouse | PointerDevice.Stylus }
    NumberAnimation {
        id: glide
        target: scroller
        property: scroller.isHorizontal ? "contentX" : "contentY"
        duration: 320
        easing.type: Easing.OutCubic
    }
}
