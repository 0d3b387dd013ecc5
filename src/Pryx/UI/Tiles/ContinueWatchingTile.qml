import QtQuick
import Pryx.Logic.Content
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Tiles

// What was begun, how far the user has come, and what it is. With focus, a still takes the picture's place. It goes on
// playing at once.
TileButton {
    id: tile
    command: item.itemPlaybackCommand
    captionOpacity: 1
    captionTitle: item.title
    captionTitleLines: isLit ? item.titleLines : 1
    caption: item.subtitle || item.timeRemaining
    captionEnd: item.subtitle && item.timeRemaining ? `\u00a0${Strings.pipe_delimiter.trim()} ${item.timeRemaining.replace(/ /g, "\u00a0")}` : ""
    captionMark: item.ratingIcon

    Loader {
        anchors.fill: parent
        active: tile.isLit || opacity > 0
        opacity: tile.isLit ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }
        sourceComponent: TilePicture { asset: tile.item; kind: Picture.Focus; radius: Theme.radius }
    }
    Rectangle { // whatever the picture shows there
        anchors.fill: parent
        visible: tile.item.progress > 0
        radius: Theme.radius
        gradient: Gradient {
            GradientStop { position: 0.84; color: Theme.fade(Theme.background, 0) }
            GradientStop { position: 1; color: Theme.fade(Theme.background, 0.69) }
        }
    }
    ProgressLine { // below the name that a picture may carry
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 14; bottomMargin: 6 }
        visible: tile.item.progress > 0
        progress: tile.item.progress
    }
}
