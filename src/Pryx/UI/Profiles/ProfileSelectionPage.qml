import QtQuick
import Ui
import Pryx.Logic.Profiles
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Profiles
import Pryx.UI.Shell

ProfileSelectionPageCode {
    id: page
    property Item lastTile
    readonly property string heading: vm.isEditing ? Strings.edit_profile_title : Strings.choose_profile_title
    onHeadingChanged: if (isReady) Announcer.say(heading)
    initialFocus: tiles.count > 0 ? tiles.itemAt(vm.indexOfActiveProfile) : null
    restoresFocus: false
    narrated: frame.narrated
    Connections {
        target: page.vm
        function onFocusWanted(index: int) { FocusManager.tryFocus(tiles.itemAt(index)) }
    }

    ChoiceFrame {
        id: frame
        vm: page.vm
        heading: page.heading
        sentence: page.vm.isEditing ? Strings.edit_profile_copy : " " // keeps its line, so that nothing jumps
        Item { // lines of much the same length, each in the middle
            id: grid
            readonly property int lines: Math.ceil(tiles.count / Math.max(1, Math.floor((width + 16) / 264)))
            readonly property int columns: Math.ceil(tiles.count / Math.max(1, lines))
            width: parent.width
            height: childrenRect.height
            Element.onGotFocus: source => page.lastTile = source
            Element.onGettingFocus: change => { // but Tab and Shift+Tab lead through all
                if (change.enters(grid) && change.direction !== Input.Next && change.direction !== Input.Previous)
                    change.trySetNewFocusedElement(page.lastTile)
            }
            Repeater {
                id: tiles
                model: page.vm.profiles
                AvatarButton {
                    required property ProfileItemViewModel item
                    required property int index
                    readonly property int line: Math.floor(index / grid.columns)
                    readonly property int inLine: Math.min(grid.columns, tiles.count - line * grid.columns)
                    x: (grid.width + 16 - inLine * 264) / 2 + (index - line * grid.columns) * 264
                    y: line * (height + 16)
                    objectName: text
                    text: item.name
                    description: item.accessibilityProfileString
                    Accessible.description: item.isPinProtected ? AccessibilityStrings.whoswatching_locked : ""
                    avatar: item.avatar
                    icon: item.mode === ProfileItemMode.AddProfile ? "plus" : item.mode === ProfileItemMode.EditProfile ? "edit" : ""
                    mark: item.isPinProtected ? "lock" : ""
                    command: page.vm.selectProfileCommand
                    parameter: item
                }
            }
        }
        ActionButton {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: page.vm.canEditProfiles
            text: page.vm.isEditing ? Strings.btn_done : Strings.btn_edit_profile
            description: page.vm.isEditing ? AccessibilityStrings.editprofiles_done : AccessibilityStrings.whoswatching_editprofiles
            command: page.vm.toggleEditingStateCommand
            isSilent: true // the heading is said
            onClicked: if (Theme.isTenFoot) FocusManager.tryFocus(page.lastTile)
        }
    }
}
