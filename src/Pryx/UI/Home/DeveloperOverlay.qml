import QtQuick
import Ui
import Pryx.Logic.Home
import Pryx.UI.Common

// What developers and testers see over every page: a grid to check the layout against, and for whom the page is made.
Item {
    id: overlay
    required property MainPageViewModel vm
    readonly property DeveloperTools tools: vm.developer

    WindowKeyTrigger {
        key: Qt.Key_F6
        button: Input.GamepadLeftStick
        isOnRelease: true
        onTriggered: overlay.tools.toggleDebugPanelCommand.execute()
    }
    WindowKeyTrigger {
        key: Qt.Key_F8
        button: Input.GamepadRightStick
        isOnRelease: true
        onTriggered: overlay.tools.toggleDebugAlignmentImageCommand.execute()
    }
    WindowKeyTrigger { // says again what has focus
        key: Qt.Key_F3
        button: Input.GamepadView
        isOnRelease: true
        onTriggered: Announcer.sayAgain(overlay.Window.activeFocusItem)
    }

    Loader {
        anchors.fill: parent
        active: overlay.tools.isDebugAlignmentImageVisible
        sourceComponent: Item {
            Repeater { // where content starts, and every eighth of the page
                model: [Theme.rail, Theme.edge, ...Array.from({length: 7}, (_, i) => (i + 1) * overlay.width / 8)]
                Rectangle {
                    required property real modelData
                    x: modelData
                    width: 1
                    height: overlay.height
                    color: Theme.accent
                }
            }
        }
    }
    Column {
        anchors { right: parent.right; bottom: parent.bottom; margins: 16 }
        Repeater {
            model: [overlay.tools.ssoEmail, overlay.tools.showSkin ? overlay.vm.skinName : "",
                    overlay.tools.showFontFamily ? overlay.vm.fontFamilyName : ""]
            Label {
                required property string modelData
                anchors.right: parent.right
                visible: text
                text: modelData
                color: Theme.textFaint
                font.pixelSize: Theme.tiny
            }
        }
    }
}
