import QtQuick
import Ui
import Pryx.Logic.Content
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Tiles

// The first row of a page: one title, large, with what can be done with it.
HeroViewCode {
    id: hero
    required property ContentAssetContainer item
    property int index
    property real scrolled: 0
    property real pageHeight: 1080
    readonly property var names: ({content_title: currentItem?.title ?? "", programmatic_cta: currentItem?.heroCta ?? ""})

    row: item
    isNextReady: backdrop.isUpcomingReady
    isHeld: hover.hovered && FocusManager.usesPointer
    height: Math.round(Math.min(776, pageHeight * 0.72))

    HeroBackdrop { id: backdrop; asset: hero.currentItem; upcoming: hero.nextItem; scrolled: hero.scrolled }
    HeroMetadataView {
        anchors { left: parent.left; leftMargin: Theme.edge; bottom: buttons.top; bottomMargin: 44 }
        width: Math.min(860, parent.width - 2 * Theme.edge)
        height: implicitHeight
        asset: hero.currentItem
    }
    Row {
        id: buttons
        anchors { left: parent.left; leftMargin: Theme.edge; bottom: parent.bottom; bottomMargin: 72 }
        spacing: 20
        HoverHandler { id: hover }
        // The first one is always there, so that focus has a place whatever comes next.
        ActionButton {
            id: first
            isPrimary: true
            icon: hero.canPlay ? "play" : "info"
            text: !hero.canPlay ? Strings.btn_details : hero.isLive ? Strings.btn_watch : Strings.btn_play
            description: AccessibilityStrings.fill(!hero.canPlay ? AccessibilityStrings.btn_details_a11y
                : hero.isLive ? AccessibilityStrings.btn_watch_a11y : AccessibilityStrings.btn_play_a11y, hero.names)
            onClicked: hero.canPlay ? hero.play() : hero.showDetails()
        }
        ActionButton {
            visible: hero.canPlay && hero.hasDetails
            onVisibleChanged: if (!visible && activeFocus) FocusManager.tryFocus(first)
            icon: "info"
            text: Strings.btn_details
            description: AccessibilityStrings.fill(AccessibilityStrings.btn_details_a11y, hero.names)
            onClicked: hero.showDetails()
        }
    }
    Row {
        anchors { right: parent.right; rightMargin: 56; verticalCenter: buttons.verticalCenter }
        spacing: 8
        visible: dots.count > 1
        Repeater {
            id: dots
            model: hero.item.assets
            Item {
                id: dot
                required property int index
                readonly property bool isCurrent: index === hero.currentIndex
                width: isCurrent ? 36 : 10
                height: 40
                Behavior on width { NumberAnimation { duration: Theme.durationMedium; easing.type: Easing.OutCubic } }
                Rectangle {
                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width
                    height: 10
                    radius: 5
                    color: dot.isCurrent ? Theme.text : Theme.glassLit
                }
                TapHandler { onTapped: hero.currentIndex = dot.index }
            }
        }
    }
}
