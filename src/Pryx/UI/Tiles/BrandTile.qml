import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// Leads to the collection of a brand.
TileButton {
    hasCaption: false
}
