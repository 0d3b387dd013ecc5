import QtQuick
import Pryx.UI.Common

// A line over the film that comes and goes, perhaps behind a picture or a sign.
RoundedRectangle {
    id: notice
    property bool isShown: false
    property string text
    default property alias signs: row.data
    onTextChanged: if (text) label.text = text // it keeps the last one while it fades

    width: row.width + label.width + (row.width > 0 ? 60 : 64)
    height: 80
    radius: height / 2
    color: Theme.fade(Theme.raised, 0.92)
    opacity: isShown ? 1 : 0
    visible: opacity > 0
    Behavior on opacity {
        id: fading
        NumberAnimation { duration: fading.targetValue ? Theme.durationShort : Theme.durationMedium }
    }

    children: [
        Row { id: row; x: 12; anchors.verticalCenter: parent.verticalCenter; spacing: 12 },
        Label {
            id: label
            anchors { right: parent.right; rightMargin: 32; verticalCenter: parent.verticalCenter }
            font.weight: Font.DemiBold
            Accessible.ignored: true // it has been announced
        }
    ]
}
