import QtQuick
import Pryx.UI.Common

// A short message that comes and goes by itself.
RoundedRectangle {
    id: toast
    property string text
    property string detail
    property string icon

    implicitWidth: Math.min(928, Math.max(Math.max(message.contentWidth, detail.contentWidth) + texts.x + 40, 320))
    implicitHeight: texts.height + 44
    radius: 18
    color: Theme.raised
    border { width: 2; color: Theme.line }
    Shadow { z: -1 }
    Icon {
        id: picture
        anchors { left: parent.left; leftMargin: 28; verticalCenter: parent.verticalCenter }
        visible: name
        name: toast.icon
        size: 34
        color: Theme.accent
    }
    Column {
        id: texts
        x: toast.icon ? 84 : 32
        anchors.verticalCenter: parent.verticalCenter
        width: Math.min(implicitWidth, 928 - x - 32)
        spacing: 4
        BalancedLabel { id: message; text: toast.text; font.weight: Font.DemiBold; width: Math.min(implicitWidth, 812) }
        BalancedLabel {
            id: detail
            visible: text
            text: toast.detail
            color: Theme.textSoft
            font.pixelSize: Theme.small
            width: Math.min(implicitWidth, 812)
        }
    }
}
