import QtQuick
import Pryx.UI.Details

// The badges of a title's rating and formats, in as many lines as its width needs.
Flow {
    property alias ratings: ratings.model
    property alias formats: formats.model

    visible: ratings.count + formats.count > 0
    spacing: 12

    Repeater {
        id: ratings
        BadgePicture { required property var item; source: item.imageUri; text: item.accessibilityText }
    }
    Repeater {
        id: formats
        BadgePicture { required property var item; source: item.iconUri; text: item.accessibilityText || item.name }
    }
}
