import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// The tile of each family, at the width that its list gives it.
QtObject {
    id: templates
    required property TileListViewCode list
    property bool hasCaptions: true   // below the picture; in a grid they would cover the next line

    function select(tile) {
        const component = templates[list.templateOf(tile)]
        return component === standard && list.isAnimated ? animated : component
    }
    // With the time left, so it is asked anew when the progress changes.
    function nameToResume(tile, progress) { return list.nameToResume(tile) }

    readonly property Component standard: TileButton {
        width: templates.list.tileWidth
        hasCaption: templates.hasCaptions
        caption: isLit ? templates.list.factsOf(item) : ""
        captionMark: isLit ? item.panelRating : ""
        aspectRatio: templates.list.aspectRatio
        hasBadge: aspectRatio > 1.3
    }
    readonly property Component animated: MotionTileButton {
        width: templates.list.tileWidth
        hasCaption: templates.hasCaptions
        caption: isLit ? templates.list.factsOf(item) : ""
        captionMark: isLit ? item.panelRating : ""
        aspectRatio: templates.list.aspectRatio
        hasBadge: aspectRatio > 1.3
    }
    readonly property Component hero: TileButton {
        id: heroTile
        width: templates.list.tileWidth
        hasCaption: false
        aspectRatio: templates.list.aspectRatio
        pictureKind: Picture.HeroBackground
        HeroTile { anchors.fill: parent; asset: heroTile.item }
    }
    readonly property Component brand: MotionTileButton {
        width: templates.list.tileWidth
        hasCaption: false   // its picture is its name
        isAnimated: templates.list.isAnimated
        aspectRatio: templates.list.aspectRatio
    }
    readonly property Component continueWatching: ContinueWatchingTile {
        textRoom: templates.hasCaptions ? 0 : 2 * Theme.captionLine + 16
        description: templates.nameToResume(item, item.progress)
        width: templates.list.tileWidth
    }
    readonly property Component episode: EpisodeTile {
        textRoom: templates.hasCaptions ? 0 : 2 * Theme.captionLine + 16
        description: templates.nameToResume(item, item.progress)
        width: templates.list.tileWidth
    }
    readonly property Component logo: TileButton {
        width: templates.list.tileWidth
        hasCaption: templates.hasCaptions
        caption: isLit ? templates.list.factsOf(item) : ""
        captionMark: isLit ? item.panelRating : ""
        aspectRatio: 1
        pictureKind: Picture.CollectionLogo
    }
    readonly property Component poster: PosterTile {
        width: templates.list.tileWidth
        hasCaption: templates.hasCaptions
        caption: isLit ? templates.list.factsOf(item) : ""
        captionMark: isLit ? item.panelRating : ""
    }
    readonly property Component editorialPanel: EditorialPanelTile {
        width: templates.list.tileWidth
    }
    readonly property Component editorialPanelLarge: EditorialPanelTile {
        width: templates.list.tileWidth
        isLarge: true
    }
}
