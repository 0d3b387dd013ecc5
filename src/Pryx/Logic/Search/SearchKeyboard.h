#pragma once
// How much of the keyboard above the results is shown: it makes room for them as the user goes down.

#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"

#include <QtQml/qqmlregistration.h>

namespace Pryx::Logic {

namespace SearchKeyboardState {
Q_NAMESPACE
QML_ELEMENT
enum State { FullKeyboardAvailable, TextBoxOnlyAvailable, KeyboardCollapsed };
Q_ENUM_NS(State)
} // namespace SearchKeyboardState

// What was found, in its columns; a message may stand below.
struct SearchResultsGrid {
    int Columns = 1;
    int Count = 0;
    bool HasMessageBelow = false;
};
SearchKeyboardState::State KeyboardAboveResult(int index, const SearchResultsGrid& grid);

// Of the rows to explore, as they stand on the screen: a grid has several. The columns are those of a row
// that has not been laid out.
using ExploreRows = Ui::ObservableList<ContentAssetContainer>;
bool IsInSecondRow(const ContentAsset& asset, const ExploreRows& rows, int row, int columns);

} // namespace Pryx::Logic
