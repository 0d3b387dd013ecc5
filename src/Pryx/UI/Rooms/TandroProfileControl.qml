import QtQuick
import Pryx.Logic.CoViewing
import Pryx.UI.Common

// One member of a group, who floats a little. Without a member it is an empty place.
Item {
    id: member
    property TandroProfileItemViewModel profile
    property real size: 144
    readonly property bool isHost: profile?.isHost ?? false
    readonly property int driftDuration: 5000
    readonly property int driftAmount: 10

    function drift(from: real): real {
        const step = Math.floor(Math.random() * (2 * driftAmount + 1)) - driftAmount
        return Math.max(-driftAmount, Math.min(driftAmount, Math.trunc(from) + step))
    }

    implicitWidth: size + 64
    implicitHeight: size + 64
    onProfileChanged: if (profile) entrance.restart()

    Timer {
        interval: member.driftDuration
        running: member.visible && member.profile !== null
        repeat: true
        triggeredOnStart: true
        onTriggered: {
            body.x = member.drift(body.x)
            body.y = member.drift(body.y)
        }
    }
    NumberAnimation { id: entrance; target: body; property: "presence"; from: 0; to: 1; duration: Theme.durationLong; easing.type: Easing.OutCubic }

    Item {
        id: body
        property real presence: 1
        width: member.width
        height: member.height
        visible: member.profile !== null
        opacity: presence
        transform: Translate { y: 32 * (1 - body.presence) }
        Behavior on x { NumberAnimation { duration: member.driftDuration; easing.type: Easing.InOutSine } }
        Behavior on y { NumberAnimation { duration: member.driftDuration; easing.type: Easing.InOutSine } }

        RoundedRectangle {
            id: face
            anchors.horizontalCenter: parent.horizontalCenter
            width: member.size
            height: width
            radius: width / 2
            color: Theme.raised
            border { width: 4; color: member.isHost ? Theme.accent : Theme.glassLit }
            Icon { anchors.centerIn: parent; visible: avatar.isMissing; name: "profile"; size: member.size / 2; color: Theme.textSoft }
            PictureView { id: avatar; anchors { fill: parent; margins: 8 } radius: width / 2; source: member.profile?.avatarUri ?? "" }
        }
        Label {
            id: name
            anchors { top: face.bottom; topMargin: 8 }
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            text: member.profile?.displayName ?? ""
            font.weight: Font.DemiBold
            Accessible.ignored: true
        }
        Label {
            anchors.top: name.bottom
            width: parent.width
            visible: member.isHost
            horizontalAlignment: Text.AlignHCenter
            text: member.profile?.hostLabel2ndLine ?? ""
            color: Theme.accent
            font { pixelSize: Theme.tiny; weight: Font.DemiBold }
            Accessible.ignored: true
        }
    }
}
