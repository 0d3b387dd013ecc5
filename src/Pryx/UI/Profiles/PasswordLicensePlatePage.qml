import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Profiles
import Pryx.UI.Shell

PasswordLicensePlatePageCode {
    id: page
    Connections {
        target: page.vm
        function onMoveFocusToPassword() { FocusManager.tryFocus(password) }
        function onIsInLicensePlateSubViewChanged() { refocusing.restart() }
    }
    Timer { id: refocusing; interval: 0; onTriggered: FocusManager.tryFocus(back.visible ? plate : password) }
    narrated: vm.isInLicensePlateSubView ? frame.narrated : [
        Strings.fill(AccessibilityStrings.login_password_pageload, {"x-application/enter_your_password": Strings.enter_your_password}),
        vm.onDevicePasswordCopy]
    QuestionFrame {
        id: frame
        vm: page.vm
        above: ProfileLine { vm: page.vm }
        heading: page.vm.isInLicensePlateSubView ? DrevikStrings.enterpass_online_title : page.vm.onDevicePasswordTitle
        sentence: page.vm.isInLicensePlateSubView ? "" : page.vm.onDevicePasswordCopy
        Column {
            width: parent.width
            visible: !page.vm.isInLicensePlateSubView
            spacing: 16
            TogglePasswordBox {
                id: password
                width: parent.width
                field: page.vm.password
                hint: Strings.password
                selectsAllOnFocus: !Theme.isTenFoot
                revealPasswordAccessibilityName: AccessibilityStrings.pw_btn_showpassword
                hidePasswordAccessibilityName: AccessibilityStrings.pw_btn_hidepassword
                command: page.vm.confirmPasswordCommand
            }
            ActionButton { isPrimary: true; width: parent.width; text: page.vm.confirmPasswordText; command: page.vm.confirmPasswordCommand }
            ActionButton {
                width: parent.width
                text: Strings.btn_login_forgot_password
                description: page.vm.forgotPasswordAccessibilityText
                command: page.vm.forgotPasswordCommand
            }
            Footnote { text: Strings.forgot_password }
            ActionButton {
                width: parent.width
                visible: page.vm.isLicensePlateFallbackEnabled
                text: DrevikStrings.enterpass_onweb_chevroncell_copy
                command: page.vm.showLicensePlateSubViewCommand
            }
        }
        Column {
            width: parent.width
            visible: page.vm.isInLicensePlateSubView
            spacing: 16
            Paragraph { text: OffDeviceStrings.cd_log_in_copy }
            Heading { text: OffDeviceStrings.cd_log_in_url; color: Theme.accent }
            Paragraph { text: OffDeviceStrings.cd_log_in_subcopy }
            Item {
                width: plate.width
                height: 130
                LicensePlateControl {
                    id: plate
                    firstFourDigits: page.vm.licensePlateCodeFirstFour
                    lastFourDigits: page.vm.licensePlateCodeLastFour
                    description: Array.of(OffDeviceStrings.cd_log_in_copy, OffDeviceStrings.cd_log_in_url, OffDeviceStrings.cd_log_in_subcopy).join(" ")
                }
                FocusRing { target: plate; anchors.bottomMargin: parent.height - plate.height - space }
            }
            ActionButton { id: back; width: parent.width; text: DrevikStrings.enterpass_ondevice_chevroncell_copy; command: page.vm.showOnDevicePasswordViewCommand }
        }
    }
}
