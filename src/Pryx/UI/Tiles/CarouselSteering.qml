import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Tiles

// Around the content of a carousel: arrows for the mouse, swipes for fingers.
SwipeInteractionTracker {
    id: steering
    required property CarouselListView carousel
    property real buttonsCenter: height / 2
    readonly property bool isMouseOver: hover.hovered && FocusManager.usesPointer

    anchors.fill: parent
    isActive: !Theme.isTenFoot
    onSwipedLeft: carousel.goToNextItem()
    onSwipedRight: carousel.goToPreviousItem()

    HoverHandler { id: hover; acceptedDevices: PointerDevice.Mouse | PointerDevice.TouchPad | PointerDevice.Stylus }
    PagingButton {
        objectName: "PreviousItem"
        x: Theme.tileGap
        y: steering.buttonsCenter - height / 2
        z: 1
        isForward: false
        visible: steering.isMouseOver && steering.carousel.canGoToPreviousItem
        onClicked: steering.carousel.goToPreviousItem()
    }
    PagingButton {
        objectName: "NextItem"
        x: parent.width - width - Theme.tileGap
        y: steering.buttonsCenter - height / 2
        z: 1
        visible: steering.isMouseOver && steering.carousel.canGoToNextItem
        onClicked: steering.carousel.goToNextItem()
    }
}
