import QtQuick
import Ui
import Pryx.Logic.Details
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Details

MovieDetailsPageCode {
    id: page
    readonly property EarlyAccessViewModel offer: vm.earlyAccess
    readonly property bool hasDisclaimer:
        Array.of(DetailsLayout.EAComingSoonLayout, DetailsLayout.EAPurchaseLayout, DetailsLayout.EANoAccessLayout)
             .includes(vm.layoutState)
    readonly property bool isEarlyAccess:
        hasDisclaimer || vm.layoutState === DetailsLayout.EAAccessLayout || vm.layoutState === DetailsLayout.EAUnverifiedLayout

    initialFocus: frame.initialFocus
    narrated: frame.narrated.concat(promotion.headline, promotion.subcopy)

    DetailsFrame {
        id: frame
        details: page.vm
        footnote: page.hasDisclaimer ? page.offer.disclaimer : ""
        hasFirstButton: page.vm.isEarlyAccessPurchasable

        promotion: Promotion {
            id: promotion
            badge: page.isEarlyAccess ? page.offer.badgeUrl : ""
            headline: page.vm.layoutState === DetailsLayout.EANoAccessLayout ? Strings.ea_promo_kidsprofile_movie
                    : page.isEarlyAccess ? page.offer.headline : page.vm.promotionalLabelHeader
            subcopy: page.isEarlyAccess ? page.offer.promo : page.vm.promotionalLabelSubcopy
        }
        firstButton: ActionButton {
            id: purchase
            objectName: "EarlyAccess"
            readonly property var colors: Array.from(page.offer.purchaseColors).map(text => Theme.fromHex(text))
            isPrimary: true
            text: page.offer.purchaseLabel
            command: page.vm.getEarlyAccessCommand
            onVisibleChanged: if (!visible && activeFocus) bought.start()

            Timer { id: bought; interval: 0; onTriggered: FocusManager.tryFocus(frame.initialFocus) } // to Play
            Rectangle { // in the title's own colours
                z: -1
                anchors { fill: parent; margins: purchase.isFocused ? -8 : -5 }
                visible: purchase.colors.length > 0
                radius: Theme.radius + 5
                gradient: Gradient {
                    orientation: Gradient.Horizontal
                    GradientStop { position: 0; color: purchase.colors[0] ?? Theme.accent }
                    GradientStop { position: 0.5; color: purchase.colors[1] ?? Theme.accent }
                    GradientStop { position: 1; color: purchase.colors[2] ?? Theme.accent }
                }
            }
        }
        ownTab: VideoItemListView {
            items: page.vm.versions
            isInteractive: frame.isAtTabs
            itemTemplate: VideoTile { isRow: true }
        }
    }
}
