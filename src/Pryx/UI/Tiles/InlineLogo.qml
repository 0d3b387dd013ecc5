import QtQuick
import Pryx.UI.Common

// A small sign beside a text, as wide as its picture: for whom a title is, or on which channel it runs.
Item {
    property alias source: picture.source

    visible: String(source) !== ""
    width: !visible ? 0 : picture.isReady ? picture.paintedSize.width : 2 * height
    height: Theme.tiny + 10
    PictureView { id: picture; width: 4 * height; height: parent.height; isWhole: true; alignment: Qt.AlignLeft }
    Accessible.ignored: true    // the tile says it
}
