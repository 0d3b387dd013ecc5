import QtQuick
import Ui
import Pryx.Logic.Content
import Pryx.Logic.Search
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Search

// Terms that the user may mean: as many as the line has room for.
Item {
    id: suggestions
    required property SearchPageViewModel vm

    height: 56
    ItemsPanel {
        objectName: "Suggestions"
        spacing: 14
        items: suggestions.vm.suggestedSearchTerms
        itemTemplate: Chip {
            required property SuggestedSearchTerm item
            readonly property bool hasRoom: x + width <= suggestions.width
            role: Accessible.Button
            text: item.searchTerm
            description: Strings.fill(AccessibilityStrings.cdsearch_autocomplete, {autocomplete_suggestion: item.searchTerm})
            command: suggestions.vm.searchSuggestionCommand
            parameter: item
            enabled: hasRoom
            opacity: hasRoom ? 1 : 0
        }
    }
}
