import QtQuick
import Ui
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Playback

PlayerControlsCode {
    id: view
    readonly property bool isShown: !controls.isHidden
    readonly property bool isDesktop: controls.inputMode === "DesktopTablet"
    readonly property bool isCompact: controls.isCompact
    readonly property int margin: Theme.safeSide
    readonly property int barHeight: bar.height // what the controls cover at the bottom, while they are shown
    property string waitingText // what holds up the film, when it takes long
    readonly property bool isSynchronizing: controls.isSynchronizing && !controls.isPlaying
    readonly property bool isWaiting: controls.isWaiting || isSynchronizing || controls.reloadingState === "Reloading"

    panel: chrome
    menu: menuLayer
    Element.pausesWithSpace: true
    state: controls.mediaState
    Accessible.role: Accessible.Pane
    Accessible.name: controls.accessibleTitle
    Accessible.description: pausedText
    readonly property string pausedText: controls.isPaused && controls.layoutType !== "Live"
        ? Strings.fill(AccessibilityStrings.media_player_open_controls_paused,
                       {current_time: controls.elapsedText, remaining_time: controls.remainingText})
        : ""
    onIsCompactChanged: refocusing.restart()
    Timer { // the button with the focus has gone
        id: refocusing
        interval: 0
        onTriggered: {
            if (view.Window.active && !view.activeFocus)
                FocusManager.tryFocus(view.isCompact ? (small.item as CompactControls).exit : bar.miniButton)
        }
    }
    Keys.forwardTo: controls.isVolumeFlyoutOpen ? [bar.volumeSlider] : [] // after a click, focus stays here
    Element.xyDown: isDesktop ? null : bar.liveButton

    MouseArea { // the film itself
        anchors.fill: parent
        onClicked: view.tap()
        onDoubleClicked: if (view.isDesktop) view.controls.fullScreenCommand.execute()
    }
    Timer { // a seek that is soon over shows no ring
        id: patience
        property bool hasPassed: false
        interval: Theme.busyDelay
        running: view.isWaiting
        onRunningChanged: if (running) hasPassed = false
        onTriggered: hasPassed = true
    }
    WaitingRing { id: ring; anchors.centerIn: parent; visible: view.isWaiting && patience.hasPassed; size: 96 }
    PlayerFeedback { anchors.fill: parent; controls: view.controls }
    RoundedRectangle { // says that the film is paused, which would else look like a quiet scene
        anchors { left: parent.left; leftMargin: view.margin; bottom: parent.bottom; bottomMargin: Theme.safeTop }
        visible: view.controls.isPaused && !view.isShown && !view.isCompact
        width: 88
        height: width
        radius: width / 2
        color: Theme.fade(Theme.black, 0.55)
        Icon { anchors.centerIn: parent; name: "pause"; size: 40 }
    }
    RatingsOverlay {
        x: view.margin
        y: Theme.safeTop
        overlay: view.controls.ratingsOverlay
        isCovered: chrome.visible
        visible: !view.isShown && opacity > 0 // the film's title takes its place at once
    }

    Item {
        id: chrome
        readonly property bool isWanted: view.isShown && (view.isDesktop || !view.controls.isMenuOpen)
        anchors { fill: parent; margins: view.controls.panelMargin }
        opacity: isWanted ? 1 : 0
        visible: isWanted || opacity > 0
        Behavior on opacity {
            id: fading
            NumberAnimation { duration: fading.targetValue ? Theme.durationShort : Theme.durationMedium }
        }

        PlayerHeader { width: parent.width; visible: !view.isCompact; controls: view.controls; margin: view.margin }
        PlayerBar {
            id: bar
            anchors.bottom: parent.bottom
            width: parent.width
            visible: !view.isCompact
            controls: view.controls
            margin: view.margin
        }
        Loader {
            id: small
            anchors.fill: parent
            active: view.isCompact
            sourceComponent: CompactControls { controls: view.controls }
        }
    }

    // Messages
    PlayerNotice {
        anchors { horizontalCenter: parent.horizontalCenter; top: ring.bottom; topMargin: 32 }
        isShown: view.isSynchronizing && patience.hasPassed
        text: Strings.tandro_player_synchronizing
        onIsShownChanged: if (isShown) Announcer.say(text)
    }
    PlayerNotice {
        objectName: "WaitingText"
        anchors { horizontalCenter: parent.horizontalCenter; top: ring.bottom; topMargin: 32 }
        isShown: ring.visible && view.waitingText !== "" && !view.isSynchronizing
        text: view.waitingText
        readonly property string told: isShown ? text : ""
        onToldChanged: if (told) Announcer.say(told)
    }
    PlayerNotice {
        id: flash
        objectName: "FlashMessage"
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: view.barHeight + Theme.gap }
        isShown: view.controls.isFlashMessageShown
        text: view.controls.flashMessage
        onIsShownChanged: if (isShown) Announcer.say(text)
        Connections {
            target: view.controls
            function onFlashMessageRepeated() {
                nudge.restart()
                Announcer.say(flash.text)
            }
        }
        NumberAnimation {
            id: nudge
            target: flash
            property: "anchors.horizontalCenterOffset"
            from: 16
            to: 0
            duration: Theme.durationMedium
            easing.type: Easing.OutBounce
        }
    }
    PlayerNotice {
        id: toast
        objectName: "TandroToast"
        readonly property TandroToast model: view.controls.toast
        readonly property string icon: ({SeekForward: "fast-forward", SeekBackward: "rewind", Play: "play", Pause: "pause"})[model.kind] ?? ""
        anchors { right: parent.right; rightMargin: view.margin; top: parent.top; topMargin: 168 }
        isShown: model.isShown
        text: model.text
        Item {
            width: 56
            height: 56
            Icon { anchors.centerIn: parent; visible: face.isMissing; name: toast.model.kind === "Reaction" ? "smile" : "profile"; size: 36 }
            PictureView {
                id: face
                anchors.fill: parent
                isWhole: toast.model.kind === "Reaction"
                radius: isWhole ? 0 : width / 2
                source: isWhole ? toast.model.reactionUri : toast.model.avatarUri
            }
        }
        Icon { anchors.verticalCenter: parent.verticalCenter; visible: name; name: toast.icon; size: 28; color: Theme.accent }
    }

    Item {
        id: menuLayer
        objectName: "PlayerMenu"
        readonly property bool isOpen: view.controls.isMenuOpen
        z: 1 // also over what the page puts in
        anchors.fill: parent
        opacity: isOpen ? 1 : 0
        visible: isOpen || opacity > 0
        enabled: isOpen
        Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }
        Accessible.role: Accessible.PopupMenu
        Accessible.name: AccessibilityStrings.videoplayer_menu

        MouseArea { anchors.fill: parent; hoverEnabled: true; onClicked: view.controls.closeMenuCommand.execute() }
        Loader {
            anchors { right: parent.right; rightMargin: view.margin; bottom: parent.bottom }
            anchors.bottomMargin: view.barHeight - 16 * (1 - menuLayer.opacity)
            active: view.isDesktop && menuLayer.visible
            sourceComponent: PlayerMenuPanel {
                controls: view.controls
                maximumWidth: view.width - 2 * view.margin
                maximumHeight: view.height - view.barHeight - Theme.safeTop
            }
        }
        Loader {
            y: -40 * (1 - menuLayer.opacity)
            width: parent.width
            height: parent.height
            active: !view.isDesktop && menuLayer.visible
            sourceComponent: PlayerMenuSheet { controls: view.controls }
        }
    }
}
