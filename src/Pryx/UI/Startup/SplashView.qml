import QtQuick
import Ui
import Pryx.Logic.Startup
import Pryx.UI.Common
import Pryx.UI.Startup

// The name of the application, and a sign of life when the start takes longer than usual.
Item {
    id: view
    property PageViewModel vm
    readonly property SplashPageViewModel splash: vm as SplashPageViewModel
    property bool isWaiting: true
    default property alias content: below.data

    SplashFilm {
        id: name
        anchors.horizontalCenter: parent.horizontalCenter
        y: (parent.height - height) * (view.isWaiting ? 0.5 : 0.25)
        isPlaying: view.splash?.isVideoPlaying ?? false
        onEnded: view.splash.endVideo()
    }
    LoadingDots {
        id: dots
        anchors { horizontalCenter: parent.horizontalCenter; top: name.bottom; topMargin: 64 }
        visible: view.isWaiting && !name.isPlaying
        delay: StartMemory.areFresh() ? 0 : 1500
    }
    Timer { interval: 250; repeat: true; running: dots.visible && dots.opacity === 1; onTriggered: StartMemory.see() }
    Item {
        id: below
        anchors { left: parent.left; right: parent.right; top: name.bottom; topMargin: 64; bottom: parent.bottom }
        visible: !view.isWaiting
    }
}
