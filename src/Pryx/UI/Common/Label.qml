import QtQuick
import Pryx.UI.Common

Text {
    color: Theme.text
    font { family: Theme.family; pixelSize: Theme.body }
    elide: Text.ElideRight
    textFormat: Text.PlainText
    Accessible.role: Accessible.StaticText
    Accessible.name: text
}
