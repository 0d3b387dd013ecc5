import QtQuick
import Pryx.Logic.Playback
import Pryx.Logic.Strings
import Pryx.UI.Common

// The maturity rating, beside a line that grows when it opens.
Item {
    id: view
    required property RatingsOverlayControl overlay
    property bool isCovered: false // something else stands in its place
    property int maximumWidth: 880
    readonly property int textWidth: maximumWidth - content.x

    component Line: Label {
        width: Math.min(implicitWidth, view.textWidth)
        visible: text
        wrapMode: Text.WordWrap
        color: Theme.textSoft
        font.pixelSize: Theme.small
        Accessible.ignored: true // it has been announced
    }

    implicitWidth: content.x + content.width
    implicitHeight: content.height + 2 * content.y
    opacity: overlay.isOpen && !isCovered ? 1 : 0
    visible: opacity > 0
    Behavior on opacity {
        id: fading
        NumberAnimation { duration: fading.targetValue ? Theme.durationLong : Theme.durationShort }
    }

    RoundedRectangle { anchors.fill: parent; anchors.rightMargin: -32; radius: Theme.radius; color: Theme.fade(Theme.raised, 0.92) }
    RoundedRectangle {
        x: 20
        anchors.verticalCenter: parent.verticalCenter
        width: 5
        height: content.height * view.opacity
        radius: 2
        color: Theme.accent
    }
    Column {
        id: content
        x: 44
        y: 20
        spacing: 8
        Row {
            spacing: 12
            Repeater {
                model: view.overlay.ratingAndAdvisoryIcons
                PictureOrText {
                    required property var modelData
                    source: modelData.imageUri ?? ""
                    text: modelData.accessibilityText ?? ""
                }
            }
            PictureOrText {
                visible: view.overlay.isRatingTextVisible
                source: view.overlay.ratingImageUri
                text: Strings.rated + " " + view.overlay.ratingValue
            }
        }
        Line { text: view.overlay.warningMarkup; textFormat: Text.StyledText; color: Theme.text }
        Line { text: view.overlay.advisories }
        Repeater {
            model: view.overlay.disclaimers
            Row {
                id: disclaimer
                required property var modelData
                spacing: 12
                PictureOrText { height: 40; source: disclaimer.modelData.imageUri ?? "" }
                Line {
                    anchors.verticalCenter: parent.verticalCenter
                    text: disclaimer.modelData.showDescription ? disclaimer.modelData.description ?? "" : ""
                }
            }
        }
        Line { text: view.overlay.additionalRatingInfo }
    }
}
