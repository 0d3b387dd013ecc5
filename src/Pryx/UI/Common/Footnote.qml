import QtQuick
import Pryx.UI.Common

// What a page has to add below its buttons.
Paragraph {
    topPadding: 8
    color: Theme.textFaint
    font.pixelSize: Theme.small
}
