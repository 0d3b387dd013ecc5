import QtQuick
import Pryx.UI.Common

// A small sign beside a text: for whom a title is, or on which channel it runs.
PictureView {
    visible: String(source) !== ""
    width: visible ? 56 : 0
    height: Theme.tiny + 4
    isWhole: true
    Accessible.ignored: true    // the tile says it
}
