import QtQuick
import Ui
import Pryx.Logic.Content
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Home
import Pryx.UI.Shell
import Pryx.UI.Startup

MainPageCode {
    id: page
    mainFrame: frame
    isCovered: curtain.visible
    isNarrationEnabled: vm.isNarrationEnabled

    GlobalNavigationView {
        id: navigation
        anchors.fill: parent
        isContentFullScreen: page.vm.isFullScreen
        onIsLeftPaneOpenChanged: page.vm.isMenuOpen = isLeftPaneOpen

        content: Frame {
            id: frame
            name: "MainFrame"
            loadingView: LoadingView {}
            errorView: ErrorView {}
        }
        topPane: GlobalNavigationMenuDesktop {
            items: Theme.isTenFoot ? null : page.vm.menuItems
            selectedItem: page.vm.selectedMenuItem
            profileName: page.vm.currentProfileName
            profileAccessibleName: page.vm.currentProfileAccessibilityName
            profilePicture: page.vm.currentProfileAvatar?.picture(Picture.Tile, 96) ?? ""
            profileCommand: page.vm.navigateToProfileSwitcherCommand
            breakpointWidths: page.vm.desktopMenuBreakpointWidths
            onItemSelected: item => page.vm.selectMenuItemCommand.execute(item)
        }
        leftPaneFocus: rail.initialFocus
        leftPane: GlobalNavigationMenu {
            id: rail
            openWidth: 2 * page.vm.xboxMenuOpenWidth // configured for a screen 960 wide
            items: Theme.isTenFoot ? page.vm.menuItems : null
            selectedItem: page.vm.selectedMenuItem
            profileName: page.vm.currentProfileName
            profileAccessibleName: page.vm.currentProfileAccessibilityName
            profilePicture: page.vm.currentProfileAvatar?.picture(Picture.Tile, 96) ?? ""
            profileCommand: page.vm.navigateToProfileSwitcherCommand
            isOpen: navigation.isLeftPaneOpen
            onItemSelected: item => page.vm.selectMenuItemCommand.execute(item)
        }
    }
    Connections {
        target: page.vm
        function onIsMenuOpenChanged() { navigation.isLeftPaneOpen = page.vm.isMenuOpen }
    }
    PagingButton {
        x: Theme.backButtonMargin
        y: x
        isForward: false
        visible: page.vm.isBackButtonVisible && !Theme.isTenFoot
        onClicked: page.vm.goBackCommand.execute()
    }
    LoadingDots { // a link asks the service before it leads on
        anchors.centerIn: parent
        visible: page.vm.isProgressIndicationEnabled
        description: AccessibilityStrings.videoplayer_loading
    }
    DeveloperOverlay { anchors.fill: parent; vm: page.vm }
    Rectangle { // the start ends in one cross-fade, to a page that has its pictures
        id: curtain
        objectName: "Curtain"
        property bool isPageReady: false
        anchors.fill: parent
        visible: opacity > 0
        color: Theme.background
        SplashView { anchors.fill: parent }
        MouseArea { anchors.fill: parent; hoverEnabled: true; onWheel: {} }
        Connections { target: frame; function onPageReady() { curtain.isPageReady = true } }
        Timer {
            interval: 5
            repeat: true
            triggeredOnStart: true
            running: page.isReady && curtain.isPageReady && curtain.opacity === 1
            onTriggered: if (page.hasItsPictures()) opening.start()
        }
        Timer { // what takes longer is seen as it comes
            interval: curtain.isPageReady ? 250 : 1200
            running: page.isReady && curtain.opacity === 1
            onTriggered: opening.start()
        }
        NumberAnimation { id: opening; target: curtain; property: "opacity"; to: 0; duration: Theme.durationMedium }
    }
}
