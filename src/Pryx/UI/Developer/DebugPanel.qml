import QtQuick
import Ui
import Pryx.Logic.Developer
import Pryx.UI.Common

// The log under its categories, and beside it all of the entry that was chosen.
Item {
    id: panel
    required property LogSinkDebugPanel log
    property Command clearCommand
    readonly property LogEntryItem entry: log.selectedLogEntry

    // A line of the chosen entry. It takes focus, so that keys scroll through a long one.
    component Line: Label {
        id: line
        width: parent.width
        padding: 8
        activeFocusOnTab: true
        wrapMode: Text.WrapAtWordBoundaryOrAnywhere
        font.pixelSize: Theme.tiny
        FocusRing { target: line; space: 0 }
    }

    Flow {
        id: categories
        width: parent.width - clear.width - Theme.gap
        spacing: 8
        Repeater {
            model: panel.log.logEntryCategories
            Chip {
                required property LogCategoryItem item
                text: item.name
                isSelected: text === panel.log.selectedLogEntryCategory
                onClicked: panel.log.selectedLogEntryCategory = text
            }
        }
    }
    ActionButton {
        id: clear
        objectName: "ClearButton"
        anchors.right: parent.right
        height: 56
        icon: "trash"
        description: "Clear the log"
        command: panel.clearCommand
    }
    Flickable {
        id: list
        anchors { top: categories.bottom; topMargin: Theme.gap; bottom: parent.bottom }
        width: panel.entry ? Math.floor(parent.width / 2) : parent.width
        contentHeight: entries.height
        boundsBehavior: Flickable.StopAtBounds
        clip: true
        ItemsPanel {
            id: entries
            width: list.width
            orientation: Qt.Vertical
            items: panel.log.filteredLogEntries
            itemTemplate: Pressable {
                id: row
                required property LogEntryItem item
                width: entries.width
                height: 48
                role: Accessible.ListItem
                text: item.message
                command: panel.log.selectLogEntryCommand
                parameter: item
                RoundedRectangle {
                    anchors.fill: parent
                    radius: Theme.radius
                    color: row.isFocused ? Theme.text : row.isHovered || row.item === panel.entry ? Theme.glass : "transparent"
                }
                Label {
                    id: time
                    x: 16
                    anchors.verticalCenter: parent.verticalCenter
                    width: 5 * Theme.tiny
                    text: row.item.time.slice(0, 8)
                    color: row.isFocused ? Theme.inkSoft : Theme.textFaint
                    font.pixelSize: Theme.tiny
                }
                Label {
                    anchors { left: time.right; right: parent.right; margins: 16; verticalCenter: parent.verticalCenter }
                    text: row.text.split("\n", 1)[0]
                    elide: Text.ElideMiddle // names of events differ at their end
                    color: row.item.level === "Error" ? (row.isFocused ? Theme.inkBad : Theme.bad)
                         : row.isFocused ? Theme.ink : row.item.level === "Warning" ? Theme.accent : Theme.textSoft
                    font.pixelSize: Theme.tiny
                    Accessible.ignored: true
                }
            }
        }
    }
    RoundedRectangle {
        anchors { left: list.right; leftMargin: Theme.gap; right: parent.right; top: list.top; bottom: parent.bottom }
        visible: panel.entry
        radius: Theme.radius
        color: Theme.raised
        Flickable {
            anchors { fill: parent; margins: 16 }
            contentHeight: lines.height
            boundsBehavior: Flickable.StopAtBounds
            clip: true
            Column {
                id: lines
                width: parent.width
                Line {
                    text: panel.entry ? Array.of(panel.entry.time, panel.entry.category, panel.entry.level).join(" · ") : ""
                    color: Theme.textFaint
                }
                Line { text: panel.entry?.message ?? ""; font.weight: Font.DemiBold }
                Repeater {
                    model: panel.log.extraData
                    Line {
                        required property var modelData
                        leftPadding: 8 + modelData.depth * Theme.gap
                        text: modelData.text
                        color: Theme.textSoft
                    }
                }
            }
        }
    }
}
