#pragma once
// How the tiles of a list share its width, and which of them the user has seen. Plain decisions, without any
// view.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::UI {

// From this width on, so many tiles stand side by side.
struct TileBreakpoint {
    int Columns = 0;
    double Width = 0;

    bool operator==(const TileBreakpoint&) const = default;
};

// From most to fewest columns: all of them at the whole width, fewer where tiles would get smaller.
std::vector<TileBreakpoint> GetBreakpoints(int minColumns, int maxColumns, double width);
// The last one for any width below; none without breakpoints.
TileBreakpoint FindBreakpoint(const std::vector<TileBreakpoint>& breakpoints, double width);
// For a row that wants so many columns at the reference width.
TileBreakpoint ChooseColumns(int wanted, double referenceWidth, double width);

struct TileRange {
    int First = -1;
    int Last = -1;

    bool IsEmpty() const { return First < 0 || Last < First; }
    bool operator==(const TileRange&) const = default;
};

// Which tiles count as seen now. After a jump, those passed over have been seen too.
struct SeenTiles {
    TileRange Range;
    bool IncludesCutOff = false; // tiles that the edge of the list hides

    bool operator==(const SeenTiles&) const = default;
};
SeenTiles FindSeenTiles(TileRange before, TileRange now);

// ---- Edges

ENUM(EdgeState, Visible, Faded, Hidden)

struct EdgeRules {
    bool IsHidden = false;
    bool IsFaded = false;
    double Offset = 0; // the zone along the edge
};

// Of a tile at [from, to] in a list of this length.
EdgeState FindEdgeState(
    double from, double to, double length, const EdgeRules& leading, const EdgeRules& trailing, bool canFade
);

// ---- Bringing into view

ENUM(BringIntoViewAlignment, Default, Top, Bottom, Center)

QRectF WidenForView(QSizeF tile, QMarginsF margin, BringIntoViewAlignment alignment, double listHeight);

// How the page scrolls for a tile with focus.
ENUM(PageAlignment, None, FirstRow, Top, Center)

struct PageRules {
    double FirstRowScrollOffset = 450;
    double AdditionalVerticalOffset = 0;
    bool AreNonFirstRowItemsTopAligned = false;
    bool AreNonFirstRowItemsCentered = false;
};

PageAlignment ChoosePageAlignment(bool isInFirstRow, const PageRules& rules);
// Relative to the list of rows for a tile of the first row, else to the tile.
QRectF PageRect(
    PageAlignment alignment, const PageRules& rules, QRectF asked, double tileHeight, double listHeight
);

} // namespace Pryx::UI
