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
    Loader { // the picture carries the title, a film does not: it comes when the picture has gone
        anchors.fill: parent
        active: tile.isMoving && (motion.item as Item).opacity === 1
        sourceComponent: Rectangle {
            NumberAnimation on opacity { from: 0; to: 1; duration: Theme.durationShort }
            radius: Theme.radius
            gradient: Gradient {
                GradientStop { position: 0.3; color: Theme.fade(Theme.background, 0) }
                GradientStop { position: 1; color: Theme.fade(Theme.background, 0.7) }
            }
            TilePicture {
                anchors { fill: parent; margins: 18; rightMargin: parent.width * 0.35 }
                asset: tile.item
                kind: Picture.HeroCtaLogo
                isWhole: true
                alignment: Qt.AlignLeft | Qt.AlignBottom
            }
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
