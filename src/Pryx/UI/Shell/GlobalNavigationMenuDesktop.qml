import QtQuick
import Ui
import Pryx.Logic.Navigation
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell

// The desktop's menu, a bar above the pages. As the window gets narrower, the profile loses its name, then the entries
// theirs, if they have no room, then the logo shrinks to its sign.
Rectangle {
    id: menu
    property var items // a list of GlobalMenuItem
    property GlobalMenuItem selectedItem
    property string profileName
    property string profileAccessibleName: profileName
    property url profilePicture
    property Command profileCommand
    property var breakpointWidths: [0, 0, 0] // of the window
    signal itemSelected(GlobalMenuItem item)

    readonly property int room: breakpointWidths.filter(width => Window.width >= width).length
    readonly property bool hasRoomForNames: {
        let end = entries.x
        for (let i = 0; i < list.count; ++i)
            end += ((list.itemAt(i) as MenuTab)?.wholeWidth ?? 0) + entries.spacing
        return end + 40 <= profile.x
    }

    color: Theme.background
    Element.onGettingFocus: change => {
        if (change.direction !== Input.Up || !change.enters(menu))
            return
        for (let i = 0; i < list.count; ++i)
            if ((list.itemAt(i) as MenuTab)?.isCurrent)
                change.trySetNewFocusedElement(list.itemAt(i))
    }

    Logo {
        id: logo
        x: Theme.edge
        anchors.verticalCenter: parent.verticalCenter
        isWide: menu.room > 0
        description: AccessibilityStrings.image_quillonplus_logo
    }
    Row {
        id: entries
        anchors { left: logo.right; leftMargin: 40; verticalCenter: parent.verticalCenter }
        spacing: 4
        Repeater {
            id: list
            model: menu.items
            MenuTab {
                required property GlobalMenuItem item
                text: item.label
                description: item.accessibilityLabel || text
                icon: item.icon
                badge: item.badgeIcon
                isCurrent: item === menu.selectedItem
                showsText: menu.room > 1 || menu.room > 0 && (isCurrent || menu.hasRoomForNames)
                onClicked: menu.itemSelected(item)
            }
        }
    }
    MenuTab {
        id: profile
        anchors { right: parent.right; rightMargin: Theme.farEdge - 16; verticalCenter: parent.verticalCenter }
        text: menu.profileName
        description: menu.profileAccessibleName
        command: menu.profileCommand
        showsText: menu.room > 2
        iconSize: 44
        AvatarControl {
            x: 14
            anchors.verticalCenter: parent.verticalCenter
            avatarDiameter: 44
            avatarUri: menu.profilePicture
            profileName: menu.profileName
        }
    }
}
