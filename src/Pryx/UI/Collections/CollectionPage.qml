import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.Tiles

// The picture of the collection stands behind its rows and steps back as they scroll over it.
CollectionPageCode {
    id: page
    readonly property real headerHeight: Math.min(0.3125 * width, 0.8 * height)
    readonly property real rowsTop: headerHeight - 104   // they reach into it, so that half of the second row is in sight
    readonly property real scrollProgress: Math.min(1, Math.max(0, rows.offset / headerHeight))
    narrated: [vm.collectionTitle]
    onReady: rows.trackInitialView()

    PageContent {
        vm: page.vm
        Item {
            width: parent.width
            height: width / 1.78
            opacity: 1 - 0.6 * page.scrollProgress
            PictureView {
                anchors.fill: parent
                source: page.vm.backgroundImageUri
                alignment: Qt.AlignTop
            }
            Item {
                anchors.fill: parent
                opacity: Theme.isTenFoot ? page.vm.blurState === "BlurVisible" : page.scrollProgress
                visible: opacity > 0
                Behavior on opacity { enabled: Theme.isTenFoot; NumberAnimation { duration: Theme.durationMedium } }
                PictureView {
                    anchors.fill: parent
                    source: page.vm.blurredImageUri
                }
            }
            Rectangle { // texts of the rows lie over it
                anchors.fill: parent
                color: Theme.background
                opacity: 0.4 * page.scrollProgress
            }
            Rectangle {
                anchors.fill: parent
                gradient: Gradient {
                    GradientStop { position: 0; color: Theme.fade(Theme.background, 0.4) }
                    GradientStop { position: 0.3; color: Theme.fade(Theme.background, 0.2) }
                    GradientStop { position: 0.75; color: Theme.fade(Theme.background, 0.88) }
                    GradientStop { position: 1; color: Theme.background }
                }
            }
        }
        ContainerLayoutListView {
            id: rows
            anchors.fill: parent
            topMargin: page.rowsTop
            items: page.vm.assets
            onSelectedAssetChanged: page.vm.noteFocusedAsset(selectedAsset)
        }
        Item {
            x: Theme.edge
            y: -rows.offset
            width: parent.width - 2 * Theme.edge
            height: page.rowsTop - Theme.rowGap - 8
            PictureView {
                anchors { left: parent.left; bottom: parent.bottom }
                width: Math.min(620, parent.width)
                height: 240
                source: page.vm.pageLogoImageUri
                isWhole: true
                alignment: Qt.AlignLeft | Qt.AlignBottom
            }
            Label {
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
                text: page.vm.pageTitle
                wrapMode: Text.WordWrap
                font { pixelSize: Theme.display; weight: Font.Bold }
            }
        }
        EmptyContent { vm: page.vm }
    }
}
