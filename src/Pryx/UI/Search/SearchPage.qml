import QtQuick
import Ui
import Pryx.Logic.Search
import Pryx.Logic.Strings
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Search

// The text and one line of keys stand above the results and step aside, first the keys, as the user goes down.
SearchPageCode {
    id: page
    exploreRows: content.exploreList
    results: content.resultGrid
    suggestions: terms
    readonly property int keyboardState: vm.keyboardState
    readonly property bool hasKeys: keyboardState === SearchKeyboardState.FullKeyboardAvailable
    readonly property bool hasText: keyboardState !== SearchKeyboardState.KeyboardCollapsed
    readonly property int textTop: Theme.isTenFoot ? Theme.headingTop : 24

    narrated: [AccessibilityStrings.cdsearch_pageload, vm.searchText ? "" : AccessibilityStrings.cdsearch_functions_downnav_explore]
    initialFocus: keyboard
    Connections {
        target: content.exploreRows
        function onSelectedAssetInFirstRow() { page.vm.shiftToFullKeyboardAvailableCommand.execute() }
        function onSelectedAssetTopAligned() { page.vm.shiftToKeyboardBasedOnRowIndexCommand.execute() }
    }

    PageBackground {}
    Column {
        id: form
        x: Theme.edge
        y: page.hasText ? page.textTop : -height
        width: page.width - x - Theme.farEdge
        spacing: Theme.isTenFoot ? 28 : 20
        Behavior on y { NumberAnimation { duration: Theme.durationMedium; easing.type: Easing.OutCubic } }

        Label {
            id: typed
            width: parent.width
            height: 64
            verticalAlignment: Text.AlignVCenter
            text: page.vm.searchText || Strings.search_placeholder
            color: page.vm.searchText ? Theme.text : Theme.textFaint
            font { pixelSize: Theme.title; weight: Font.Bold }
        }
        SearchSuggestionListView {
            id: terms
            opacity: keyboard.opacity
            width: parent.width
            vm: page.vm
            visible: content.shown !== SearchState.Explore
        }
        RibbonKeyboardControl {
            id: keyboard
            objectName: "Keyboard"
            width: parent.width
            opacity: page.hasKeys ? 1 : 0
            Behavior on opacity { NumberAnimation { duration: Theme.durationShort } }
            text: page.vm.searchText
            Element.onGotFocus: page.vm.shiftToFullKeyboardAvailableCommand.execute()
            onTextEdited: {
                page.vm.searchText = text
                page.speakTyped(text)
            }
        }
        SearchCategories { vm: page.vm; opacity: keyboard.opacity }
    }
    Item {
        id: pane
        y: page.hasKeys ? form.y + form.height + 8 : page.hasText ? page.textTop + typed.height + 16 : 0
        width: page.width
        height: page.height - y
        clip: true
        Behavior on y {
            NumberAnimation {
                duration: Theme.durationMedium
                easing.type: Easing.OutCubic
                onRunningChanged: if (!running) page.reportWhatIsSeen()
            }
        }
        SearchContent {
            id: content
            anchors.fill: parent
            vm: page.vm
            exploreTitle: page.vm.collectionTitle
            exploreColumns: columns   // genres as large as what is found
        }
    }
}
