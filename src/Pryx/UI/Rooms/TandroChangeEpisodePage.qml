import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Details
import Pryx.UI.Rooms
import Pryx.UI.Shell

// The seasons and episodes of the series that a group is about to watch.
TandroChangeEpisodePageCode {
    id: page
    restoresFocus: false
    initialFocus: episodes.selectedSeason // seasons follow the focus
    narrated: [series, heading]
    onReady: episodes.scrollSelectedEpisodeIntoView()

    PageFrame {
        vm: page.vm

        Item {
            id: series
            x: Theme.edge
            y: Theme.safeTop
            width: 420
            height: Math.min(150, page.height / 7)
            Accessible.role: Accessible.Heading
            Accessible.name: page.vm.accessibilityContentName
            PictureView {
                id: logo
                anchors.fill: parent
                source: page.vm.logoImageUri
                isWhole: true
                alignment: Qt.AlignLeft | Qt.AlignBottom
            }
            Heading { anchors.bottom: parent.bottom; visible: logo.isMissing; text: page.vm.title }
        }
        Label {
            id: heading
            anchors { left: series.left; top: series.bottom; topMargin: Theme.gap }
            text: Strings.nav_episodes
            font { pixelSize: Theme.heading; weight: Font.DemiBold }
        }
        Rectangle {
            id: divider
            anchors { left: series.left; right: parent.right; rightMargin: Theme.farEdge; top: heading.bottom; topMargin: 16 }
            height: 2
            color: Theme.line
        }
        EpisodeSelectionControl {
            id: episodes
            anchors { left: divider.left; right: divider.right; top: divider.bottom; bottom: parent.bottom }
            viewModel: page.vm.episodes
        }
    }
}
