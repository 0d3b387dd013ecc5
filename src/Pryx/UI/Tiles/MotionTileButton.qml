import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// A tile that comes to life while one dwells on it: first another picture, if it has one, then a short film.
TileButton {
    id: tile
    property bool isAnimated: true
    property bool isMoving: false

    Loader {
        anchors.fill: parent
        active: tile.isLit
        sourceComponent: TilePicture { asset: tile.item; kind: Picture.Focus; radius: Theme.radius }
    }
    Loader {
        id: motion
        anchors.fill: parent
        active: tile.isAnimated && tile.item.videoUri && (tile.isLit || tile.isMoving)
        sourceComponent: MotionPicture {
            asset: tile.item
            source: tile.item.videoUri
            isDwelledOn: tile.isLit
            onIsPlayingChanged: tile.isMoving = isPlaying
        }
    }
    Rectangle { // a film has no round corners
        anchors { fill: parent; margins: -7 }
        visible: tile.isMoving
        radius: Theme.radius + 7
        color: "transparent"
        border { width: 7; color: tile.isFocused ? Theme.text : Theme.raised }
    }
}
