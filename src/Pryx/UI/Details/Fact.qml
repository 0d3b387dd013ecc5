import QtQuick
import Pryx.UI.Common

// One entry of a title's details: what it is, and a text or badges.
Column {
    id: fact
    property string label
    property string text
    property string spokenBadges
    default property alias badges: badges.data
    readonly property string spoken: {
        const facts = Array.of(spokenBadges, text).filter(part => part).join(", ")
        return facts ? `${label}: ${facts}.` : ""
    }

    width: parent.width
    visible: text
    spacing: 6

    Label { width: parent.width; text: fact.label; color: Theme.textFaint; font.pixelSize: Theme.small }
    Column { id: badges; width: parent.width }
    Paragraph { text: fact.text; color: Theme.text }
}
