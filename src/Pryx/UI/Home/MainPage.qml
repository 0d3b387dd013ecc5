import QtQuick
import Ui
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Home
import Pryx.UI.Shell

MainPageCode {
    id: page
    mainFrame: frame
    isNarrationEnabled: vm.isNarrationEnabled

    GlobalNavigationView {
        id: navigation
        anchors.fill: parent
        isContentFullScreen: page.vm.isFullScreen
        onIsLeftPaneOpenChanged: page.vm.isMenuOpen = isLeftPaneOpen

        content: Frame {
            id: frame
            objectName: "MainFrame"
            loadingView: LoadingView {}
            errorView: ErrorView {}
        }
        leftPane: GlobalNavigationMenu {
            items: page.vm.menuItems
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
        x: (Theme.rail - width) / 2
        y: x
        isForward: false
        visible: page.vm.isBackButtonVisible && FocusManager.usesPointer
        onClicked: page.vm.goBackCommand.execute()
    }
    ModalLayer { anchors.fill: parent }
    NotificationLayer { anchors.fill: parent }
    ModalLayer { anchors.fill: parent; isForDevelopers: true }
    DeveloperOverlay { anchors.fill: parent; vm: page.vm }
}
