import QtQuick
import Pryx.UI.Common

// The name of the service, or its sign where there is little room.
Row {
    id: logo
    property string name: "Quillon"
    property bool isWide: true
    property int size: 34
    property string description
    property bool hasPlus: true // without it, it is the name of the company

    Accessible.role: Accessible.Graphic
    Accessible.name: description
    Label {
        text: logo.isWide ? logo.name : logo.name[0]
        Accessible.ignored: true
        font { pixelSize: logo.size; weight: Font.Bold; letterSpacing: -logo.size / 50 }
    }
    Label {
        visible: logo.hasPlus
        text: "+"
        color: Theme.accent
        Accessible.ignored: true
        font { pixelSize: logo.size; weight: Font.Bold }
    }
}
