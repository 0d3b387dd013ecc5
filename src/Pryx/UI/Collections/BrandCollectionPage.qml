import QtQuick
import Ui
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.Tiles

BrandCollectionPageCode {
    id: page
    readonly property real headerHeight: Theme.isTenFoot ? 0.43 * height : Math.min(0.3125 * width, 0.8 * height)
    readonly property real rowsTop: headerHeight - (Theme.isTenFoot ? 0 : 104) // half of the second row is in sight
    readonly property bool showsRows: isEntranceOver || !Theme.isTenFoot
    property real presence: entrance === BrandEntrance.None ? 0 : 1   // of the brand's own picture and name
    Behavior on presence { NumberAnimation { duration: Theme.durationLong } }

    splashVideo: splashFilm
    splashImage: splashPicture
    backgroundVideo: backgroundFilm
    body: body
    isUpcomingReady: backdrop.isUpcomingReady && words.isUpcomingReady
    initialFocus: isEntranceOver ? body : header
    onReady: rows.trackInitialView()

    Item { // beside the page and below it, so that it is seen while the rows still load
        parent: page.parent
        z: -1
        anchors.fill: parent
        visible: page.vm.activationState !== Activation.Failed
        Item {
            id: splash
            width: parent.width
            height: Math.round(width / 1.78) + 2
            visible: veil.opacity < 1
            Rectangle { anchors.fill: parent; color: Theme.raised }
            PictureView { id: splashPicture; anchors.fill: parent; source: page.vm.splashImageUri }
            MotionPicture {
                id: splashFilm
                anchors.fill: parent
                isDwelledOn: page.entrance === BrandEntrance.VideoLoading || page.entrance === BrandEntrance.Video
                source: String(page.vm.splashVideoUri)
                playsOnce: true
                startDelay: 0
                endDelay: 0
            }
        }
        Rectangle { // fading itself, the film would let the picture below shine through
            id: veil
            readonly property real shade: Theme.isTenFoot ? 0 : Math.min(1, Math.max(0.25, rows.offset / page.headerHeight))
            anchors.fill: splash
            color: Theme.background
            opacity: 1 - page.presence * (1 - shade)
        }
        Rectangle { // the rows lie over it
            anchors.fill: splash
            opacity: page.showsRows ? page.presence : Theme.faded
            Behavior on opacity { NumberAnimation { duration: Theme.durationLong } }
            gradient: Gradient {
                GradientStop { position: 0.25; color: Theme.fade(Theme.background, 0) }
                GradientStop { position: 0.7; color: Theme.fade(Theme.background, 0.88) }
                GradientStop { position: 1; color: Theme.background }
            }
        }
    }
    PageContent {
        vm: page.vm
        HeroBackdrop {
            id: backdrop
            opacity: page.settledAsset ? 1 - page.presence : 0
            subject: page.settledAsset ? String(page.vm.backgroundImageUri) : null
            upcoming: page.upcomingAsset ? String(page.vm.backgroundOf(page.upcomingAsset)) : null
            upcomingDelay: 0
            isExpected: Theme.isTenFoot
            MotionPicture {
                id: backgroundFilm
                anchors.fill: parent
                asset: page.settledAsset
                source: page.settledAsset ? String(page.vm.backgroundVideoUri) : ""
                isDwelledOn: page.settledAsset
                playsOnce: true
            }
        }
        Item { // has the focus during the entrance, so that keys lead on from it
            id: header
            y: Theme.isTenFoot ? 0 : -rows.offset
            width: parent.width
            height: page.rowsTop
            activeFocusOnTab: activeFocus || !page.isEntranceOver
            Accessible.role: Accessible.Heading
            Accessible.name: page.vm.collectionTitle
            Accessible.focusable: true
            Keys.onDownPressed: page.enterRows()
            Keys.onRightPressed: page.enterRows()
            Keys.onReturnPressed: page.enterRows()
            Keys.onEnterPressed: page.enterRows()
            Keys.onSpacePressed: page.enterRows()

            PageLogo {
                anchors { left: parent.left; bottom: parent.bottom; leftMargin: Theme.edge; bottomMargin: Theme.rowGap }
                width: 546
                height: Math.min(306, parent.height - Theme.rowGap - Theme.safeTop)
                opacity: 2 * page.presence - 1   // it goes before the title comes
                source: page.vm.pageLogoImageUri
                text: page.vm.pageTitle || page.vm.collectionTitle
            }
            PictureView { // whose page it is
                anchors { right: parent.right; top: parent.top; rightMargin: Theme.farEdge; topMargin: Theme.safeTop }
                width: 240
                height: 64
                visible: page.settledAsset && page.presence === 0
                source: page.vm.pageLogoImageUri
                isWhole: true
                alignment: Qt.AlignRight | Qt.AlignTop
            }
            HeroMetadataView {
                id: words
                anchors { left: parent.left; bottom: parent.bottom; leftMargin: Theme.edge; bottomMargin: Theme.gap }
                width: Math.min(860, parent.width - 2 * Theme.edge)
                height: implicitHeight
                visible: page.settledAsset
                opacity: 1 - 2 * page.presence
                asset: page.settledAsset
                isExpected: Theme.isTenFoot
                upcomingSource: page.upcomingAsset ? page.vm.logoOf(page.upcomingAsset) : ""
                onShownChanged: logoSource = page.vm.logoImageUri
            }
        }
        Item {
            id: body
            anchors { fill: parent; topMargin: Theme.isTenFoot ? page.headerHeight : 0 }
            clip: Theme.isTenFoot
            opacity: page.showsRows ? 1 : 0
            Behavior on opacity { NumberAnimation { duration: Theme.durationMedium } }
            ContainerLayoutListView {
                id: rows
                anchors.fill: parent
                topMargin: Theme.isTenFoot ? Theme.tileGap : page.rowsTop
                fadesPassedRows: false
                additionalVerticalOffset: Theme.isTenFoot ? Theme.rail : Math.round(height * 0.26)
                items: page.vm.assets
                onSelectedAssetChanged: page.vm.noteFocusedAsset(selectedAsset)
            }
            EmptyContent { vm: page.vm }
        }
    }
}
