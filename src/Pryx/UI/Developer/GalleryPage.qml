import QtQuick
import Ui
import Pryx.Logic.Shell
import Pryx.UI.Common
import Pryx.UI.Developer
import Pryx.UI.Forms
import Pryx.UI.Shell

GalleryPageCode {
    id: gallery

    component Section: Column {
        id: section
        property string name
        default property alias content: flow.data
        width: parent.width
        spacing: 28
        Label {
            text: section.name
            color: Theme.accent
            font { pixelSize: Theme.small; weight: Font.Bold; letterSpacing: 2; capitalization: Font.AllUppercase }
        }
        Flow { id: flow; width: parent.width; spacing: 40 }
    }
    // A control with the name of its state below.
    component Sample: Column {
        id: sample
        property string name
        default property alias content: place.data
        spacing: 14
        Item { id: place; width: childrenRect.width; height: childrenRect.height }
        Label { text: sample.name; color: Theme.textFaint; font.pixelSize: Theme.tiny }
    }
    component Swatch: Sample {
        id: swatch
        property color color
        RoundedRectangle { width: 150; height: 84; radius: Theme.radius; color: swatch.color; border { width: 1; color: Theme.line } }
    }

    Rectangle { anchors.fill: parent; color: Theme.background }
    Flickable {
        id: scroller
        objectName: "Scroller"
        anchors.fill: parent
        contentHeight: page.height + 160
        boundsBehavior: Flickable.StopAtBounds
        Column {
            id: page
            x: Theme.edge
            y: 80
            width: parent.width - 2 * Theme.edge
            spacing: 72

            Section {
                name: "Type"
                Sample { name: "display"; Label { text: "Harbour Lights"; font { pixelSize: Theme.display; weight: Font.Bold } } }
                Sample { name: "title"; Label { text: "Who is watching?"; font { pixelSize: Theme.title; weight: Font.Bold } } }
                Sample { name: "heading"; Label { text: "Continue watching"; font { pixelSize: Theme.heading; weight: Font.DemiBold } } }
                Sample { name: "body"; Label { text: "A mapmaker returns to the coast." } }
                Sample { name: "small"; Label { text: "2023 · Drama · 1h 51m"; font.pixelSize: Theme.small; color: Theme.textSoft } }
                Sample { name: "tiny"; Label { text: "Uses about 0.7 GB per hour"; font.pixelSize: Theme.tiny; color: Theme.textFaint } }
            }
            Section {
                name: "Colours"
                Swatch { name: "ground"; color: Theme.background }
                Swatch { name: "surface"; color: Theme.surface }
                Swatch { name: "raised"; color: Theme.raised }
                Swatch { name: "line"; color: Theme.line }
                Swatch { name: "text"; color: Theme.text }
                Swatch { name: "textSoft"; color: Theme.textSoft }
                Swatch { name: "textFaint"; color: Theme.textFaint }
                Swatch { name: "accent"; color: Theme.accent }
                Swatch { name: "good"; color: Theme.good }
                Swatch { name: "bad"; color: Theme.bad }
            }
            Section {
                name: "Buttons"
                Sample { name: "primary"; ActionButton { text: "Play"; icon: "play"; isPrimary: true } }
                Sample { name: "at rest"; ActionButton { text: "Details"; icon: "info" } }
                Sample { name: "hovered"; ActionButton { text: "Details"; icon: "info"; isHovered: true } }
                Sample { name: "focused"; ActionButton { text: "Details"; icon: "info"; isFocused: true } }
                Sample { name: "pressed"; ActionButton { text: "Details"; icon: "info"; isFocused: true; isPressed: true } }
                Sample { name: "busy"; ActionButton { text: "Save"; icon: "check"; isBusy: true } }
                Sample { name: "disabled"; ActionButton { text: "Not now"; enabled: false } }
                Sample { name: "dangerous"; ActionButton { text: "Remove profile"; icon: "trash"; isDangerous: true } }
                Sample { name: "dangerous, focused"; ActionButton { text: "Remove profile"; icon: "trash"; isDangerous: true; isFocused: true } }
                Sample { name: "round"; ActionButton { icon: "plus"; description: "Add to my list" } }
                Sample { name: "round, focused"; ActionButton { icon: "plus"; description: "Add to my list"; isFocused: true } }
            }
            Section {
                name: "Chips, badges, progress"
                Sample { name: "selected"; Chip { text: "All"; isSelected: true } }
                Sample { name: "at rest"; Chip { text: "Films" } }
                Sample { name: "hovered"; Chip { text: "Series"; isHovered: true } }
                Sample { name: "focused"; Chip { text: "Series"; isFocused: true } }
                Sample { name: "badge"; Badge { text: "12+" } }
                Sample { name: "badge, filled"; Badge { text: "LIVE"; isFilled: true } }
                Sample { name: "progress"; ProgressLine { width: 260; progress: 0.4 } }
                Sample { name: "waiting"; WaitingRing { size: 60 } }
                Sample { name: "loading"; LoadingDots { height: 60; description: "Loading" } }
            }
            Section {
                name: "Fields"
                Sample { name: "empty"; TextField { title: "E-mail"; hint: "name@example.com" } }
                Sample { name: "focused"; TextField { title: "Name"; text: "Mo"; isFocused: true } }
                Sample { name: "secret"; TextField { title: "Password"; text: "secret"; isSecret: true } }
                Sample { name: "wrong"; TextField { title: "Name"; text: "Mo"; error: "Please use at least three letters." } }
            }
            Section {
                name: "Lists"
                Sample { name: "leads on"; ListRow { text: "Language"; value: "English"; icon: "globe"; opensPage: true } }
                Sample { name: "focused"; ListRow { text: "Language"; value: "English"; icon: "globe"; opensPage: true; isFocused: true } }
                Sample { name: "hovered"; ListRow { text: "Subtitles"; value: "Off"; icon: "subtitles"; opensPage: true; isHovered: true } }
                Sample { name: "switch"; ListRow { text: "Play the next episode by itself"; isSwitch: true; isChecked: true } }
                Sample { name: "switch, off"; ListRow { text: "Data saver"; detail: "Uses about 0.7 GB per hour"; isSwitch: true } }
                Sample { name: "chosen"; ListRow { text: "Deutsch"; isChecked: true } }
                Sample { name: "disabled"; ListRow { text: "Not available here"; enabled: false } }
            }
            Section {
                name: "Profiles"
                Sample { name: "without a picture"; AvatarControl { profileName: "Mo"; showsName: true; avatarDiameter: 150 } }
                Sample { name: "small"; AvatarControl { profileName: "Ana"; avatarDiameter: 64 } }
            }
            Section {
                name: "Notifications"
                Repeater {
                    model: gallery.vm.notifications
                    Toast { required property Notification item; text: item.text; icon: item.icon }
                }
            }
            Section {
                name: "Messages"
                Repeater {
                    model: gallery.vm.messages
                    RoundedRectangle {
                        id: sheet
                        required property MessageViewModel item
                        width: 760
                        height: message.height + 112
                        radius: 24
                        color: Theme.raised
                        MessageControl { id: message; x: 56; y: 56; width: 648; message: sheet.item }
                    }
                }
            }
            Section {
                name: "Menu"
                Repeater {
                    model: [false, true]
                    Item {
                        id: window
                        required property bool modelData
                        width: modelData ? 560 : 240
                        height: 980
                        clip: true
                        GlobalNavigationMenu {
                            height: parent.height
                            items: gallery.vm.menuItems
                            selectedItem: gallery.vm.menuItems.data(gallery.vm.menuItems.index(1, 0), 256)
                            profileName: "Mo"
                            isOpen: window.modelData
                        }
                    }
                }
            }
            Section {
                name: "Panels and effects"
                Sample {
                    name: "wrap panel"
                    ItemsWrapPanel {
                        width: 420
                        Repeater {
                            model: ["Adventure", "Drama", "Science fiction", "Music", "Nature", "Mystery"]
                            Item {
                                id: genre
                                required property string modelData
                                width: badge.width + 8
                                height: badge.height + 8
                                Badge { id: badge; text: genre.modelData }
                            }
                        }
                    }
                }
                Sample {
                    name: "blur"
                    Rectangle { id: sharp; width: 280; height: 160; color: Theme.raised; Logo { anchors.centerIn: parent; size: 56 } }
                    BackdropBlur { width: sharp.width; height: sharp.height; source: sharp; blurAmount: 8 }
                }
                Sample { name: "padlock"; UnlockAnimation { id: padlock; width: 111; height: 160; progress: 1 } }
                Sample {
                    name: "connected animation"
                    ActionButton {
                        id: opener
                        text: "Unlock"
                        onClicked: {
                            ConnectedAnimations.prepare("padlock", opener)
                            ConnectedAnimations.tryStart("padlock", padlock)
                            padlock.play()
                        }
                    }
                }
                Sample {
                    name: "flyout"
                    ActionButton {
                        id: volume
                        icon: "sound"
                        description: "Volume"
                        Flyout { button: volume; ProgressLine { width: 160; progress: 0.6 } }
                    }
                }
            }
            Section {
                name: "Icons"
                Repeater {
                    model: gallery.vm.icons
                    Sample { id: icon; required property string modelData; name: modelData; Icon { name: icon.modelData; size: 44 } }
                }
            }
        }
    }
}
