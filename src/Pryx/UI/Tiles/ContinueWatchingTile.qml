import QtQuick
import Pryx.Logic.Content
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Tiles

// What was begun: a still, how far the user has come, and what it is. It goes on playing at once.
TileButton {
    id: tile
    command: item.itemPlaybackCommand
    pictureKind: Picture.Detail   // the name of a tile picture would lie under the line
    captionOpacity: 1
    captionTitle: item.title
    captionTitleLines: isLit ? item.titleLines : 1
    caption: item.subtitle || item.timeRemaining
    captionEnd: item.subtitle && item.timeRemaining ? `\u00a0${Strings.pipe_delimiter.trim()} ${item.timeRemaining.replace(/ /g, "\u00a0")}` : ""
    captionMark: item.ratingIcon

    Rectangle { // whatever the still shows there
        anchors.fill: parent
        visible: tile.item.progress > 0
        radius: Theme.radius
        gradient: Gradient {
            GradientStop { position: 0.6; color: Theme.fade(Theme.background, 0) }
            GradientStop { position: 1; color: Theme.fade(Theme.background, 0.69) }
        }
    }
    ProgressLine {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 14 }
        visible: tile.item.progress > 0
        progress: tile.item.progress
    }
}
