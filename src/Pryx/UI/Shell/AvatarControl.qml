import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common

// The picture of a profile, round, with its name below where there is one. When the picture takes long or is missing, it
// shows the first letter.
Item {
    id: control
    property ContentAsset avatar
    property url avatarUri: avatar ? avatar.picture(Picture.Tile, Math.round(avatarDiameter * 2)) : ""
    property real avatarDiameter: 96
    property string profileName
    property bool showsName: false
    property bool showsLetter: false
    property real maxTextWidth: avatarDiameter * 1.6

    // By their name, so that profiles without a picture differ, too.
    readonly property color tint: {
        const hues = [12, 32, 150, 178, 204, 228, 258, 288, 330]
        let sum = 0
        for (let i = 0; i < profileName.length; ++i)
            sum += profileName.charCodeAt(i) * (i + 1)
        return Qt.hsla(hues[sum % hues.length] / 360, 0.42, 0.38, 1)
    }

    implicitWidth: showsName ? Math.max(avatarDiameter, Math.min(name.implicitWidth, maxTextWidth)) : avatarDiameter
    implicitHeight: avatarDiameter + (showsName ? name.height + 20 : 0)

    Timer { running: !picture.isReady; interval: Theme.busyDelay; onTriggered: control.showsLetter = true }
    RoundedRectangle {
        id: disc
        anchors.horizontalCenter: parent.horizontalCenter
        width: control.avatarDiameter
        height: width
        radius: width / 2
        color: control.showsLetter && control.profileName ? control.tint : Theme.line
        Label {
            anchors.centerIn: parent
            visible: control.showsLetter && (picture.opacity < 1 || !picture.isReady)
            text: (Array.from(control.profileName.trim())[0] ?? "").toLocaleUpperCase() // an emoji is longer than one character
            font { pixelSize: Math.max(Theme.tiny, disc.width * 0.42); weight: Font.DemiBold }
            Accessible.ignored: true
        }
        Icon { // no profile is known yet
            anchors.centerIn: parent
            visible: control.showsLetter && !control.profileName && !picture.isReady
            name: "profile"
            size: disc.width / 2
            color: Theme.textSoft
        }
        PictureView {
            id: picture
            anchors.fill: parent
            source: control.avatarUri
            radius: width / 2
        }
    }
    Label {
        id: name
        visible: control.showsName
        anchors { top: disc.bottom; topMargin: 20; horizontalCenter: parent.horizontalCenter }
        width: Math.min(implicitWidth, control.maxTextWidth)
        text: control.profileName
        horizontalAlignment: Text.AlignHCenter
        font.weight: Font.DemiBold
    }
}
