import QtQuick
import Streaming
import Pryx.UI.Common

// The words of a film, over the picture and over the shade of the controls.
Item {
    id: view
    required property Player player
    property bool makesRoom: false // for the controls
    property bool isCompact: false // then they are a timeline at the bottom
    property bool hasNotice: false // right above the controls
    property real drop: makesRoom && !isCompact ? 112 : 0
    property real lift: !makesRoom ? 0 : isCompact ? 56 : hasNotice ? 240 : 144
    readonly property size frame: player ? player.videoSize : Qt.size(0, 0)
    readonly property real pictureHeight: frame.width > 0 ? Math.min(height, width * frame.height / frame.width) : height
    readonly property real edge: (height - pictureHeight) / 2 // the black above and below the picture
    Behavior on drop { NumberAnimation { duration: Theme.durationMedium } }
    Behavior on lift { NumberAnimation { duration: Theme.durationMedium } }

    Repeater {
        id: cues
        model: view.player ? view.player.cues : []
        Label {
            required property var modelData
            required property int index
            readonly property real side: 96
            readonly property real lowest: view.pictureHeight - 72 - height
            readonly property real place: Math.max(54, Math.min(lowest, (modelData.top ?? 1) * view.pictureHeight))
            readonly property bool isLow: place > view.pictureHeight / 2
            readonly property real lift: isLow ? view.lift : 0
            readonly property real drop: place < view.pictureHeight / 4 ? view.drop : 0

            x: side + modelData.left * (view.width - 2 * side)
            y: {
                let free = view.edge + place - Math.max(0, lift - view.edge) + Math.max(0, drop - view.edge)
                for (let i = 0; i < index; ++i) { // it covers none of those below
                    const below = cues.itemAt(i)
                    if (below && x < below.x + below.width && below.x < x + width)
                        free = Math.min(free, below.y - height)
                }
                return free
            }
            width: modelData.width * (view.width - 2 * side)
            text: modelData.text
            textFormat: Text.StyledText
            horizontalAlignment: modelData.alignment
            wrapMode: Text.Wrap
            elide: Text.ElideNone
            font { pixelSize: Theme.title; weight: Font.DemiBold }
            style: Text.Outline
            styleColor: Theme.scrim
            Accessible.name: text.replace(/<[^>]*>/g, " ")
        }
    }
}
