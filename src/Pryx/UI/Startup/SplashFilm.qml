import QtQuick
import Pryx.UI.Common

// The name of the service comes up letter by letter, and its sign turns into place. Drawn, not decoded: the start need
// not wait for the player's libraries.
Row {
    id: film
    property int size: 96
    property bool isPlaying: false
    property real progress: isPlaying ? 0 : 1
    signal ended

    function between(from: real, to: real): real {
        return 1 - Math.pow(1 - Math.max(0, Math.min(1, (progress - from) / (to - from))), 3)
    }

    Accessible.role: Accessible.Graphic
    Accessible.name: "QuillonPlus"
    NumberAnimation on progress { running: film.isPlaying; from: 0; to: 1; duration: 500; onFinished: film.ended() }
    Repeater {
        model: "Quillon".split("")
        Label {
            id: letter
            required property int index
            required property string modelData
            text: modelData
            opacity: film.between(index * 0.06, 0.45 + index * 0.06)
            transform: Translate { y: (1 - letter.opacity) * film.size / 4 }
            Accessible.ignored: true
            font { pixelSize: film.size; weight: Font.Bold; letterSpacing: -film.size / 50 }
        }
    }
    Label {
        text: "+"
        color: Theme.accent
        opacity: film.between(0.45, 1)
        scale: 2 - opacity
        rotation: -90 * (1 - opacity)
        Accessible.ignored: true
        font { pixelSize: film.size; weight: Font.Bold }
    }
}
