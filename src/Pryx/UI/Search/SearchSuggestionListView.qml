import QtQuick
import Ui
import Pryx.Logic.Content
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Search

SearchSuggestionListViewCode {
    id: suggestions
    chipPanel: chips

    height: 56
    ItemsPanel {
        id: chips
        objectName: "Suggestions"
        spacing: 14
        items: suggestions.vm?.suggestedSearchTerms ?? null
        itemTemplate: Chip {
            required property SuggestedSearchTerm item
            readonly property bool hasRoom: x + width <= suggestions.width
            role: Accessible.Button
            text: item.searchTerm
            description: Strings.fill(AccessibilityStrings.cdsearch_autocomplete, {autocomplete_suggestion: item.searchTerm})
            command: suggestions.vm?.searchSuggestionCommand ?? null
            parameter: item
            enabled: hasRoom
            opacity: hasRoom ? 1 : 0
        }
    }
}
