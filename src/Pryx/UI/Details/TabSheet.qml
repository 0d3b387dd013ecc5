import QtQuick
import Pryx.UI.Details

// What a tab shows. It is made when it is first seen, and kept.
Loader {
    anchors.fill: parent
    active: false
    onVisibleChanged: if (visible) active = true
    onLoaded: (item as VideoItemListView)?.tilePanel.ensurePolished() // the next key finds its tiles
    Component.onCompleted: if (visible) active = true
}
