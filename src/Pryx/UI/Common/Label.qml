import QtQuick
import Pryx.UI.Common

Text {
    color: Theme.text
    font { family: Theme.family; pixelSize: Theme.body }
    Component.onCompleted: if (font.pixelSize >= Theme.large && font.family === Theme.family) font.family = Theme.largeFamily
    elide: Text.ElideRight
    textFormat: Text.PlainText
    Accessible.role: Accessible.StaticText
    Accessible.name: text
}
