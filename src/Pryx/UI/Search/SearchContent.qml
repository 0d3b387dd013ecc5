import QtQuick
import Ui
import Pryx.Logic.Search
import Pryx.Logic.Strings
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Search
import Pryx.UI.Shell
import Pryx.UI.Tiles

// What was found, or rows to explore. While a search runs, what was found before stays.
Item {
    id: content
    readonly property alias resultGrid: results
    readonly property alias exploreList: exploreRows
    required property SearchPageViewModel vm
    property alias exploreRows: exploreRows
    property string exploreTitle
    property alias exploreColumns: exploreRows.wantedColumns
    property int columns: 4
    property real fullWidth: 1920      // which has room for all of them
    property bool opensMenu: true      // at the left end, where nothing else stands beside it
    property int shown: SearchState.Explore
    readonly property bool hasFailed: vm.searchFailure !== ""
    readonly property bool hasResults: !hasFailed && (shown === SearchState.SearchResults || shown === SearchState.EasterEgg)
    property bool isFiltered: false

    function follow() {
        if (vm.isProgressIndicationEnabled || vm.searchState === SearchState.SearchInProgress)
            return
        scroller.contentY = 0
        shown = vm.searchState
        isFiltered = vm.searchPconMessagingState !== SearchPconMessagingState.MaxContentMaturityRating
    }
    Component.onCompleted: follow()
    Connections {
        target: content.vm
        function onIsProgressIndicationEnabledChanged() { content.follow() }
    }

    ContainerLayoutListView {
        id: exploreRows
        objectName: "ExploreRows"
        anchors.fill: parent
        visible: !content.hasFailed && content.shown === SearchState.Explore
        topMargin: exploreHeading.text ? exploreHeading.height + 72 : 24
        opensMenu: content.opensMenu
        fadesPassedRows: false     // the page is lighter up there, and goes on beside the list
        items: content.vm.assets
        onSelectedAssetChanged: content.vm.noteFocusedAsset(selectedAsset)
    }
    Label {
        id: exploreHeading
        x: Theme.edge
        y: 40 - exploreRows.offset
        visible: exploreRows.visible && text
        text: content.exploreTitle
        font { pixelSize: Theme.title; weight: Font.Bold }
        Accessible.role: Accessible.Heading
    }
    Flickable {
        id: scroller
        objectName: "ResultsScroller"
        anchors.fill: parent
        visible: content.hasResults
        contentHeight: column.height + 80
        boundsBehavior: Flickable.StopAtBounds
        flickableDirection: Flickable.VerticalFlick

        Column {
            id: column
            width: parent.width
            Element.onBringIntoViewRequested: request => {   // a tile grows with focus, and has its name below
                const rect = request.targetRect
                request.targetRect = Qt.rect(rect.x, rect.y - 24, rect.width, rect.height + 72)
            }
            topPadding: 24
            spacing: 48
            Label {
                x: Theme.edge
                visible: content.shown === SearchState.EasterEgg
                text: content.vm.exclusiveVideoLabelText
                font { pixelSize: Theme.heading; weight: Font.DemiBold }
            }
            TileGridView {
                id: results
                objectName: "Results"
                Accessible.role: Accessible.List
                Accessible.name: Strings.fill(AccessibilityStrings.cdsearch_results_pageload, {
                    columns: columns, rows: Math.ceil((row?.assets.count ?? 0) / columns)
                })
                width: parent.width
                row: content.vm.searchResultsContainer
                wantedColumns: content.columns
                breakpointsWidth: content.fullWidth
                isLeftFocusConstrained: content.opensMenu
            }
            RichTextBlockImageControl {
                x: Theme.edge
                width: Math.min(1000, parent.width - 2 * x)
                visible: content.isFiltered
                text: content.vm.maturityRatingMessage
                richTextBlockImageModel: content.vm.pconMessagingModel
                accessibleName: content.vm.accessibleMaturityRatingMessage
                color: Theme.textFaint
            }
        }
    }
    EmptyContent {
        visible: !content.hasFailed && content.shown === SearchState.NoResults
        vm: content.vm
        icon: "search"
        activeFocusOnTab: false   // nothing would show that it has the focus
        opacity: content.vm.isProgressIndicationEnabled ? 0 : 1   // it speaks of the text before
        Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }
        heading: content.vm.noResultsLabelWithSearchText
        body: content.isFiltered ? content.vm.maturityRatingMessage : Strings.search_trysearching
        accessibleBody: content.isFiltered ? content.vm.accessibleMaturityRatingMessage : body
        spoken: content.vm.noResultsAccessibleText
    }
    EmptyContent {
        visible: content.hasFailed
        vm: content.vm
        icon: "warning"
        heading: ""
        body: content.vm.searchFailure
        accessibleBody: body
        spoken: body
        activeFocusOnTab: false
        ActionButton {
            anchors.horizontalCenter: parent.horizontalCenter
            text: Strings.btn_retry
            icon: "refresh"
            command: content.vm.searchAgainCommand
        }
    }
}
