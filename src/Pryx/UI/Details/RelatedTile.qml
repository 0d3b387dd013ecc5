import QtQuick
import Pryx.Logic.Details
import Pryx.UI.Tiles

// Another title, by its picture alone.
TileButton {
    hasCaption: false
    description: (item as VideoItemViewModel).accessibilityContentName
}
