import QtQuick
import Ui
import Pryx.UI.Common

// Every control in every state on one page, for developers and designers.
Rectangle {
    id: gallery
    property bool isTenFoot: false
    property list<string> icons

    color: Theme.ground

    component Section: Column {
        property string name
        default property alias content: flow.data
        width: parent.width
        spacing: 24
        Label {
            text: parent.name
            color: Theme.textFaint
            font { pixelSize: Theme.small; weight: Font.Bold; letterSpacing: 2; capitalization: Font.AllUppercase }
        }
        Flow { id: flow; width: parent.width; spacing: 24 }
    }

    Stage {
        anchors.fill: parent
        isTenFoot: gallery.isTenFoot
        Flickable {
            anchors.fill: parent
            contentHeight: page.height + 160
            boundsBehavior: Flickable.StopAtBounds
            Column {
                id: page
                x: Theme.edge
                y: 80
                width: parent.width - 2 * Theme.edge
                spacing: 56

                Section {
                    name: "Type"
                    Label { text: "Display"; font { pixelSize: Theme.display; weight: Font.Bold } }
                    Label { text: "Title"; font { pixelSize: Theme.title; weight: Font.Bold } }
                    Label { text: "Heading"; font { pixelSize: Theme.heading; weight: Font.DemiBold } }
                    Label { text: "Body text tells the story." }
                    Label { text: "Small"; font.pixelSize: Theme.small; color: Theme.textSoft }
                    Label { text: "Tiny"; font.pixelSize: Theme.tiny; color: Theme.textFaint }
                }
                Section {
                    name: "Buttons"
                    ActionButton { text: "Play"; icon: "play"; isPrimary: true }
                    ActionButton { text: "Details"; icon: "info" }
                    ActionButton { text: "Just text" }
                    ActionButton { text: "Not now"; enabled: false }
                    ActionButton { text: "Remove profile"; icon: "trash"; isDangerous: true }
                    ActionButton { icon: "plus"; description: "Add to my list" }
                    ActionButton { icon: "more"; description: "More" }
                    WaitingRing { size: 60 }
                    LoadingDots { height: 60; description: "Loading" }
                }
                Section {
                    name: "Chips and badges"
                    Chip { text: "All"; isSelected: true }
                    Chip { text: "Films" }
                    Chip { text: "Series" }
                    Badge { text: "12+" }
                    Badge { text: "4K" }
                    Badge { text: "LIVE"; isFilled: true }
                    ProgressLine { width: 260; progress: 0.4 }
                }
                Section {
                    name: "Fields"
                    TextField { title: "E-mail"; hint: "name@example.com" }
                    TextField { title: "Password"; text: "secret"; isSecret: true }
                    TextField { title: "Name"; text: "Mo"; error: "Please use at least three letters." }
                }
                Section {
                    name: "Lists"
                    ListRow { text: "Language"; value: "English"; icon: "globe"; opensPage: true }
                    ListRow { text: "Play the next episode by itself"; isSwitch: true; isChecked: true }
                    ListRow { text: "Data saver"; detail: "Uses about 0.7 GB per hour"; isSwitch: true }
                    ListRow { text: "Deutsch"; isChecked: true }
                    ListRow { text: "Not available here"; enabled: false }
                }
                Section {
                    name: "Messages"
                    Toast { text: "Added to your list"; icon: "check" }
                    Toast { text: "You are offline"; detail: "We try again as soon as the connection is back."; icon: "warning" }
                }
                Section {
                    name: "Icons"
                    Repeater {
                        model: gallery.icons
                        Icon { required property string modelData; name: modelData; size: 44 }
                    }
                }
            }
        }
    }
}
