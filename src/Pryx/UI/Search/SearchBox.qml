import QtQuick
import Pryx.Logic.Search
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Search

// Shows the text and takes what a real keyboard types. A ring turns in it while a search takes long.
TextField {
    id: box
    required property SearchPageViewModel vm

    icon: "search"
    hint: Strings.search_placeholder
    description: AccessibilityStrings.cdsearch_pageload
    text: vm.searchText
    onEdited: vm.searchText = text
    Binding { // there the keyboard below types into it
        target: box.input
        property: "activeFocusOnTab"
        value: !Theme.isTenFoot
    }
    WaitingRing {
        anchors { right: parent.right; rightMargin: 24; verticalCenter: parent.verticalCenter }
        size: 28
        color: Theme.textSoft
        visible: patience.hasPassed && box.vm.isProgressIndicationEnabled
    }
    Timer {
        id: patience
        property bool hasPassed: false
        interval: 400
        running: box.vm.isProgressIndicationEnabled
        onRunningChanged: if (running) hasPassed = false
        onTriggered: hasPassed = true
    }
}
