import QtQuick
import Ui
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Tiles

NestedCollectionTabViewCode {
    id: view
    readonly property bool showsTabs: (tabs.items?.count ?? 0) > 1

    tabListView: tabs
    containerLayout: rows
    onSelectedCollectionLoaded: rows.scrollToTop()

    PageBackground { id: background }
    TabStrip {
        id: tabs
        anchors { left: parent.left; right: parent.right; leftMargin: Theme.edge - margin; rightMargin: Theme.farEdge }
        y: Theme.safeTop
        visible: view.showsTabs
        items: view.vm?.nestedCollectionContainer?.assets ?? null
        selectedIndex: view.indexOfTab(view.vm?.selectedCollection ?? null)
        fadeBackgroundElement: background
        onChosen: index => view.selectTab(index)
    }
    Item {
        anchors { fill: parent; topMargin: view.showsTabs ? tabs.y + tabs.height : 0 }
        clip: true
        Keys.onUpPressed: event => event.accepted = FocusManager.tryFocus(tabs, Input.Keyboard) // also while the rows glide
        ContainerLayoutListView {
            id: rows
            anchors.fill: parent
            topMargin: Theme.tileGap
            fadesPassedRows: false
            initialElementPositionIncrement: view.showsTabs ? 1 : 0
            items: view.vm?.assets ?? null
            onSelectedAssetChanged: view.vm.noteFocusedAsset(selectedAsset)
        }
        BackgroundOpacityMask { width: parent.width; height: Theme.tileGap; visible: rows.offset > 0; source: background }
        Loader {
            anchors.fill: parent
            active: view.vm && !view.vm.isProgressIndicationEnabled
            sourceComponent: EmptyContent { vm: view.vm }
        }
    }
}
