import QtQuick
import Ui
import Pryx.Logic.Developer
import Pryx.UI.Common
import Pryx.UI.Developer
import Pryx.UI.Forms
import Pryx.UI.Shell

DebugPageCode {
    id: page
    property string section: "Log"
    restoresFocus: false
    narrated: frame.narrated

    component Choice: ComboBoxControl {
        required property DebugChoice item
        width: parent.width
        field: item
        title: item.title
        choices: item.choices
    }
    component Settings: Flickable {
        default property alias content: rows.data
        anchors.fill: parent
        contentHeight: rows.height
        boundsBehavior: Flickable.StopAtBounds
        clip: true
        Column { id: rows; width: Math.min(parent.width, 960); spacing: 4 }
    }
    component Remark: Footnote { x: Theme.gap; width: parent.width - 2 * x; topPadding: Theme.gap }

    Binding { target: page.vm.log; property: "isShown"; value: page.visible }

    ListFrame {
        id: frame
        vm: page.vm
        heading: "Debug"
        listShare: 0.18

        Column {
            id: sections
            width: parent.width
            spacing: 4
            Element.onGettingFocus: change => {
                if (change.direction === Input.Left && change.enters(sections))
                    change.trySetNewFocusedElement(tabs.itemAt(tabs.model.indexOf(page.section)))
            }
            Repeater {
                id: tabs
                model: ["Log", "Start", "Switches", "Content"]
                ListRow {
                    required property string modelData
                    width: parent.width
                    text: modelData
                    isChecked: text === page.section
                    onActiveFocusChanged: if (activeFocus) page.section = text
                    onClicked: page.section = text
                }
            }
            ListRow { objectName: "CloseButton"; width: parent.width; text: "Close"; command: page.vm.closeDebugPanelCommand }
        }
        Repeater {
            model: page.vm.log.reportProperties
            Footnote {
                required property ReportPropertyItem item
                x: Theme.gap
                width: parent.width - x
                topPadding: Theme.gap
                text: item.name + "\n" + item.text
                font.pixelSize: Theme.tiny
            }
        }

        detail: [
            DebugPanel {
                anchors.fill: parent
                visible: page.section === "Log"
                log: page.vm.log
                clearCommand: page.vm.clearDebugPanelCommand
            },
            Settings {
                visible: page.section === "Start"
                Repeater { model: page.vm.startChoices; Choice {} }
                Remark { text: "These are read at the start: a change restarts the application." }
            },
            Settings {
                visible: page.section === "Switches"
                Repeater { model: page.vm.switches; Choice {} }
                ListRow {
                    width: parent.width
                    text: "Validate analytics events"
                    detail: "Until the application ends"
                    isSwitch: true
                    isChecked: page.vm.isBriscaValidationEnabled
                    onClicked: page.vm.isBriscaValidationEnabled = !isChecked
                }
                ListRow {
                    objectName: "ResetTravelingMessageButton"
                    width: parent.width
                    text: "Show the message for travellers again"
                    command: page.vm.resetTravelingMessageCommand
                    onClicked: value = "At its next check"
                }
                ListRow {
                    objectName: "NavigateToLogInButton"
                    width: parent.width
                    visible: page.vm.isNavigateToLogInButtonVisible
                    text: "Log in on this device"
                    opensPage: true
                    command: page.vm.navigateToLogInCommand
                }
            },
            Settings {
                visible: page.section === "Content"
                ValidationTextBox {
                    id: date
                    x: Theme.gap
                    width: parent.width - 2 * x
                    field: page.vm.activeDate
                    title: "Active date"
                    hint: "Like 2027-03-01 20:15 +01:00"
                    keepsRoomForError: false
                    onAccepted: page.vm.applyActiveDateCommand.execute()
                    onDeparted: departed.restart()
                }
                Timer { id: departed; interval: 0; onTriggered: page.vm.applyActiveDateCommand.execute() } // its dialog would hold the focus
                Column { visible: Theme.isTenFoot; padding: Theme.gap; FormKeyboard { target: date } }
                Item { width: 1; height: Theme.gap }
                ListRow {
                    objectName: "ClearSearchOverridesButton"
                    width: parent.width
                    text: "Clear date and versions"
                    detail: "Watchlist and SiteSearch keep theirs"
                    command: page.vm.clearSearchOverridesCommand
                }
                Choice { item: page.vm.apiVersions.all }
                Repeater { model: page.vm.apiVersions.endpoints; Choice {} }
            }
        ]
    }
}
