import QtQuick
import Ui
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Common

// Offers to skip a recap, an intro or credits. It takes focus while it is there, so that one press is enough.
Item {
    id: place
    required property SkipButtons buttons
    required property Item restingPlace // of focus, before and afterwards
    property bool isCovered: false
    readonly property int offer: buttons.milestoneState
    readonly property bool isWanted: offer !== MilestoneStates.Hidden && !isCovered
    property int shown: MilestoneStates.SkipIntro // stays while it fades

    function choose(recap: string, intro: string, credits: string): string {
        return shown === MilestoneStates.SkipRecap ? recap : shown === MilestoneStates.SkipIntro ? intro : credits
    }

    width: button.width
    height: button.height
    opacity: isWanted ? 1 : 0
    visible: isWanted || opacity > 0
    Behavior on opacity {
        id: fading
        NumberAnimation { duration: fading.targetValue ? Theme.durationMedium : Theme.durationShort }
    }
    onOfferChanged: if (offer !== MilestoneStates.Hidden) shown = offer
    onIsWantedChanged: {
        if (isWanted)
            focusing.restart()
        else if (button.activeFocus)
            FocusManager.tryFocus(restingPlace)
    }
    Timer { // when the key that has brought it is done with
        id: focusing
        interval: 0
        onTriggered: if (place.isWanted && place.restingPlace.activeFocus) FocusManager.tryFocus(button)
    }

    // It stands out from any picture.
    Shadow {}
    RoundedRectangle { anchors.fill: parent; radius: Theme.radius; color: Theme.scrim }
    ActionButton {
        id: button
        objectName: "SkipButton"
        icon: "next"
        isPrimary: true
        ignoresSpace: true // which pauses the film, also while this button has focus
        Element.pausesWithSpace: true
        text: place.choose(Strings.btn_skip_recap, Strings.btn_skip_intro, Strings.btn_skip_credits)
        description: place.choose(AccessibilityStrings.videoplayer_skiprecap, AccessibilityStrings.videoplayer_skipintro,
                                  AccessibilityStrings.videoplayer_skipcredits)
        command: place.buttons.skipCommand
        isSilent: true
        onDescriptionChanged: if (activeFocus) Announcer.say(description) // it may become another offer by itself
    }
}
