import QtQuick
import Ui
import Pryx.Logic.Common
import Pryx.UI.Common

// Stands in place of a page of the window that could not be shown.
Item {
    id: view
    required property PageViewModel vm
    readonly property ActivationErrorViewModel error: (vm as SimpleViewModelBase)?.activationErrorViewModel ?? null

    Column {
        anchors.centerIn: parent
        width: Math.min(parent.width - 2 * Theme.gap, 1100)
        spacing: 32
        Label {
            width: parent.width
            visible: text
            text: view.error?.title ?? ""
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            font { pixelSize: Theme.title; weight: Font.Bold }
        }
        Label {
            width: parent.width
            text: view.error?.message || view.vm.activationError
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            color: Theme.textSoft
        }
        ActionButton {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: text
            isPrimary: true
            text: view.error?.primaryButtonContent ?? ""
            command: view.error?.primaryButtonCommand ?? null
        }
    }
}
