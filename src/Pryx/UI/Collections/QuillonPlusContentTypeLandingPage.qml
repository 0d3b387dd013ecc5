import QtQuick
import Ui
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.Tiles

// The title and the categories stand still; the grid scrolls away below them.
QuillonPlusContentTypeLandingPageCode {
    id: page
    narrated: [vm.titleText]
    initialFocus: Theme.isTenFoot ? categories : rows
    onReady: rows.trackInitialView()

    PageContent {
        vm: page.vm
        PageBackground { id: background }
        Label {
            id: title
            x: Theme.edge
            anchors.verticalCenter: categories.verticalCenter
            text: page.vm.titleText
            font { pixelSize: Theme.title; weight: Font.Bold }
            Accessible.role: Accessible.Heading
        }
        TabStrip {
            id: categories
            anchors { left: title.right; right: parent.right; leftMargin: Theme.tileGap; rightMargin: Theme.farEdge }
            y: Theme.headingTop + (title.height - height) / 2
            items: page.vm.categories
            selectedIndex: page.vm.selectedCategory
            fadeBackgroundElement: background
            onChosen: index => page.vm.selectedCategory = index
        }
        Item {
            anchors { left: parent.left; right: parent.right; top: categories.bottom; bottom: parent.bottom }
            clip: true
            Keys.onUpPressed: event => event.accepted = FocusManager.tryFocus(categories, Input.Keyboard) // also while the grid glides
            enabled: !page.vm.areAssetsLoading // focus would go with the old tiles
            opacity: page.vm.areAssetsLoading ? 0 : 1
            Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }

            ContainerLayoutListView {
                id: rows
                anchors.fill: parent
                topMargin: Theme.tileGap
                fadesPassedRows: false
                bottomMargin: 0
                items: page.vm.assets
                tilesBeforeMore: page.vm.indexFromEndToTriggerFetch
                initialElementPositionIncrement: page.vm.selectedCategory
                onSelectedAssetChanged: page.vm.noteFocusedAsset(selectedAsset)
            }
            BackgroundOpacityMask { width: parent.width; height: Theme.tileGap; visible: rows.offset > 0; source: background }
            EmptyContent { vm: page.vm }
        }
    }
    Connections {
        target: page.vm
        function onAreAssetsLoadingChanged() {
            if (!page.vm.areAssetsLoading)
                rows.scrollToTop()
        }
    }
}
