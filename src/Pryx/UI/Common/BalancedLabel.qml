import QtQuick
import Pryx.UI.Common

// Breaks a text of a few lines into about the same length: no word stands alone in the last one.
Label {
    id: label

    readonly property int mostLines: 6 // a longer text is left as it is

    function balance() {
        const set = (space) => {
            rightPadding = horizontalAlignment === Text.AlignHCenter ? space / 2 : space
            leftPadding = space - rightPadding
        }
        set(0)
        const lines = lineCount
        let narrow = 0, tooNarrow = lines > 1 && lines <= mostLines && !truncated ? width / 2 : 0
        while (tooNarrow - narrow > 4) {
            const space = (narrow + tooNarrow) / 2
            set(space)
            if (lineCount === lines && !truncated)
                narrow = space
            else
                tooNarrow = space
        }
        set(narrow)
    }

    wrapMode: Text.WordWrap
    onTextChanged: balance()
    onWidthChanged: balance()
    onFontChanged: balance()
    Component.onCompleted: balance()
}
