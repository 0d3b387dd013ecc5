import QtQuick
import Pryx.Logic.Details
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Details

// The details tab: what a title is about, and beside it who made it and how it is offered.
Item {
    id: view
    required property DetailsPageViewModelBase vm
    property bool isInteractive: true
    property Item background: null // while it rests behind the view

    Column {
        id: left
        x: -Theme.gap
        y: Theme.gap
        width: Math.round(view.width / 2)
        spacing: 8

        ReadingPane {
            objectName: "Story"
            width: parent.width
            maximumHeight: view.height - Theme.gap - Theme.safeTop - (toggle.visible ? toggle.height + 8 : 0)
            isInteractive: view.isInteractive
            background: view.background
            description: Array.of(view.vm.title, advisory.spoken, story.text).filter(part => part).join(" ")
            Label {
                width: parent.width
                text: view.vm.title
                wrapMode: Text.WordWrap
                font { pixelSize: Theme.heading; weight: Font.DemiBold }
            }
            Paragraph { id: story; text: view.vm.longDescription }
            Fact {
                id: advisory
                label: Strings.details_content_advisory_title
                text: view.vm.hasNegativeStereotypeAdvisory ? Strings.details_negative_stereotype_advisory_full : ""
            }
        }
        ListRow {
            id: toggle
            objectName: "AspectRatio"
            width: parent.width
            visible: view.vm.hasAlternateAspectRatio
            isSwitch: true
            isChecked: view.vm.preferRemasteredAspectRatio
            text: Strings.media_settings_title_series_prefer_remastered
            detail: Strings.media_settings_subcopy_series_prefer_remastered
            command: view.vm.aspectRatioPreferenceUpdatedCommand // takes no press while it saves
            parameter: !isChecked
        }
    }
    ReadingPane {
        objectName: "Facts"
        anchors { left: left.right; right: parent.right; top: left.top; leftMargin: 56 }
        maximumHeight: view.height - Theme.gap - Theme.safeTop
        isInteractive: view.isInteractive
        background: view.background
        description: Array.of(duration, released, genre, advisories, formats, director, creators, starring)
                          .map(fact => fact.spoken).join(" ")

        Row {
            id: columns
            readonly property real each: (width - spacing) / 2
            width: parent.width
            spacing: 40
            Column {
                width: columns.each * 0.85
                spacing: Theme.gap
                Fact { id: duration; label: Strings.detail_duration; text: view.vm.runningTimeDescription }
                Fact { id: released; label: Strings.detail_release_date; text: view.vm.yearReleased }
                Fact { id: genre; label: Strings.detail_genre; text: view.vm.genre }
                Fact {
                    id: advisories
                    visible: text || view.vm.ratingsForDetails.count > 0
                    label: Strings.detail_rating
                    text: Array.from(view.vm.advisories).join("\n")
                    spokenBadges: ratingBadges.spoken
                    BadgeRow { id: ratingBadges; width: parent.width; ratings: view.vm.ratingsForDetails }
                }
                Fact {
                    id: formats
                    visible: view.vm.availableFormats.count > 0
                    label: Strings.detail_formats
                    spokenBadges: formatBadges.spoken
                    BadgeRow { id: formatBadges; width: parent.width; formats: view.vm.availableFormats }
                }
            }
            Column {
                width: columns.each * 1.15 // a name in two lines would look like two people
                spacing: Theme.gap
                Fact { id: director; label: Strings.detail_director; text: view.vm.director }
                Fact { id: creators; label: Strings.detail_creator; text: view.vm.creatorsSingleLineList }
                Fact { id: starring; label: Strings.detail_starring; text: Array.from(view.vm.starring).join("\n") }
            }
        }
    }
}
