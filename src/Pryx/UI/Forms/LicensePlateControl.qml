import QtQuick
import Ui
import Pryx.UI.Common

// A code for the user to type on another device, in two groups. It takes focus, so that it can be read out again.
Row {
    id: plate
    property string firstFourDigits
    property string lastFourDigits
    property string description // says where to enter it
    readonly property string spoken: (firstFourDigits + lastFourDigits).split("").join(" ")

    spacing: 40
    Accessible.role: Accessible.StaticText
    Accessible.name: description + " " + spoken
    activeFocusOnTab: true
    onSpokenChanged: if (activeFocus) settled.restart()
    Timer { id: settled; interval: 0; onTriggered: Announcer.say(plate.spoken) } // once both groups are new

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
