import QtQuick
import Streaming
import Pryx.UI.Common

// The words of a film, over the picture and over the shade of the controls.
Item {
    id: view
    required property Player player
    property bool makesRoom: false // for the controls
    property real room: makesRoom ? 1 : 0
    Behavior on room { NumberAnimation { duration: Theme.durationMedium } }

    Repeater {
        model: view.player ? view.player.cues : []
        Label {
            required property var modelData
            readonly property real side: 96
            readonly property real lowest: view.height - 72 - height
            readonly property real place: Math.max(54, Math.min(lowest, (modelData.top ?? 1) * view.height))
            readonly property bool isLow: place > view.height / 2

            x: side + modelData.left * (view.width - 2 * side)
            y: place + view.room * (isLow ? -144 : place < view.height / 4 ? 112 : 0)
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
