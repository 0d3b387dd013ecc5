import QtQuick
import Pryx.UI.Common
import Pryx.UI.Developer

// How a group marks its host.
ScratchPageCode {
    StateGroup {
        objectName: "HostStates"
        state: "HostState"
        states: [
            State { name: "HostState" },
            State {
                name: "NotHostState"
                PropertyChanges { target: hostEllipse; opacity: 0.5 }
                PropertyChanges { target: hostLabel2ndLineTextBlock; visible: false }
            }
        ]
    }
    Column {
        anchors.centerIn: parent
        spacing: 8
        RoundedRectangle {
            id: hostEllipse
            objectName: "HostEllipse"
            anchors.horizontalCenter: parent.horizontalCenter
            width: 144
            height: width
            radius: width / 2
            color: Theme.raised
            border { width: 4; color: Theme.accent }
        }
        Label {
            objectName: "DisplayNameTextBlock"
            anchors.horizontalCenter: parent.horizontalCenter
            text: "Robin"
            font.weight: Font.DemiBold
        }
        Label {
            id: hostLabel2ndLineTextBlock
            objectName: "HostLabel2ndLineTextBlock"
            anchors.horizontalCenter: parent.horizontalCenter
            text: "Host"
            color: Theme.accent
            font { pixelSize: Theme.tiny; weight: Font.DemiBold }
        }
    }
}
