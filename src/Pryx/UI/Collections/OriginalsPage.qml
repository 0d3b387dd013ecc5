import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.Tiles

OriginalsPageCode {
    id: page
    narrated: [Strings.nav_originals]
    onReady: rows.trackInitialView()

    PageContent {
        vm: page.vm
        ContainerLayoutListView {
            id: rows
            anchors.fill: parent
            topMargin: page.vm.beginsWithHero ? 0 : header.bottomLine + Theme.rowGap
            items: page.vm.assets
            onSelectedAssetChanged: page.vm.noteFocusedAsset(selectedAsset)
        }
        PageLogo {
            id: header
            readonly property real bottomLine: Theme.headingTop + 1.2 * textSize
            x: Theme.edge
            y: bottomLine - height - rows.offset
            width: page.vm.beginsWithHero ? 260 : 358   // quieter than the title below it
            height: 180
            source: page.vm.logoImageUri
            text: Strings.nav_originals
            textSize: Theme.title
        }
        EmptyContent { vm: page.vm }
    }
}
