import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// The tile of each family, at the width that its list gives it.
QtObject {
    id: templates
    required property TileListViewCode list

    function select(tile) {
        return families[list.templateOf(tile)] ?? standard
    }
    // In the order of TileTemplate.
    readonly property var families: [
        standard, standard, continueWatching, episode, brand, standard, poster, editorialPanel, editorialPanelLarge
    ]
    readonly property Component standard: TileButton {
        width: templates.list.tileWidth
        aspectRatio: templates.list.aspectRatio
    }
    readonly property Component continueWatching: ContinueWatchingTile {
        width: templates.list.tileWidth
    }
    readonly property Component episode: TileButton {
        width: templates.list.tileWidth
        pictureKind: Picture.Episode
        captionOpacity: isLit ? 1 : 0.75
    }
    readonly property Component brand: BrandTile {
        width: templates.list.tileWidth
    }
    readonly property Component poster: PosterTile {
        width: templates.list.tileWidth
    }
    readonly property Component editorialPanel: EditorialPanelTile {
        width: templates.list.tileWidth
    }
    readonly property Component editorialPanelLarge: EditorialPanelTile {
        width: templates.list.tileWidth
        isLarge: true
    }
}
