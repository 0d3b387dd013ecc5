import QtQuick
import Pryx.UI.Common
import Pryx.UI.Rooms

// The user in the middle, and six places on a ring around. It fits itself into the size that it is given.
TandroProfilesControlCode {
    id: group
    property bool isPageLoaded: true // the members appear with it
    readonly property real unit: Math.min(width / implicitWidth, height / implicitHeight, 1)

    component Place: TandroProfileControl {
        required property real angle
        size: 144 * group.unit
        x: (group.width - width) / 2 + 320 * group.unit * Math.cos(angle * Math.PI / 180)
        y: (group.height - height) / 2 - 264 * group.unit * Math.sin(angle * Math.PI / 180)
    }

    implicitWidth: 880
    implicitHeight: 720
    opacity: isPageLoaded ? 1 : 0
    Behavior on opacity { NumberAnimation { duration: Theme.durationLong } }
    Accessible.role: Accessible.StaticText
    Accessible.name: automationName

    TandroProfileControl {
        anchors.centerIn: parent
        size: (group.currentProfile?.isHost ? 232 : 208) * group.unit
        profile: group.currentProfile
        Behavior on size { NumberAnimation { duration: Theme.durationMedium; easing.type: Easing.OutCubic } }
    }
    Place { angle: 180; profile: group.profile1 }
    Place { angle: 0; profile: group.profile2 }
    Place { angle: 125; profile: group.profile3 }
    Place { angle: -55; profile: group.profile4 }
    Place { angle: 55; profile: group.profile5 }
    Place { angle: -125; profile: group.profile6 }
}
