import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// A tile that comes to life while the user dwells on it. Its title stays where the picture has it, also over the film.
TileButton {
    id: tile
    property bool isAnimated: true
    readonly property Item film: motion.item as Item
    readonly property bool isMoving: film !== null && film.opacity > 0

    Loader {
        id: motion
        anchors.fill: parent
        active: tile.isAnimated && tile.wasLit && tile.item.videoUri
        sourceComponent: MotionPicture {
            asset: tile.item
            source: tile.item.videoUri
            isDwelledOn: tile.isLit
        }
    }
    Loader {
        anchors.fill: parent
        active: tile.isLit || tile.isMoving
        sourceComponent: Item {
            TilePicture { id: mark; anchors.fill: parent; asset: tile.item; kind: Picture.Focus; radius: Theme.radius }
            Loader {
                anchors.fill: parent
                active: mark.isMissing && tile.film
                opacity: tile.film?.opacity ?? 0
                sourceComponent: Rectangle {
                    radius: Theme.radius
                    gradient: Gradient {
                        GradientStop { position: 0.35; color: Theme.fade(Theme.background, 0) }
                        GradientStop { position: 1; color: Theme.fade(Theme.background, 0.7) }
                    }
                    TilePicture { // as large and where the artwork of a tile has it
                        anchors { left: parent.left; bottom: parent.bottom; margins: parent.height * 0.075 }
                        width: parent.width * 0.5
                        height: width * 9 / 16
                        asset: tile.item
                        kind: Picture.HeroCtaLogo
                        isWhole: true
                        alignment: Qt.AlignLeft | Qt.AlignBottom
                    }
                }
            }
        }
    }
    Loader { // a film has no round corners
        anchors.fill: parent
        active: tile.isMoving
        sourceComponent: Item {
            Rectangle {
                anchors { fill: parent; margins: -5 }
                opacity: tile.film?.opacity ?? 0
                radius: Theme.radius + 5
                color: "transparent"
                border { width: 5; color: Theme.background }
            }
            FocusRing { visible: tile.isLit; space: 6; opacity: tile.isFocused ? 1 : Theme.dimmed }
        }
    }
}
