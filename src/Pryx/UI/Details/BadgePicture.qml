import QtQuick
import Pryx.UI.Common

// A badge as wide as its picture. Without one, its text stands there.
Item {
    id: badge
    property alias source: picture.source
    property string text

    width: picture.isMissing ? words.width : picture.isReady ? picture.paintedSize.width : 2 * height
    height: Theme.tiny + 12
    Accessible.role: Accessible.Graphic
    Accessible.name: text

    PictureView { id: picture; width: 8 * height; height: badge.height; isWhole: true; alignment: Qt.AlignLeft }
    Badge { id: words; visible: picture.isMissing; text: badge.text; Accessible.ignored: true }
}
