import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// One episode among those of other series: its still, and which one it is. It plays at once.
TileButton {
    id: tile
    command: item.itemPlaybackCommand
    pictureKind: Picture.Episode
    captionOpacity: 1
    captionTitle: item.title
    captionTitleLines: isLit ? item.titleLines : 1
    caption: item.episodeLine
    captionMark: item.ratingIcon

    VideoBadgeOverlayControl {
        anchors { right: parent.right; bottom: parent.bottom; margins: 12 }
        text: tile.item.runningTime
    }
}
