import QtQuick
import Ui
import Pryx.Logic.Settings
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Settings
import Pryx.UI.Shell

AccountPageCode {
    id: page
    readonly property bool isUnverified: vm.accountVerificationState === AccountVerification.AccountUnverified

    narrated: frame.narrated.concat(Array.of(verification, price, subscriptionTitle, subscriptionMessage).filter(item => item.visible))
    onIsUnverifiedChanged: if (isReady && !isUnverified) FocusManager.tryFocus(changeEmail) // the button has gone

    ListFrame {
        id: frame
        vm: page.vm
        heading: Strings.nav_account

        Column {
            width: parent.width
            visible: page.isUnverified
            bottomPadding: Theme.gap
            InfoPanel {
                icon: "warning"
                Paragraph { id: verification; text: Strings.verify_account_banner; color: Theme.text }
                ActionButton {
                    objectName: "VerifyAccountButton"
                    isPrimary: true
                    text: Strings.verify_account_cta
                    command: page.vm.verifyAccountCommand
                }
            }
        }
        ListRow {
            id: changeEmail
            objectName: "ChangeEmailButton"
            width: parent.width
            icon: "mail"
            text: page.vm.email
            value: Strings.change
            opensPage: true
            command: page.vm.changeEmailCommand
        }
        ListRow {
            objectName: "ChangePasswordButton"
            width: parent.width
            icon: "lock"
            text: Strings.login_hide_password_asterisk
            value: Strings.change
            description: Strings.password + ", " + value
            opensPage: true
            command: page.vm.changePasswordCommand
        }
        ListRow {
            objectName: "LogoutAllDevicesButton"
            width: parent.width
            icon: "leave"
            text: Strings.log_out_all_devices_cta
            opensPage: true
            command: page.vm.logoutOfAllDevicesCommand
        }

        detail: Column {
            width: parent.width
            spacing: Theme.gap
            InfoPanel {
                visible: page.vm.showPriceIncreaseNotification
                icon: "info"
                Paragraph { id: price; text: page.vm.priceIncreaseMessage; color: Theme.text }
            }
            InfoPanel {
                visible: page.vm.subscriptionTitle || page.vm.subscriptionMessage
                Heading { id: subscriptionTitle; text: page.vm.subscriptionTitle; font.pixelSize: Theme.heading }
                SelectableParagraph { id: subscriptionMessage; text: page.vm.subscriptionMessage }
            }
            InfoPanel {
                Logo { visible: page.vm.showAccountLogo; hasPlus: false; description: AccessibilityStrings.image_quillonaccount }
                Paragraph { visible: page.vm.showAccountLogo; text: Strings.quillon_account_copy }
                SelectableParagraph { text: Strings.communication_settings_prompt; color: Theme.textFaint; font.pixelSize: Theme.small }
            }
        }
    }
}
