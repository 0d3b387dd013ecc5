import QtQuick
import Pryx.UI.Details

// The badges of a title's rating and formats, in as many lines as its width needs.
Flow {
    property alias ratings: ratings.model
    property alias formats: formats.model
    readonly property string spoken: {
        const texts = []
        for (const badges of [ratings, formats])
            for (let i = 0; i < badges.count; ++i)
                texts.push(badges.itemAt(i)?.text)
        return texts.filter(text => text).join(", ")
    }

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
