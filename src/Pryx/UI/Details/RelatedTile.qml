import QtQuick
import Pryx.Logic.Details
import Pryx.UI.Tiles

// Another title, by its picture alone.
TileButton {
    readonly property VideoItemViewModel title: item as VideoItemViewModel
    hasCaption: false
    description: title.accessibilityContentName
    onActiveFocusChanged: activeFocus ? title.onGotFocus() : title?.onLostFocus()
}
