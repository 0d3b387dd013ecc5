import QtQuick
import Pryx.UI.Common

// What is special about a title just now, perhaps with a badge and a second line.
Row {
    id: promotion
    property alias headline: headline.text
    property alias subcopy: subcopy.text
    property alias badge: badge.source

    width: parent.width
    visible: headline.text || subcopy.text
    spacing: Theme.gap

    PictureView {
        id: badge
        anchors.verticalCenter: parent.verticalCenter
        visible: String(source) !== "" && !isMissing
        width: 160
        height: 72
        isWhole: true
        alignment: Qt.AlignLeft | Qt.AlignVCenter
    }
    Column {
        anchors.verticalCenter: parent.verticalCenter
        width: promotion.width - (badge.visible ? badge.width + promotion.spacing : 0)
        Paragraph { id: headline; color: Theme.accent; font.weight: Font.DemiBold }
        Paragraph { id: subcopy; font.pixelSize: Theme.small }
    }
}
