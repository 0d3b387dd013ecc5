import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.SignIn

WelcomePageCode {
    id: page
    narrated: [header, subHeader, vm.ctvActivationEnabled ? phone.text : ""]
    onReady: entrance.start()

    PageFrame {
        vm: page.vm
        artwork: page.vm.backgroundImageUri
        artworkOpacity: 1

        Rectangle {
            anchors.fill: parent
            gradient: Gradient {
                orientation: Gradient.Horizontal
                GradientStop { position: 0.1; color: Theme.fade(Theme.background, 0.96) }
                GradientStop { position: 0.5; color: Theme.fade(Theme.background, 0.86) }   // names behind the texts stay illegible
                GradientStop { position: 0.8; color: Theme.fade(Theme.background, 0.1) }
            }
        }
        Column {
            id: content
            x: Theme.edge
            anchors.verticalCenter: parent.verticalCenter
            width: Math.min(820, parent.width - 2 * x)
            spacing: 28
            transform: Translate { id: rising }

            Item {
                width: 252
                height: 72
                Accessible.role: Accessible.Graphic
                Accessible.name: page.vm.logoAccessibleText
                PictureView { id: logo; anchors.fill: parent; source: page.vm.logoImageUri; isWhole: true; alignment: Qt.AlignLeft | Qt.AlignVCenter }
                Logo { anchors.verticalCenter: parent.verticalCenter; visible: logo.isMissing && page.vm.isQuillonPlus; size: 44 }
            }
            Heading { id: header; text: page.vm.header; font.pixelSize: Theme.display * 1.25; lineHeight: 0.95 }
            Paragraph { id: subHeader; text: page.vm.subHeader }
            Row {
                topPadding: 16
                spacing: 20
                ActionButton {
                    width: Math.max(implicitWidth, 300)
                    visible: page.vm.offersSignUp
                    isPrimary: true
                    text: page.vm.signUpButtonLabel
                    description: page.vm.freeTrialAccessibleText || text
                    command: page.vm.signUpCommand
                }
                ActionButton {
                    width: Math.max(implicitWidth, 300)
                    isPrimary: !page.vm.offersSignUp
                    text: page.vm.logInButtonLabel
                    description: AccessibilityStrings.onboardinglanding_btn_login
                    command: page.vm.logInCommand
                }
            }
            Footnote {
                id: phone
                width: brands.width // in a small window, bright pictures begin beside it
                visible: page.vm.ctvActivationEnabled
                text: page.vm.loginOrCopy + " " + page.vm.paywallMobileLink
            }
            Item {
                id: brands
                width: Math.min(680, parent.width)
                height: 96
                Accessible.role: Accessible.Graphic
                Accessible.name: AccessibilityStrings.image_brandlogos
                PictureView { anchors.fill: parent; source: page.vm.brandsImageUri; isWhole: true; alignment: Qt.AlignLeft | Qt.AlignBottom }
            }
        }
        ParallelAnimation {
            id: entrance
            NumberAnimation { target: content; property: "opacity"; from: 0; to: 1; duration: Theme.durationLong }
            NumberAnimation { target: rising; property: "y"; from: page.isBackNavigating ? 0 : 32; to: 0; duration: Theme.durationLong; easing.type: Easing.OutCubic }
        }
    }
}
