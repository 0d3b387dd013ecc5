import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common

Label {
    required property ContentAssetContainer row

    x: Theme.edge
    width: parent.width - 2 * Theme.edge
    visible: row.shouldRenderTitle && text
    text: row.title
    font { pixelSize: Theme.heading; weight: Font.DemiBold }
    Accessible.role: Accessible.Heading
}
