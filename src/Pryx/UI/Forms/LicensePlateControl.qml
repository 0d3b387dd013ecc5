import QtQuick
import Pryx.UI.Common

// A code for the user to type on another device, in two groups.
Row {
    id: plate
    property string firstFourDigits
    property string lastFourDigits

    spacing: 40
    Accessible.role: Accessible.StaticText
    Accessible.name: (firstFourDigits + lastFourDigits).split("").join(" ")

    Repeater {
        model: [plate.firstFourDigits, plate.lastFourDigits]
        Label {
            required property string modelData
            text: modelData
            font { pixelSize: Theme.display + 16; weight: Font.Bold; letterSpacing: 10 }
            Accessible.ignored: true
        }
    }
}
