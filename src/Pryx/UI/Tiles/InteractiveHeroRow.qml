import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

InteractiveHeroViewCode {
    id: hero
    required property ContentAssetContainer item
    property int index
    property real scrolled: 0
    property real pageHeight: 1080

    row: item
    height: Math.max(pageHeight - 120, tiles.height + 560)

    HeroBackdrop {
        asset: hero.settledAsset
        scrolled: hero.scrolled
        onShown: hero.reportPicture()
        MotionPicture {
            anchors.fill: parent
            asset: hero.settledAsset
            source: hero.item.isBackgroundVideoAllowed ? hero.settledAsset?.backgroundVideoUri ?? "" : ""
            isDwelledOn: hero.hasFocus
            playsOnce: true
            startDelay: hero.filmDelay
            endDelay: 0
        }
    }
    HeroMetadataView {
        anchors { left: parent.left; leftMargin: Theme.edge; bottom: tiles.top; bottomMargin: 56 }
        width: Math.min(860, parent.width - 2 * Theme.edge)
        height: implicitHeight
        asset: hero.settledAsset
    }
    TileListView {
        id: tiles
        anchors { bottom: parent.bottom; bottomMargin: 96 }
        width: parent.width
        row: hero.item
        hidesEdgeStates: true   // nothing half shown competes with the picture
    }
}
