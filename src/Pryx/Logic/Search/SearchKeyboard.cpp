/*
 * Decides from a tile's place how much keyboard stays above it: one function answers for found
 * results, the other tells whether a tile stands on the second line of the explore rows, within a
 * first grid or in the next row.
 */
#include "SearchKeyboard.h"

namespace Pryx::Logic {

SearchKeyboardState::State KeyboardAboveResult(int index, const SearchResultsGrid& grid) {
    const int line = std::max(0, index) / grid.Columns;
    const bool isLast = index + grid.Columns >= grid.Count;
    if (line == 0)
        return SearchKeyboardState::FullKeyboardAvailable;
    return line > 1 || (isLast && grid.HasMessageBelow) ? SearchKeyboardState::KeyboardCollapsed
                                                        : SearchKeyboardState::TextBoxOnlyAvailable;
}

bool IsInSecondRow(const ContentAsset& asset, const ExploreRows& rows, int row, int columns) {
    if (row < 0 || row > 1)
        return false;
    const auto tilesPerRow = [columns](const ContentAssetContainer& container) {
        return container.NumberOfColumns() > 0 ? container.NumberOfColumns() : columns;
    };
    const ContentAssetContainer& own = *rows[row];
    const bool isGrid = own.Kind() == RowKind::Grid;
    const int line = own.Assets()->IndexOf(&asset) / tilesPerRow(own);
    if (row == 0)
        return isGrid && line == 1;
    const ContentAssetContainer& first = *rows[0];
    const bool isFirstHigh = first.Kind() == RowKind::Grid && first.Assets()->Count() > tilesPerRow(first);
    return !isFirstHigh && (!isGrid || line == 0);
}

} // namespace Pryx::Logic

#include "moc_SearchKeyboard.cpp"
