import QtQuick
import Pryx.UI.Common

// A small player that can be pressed: what is put into it lies under a sign, which stands out with the mouse or focus.
Pressable {
    id: button
    property string icon: "fullscreen"
    property string hoverIcon: icon
    default property alias content: place.data
    readonly property bool isLit: isHovered || isFocused

    children: [
        Shadow {},
        Rectangle { id: place; anchors.fill: parent; color: Theme.black },
        Rectangle {
            anchors.fill: parent
            color: Theme.fade(Theme.black, button.isLit ? 0.3 : 0)
            border { width: 2; color: Theme.glassLit }
            Behavior on color { ColorAnimation { duration: Theme.durationShort } }
        },
        RoundedRectangle {
            anchors { right: parent.right; bottom: parent.bottom; margins: 16 }
            width: 56
            height: width
            radius: width / 2
            color: button.isLit ? Theme.text : Theme.scrim
            Icon {
                anchors.centerIn: parent
                name: button.isLit ? button.hoverIcon : button.icon
                color: button.isLit ? Theme.ink : Theme.text
            }
        },
        FocusRing { targetRadius: 2 }
    ]
}
