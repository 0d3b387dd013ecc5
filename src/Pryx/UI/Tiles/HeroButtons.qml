import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Tiles

HeroButtonsCode {
    id: buttons
    readonly property var names: ({content_title: asset?.title ?? "", programmatic_cta: asset?.heroCta ?? ""})

    implicitWidth: row.width
    implicitHeight: row.height

    Row {
        id: row
        spacing: Theme.gap
        // The first one is always there, so that focus has a place whatever comes next.
        ActionButton {
            id: first
            isPrimary: true
            parameter: buttons.asset
            icon: buttons.canPlay ? "play" : "info"
            text: !buttons.canPlay ? Strings.btn_details : buttons.isLive ? Strings.btn_watch : Strings.btn_play
            description: AccessibilityStrings.fill(!buttons.canPlay ? AccessibilityStrings.btn_details_a11y
                : buttons.isLive ? AccessibilityStrings.btn_watch_a11y : AccessibilityStrings.btn_play_a11y, buttons.names)
            onClicked: buttons.canPlay ? buttons.play() : buttons.showDetails()
        }
        ActionButton {
            objectName: "Details" // has the focus again when the user comes back
            readonly property bool isWanted: buttons.canPlay && buttons.hasDetails
            visible: isWanted || activeFocus   // until the first one has taken over
            onIsWantedChanged: if (!isWanted && activeFocus) FocusManager.tryFocus(first)
            parameter: buttons.asset
            icon: "info"
            text: Strings.btn_details
            description: AccessibilityStrings.fill(AccessibilityStrings.btn_details_a11y, buttons.names)
            onClicked: buttons.showDetails()
        }
    }
}
