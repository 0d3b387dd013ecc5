import QtQuick
import Pryx.Logic.Search
import Pryx.UI.Common
import Pryx.UI.Search

// Where to search, when there is a choice.
Row {
    id: categories
    required property SearchPageViewModel vm

    visible: repeater.count > 1
    spacing: 14
    Repeater {
        id: repeater
        model: categories.vm.categories
        Chip {
            required property var modelData
            text: modelData.displayName
            isSelected: modelData.category === categories.vm.selectedCategory
            onClicked: categories.vm.selectedCategory = modelData.category
        }
    }
}
