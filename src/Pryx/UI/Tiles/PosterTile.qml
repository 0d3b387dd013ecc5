import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Tiles

TileButton {
    pictureKind: Picture.Poster
    aspectRatio: 0.71
}
