import QtQuick
import Pryx.Logic.Settings
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Settings
import Pryx.UI.Shell

SettingsPageCode {
    id: page
    narrated: frame.narrated

    component Entry: ListRow {
        width: parent.width
        opensPage: true
    }

    ListFrame {
        id: frame
        vm: page.vm
        heading: Strings.nav_settings_title
        isBelowMenu: !Theme.isTenFoot

        Entry {
            objectName: "AppSettingsButton"
            visible: page.vm.isDataSaverEnabled
            icon: "settings"
            text: Strings.app_settings_title
            command: page.vm.appSettingsCommand
        }
        Entry {
            readonly property bool isUnverified: page.vm.accountVerificationState === AccountVerification.AccountUnverified
            objectName: "AccountButton"
            visible: !page.vm.isKidsMode
            icon: "profile"
            text: Strings.nav_account
            detail: isUnverified ? Strings.verify_account_banner : ""
            badge: isUnverified ? "warning" : page.vm.isPriceIncreaseNotificationActive ? "info" : ""
            description: Array.of(AccessibilityStrings.cdsettings_account, detail).filter(part => part).join(", ")
            command: page.vm.accountCommand
        }
        Entry {
            objectName: "HelpButton"
            visible: !page.vm.isKidsMode
            icon: "help"
            text: Strings.nav_help
            description: AccessibilityStrings.cdsettings_help
            command: page.vm.helpCommand
        }
        Entry {
            objectName: "LegalCenterButton"
            icon: "document"
            text: Strings.legalcenter_title
            description: AccessibilityStrings.cdsettings_legalcenter
            command: page.vm.legalCenterCommand
        }
        Entry {
            objectName: "TestHarnessButton"
            visible: page.vm.isTestHarnessButtonVisible
            icon: "more"
            text: "Test harness" // for developers, like all behind it
            command: page.vm.testHarnessCommand
        }
        Entry {
            objectName: "LogoutButton"
            icon: "leave"
            opensPage: false
            text: Strings.nav_log_out
            description: AccessibilityStrings.cdsettings_logout
            command: page.vm.logoutCommand
        }

        detail: Column {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 4 * Theme.gap
            spacing: Theme.gap / 3
            Logo { anchors.horizontalCenter: parent.horizontalCenter; size: Theme.display }
            Label {
                anchors.horizontalCenter: parent.horizontalCenter
                text: page.vm.appVersion
                color: Theme.textFaint
                font.pixelSize: Theme.small
            }
        }
    }
}
