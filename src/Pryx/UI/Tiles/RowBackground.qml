import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common

// The picture that a few rows have behind their tiles.
Loader {
    id: background
    required property ContentAssetContainer row

    anchors.fill: parent
    active: String(row.backgroundImageUri) !== ""
    opacity: 0.4
    sourceComponent: PictureView { source: background.row.backgroundImageUri }
}
