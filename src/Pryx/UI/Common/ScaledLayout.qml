import QtQuick
import QtQuick.Window
import Pryx.UI.Common

// Lays everything out for a screen 1920 wide and scales it to the window. In a window narrower than a television the
// layout gets narrower too, so that texts stay readable, and in a flat one wider, so that a page still shows what follows
// its top; the ten-foot form always shows the whole width.
Item {
    id: stage
    property bool isTenFoot: Theme.isTenFoot
    property bool isViewbox: false // one fixed size, which fills the window
    readonly property size box: Qt.size(1920, isTenFoot ? 1080 : 1440)
    default property alias content: sheet.data
    readonly property real factor: isViewbox ? Math.max(width / box.width, height / box.height)
        : isTenFoot ? Math.min(width / 1920, height / 1080)
        : Math.max(Math.min(width / 1920, height / 1000), Math.min(0.66, width / 1200, height / 780))

    Binding { // in steps, so that pictures are not cut anew while the window is being resized
        target: Theme
        property: "pixels"
        value: Math.ceil(stage.factor * stage.Screen.devicePixelRatio * 4) / 4
    }
    Item {
        id: sheet
        width: stage.isViewbox ? stage.box.width : stage.width / stage.factor
        height: stage.isViewbox ? stage.box.height : stage.height / stage.factor
        scale: stage.factor
        transformOrigin: Item.TopLeft
    }
}
