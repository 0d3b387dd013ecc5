import QtQuick
import Pryx.Logic.Collections
import Pryx.Logic.Shell
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell

// Stands in the place of rows that are not there, and says why. It takes the focus, so that keys lead on from it.
Item {
    id: empty
    required property CollectionViewModelBase vm
    readonly property bool isRestricted: vm.pconMessagingState === PconMessaging.ShowPconMessaging
    property string icon: isRestricted ? "lock" : ""
    property string heading: isRestricted ? PconStrings.browse_content_hidden_header : ""
    property string body: vm.noContentBody
    property alias accessibleBody: sentence.accessibleName
    default property alias content: column.data   // below the texts
    property string spoken: Array.of(heading, vm.pconMessagingModel?.accessibilityText || body)
        .filter(text => text).join(". ")

    anchors.fill: parent
    visible: !vm.hasContent
    activeFocusOnTab: visible
    Accessible.role: Accessible.StaticText
    Accessible.name: spoken
    Accessible.focusable: true

    Column {
        id: column
        anchors.centerIn: parent
        width: Math.min(760, parent.width - 2 * Theme.edge)
        spacing: 24
        Emblem {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: name
            name: empty.icon
        }
        BalancedLabel {
            width: parent.width
            visible: text
            text: empty.heading
            horizontalAlignment: Text.AlignHCenter
            font { pixelSize: Theme.title; weight: Font.Bold }
        }
        RichTextBlockImageControl {
            id: sentence
            width: parent.width
            text: empty.body
            richTextBlockImageModel: empty.vm.pconMessagingModel
            color: Theme.textSoft
            lineHeight: 1.25
            horizontalAlignment: Text.AlignHCenter
        }
    }
}
