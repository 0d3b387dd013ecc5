import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Playback
import Pryx.UI.Shell

NegativeStereotypeInterstitialPageCode {
    id: page
    initialFocus: advisory

    PageFrame {
        vm: page.vm
        ScrollingColumn {
            anchors.fill: parent
            columnWidth: Math.min(1040, width - 2 * Theme.safeSide)
            columnX: Math.floor((width - columnWidth) / 2)
            spacing: 40
            Icon { name: "info"; size: 56; color: Theme.accent }
            Paragraph {
                id: advisory
                objectName: "NsaNarrator"
                activeFocusOnTab: true // so that it is read, and keys do not reach the player
                text: Strings.details_negative_stereotype_advisory_full
                color: Theme.text
                font.pixelSize: Theme.heading
                Accessible.name: page.vm.accessibleName
            }
            Label {
                text: page.vm.countdownText
                color: Theme.textSoft
                font.weight: Font.DemiBold
                Accessible.ignored: true
            }
        }
    }
}
