import QtQuick

// Lays everything out for a screen 1920 wide and scales it to the window. In a window narrower than a television the
// layout gets narrower too, so that texts stay readable; the ten-foot form always shows the whole width.
Item {
    id: stage
    property bool isTenFoot: false
    default property alias content: sheet.data
    readonly property real factor: isTenFoot ? width / 1920 : Math.max(width / 1920, Math.min(0.66, width / 1200))

    Item {
        id: sheet
        width: stage.width / stage.factor
        height: stage.height / stage.factor
        scale: stage.factor
        transformOrigin: Item.TopLeft
    }
}
