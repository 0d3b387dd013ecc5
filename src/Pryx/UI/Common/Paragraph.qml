import QtQuick
import Pryx.UI.Common

// Running text, as wide as what it stands in.
Label {
    width: parent.width
    visible: text
    color: Theme.textSoft
    wrapMode: Text.WordWrap
    lineHeight: 1.2
}
