import QtQuick
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.Subscribe

EarlyAccessPurchasePageCode {
    id: page

    QuestionFrame {
        vm: page.vm
        shadesMiddle: true
        artwork: page.vm.backgroundImageUri
        heading: page.vm.title
        sentence: page.vm.copy
        above: PictureView {
            width: 267
            height: 120
            source: page.vm.earlyAccessBadgeUri
            isWhole: true
            alignment: Qt.AlignLeft | Qt.AlignBottom
        }

        ActionButton {
            visible: !Theme.isTenFoot
            width: parent.width
            isPrimary: true
            text: page.vm.earlyAccessUrl
            description: page.vm.pageAccessibilityText
            command: page.vm.openShopCommand
        }
        Paragraph { // has the focus, for want of a button, and speaks for the whole page
            visible: Theme.isTenFoot
            activeFocusOnTab: true
            text: page.vm.earlyAccessUrl
            color: Theme.accent
            bottomPadding: 16
            font { pixelSize: Theme.heading; weight: Font.Bold }
            Accessible.name: page.vm.pageAccessibilityText
        }
        Paragraph { text: page.vm.complete }
    }
}
