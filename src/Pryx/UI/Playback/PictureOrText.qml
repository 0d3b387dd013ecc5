import QtQuick
import Pryx.UI.Common

// A badge as wide as its picture, or its text where there is none.
Item {
    id: sign
    property alias source: picture.source
    property string text

    implicitWidth: picture.isMissing ? (text ? label.width : 0) : picture.isReady ? picture.paintedSize.width : height
    implicitHeight: 56
    Accessible.role: Accessible.Graphic
    Accessible.name: text
    PictureView { id: picture; width: 4 * height; height: sign.height; isWhole: true; alignment: Qt.AlignLeft | Qt.AlignVCenter }
    Label {
        id: label
        anchors.verticalCenter: parent.verticalCenter
        visible: picture.isMissing
        text: sign.text
        font { pixelSize: Math.min(Theme.heading, sign.height * 0.7); weight: Font.Bold }
        Accessible.ignored: true
    }
}
