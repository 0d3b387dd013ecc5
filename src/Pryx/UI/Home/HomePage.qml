import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Home
import Pryx.UI.Shell
import Pryx.UI.Tiles

HomePageCode {
    id: page
    narrated: [AccessibilityStrings.home_pageload]
    onReady: rows.trackInitialView()

    PageContent {
        vm: page.vm
        ContainerLayoutListView {
            id: rows
            anchors.fill: parent
            items: page.vm.assets
            onSelectedAssetChanged: page.vm.noteFocusedAsset(selectedAsset)
        }
        EmptyContent { vm: page.vm }
    }
}
