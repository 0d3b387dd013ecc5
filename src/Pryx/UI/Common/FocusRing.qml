import QtQuick
import Ui
import Pryx.UI.Common

// Stands around a picture or a field while it has focus by keys. Filled controls change their colour instead.
RoundedRectangle {
    property Item target: parent
    property int space: 7
    property real targetRadius: Theme.radius

    visible: target.activeFocus && !FocusManager.usesPointer
    anchors { fill: parent; margins: -space }
    radius: targetRadius + space - 1
    color: "transparent"
    border { width: 4; color: Theme.text }
}
