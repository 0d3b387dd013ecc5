import QtQuick
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Shell
import Pryx.UI.SignIn

LicensePlatePageCode {
    id: page
    narrated: [page.vm.licensePlateHeader]
    ChoiceFrame {
        vm: page.vm
        heading: page.vm.licensePlateHeader
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 96
            opacity: phone.isReady || phone.isMissing ? 1 : 0
            Behavior on opacity { NumberAnimation { duration: Theme.durationMedium } }

            PictureView {
                id: phone
                anchors.verticalCenter: parent.verticalCenter
                visible: !isMissing
                width: 360
                height: 360
                isWhole: true
                source: page.vm.phoneIconUrl
            }
            Column {
                anchors.verticalCenter: parent.verticalCenter
                width: 640
                spacing: 8
                Paragraph { text: page.vm.licensePlateCopy }
                Heading { text: page.vm.licensePlateUrl; color: Theme.accent }
                Paragraph { text: page.vm.licensePlateSubcopy; topPadding: 40; bottomPadding: 8 }
                RoundedRectangle {
                    width: Math.max(parent.width, code.width + 2 * Theme.gap)
                    height: code.height + 2 * Theme.gap
                    radius: Theme.radius
                    color: Theme.raised
                    LicensePlateControl {
                        id: code
                        anchors.centerIn: parent
                        firstFourDigits: page.vm.licensePlateCodeFirstFour
                        lastFourDigits: page.vm.licensePlateCodeLastFour
                        description: Array.of(page.vm.licensePlateCopy, page.vm.licensePlateUrl, page.vm.licensePlateSubcopy).join(" ")
                    }
                }
            }
        }
    }
}
