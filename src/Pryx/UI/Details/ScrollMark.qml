import QtQuick
import Pryx.UI.Common

// Beside something that scrolls: which part of it is in sight.
RoundedRectangle {
    required property Flickable scroller
    readonly property real track: scroller.height - Theme.gap - Theme.safeTop
    readonly property real range: scroller.contentHeight - scroller.height

    x: scroller.x + scroller.width + 8
    y: scroller.y + Theme.gap + (range > 0 ? (track - height) * scroller.contentY / range : 0)
    width: 6
    height: Math.max(48, track * scroller.height / Math.max(1, scroller.contentHeight))
    radius: 3
    color: Theme.glassLit
}
