import QtQuick
import Pryx.UI.Details

SeriesDetailsPageCode {
    id: page
    initialFocus: frame.initialFocus
    narrated: frame.narrated

    DetailsFrame {
        id: frame
        details: page.vm
        resumeTitle: page.vm.resumeSeasonAndEpisodeWithTitleText
        ownTab: EpisodeSelectionControl {
            id: episodes
            viewModel: page.vm.episodePicker
            isReady: page.vm.isViewReady
            isInteractive: frame.isAtTabs
            hiddenShare: 1 - frame.scroller.contentY / Math.max(1, frame.tabsPlace)
            Component.onCompleted: if (page.vm.isViewReady) opening.start()
            Timer { id: opening; interval: 0; onTriggered: episodes.scrollSelectedEpisodeIntoView() }
            Connections { target: page; function onReady() { episodes.scrollSelectedEpisodeIntoView() } }
        }
    }
}
