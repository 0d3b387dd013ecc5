import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.Tiles

WatchlistPageCode {
    id: page
    narrated: [Strings.watchlist_title]
    onReady: rows.trackInitialView()

    PageContent {
        vm: page.vm
        ContainerLayoutListView {
            id: rows
            anchors.fill: parent
            topMargin: 168
            items: page.vm.assets
            itemSelectedCommand: page.vm.assetSelectedCommand
            itemPlaybackCommand: page.vm.assetPlaybackCommand
            onSelectedAssetChanged: page.vm.selectAsset(selectedAsset)
        }
        Label {
            x: Theme.edge
            y: 72 - rows.offset
            text: Strings.watchlist_title
            font { pixelSize: Theme.title; weight: Font.Bold }
        }
        EmptyContent {
            vm: page.vm
            icon: "list"
            heading: Strings.watchlist_copy
            body: Strings.watchlist_subcopy
            spoken: AccessibilityStrings.watchlist_empty
        }
    }
}
