/*
 * Turns plain numbers and rectangles into layout decisions and keeps no state between calls.
 * ChooseColumns clamps its input, has GetBreakpoints list the possible column counts and lets
 * FindBreakpoint pick one. The others decide which tiles count as seen, how a tile at an edge is
 * shown, and which rectangle a scroller is asked to show.
 */
#include "TileLayout.h"

#include <QMarginsF>
#include <QRectF>

namespace Pryx::UI {

std::vector<TileBreakpoint> GetBreakpoints(int minColumns, int maxColumns, double width) {
    if (minColumns < 0)
        throw ArgumentFailure("minColumns", "The number must not be negative.");
    if (maxColumns < 1 || minColumns > maxColumns)
        throw ArgumentFailure("maxColumns", "The number must be positive, and not below the least one.");
    if (width < 0)
        throw ArgumentFailure("width", "The width must not be negative.");
    std::vector<TileBreakpoint> breakpoints;
    // With 2 to 6 columns and a width of 1800 this gives 6 at 1800, 5 at 1500, 4 at 1200, 3 at 900
    // and 2 at 600.
    for (int columns = maxColumns; columns >= minColumns; --columns)
        breakpoints.push_back({columns, columns * (width / maxColumns)});
    return breakpoints;
}

TileBreakpoint FindBreakpoint(const std::vector<TileBreakpoint>& breakpoints, double width) {
    if (width < 0)
        throw ArgumentFailure("width", "The width must not be negative.");
    // Takes the first that fits, so the list must run from wide to narrow. In the example above, a
    // width of 1400 gives 4 columns.
    for (const TileBreakpoint& breakpoint : breakpoints)
        if (breakpoint.Width <= width)
            return breakpoint;
    return breakpoints.empty() ? TileBreakpoint() : breakpoints.back();
}

TileBreakpoint ChooseColumns(int wanted, double referenceWidth, double width) {
    const int most = std::max(1, wanted);
    // A row that wants 4 or more never falls to a single column.
    const int least = most > 3 ? 2 : 1;
    return FindBreakpoint(GetBreakpoints(least, most, std::max(0.0, referenceWidth)), std::max(0.0, width));
}

SeenTiles FindSeenTiles(TileRange before, TileRange now) {
    // Before 0 to 5, now 12 to 17: the result is 0 to 17. Ranges that overlap give only the
    // present one, and so does an empty range before, which the test for -1 keeps out.
    if (before.Last != -1 && before.Last < now.First)
        return {{before.First, now.Last}, true};
    if (before.First != -1 && before.First > now.Last)
        return {{now.First, before.Last}, true};
    return {now, false};
}

EdgeState FindEdgeState(
    double from, double to, double length, const EdgeRules& leading, const EdgeRules& trailing, bool canFade
) {
    // A tile cut off at both ends follows the leading rules.
    const bool isLeading = from < leading.Offset;
    if (!isLeading && to <= length - trailing.Offset)
        return EdgeState::Visible;
    const EdgeRules& rules = isLeading ? leading : trailing;
    if (rules.IsHidden)
        return EdgeState::Hidden;
    return rules.IsFaded && canFade ? EdgeState::Faded : EdgeState::Visible;
}

QRectF WidenForView(QSizeF tile, QMarginsF margin, BringIntoViewAlignment alignment, double listHeight) {
    const double width = std::max(0.0, margin.left() + tile.width() + margin.right());
    const double height = std::max(0.0, margin.top() + tile.height() + margin.bottom());
    const QRectF wide(-margin.left(), -margin.top(), width, height);
    // For a tile 200 high without margins in a list of 600, spare is 400: Bottom starts at -400,
    // Center at -200.
    const double spare = listHeight - height;
    switch (alignment) {
    case BringIntoViewAlignment::Top: return {wide.x(), wide.y(), width, listHeight};
    case BringIntoViewAlignment::Bottom: return {wide.x(), wide.y() - spare, width, listHeight};
    case BringIntoViewAlignment::Center: return {wide.x(), wide.y() - spare / 2, width, listHeight};
    default: return wide;
    }
}

PageAlignment ChoosePageAlignment(bool isInFirstRow, const PageRules& rules) {
    if (isInFirstRow)
        return PageAlignment::FirstRow;
    if (rules.AreNonFirstRowItemsTopAligned)
        return PageAlignment::Top;
    return rules.AreNonFirstRowItemsCentered ? PageAlignment::Center : PageAlignment::None;
}

QRectF PageRect(
    PageAlignment alignment, const PageRules& rules, QRectF asked, double tileHeight, double listHeight
) {
    const double above = rules.AdditionalVerticalOffset;
    switch (alignment) {
    case PageAlignment::FirstRow:
        return {asked.x(), -rules.FirstRowScrollOffset, asked.width(), asked.height()};
    case PageAlignment::Top: return {asked.x(), -above, asked.width(), listHeight};
    case PageAlignment::Center:
        return {asked.x(), -(listHeight - tileHeight) / 2 - above, asked.width(), listHeight};
    default: return asked;
    }
}

} // namespace Pryx::UI
