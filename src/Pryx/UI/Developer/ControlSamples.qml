import QtQuick
import Ui
import Pryx.Core.UI
import Pryx.Logic.Developer
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Developer
import Pryx.UI.Forms
import Pryx.UI.Shell
import Pryx.UI.Tiles

// Every common control in every state.
Column {
    id: samples
    required property TestHarnessPageViewModel vm
    property var icons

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
        Sample { name: "card"; TextField { id: card; title: "Card number"; text: "4111 1111 "; CardNumberMask { field: card } } }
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
        Sample {
            name: "plan"
            SubscriptionItem { item: ({subscriptionName: "Monthly", accessibilityName: "Monthly", price: "$7.99"}) }
        }
    }
    Section {
        name: "Tabs above rows"
        visible: samples.vm.tabsSample?.activationState === Activation.Activated   // as a page would be
        NestedCollectionTabView { width: samples.width; height: 640; clip: true; vm: samples.vm.tabsSample }
    }
    Section {
        name: "Profiles"
        Sample { name: "without a picture"; AvatarControl { profileName: "Mo"; showsName: true; avatarDiameter: 150 } }
        Sample { name: "small"; AvatarControl { profileName: "Ana"; avatarDiameter: 64 } }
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
                    items: samples.vm.menuItems
                    selectedItem: samples.vm.menuItems.data(samples.vm.menuItems.index(1, 0), 256)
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
            name: "ticking text"
            Row {
                id: counter
                property int count: 1
                spacing: Theme.gap
                ActionButton { icon: "plus"; description: "Count"; onClicked: ++counter.count }
                TextAnimatingControl { anchors.verticalCenter: parent.verticalCenter; text: counter.count + " watching" }
            }
        }
        Sample { name: "progressive image"; ProgressiveImage { width: 280; height: 68; source: samples.vm.sampleImage } }
        Sample {
            name: "flyout"
            ActionButton {
                id: volume
                objectName: "Flyout"
                icon: "sound"
                description: "Volume"
                Flyout { button: volume; ProgressLine { width: 160; progress: 0.6 } }
            }
        }
    }
    Section {
        name: "Icons"
        isInert: true
        Repeater {
            model: samples.icons
            Sample { id: icon; required property string modelData; name: modelData; Icon { name: icon.modelData; size: 44 } }
        }
    }
}
