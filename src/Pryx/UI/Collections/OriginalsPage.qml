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
            topMargin: page.vm.beginsWithHero ? 0 : Theme.safeTop + header.height + Theme.rowGap
            items: page.vm.assets
            itemSelectedCommand: page.vm.assetSelectedCommand
            itemPlaybackCommand: page.vm.assetPlaybackCommand
            onSelectedAssetChanged: page.vm.selectAsset(selectedAsset)
        }
        PageLogo {
            id: header
            x: Theme.edge
            y: Theme.safeTop - rows.offset
            width: 240
            height: 64
            source: page.vm.logoImageUri
            text: Strings.nav_originals
            textSize: Theme.title
        }
        EmptyContent { vm: page.vm }
    }
}
