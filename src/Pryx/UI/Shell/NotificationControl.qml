import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Shell

// One note: it slides in, stays for its time and fades. A click closes it sooner.
Item {
    id: note
    required property Notification item
    readonly property bool isShown: item.phase === NotificationPhase.Opening || item.phase === NotificationPhase.Opened
    property real presence: 0 // 0 to 1

    Element.keepsClicks: true
    implicitWidth: toast.implicitWidth
    implicitHeight: toast.implicitHeight
    opacity: presence
    Component.onCompleted: item.attach()
    Component.onDestruction: item.detach()
    onIsShownChanged: {
        motion.to = isShown ? 1 : 0
        motion.restart()
    }

    NumberAnimation {
        id: motion
        target: note
        property: "presence"
        duration: Theme.durationMedium
        easing.type: Easing.OutCubic
        onFinished: note.item.completePhase()
    }
    Toast {
        id: toast
        width: parent.width
        y: (note.presence - 1) * 24
        text: note.item.text
        icon: note.item.icon
    }
    TapHandler { gesturePolicy: TapHandler.ReleaseWithinBounds; onTapped: note.item.close() } // nothing beneath is clicked
}
