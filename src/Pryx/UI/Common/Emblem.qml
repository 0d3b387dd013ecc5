import QtQuick
import Pryx.UI.Common

// A large icon above what a page has to say in place of its content.
RoundedRectangle {
    property alias name: icon.name

    width: 128
    height: 128
    radius: 64
    color: Theme.surface
    Icon { id: icon; anchors.centerIn: parent; size: 56; color: Theme.accent }
}
