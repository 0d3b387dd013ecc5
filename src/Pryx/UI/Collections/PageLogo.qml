import QtQuick
import Pryx.UI.Common
import Pryx.UI.Tiles

// The name of a page over artwork: its logo, or in letters where there is none.
Item {
    id: name
    property alias source: logo.source
    property alias text: letters.text
    property int textSize: Theme.display

    Accessible.role: Accessible.Heading
    Accessible.name: text

    ContentShadow { anchors.fill: logo; source: logo; visible: logo.isReady; blurRadius: 24; offsetY: 4; opacity: Theme.dimmed * logo.opacity }
    PictureView { id: logo; anchors.fill: parent; isWhole: true; alignment: Qt.AlignLeft | Qt.AlignBottom }
    Label {
        id: letters
        anchors.bottom: parent.bottom
        visible: logo.isMissing
        font { pixelSize: name.textSize; weight: Font.Bold }
        Accessible.ignored: true
    }
}
