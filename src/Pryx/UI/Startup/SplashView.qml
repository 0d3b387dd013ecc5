import QtQuick
import Ui
import Pryx.Logic.Startup
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Startup

// The name of the application, and a sign of life when the start takes longer than usual.
Item {
    id: view
    property PageViewModel vm
    readonly property SplashPageViewModel splash: vm as SplashPageViewModel
    property bool isWaiting: true
    property bool takesLong: StartMemory.takeLong()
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
        onVisibleChanged: view.takesLong = StartMemory.takeLong()
    }
    BalancedLabel {
        anchors { horizontalCenter: parent.horizontalCenter; top: dots.bottom; topMargin: 40 }
        width: Math.min(parent.width - 2 * Theme.gap, 720)
        visible: dots.visible && view.takesLong
        text: Strings.SplashPage_WaitingText
        horizontalAlignment: Text.AlignHCenter
        color: Theme.textSoft
        onVisibleChanged: if (visible) Announcer.say(text)
    }
    Timer {
        interval: 250
        repeat: true
        running: dots.visible && dots.opacity === 1
        onTriggered: {
            StartMemory.see()
            view.takesLong = StartMemory.takeLong()
        }
    }
    Item {
        id: below
        anchors { left: parent.left; right: parent.right; top: name.bottom; topMargin: 64; bottom: parent.bottom }
        visible: !view.isWaiting
    }
}
