import QtQuick
import Ui
import Pryx.Logic.Shell
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell

// Stands in the place of a page that cannot be shown, and says why, also for failures that the program does not know.
Item {
    id: view
    required property PageViewModel vm
    readonly property ActivationErrorViewModel error: (vm as SimpleViewModelBase)?.activationErrorViewModel ?? null
    readonly property var symbols: ({
        [SdkErrorsStrings.networkconnectionexception]: "globe",
        [SdkErrorsStrings.locationnotallowedexception]: "globe",
        [SdkErrorsStrings.expiredauthenticationexception]: "lock",
        [SdkErrorsStrings.temporarilyunavailableexception]: "pause"
    })

    function tell() {
        if (visible) // else another modal covers it
            Announcer.say(message.narrationText)
    }

    Component.onCompleted: tell()
    onVisibleChanged: tell()
    MessageControl {
        id: message
        anchors.centerIn: parent
        width: Math.min(900, parent.width - 2 * Theme.edge)
        isCentered: true
        icon: view.error?.icon || view.symbols[headingText] || "warning"
        message: view.error
        headingText: view.error ? view.error.title || view.error.message
                                : view.vm.activationError || SdkErrorsStrings.generic
        primaryButtonContent: view.error ? view.error.primaryButtonContent
                                         : view.vm.isRetryAllowed ? Strings.btn_retry : Strings.btn_ok
        primaryButtonCommand: view.error ? view.error.primaryButtonCommand
                                         : view.vm.isRetryAllowed ? view.vm.retryCommand : view.vm.closeCommand
    }
    LoadingDots { // after a button that takes long
        anchors { top: message.bottom; topMargin: Theme.rowGap; horizontalCenter: message.horizontalCenter }
        visible: (view.vm as SimpleViewModelBase)?.isProgressIndicationEnabled ?? false
    }
}
