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
        PageBackground {}
        ContainerLayoutListView {
            id: rows
            anchors.fill: parent
            topMargin: title.height + Theme.headingTop + Theme.rowGap
            enlargesFew: page.vm.enlargesFew
            items: page.vm.assets
            onSelectedAssetChanged: page.vm.noteFocusedAsset(selectedAsset)
        }
        Label {
            id: title
            x: Theme.edge
            y: Theme.headingTop - rows.offset
            text: Strings.watchlist_title
            font { pixelSize: Theme.title; weight: Font.Bold }
        }
        EmptyContent {
            vm: page.vm
            icon: "list"
            heading: Strings.watchlist_copy
            body: Strings.watchlist_subcopy
            accessibleBody: body
            spoken: AccessibilityStrings.watchlist_empty
        }
    }
}
