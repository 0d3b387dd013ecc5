import QtQuick
import Pryx.Logic.Developer
import Pryx.UI.Common
import Pryx.UI.Developer
import Pryx.UI.Forms
import Pryx.UI.Shell
import Pryx.UI.Tiles

TestHarnessPageCode {
    id: page
    restoresFocus: false
    narrated: [title]
    notificationIcon: icon.field.text
    notificationText: "Your changes were saved." + (isLong.isChecked
        ? " They count on all your devices from now on, and you can take them back at any time in your account." : "")

    PageFrame {
        vm: page.vm
        ScrollingColumn {
            objectName: "Scroller"
            anchors.fill: parent
            isCentered: false
            columnX: Theme.edge
            columnWidth: width - 2 * Theme.edge
            spacing: 72

            Heading { id: title; text: "Test harness"; topPadding: Theme.gap }
            Triggers {
                name: "Analytics events"
                samples: page.vm.analyticsEvents
                textMember: "eventName"
                parameterMember: "eventUrn"
                command: page.vm.raiseAnalyticsEventCommand
            }
            Triggers {
                name: "Details with promotion"
                samples: page.vm.detailPromotionalItems
                textMember: "testScenarioTitle"
                parameterMember: "promotionTestScenarioId"
                command: page.vm.showDetailWithPromotionCommand
            }
            Section {
                id: richTexts
                name: "Rich text with images"
                isInert: true
                spacing: 8
                Repeater {
                    model: page.vm.richTextBlockImageControlItems
                    RichTextBlockImageControl {
                        required property RichTextBlockImageControlItem item
                        width: richTexts.width
                        text: item.text
                        richTextBlockImageModel: item.richTextBlockImageModel
                    }
                }
            }
            MessageSample { image: page.vm.sampleImage }
            Triggers {
                name: "Activation errors"
                samples: page.vm.activationErrorItems
                command: page.vm.showActivationErrorCommand
            }
            Triggers { name: "Messages"; samples: page.vm.messageItems; command: page.vm.showMessageCommand }
            Section {
                name: "Notification"
                Column {
                    width: 640
                    SampleChoice { id: icon; title: "Icon"; choices: page.vm.notificationIconItems }
                    SampleSwitch { id: isLong; text: "Long content" }
                    CheckBox {
                        width: parent.width
                        text: "Open"
                        isChecked: page.isNotificationOpen
                        onClicked: page.isNotificationOpen = !page.isNotificationOpen
                    }
                }
                Repeater { model: page.notifications; NotificationControl {} }
            }
            Triggers { name: "Notifications"; samples: page.vm.notificationItems; command: page.vm.showNotificationCommand }
            Repeater {
                model: ["Video badges", "Video badges, large"]
                Section {
                    id: badges
                    required property string modelData
                    required property int index
                    name: modelData
                    isInert: true
                    spacing: Theme.gap
                    Repeater {
                        model: page.vm.videoBadgeOverlayItems
                        VideoBadgeOverlayControl {
                            required property var modelData
                            text: modelData.overlayText
                            isLive: modelData.state === "Live"
                            isLarge: badges.index > 0
                        }
                    }
                }
            }
            FormSamples { width: parent.width; spacing: 72; vm: page.vm }
            ControlSamples { width: parent.width; spacing: 72; vm: page.vm; icons: page.icons }
            StyleSamples { width: parent.width; spacing: 72 }
        }
    }
}
