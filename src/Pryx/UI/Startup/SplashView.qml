import QtQuick
import Ui
import Pryx.UI.Common

// The name of the application, and a sign of life when the start takes longer than usual.
Item {
    id: view
    property PageViewModel vm

    Label {
        id: name
        anchors.centerIn: parent
        text: "QuillonPlus"
        font { pixelSize: 96; weight: Font.Bold; letterSpacing: -2 }
    }
    LoadingDots {
        anchors { horizontalCenter: parent.horizontalCenter; top: name.bottom; topMargin: 64 }
        opacity: 0
        OpacityAnimator on opacity { from: 0; to: 1; duration: Theme.calm; running: false }
    }
}
