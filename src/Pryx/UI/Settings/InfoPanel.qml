import QtQuick
import Pryx.UI.Common

// A few lines that belong together, beside or above a list. With an icon it asks for attention.
RoundedRectangle {
    id: panel
    property string icon
    default property alias content: column.data
    readonly property int padding: 32

    width: parent.width
    height: column.height + 2 * padding
    radius: 2 * Theme.radius
    color: icon ? Theme.fade(Theme.accent, 0.14) : Theme.raised

    Icon { x: panel.padding; y: panel.padding + 1; visible: name; name: panel.icon; color: Theme.accent }
    Column {
        id: column
        x: panel.padding + (panel.icon ? 2 * Theme.gap : 0)
        y: panel.padding
        width: panel.width - x - panel.padding
        spacing: 16
    }
}
