import QtQuick
import Pryx.UI.Common

// A group of samples under its name. One without controls takes focus itself, so that keys lead to it.
Item {
    id: section
    property string name
    property bool isInert: false
    property alias spacing: flow.spacing
    default property alias content: flow.data

    objectName: isInert ? name : ""
    width: parent.width
    height: flow.y + flow.height
    activeFocusOnTab: isInert
    Accessible.role: Accessible.Grouping
    Accessible.name: name

    FocusRing { space: Theme.gap }
    Label {
        id: title
        text: section.name
        color: Theme.accent
        font { pixelSize: Theme.small; weight: Font.Bold; letterSpacing: 2; capitalization: Font.AllUppercase }
    }
    Flow { id: flow; y: title.height + Theme.gap; width: parent.width; spacing: 40 }
}
