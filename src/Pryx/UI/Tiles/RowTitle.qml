import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common

Label {
    required property ContentAssetContainer row
    readonly property bool isWanted: row.shouldRenderTitle && text

    x: Theme.edge
    width: parent.width - 2 * Theme.edge
    visible: isWanted
    text: row.title
    font { pixelSize: Theme.heading; weight: Font.DemiBold }
    Accessible.role: Accessible.Heading
}
