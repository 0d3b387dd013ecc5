import QtQuick
import Ui
import Pryx.Logic.Content
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Tiles

// Titles of a collection, on its picture, and the way to all of them.
Item {
    id: hero
    required property ContentAssetContainer item
    property int index
    property alias tiles: tiles
    readonly property ContentAsset collection: item.linkedCollection

    height: tiles.y + tiles.height + Theme.rowGap + Theme.tileGap
    Element.onBringIntoViewRequested: request => { request.anchor = anchor }   // the whole stays in sight
    Accessible.role: Accessible.List
    Accessible.name: item.title

    Item { id: anchor; y: Theme.rowGap; width: parent.width; height: parent.height - y }
    Item {
        width: parent.width
        height: parent.height - 40
        TilePicture {
            anchors.fill: parent
            asset: hero.collection
            kind: Picture.InlineHeroBackground
        }
        Rectangle {
            anchors.fill: parent
            gradient: Gradient {
                GradientStop { position: 0; color: Theme.background }
                GradientStop { position: 0.3; color: Theme.fade(Theme.background, 0.4) }
                GradientStop { position: 0.6; color: Theme.fade(Theme.background, 0.7) }
                GradientStop { position: 1; color: Theme.background }
            }
        }
    }
    Column {
        id: words
        x: Theme.edge
        y: Theme.rowGap
        width: parent.width - 2 * Theme.edge - button.width - 40
        spacing: 10
        TilePicture {
            id: logo
            width: Math.min(400, parent.width)
            height: 112
            visible: !isMissing
            asset: hero.collection
            kind: Picture.InlineHeroLogo
            isWhole: true
            alignment: Qt.AlignLeft | Qt.AlignBottom
            Accessible.ignored: heading.visible
            Accessible.role: Accessible.Heading
            Accessible.name: hero.collection?.title ?? ""
        }
        Label {
            id: heading
            width: parent.width
            visible: hero.item.shouldRenderTitle || logo.isMissing
            text: hero.collection?.title || hero.item.title
            font { pixelSize: Theme.title; weight: Font.Bold }
            Accessible.role: Accessible.Heading
        }
        Label {
            width: parent.width
            visible: text
            text: hero.collection?.heroCta || hero.collection?.description || ""
            color: Theme.textSoft
        }
    }
    ActionButton {
        id: button
        objectName: "Details"
        Element.onGettingFocus: change => {
            const tile = change.direction === Input.Up ? change.oldElement : null
            Element.reachedFrom = tile
            Element.xyDown = tile // and back
        }
        anchors { right: parent.right; rightMargin: tiles.endMargin; bottom: words.bottom }
        visible: hero.collection
        text: Strings.btn_details
        description: hero.collection?.heroCtaName ?? ""
        command: hero.collection?.itemSelectedCommand ?? null
        parameter: hero.collection
    }
    TileListView {
        id: tiles
        y: words.y + Math.max(words.height, button.height) + Theme.tileGap
        width: parent.width
        row: hero.item
    }
}
