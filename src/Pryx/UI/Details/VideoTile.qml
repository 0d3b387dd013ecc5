import QtQuick
import Pryx.Logic.Content
import Pryx.Logic.Details
import Pryx.UI.Common
import Pryx.UI.Tiles

// An episode, an extra or a version: its still, and what it is about beside or below it. All of it can be pressed.
Pressable {
    id: tile
    required property VideoItemViewModel item
    property int index
    property bool isRow: false // the words stand beside the picture
    readonly property bool isLit: isFocused || isHovered

    height: isRow ? face.height : words.y + words.lowest
    z: isLit ? 1 : 0
    enabled: !item.isPlaceholder
    command: item.itemSelectedCommand
    parameter: item
    onActiveFocusChanged: activeFocus ? item.onGotFocus() : item?.onLostFocus()
    description: item.accessibilityTileName
    Accessible.description: Array.of(String(item.rating) ? item.accessibleDescription : "", // has the rating
                                     description.includes(item.synopsis) ? "" : item.synopsis) // an episode's name has it
        .filter(part => part).join(". ")

    Item {
        id: face
        width: tile.isRow ? 336 : tile.width
        height: Math.round(width / 1.78)
        scale: tile.isLit && !tile.isPressed ? 1 + 20 / width : 1
        Behavior on scale { NumberAnimation { duration: Theme.durationShort; easing.type: Easing.OutCubic } }

        RoundedRectangle { anchors.fill: parent; visible: still.opacity < 1 || !still.isReady; radius: Theme.radius; color: Theme.surface }
        TilePicture {
            id: still
            anchors.fill: parent
            asset: tile.item.versionImage == "" ? tile.item : null
            kind: Picture.Detail
            radius: Theme.radius
        }
        Loader {
            anchors.fill: parent
            active: tile.item.versionImage != ""
            sourceComponent: PictureView { source: tile.item.versionImage; radius: Theme.radius }
        }
        Loader {
            anchors.fill: parent
            active: tile.isLit
            sourceComponent: Item {
                FocusRing { target: tile }
                RoundedRectangle {
                    anchors.centerIn: parent
                    width: 64
                    height: 64
                    radius: 32
                    color: Theme.scrim
                    Icon { anchors.centerIn: parent; name: "play" }
                }
            }
        }
        Loader {
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 12 }
            active: tile.item.watchedShare > 0
            sourceComponent: ProgressLine { progress: tile.item.watchedShare }
        }
    }
    Column {
        id: words
        readonly property int lowest: 6 * Theme.small + 16 // tiles of one line are equally high
        x: tile.isRow ? face.width + 32 : 0
        y: tile.isRow ? 8 : face.height + 20
        width: Math.min(tile.width - x, 960)
        visible: !tile.item.isPlaceholder
        spacing: tile.isRow ? 8 : 4

        Label {
            width: parent.width
            text: tile.item.heading
            wrapMode: Text.WordWrap
            maximumLineCount: 2
            font { pixelSize: tile.isRow ? Theme.body : Theme.small; weight: Font.DemiBold }
            Accessible.ignored: true
        }
        Row {
            spacing: 12
            Label {
                text: tile.item.runningTimeDescription
                color: Theme.textFaint
                font.pixelSize: Theme.tiny
                Accessible.ignored: true
            }
            InlineLogo { anchors.verticalCenter: parent.verticalCenter; source: tile.item.rating }
        }
        Label {
            width: parent.width
            text: tile.item.synopsis
            color: tile.isLit ? Theme.text : Theme.textSoft
            wrapMode: Text.WordWrap
            maximumLineCount: tile.isRow ? 3 : 2
            font.pixelSize: Theme.small
            Accessible.ignored: true
        }
    }
}
