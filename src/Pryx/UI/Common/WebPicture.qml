import QtQuick
import Pryx.UI.Common

// A picture from the web. It fills its place, whatever its shape, and appears softly; until then its place is empty.
Item {
    id: picture
    property url source
    property real radius: 0
    readonly property bool isLoaded: image.status === Image.Ready
    readonly property bool hasFailed: image.status === Image.Error

    Image {
        id: image
        anchors.fill: parent
        asynchronous: true
        opacity: picture.isLoaded ? 1 : 0
        sourceSize { width: Math.round(picture.width * Theme.pixels); height: Math.round(picture.height * Theme.pixels) }
        source: picture.source != "" && picture.width > 0 && picture.height > 0
                ? "image://web/" + Math.round(picture.radius * Theme.pixels) + "/" + encodeURIComponent(picture.source) : ""
        Accessible.ignored: true
        Behavior on opacity { NumberAnimation { duration: Theme.calm } }
    }
}
