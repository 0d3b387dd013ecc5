import QtQuick
import Pryx.UI.Common

// A control with the name of its state below.
Column {
    id: sample
    property string name
    default property alias content: place.data

    spacing: 14
    Item { id: place; width: childrenRect.width; height: childrenRect.height }
    Label { text: sample.name; color: Theme.textFaint; font.pixelSize: Theme.tiny }
}
