import QtQuick
import Pryx.UI.Common
import Pryx.UI.Forms

// The keys of one group, in lines of as many as the keyboard has columns.
Grid {
    id: group
    required property KeyboardControlCode keyboard
    property string keys
    property real keyHeight: 56

    visible: keys
    columns: keyboard.columns
    spacing: 6
    Repeater {
        model: group.keys.split("")
        KeyButton {
            required property string modelData
            keyboard: group.keyboard
            character: keyboard.isCapital && modelData !== "ß" ? modelData.toUpperCase() : modelData
            width: (group.width + group.spacing) / group.columns - group.spacing
            height: group.keyHeight
        }
    }
}
