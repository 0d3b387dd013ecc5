import QtQuick

// Tells of sideways swipes over its content, by a finger or on a touchpad. It moves nothing; a mouse does not swipe.
Item {
    id: tracker
    property bool isActive: true
    readonly property real threshold: 100   // of the way that the content would go if it were let loose
    readonly property real coasting: 0.15   // seconds at the last speed
    signal swipedLeft
    signal swipedRight

    function finish(way: real) {
        if (way <= -threshold)
            swipedLeft()
        else if (way >= threshold)
            swipedRight()
    }

    DragHandler {
        property real way: 0
        enabled: tracker.isActive
        target: null
        acceptedDevices: PointerDevice.TouchScreen
        yAxis.enabled: false
        onCentroidChanged: {
            if (active)
                way = centroid.position.x - centroid.pressPosition.x + centroid.velocity.x * tracker.coasting
        }
        onActiveChanged: {
            if (!active)
                tracker.finish(way)
            way = 0
        }
    }
    WheelHandler {
        property real way: 0
        enabled: tracker.isActive
        orientation: Qt.Horizontal
        acceptedDevices: PointerDevice.Mouse | PointerDevice.TouchPad   // many touchpads pass for a mouse
        blocking: false   // what is mostly up or down scrolls the page
        onWheel: event => {
            if (Math.abs(event.angleDelta.x) > Math.abs(event.angleDelta.y))
                way += event.angleDelta.x
        }
        onActiveChanged: {
            if (active)
                return
            tracker.finish(way)
            way = 0
        }
    }
}
