import QtQuick

// A picture of the package that loads while another stands in its place. Both keep their proportions. Those of the
// service are shown by PictureView, which knows its limits and its certificates.
Item {
    id: image
    property alias source: main.source
    property alias fallbackSource: fallback.source
    property alias sourceSize: main.sourceSize
    property int fillMode: Image.PreserveAspectFit
    readonly property bool isLoaded: main.status === Image.Ready
    readonly property bool hasFailed: main.status === Image.Error

    implicitWidth: isLoaded ? main.implicitWidth : fallback.implicitWidth
    implicitHeight: isLoaded ? main.implicitHeight : fallback.implicitHeight

    Image {
        id: fallback
        anchors.fill: parent
        fillMode: image.fillMode
        visible: !image.isLoaded
    }
    Image {
        id: main
        anchors.fill: parent
        fillMode: image.fillMode
        asynchronous: true
    }
}
