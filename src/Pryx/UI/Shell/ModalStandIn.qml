import QtQuick
import Ui
import Pryx.UI.Common

// What stands in the place of a modal that loads or has failed: on a ground, and with a way out for the mouse.
Rectangle {
    id: standIn
    required property PageViewModel vm

    color: Theme.background

    PagingButton {
        x: Theme.backButtonMargin
        y: x
        z: 1
        objectName: "CloseModal"
        isForward: false
        visible: FocusManager.usesPointer
        onClicked: if (!FocusManager.requestBack()) standIn.vm.closeCommand.execute()
    }
}
