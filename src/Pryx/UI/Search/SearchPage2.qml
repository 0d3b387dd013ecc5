import QtQuick
import Ui
import Pryx.Logic.Search
import Pryx.Logic.Strings
import Pryx.UI.Collections
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Search

// On the television the keyboard stands beside the results; at a desk the user types into the text box, and the results
// have the whole width. A user who takes up a game pad there gets the keyboard, too.
SearchPage2Code {
    id: page
    exploreRows: content.exploreList
    results: content.resultGrid
    suggestions: terms
    screenKeyboard: keyboard
    property bool hasKeyboard: Theme.isTenFoot

    narrated: [hasKeyboard ? AccessibilityStrings.cdsearch_pageload : "", vm.searchText ? "" : AccessibilityStrings.cdsearch_functions_downnav_explore]
    initialFocus: hasKeyboard ? keyboard : box.input
    Element.onPreviewKeyDown: key => {
        if (hasKeyboard || key.button === Input.NoButton || key.button === Input.GamepadB)
            return
        hasKeyboard = true
        key.isHandled = FocusManager.tryFocus(keyboard)
    }

    // From so wide a field focus goes to what fits best, not to what lies under its middle.
    function beginAtFirst(change, place) {
        if (change.oldElement === box.input && change.direction === Input.Down)
            change.trySetNewFocusedElement(place)
    }

    PageBackground {}
    SearchBox {
        id: box
        x: Theme.edge
        y: Theme.isTenFoot ? Theme.headingTop : 24   // higher, and the next row below the genres comes into sight
        width: page.hasKeyboard ? keyboard.width : page.width - Theme.edge - Theme.farEdge
        vm: page.vm
    }
    GridKeyboardControl {
        id: keyboard
        objectName: "Keyboard"
        Element.closedEdges: Theme.isTenFoot && !choices.visible ? Qt.TopEdge : 0 // else the text box or suggestions are there
        x: Theme.edge
        y: box.y + box.height + 24
        visible: page.hasKeyboard
        text: page.vm.searchText
        onTextEdited: {
            page.vm.searchText = text
            page.speakTyped(text)
        }
    }
    Column {
        id: choices
        x: page.hasKeyboard ? keyboard.x + keyboard.width + 64 : Theme.edge
        y: page.hasKeyboard ? box.y + 10 : box.y + box.height + 24
        width: page.width - x - Theme.farEdge
        spacing: 20
        visible: content.shown !== SearchState.Explore
        Element.onGettingFocus: change => page.beginAtFirst(change, choices)
        SearchSuggestionListView { id: terms; width: parent.width; vm: page.vm }
        SearchCategories { vm: page.vm }
    }
    Item { // nothing scrolls under the keyboard
        id: pane
        readonly property real margin: page.hasKeyboard ? 24 : Theme.edge
        readonly property real start: choices.visible ? choices.y + choices.height + 8 : choices.y - (page.hasKeyboard ? 24 : 20)
        x: choices.x - margin
        y: page.hasKeyboard && !choices.visible ? 0 : start   // what has passed leaves by the edge of the screen
        width: page.width - x
        height: page.height - y
        clip: true
        Element.onGettingFocus: change => page.beginAtFirst(change, pane)
        SearchContent {
            id: content
            x: pane.margin - Theme.edge
            y: pane.start - pane.y
            width: pane.width - x
            height: pane.height - y
            vm: page.vm
            columns: page.hasKeyboard ? 3 : 4
            fullWidth: 1920 - choices.x + Theme.edge
            opensMenu: !page.hasKeyboard
        }
    }
}
