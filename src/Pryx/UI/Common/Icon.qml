import QtQuick
import Pryx.UI.Common

// One of the line icons, in any colour.
Image {
    id: icon
    property string name
    property color color: Theme.text
    property int size: 30

    source: name ? "image://icons/" + name + "/" + String(color).slice(-6) : ""
    sourceSize { width: icon.size; height: icon.size }
    Accessible.ignored: true
}
