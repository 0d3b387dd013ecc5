import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

InteractiveHeroControlCode {
    id: hero
    required property ContentAssetContainer item
    property int index
    property alias tiles: tiles
    property real scrolled: 0
    property real pageHeight: 1080
    readonly property bool isLow: pageHeight < 900   // the page's name stands right above the title

    row: item
    film: motion
    height: Math.max(pageHeight - 320, tiles.height + (isLow ? 586 : 606))

    HeroBackdrop {
        id: backdrop
        subject: hero.settledAsset
        scrolled: hero.scrolled
        isExpected: true
        onShown: hero.reportPicture()
        MotionPicture {
            id: motion
            anchors.fill: parent
            asset: hero.settledAsset
            source: hero.item.isBackgroundVideoAllowed ? hero.settledAsset?.backgroundVideoUri ?? "" : ""
            isDwelledOn: hero.hasFocus && backdrop.front.isSettled
            playsOnce: true
            startDelay: hero.filmDelay
            endDelay: 0
        }
    }
    HeroMetadataView {
        anchors { left: parent.left; leftMargin: Theme.edge; bottom: tiles.top; bottomMargin: Theme.rowGap }
        width: Math.min(860, parent.width - 2 * Theme.edge)
        height: implicitHeight
        logoHeight: hero.isLow ? 112 : 168
        showsFacts: metadata?.isSportsAsset ?? false   // those of other titles stand below their tiles
        asset: hero.settledAsset
        isExpected: true
    }
    TileListView {
        id: tiles
        anchors { bottom: parent.bottom; bottomMargin: Theme.rowGap + Theme.captionLine }
        width: parent.width
        row: hero.item
        hidesEdgeStates: true   // nothing half shown competes with the picture
    }
}
