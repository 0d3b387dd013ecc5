/*
 * Lays out the tiles of one row in equal columns, keeps them in place when sizes change, and
 * reports those seen. A new row goes through FollowRow and UpdateShownTiles to the panel; a new
 * size goes through UpdateTileWidth, which sets width, columns and positions. Both ask for a
 * polish, where held lines and edge states are settled once the panel is laid out. Reports read
 * the hidden flags that UpdateEdgeStates has set, and scrolling leads to them only after the first
 * CheckForViewedEvent.
 */
#include "TileListView.h"

#include "Platform/Ui/FocusManager.h"
#include "Platform/Ui/ScrollViewer.h"
#include "Pryx/Core/EnvironmentHelper.h"

#include <QKeyEvent>
#include <QQuickWindow>

namespace Pryx::UI {

static constexpr char FirstTileKey[] = "FirstTile"; // at the left edge, in the row's state

namespace {
using Tiles = Logic::PagedList<Logic::ContentAsset>;

// The tiles of a row that are not hidden. Further pages come through the row.
class UnhiddenTiles : public Ui::ObservableList<Logic::ContentAsset> {
public:
    explicit UnhiddenTiles(Ref<Tiles> all) : all_(std::move(all)) {
        SetMore(this, &UnhiddenTiles::LoadMoreAsync);
    }

private:
    Task<> LoadMoreAsync() {
        // Nothing is added here. When rows are inserted into the full list, UpdateShownTiles
        // filters them and refills this one.
        all_->LoadMore();
        co_return;
    }

    Ref<Tiles> all_;
};

double OpacityOf(EdgeState state) {
    constexpr double Faded = 0.4;
    return state == EdgeState::Hidden ? 0 : state == EdgeState::Faded ? Faded : 1;
}

bool IsReportedByAncestor(const QQuickItem* item) {
    const QQuickItem* parent = item->parentItem();
    return parent && (dynamic_cast<const IViewTrackable*>(parent) || IsReportedByAncestor(parent));
}
} // namespace

void TileListView::OnApplyTemplate() {
    if (const Ref<TileServices> services = TileServices::Current())
        edgeStates_ = services->Messenger->Register<Logic::UpdateTileEdgeStatesVisibilityMessage>(
            [this](const Logic::UpdateTileEdgeStatesVisibilityMessage& message) {
                if (std::exchange(isEdgeStatesHidden_, message.IsEdgeStatesHidden) != isEdgeStatesHidden_)
                    polish();
            }
        );
    // Without a scroll area the list is a grid, which has no sideways place to keep or snap to.
    if (!ScrollArea())
        return;
    connect(
        Ui::Element::Of(TilePanel()),
        &Ui::Element::bringIntoViewRequested,
        this,
        &TileListView::ShowTilesInSight
    );
    const Ui::ScrollViewer* viewer = Ui::ScrollViewer::Of(ScrollArea());
    const auto keepPlace = [this, viewer] {
        // Stored as a column, not in pixels, so that it still holds at another tile width. A goal
        // of 1230 with tiles of 300 and gaps of 10 gives 1230 / 310, rounded to 4.
        if (Row() && TileWidth() > 0)
            Row()->State[FirstTileKey] = qRound(viewer->Goal().x() / (TileWidth() + Spacing()));
    };
    connect(viewer, &Ui::ScrollViewer::goalChanged, this, keepPlace); // the user may leave while it glides
    connect(viewer, &Ui::ScrollViewer::viewChanged, this, keepPlace);
    connect(viewer, &Ui::ScrollViewer::viewChanged, this, &TileListView::UpdateEdgeStates);
    connect(viewer, &Ui::ScrollViewer::viewChanged, this, [this] {
        if (reportsScrolling_)
            ReportSoon();
    });
    // The area is only known as a QQuickItem, so these signals are found by name at run time. The
    // slots must keep their Q_SLOT mark and their spelling, or the connection fails without a
    // compile error.
    connect(ScrollArea(), SIGNAL(contentXChanged()), this, SLOT(UpdateEdgeStates()));
    connect(ScrollArea(), SIGNAL(contentWidthChanged()), this, SLOT(KeepPlace()));
    connect(ScrollArea(), SIGNAL(movementEnded()), this, SLOT(SnapToTile()));
    PlaceTiles();
}

void TileListView::FollowPage() {
    const Ui::ScrollViewer* viewer = Ui::ScrollViewer::Around(this);
    // A second load finds page_ set and does not connect everything twice.
    if (page_ || !viewer)
        return;
    page_ = viewer->Flickable();
    connect(page_, SIGNAL(contentYChanged()), this, SLOT(OnPageScrolled()));
    // With a trackable item further up, the list does not start reports of its own when the page
    // scrolls.
    if (IsReportedByAncestor(this))
        return;
    const auto report = [this] {
        if (reportsScrolling_)
            ReportSoon();
    };
    connect(viewer, &Ui::ScrollViewer::viewChanged, this, report);
    resuming_ = OnResuming(report);
}

void TileListView::FollowRow() {
    if (followed_)
        followed_->disconnect(this);
    followed_ = Row() ? Row()->Assets().Get() : nullptr;
    hiddenTiles_ =
        Row() ? Row()->Context()->HiddenTilesChanged.Connect([this] { UpdateShownTiles(); }) : Connection();
    // The indices in it belong to the tiles of the former row.
    seen_ = {};
    PlaceTiles();
    // It must be empty before UpdateShownTiles runs: an UnhiddenTiles keeps the list it was made
    // for and would go on loading pages of the former row.
    const auto before = std::exchange(unhidden_, nullptr); // lives until the panel has let go of it
    UpdateShownTiles();
    if (!followed_)
        return;
    connect(followed_, &QAbstractItemModel::rowsInserted, this, &TileListView::UpdateShownTiles);
    connect(followed_, &QAbstractItemModel::rowsRemoved, this, &TileListView::UpdateShownTiles);
    connect(followed_, &QAbstractItemModel::modelReset, this, [this] {
        // After a reset the same index may mean another tile, so the old range cannot be compared
        // with a new one. The flag lets updatePolish bring the tile with focus back into sight.
        seen_ = {};
        hasReordered_ = true;
        UpdateShownTiles();
        polish();
        if (reportsScrolling_)
            ReportSoon();
    });
}

void TileListView::UpdateShownTiles() {
    auto shown = List<Ref<Logic::ContentAsset>>::Empty();
    for (int i = 0; Row() && i < Row()->Assets()->Count(); ++i)
        if (const auto tile = (*Row()->Assets())[i]; !tile->IsHidden())
            shown.Add(tile);
    // Made when the first hidden tile turns up, then kept until the row changes, even if no tile
    // is hidden any more. Until then the panel shows the row's own list.
    if (Row() && !unhidden_ && int(shown.size()) < Row()->Assets()->Count())
        unhidden_ = New<UnhiddenTiles>(Row()->Assets());
    if (unhidden_)
        unhidden_->Reset(shown);
    SetShownTiles(unhidden_ ? unhidden_.Get() : followed_.data());
    UpdatePositions();
}

// A list shows one row after another: each stands where the user has left it.
void TileListView::PlaceTiles() {
    if (ScrollArea())
        Ui::ScrollViewer::Of(ScrollArea())->Place({OffsetOfFirstTile().value_or(0), 0});
    polish();
}

// At the present width of the tiles. Absent where the user has not scrolled.
std::optional<double> TileListView::OffsetOfFirstTile() const {
    const Value* first = Row() ? Row()->State.Find(FirstTileKey) : nullptr;
    // Column 4 with tiles of 200 and gaps of 10 gives 840.
    return first ? std::optional(first->As<int>().value_or(0) * (TileWidth() + Spacing())) : std::nullopt;
}

// Scrolls the row to where the user has left it. While tiles are missing or still narrow, it cannot go as
// far.
void TileListView::KeepPlace() {
    auto* viewer = Ui::ScrollViewer::Of(ScrollArea());
    const auto wanted = OffsetOfFirstTile();
    if (!wanted || viewer->IsMoving())
        return;
    // Column 8 at 310 each asks for 2480. With an extent of 2900 and a viewport of 1900 there is
    // room for 1000, so the row stops there.
    const double room = std::max(0.0, viewer->Extent().width() - viewer->Viewport().width());
    const double offset = std::min(*wanted, room);
    if (viewer->Offset().x() != offset)
        viewer->Place({offset, 0});
}

double TileListView::PlaceOnPage(int tile) const {
    // Measured from the frame of the scroller, not from its content, so the result changes as the
    // page scrolls.
    return TilePanel()->mapToItem(page_, TilePanel()->BoundsOf(tile).topLeft()).y();
}

// In a window of another size a grid has other lines. The title at the top of the page stays there, through
// all sizes until the user scrolls.
void TileListView::HoldLine() {
    // Does nothing while a line is already held: a second change of width before the next layout
    // must not replace the place noted at first.
    if (ScrollArea() || !page_ || isLineHeld_)
        return;
    // The same tile is held until the page has moved by a pixel or more. Picking anew each time
    // would let the page creep: tile 12 starts a line of 6 columns, but with 5 columns its line
    // starts at tile 10, which would be held next.
    if (heldTile_ < 0 || std::abs(Ui::ScrollViewer::Of(page_)->Offset().y() - heldOffset_) >= 1) {
        heldTile_ = TilePanel()->IndexFromContainer(TilePanel()->FirstVisible());
        if (heldTile_ < Columns())
            heldTile_ = -1; // the page is at the top of the grid
    }
    isLineHeld_ = heldTile_ >= 0 && heldTile_ < TileCount();
    heldPlace_ = isLineHeld_ ? PlaceOnPage(heldTile_) : 0;
}

void TileListView::PlaceHeldLine() {
    auto* viewer = Ui::ScrollViewer::Of(page_);
    constexpr int MostRounds = 5; // lines that come into sight have another height than they had
    for (int round = 0; round < MostRounds && PlaceOnPage(heldTile_) != heldPlace_; ++round) {
        // If the line was at 120 and now stands at 340, the page scrolls on by 220.
        viewer->Place(viewer->Offset() + QPointF(0, PlaceOnPage(heldTile_) - heldPlace_));
        // Lays out the lines now in sight, so that the next round measures their real heights.
        TilePanel()->ensurePolished();
    }
    // HoldLine compares the page with this offset to tell the user's scrolling from this one.
    heldOffset_ = viewer->Offset().y();
}

void TileListView::updatePolish() {
    // All that follows reads the positions of tiles, so the panel has to be laid out first.
    TilePanel()->ensurePolished();
    // The flag is cleared even if the list has become too short for the held tile, so a later
    // polish does not move the page.
    if (std::exchange(isLineHeld_, false) && heldTile_ < TileCount())
        PlaceHeldLine();
    QQuickItem* focused = Ui::FocusManager::Instance().GetFocusedElement();
    if (std::exchange(hasReordered_, false) && ScrollArea() && Ui::IsWithin(focused, this)) {
        // Its title may stand elsewhere in the row now. The page stays as it is.
        Ui::BringIntoViewRequest request(focused, {}, true);
        ShowTilesInSight(&request);
        Ui::ScrollViewer::Of(ScrollArea())->CarryOut(request);
    }
    UpdateEdgeStates(); // of tiles that were just made, too
}

void TileListView::OnPropertyChanged(const QString& name) {
    // Comes before UpdateTileWidth, which then measures and places the tiles of the new row.
    if (name == RowProperty)
        FollowRow();
    constexpr const char* Inputs[] = {
        "Row", "StartMargin", "EndMargin", "Spacing", "BreakpointsWidth", "WantedColumns"
    };
    if (std::ranges::any_of(Inputs, [&](const char* input) { return name == QLatin1StringView(input); }))
        UpdateTileWidth();
}

void TileListView::OnLoaded() {
    // UpdateTileWidth may call HoldLine, which needs page_ to hold anything.
    FollowPage();
    UpdateTileWidth();
}

void TileListView::geometryChange(const QRectF& now, const QRectF& before) {
    Control::geometryChange(now, before);
    if (now.width() != before.width())
        UpdateTileWidth();
}

// ---- Layout

// Also those out of sight: what follows them would not stand in its column.
void TileListView::MeasureTiles() {
    auto widths = Value::Items::Empty();
    // In a grid the loop adds nothing, and the panel gets an empty list.
    for (int i = 0; ScrollArea() && i < TileCount(); ++i)
        widths.Add(TileWidth());
    TilePanel()->RestoreLengths(widths);
}

void TileListView::UpdateTileWidth() {
    const double margins = StartMargin() + EndMargin();
    // Called again on load and on changes of width or input, so an early call without row, window
    // or room can just return.
    if (!Row() || !window() || width() <= margins)
        return;
    // In a small or low window the layout is scaled down and holds more than the window's width would say.
    constexpr double LeastScale = 0.66;
    const double scale = mapRectToScene({0, 0, 1, 1}).width();
    // At a scale of 0.5 a window of 1000 counts as 1000 * 0.66 / 0.5 = 1320. From a scale of 0.66
    // on, its own width counts.
    const double windowWidth = window()->width() * std::max(1.0, LeastScale / scale);
    const int wanted = WantedColumns() > 0 ? WantedColumns() : Row()->columnsAt(windowWidth);
    // A line of tiles ends with a gap less than it has tiles.
    const int columns = ChooseColumns(wanted, BreakpointsWidth() - margins, width() - margins).Columns;
    SetAspectRatio(ChooseAspectRatio(*Row(), windowWidth));
    SetIsAnimated(Row()->isAnimatedAt(windowWidth));
    // A width of 1920 with margins of 120, gaps of 20 and 6 columns leaves 1700 / 6, cut to 283.
    // Rounding up could make the line wider than its room.
    const double tileWidth = std::floor((width() - margins - Spacing() * (columns - 1)) / columns);
    if (tileWidth != TileWidth()) {
        // Has to note the place of the line while the old layout still stands. PlaceTiles comes
        // last, as its offset is counted in the new width.
        HoldLine();
        SetTileWidth(tileWidth);
        MeasureTiles();
        PlaceTiles();
    }
    Row()->SetNumberOfColumns(columns);
    if (columns == Columns())
        return;
    SetColumns(columns);
    // Positions in a grid are worked out from Columns(), so they follow SetColumns.
    UpdatePositions();
    if (reportsScrolling_)
        ReportSoon(); // others are in sight now
}

void TileListView::UpdatePositions() {
    if (!Row())
        return;
    const auto& tiles = *Row()->Assets();
    // The first tile speaks for the whole row: its template decides how many lines of text get
    // room.
    const auto family = tiles.Count() > 0 ? ChooseTemplate(*Row(), *tiles[0]) : TileTemplate::Standard;
    const bool isGrid = !ScrollArea() || Row()->Kind() == Logic::RowKind::Brand;
    SetTextLines(isGrid ? 0 : InfoOf(family).TextLines); // in a grid, tiles bring their room
    for (int i = 0; i < tiles.Count(); ++i) {
        tiles[i]->PositionIndex = i;
        tiles[i]->ContainerPositionIndex = Row()->PositionIndex;
        if (isGrid)
            tiles[i]->PositionInGrid = QPoint(i % Columns(), i / Columns());
    }
}

QString TileListView::templateOf(Ui::ViewModel* tile) const {
    const auto* asset = dynamic_cast<const Logic::ContentAsset*>(tile);
    return InfoOf(Row() && asset ? ChooseTemplate(*Row(), *asset) : TileTemplate::Standard).Component;
}

QString TileListView::factsOf(Logic::ContentAsset* tile) const {
    using enum Logic::ProgramType;
    const auto media = tile->Asset().As<Logic::KavoMedia>();
    // Titles without such media are treated like films. For other kinds, such as episodes, the
    // subtitle is used.
    const bool hasYear = !media || media->ProgramType == Movie || media->ProgramType == Short;
    const QString facts = hasYear ? tile->PanelLine2() : tile->Subtitle();
    return facts.isEmpty() ? tile->HeroCta() : facts;
}

QString TileListView::nameToResume(Logic::ContentAsset* tile) const {
    return tile->Asset() ? tile->Context()->Presenter->Names->GetContinueWatchingName(*tile->Asset())
                         : QString();
}

// ---- Edges

void TileListView::OnPageScrolled() {
    // Scrolling the page only changes what its top and bottom cut off. Without a rule for these,
    // no polish is spent on it.
    const bool hasRules = isEdgeStatesHidden_ || IsTopEdgeStateHidden() || IsTopEdgeStateFaded() ||
        IsBottomEdgeStateHidden() || IsBottomEdgeStateFaded();
    if (hasRules && isVisible())
        polish();
}

void TileListView::UpdateEdgeStates() {
    const Ref<TileServices> services = TileServices::Current();
    const bool isInKidsMode = services && services->Viewer->IsInKidsMode();
    const auto rules = [this](bool isHidden, bool isFaded, double offset) {
        // isEdgeStatesHidden_ hides cut-off tiles at all four edges, whatever the list's own
        // settings are.
        return EdgeRules{isHidden || isEdgeStatesHidden_, isFaded, offset};
    };
    // While the row moves, a tile may come in there; on the television it would cover the menu.
    const bool showsIncoming = Core::EnvironmentHelper::DeviceType() != Core::DeviceType::Xbox &&
        ScrollArea() && Ui::ScrollViewer::Of(ScrollArea())->IsMoving();
    const EdgeRules left =
        rules(IsLeftEdgeStateHidden() && !showsIncoming, IsLeftEdgeStateFaded(), LeftOffset());
    const EdgeRules right = rules(IsRightEdgeStateHidden(), IsRightEdgeStateFaded(), RightOffset());
    const EdgeRules top = rules(IsTopEdgeStateHidden(), IsTopEdgeStateFaded(), TopOffset());
    const EdgeRules bottom = rules(IsBottomEdgeStateHidden(), IsBottomEdgeStateFaded(), BottomOffset());
    // Added to each tile's position in the panel: x is counted from the list, y from the page.
    const double x = TilePanel()->mapToItem(this, {}).x();
    const double y = page_ ? TilePanel()->mapToItem(page_, {}).y() : 0;
    for (int i = 0; i < TileCount(); ++i) {
        QQuickItem* tile = TilePanel()->ContainerFromIndex(i);
        // A tile without a container keeps its former state until it is made and a later pass
        // reaches it.
        if (!tile)
            continue;
        const Ref<Logic::ContentAsset> asset = TileAt(i);
        // In kids mode, and for placeholders, a tile is never faded, but it can still be hidden.
        const bool canFade = !isInKidsMode && !asset->IsPlaceholder();
        const QRectF place(tile->position() + QPointF(x, y), tile->size());
        EdgeState state = FindEdgeState(place.left(), place.right(), width(), left, right, canFade);
        // The stricter of both directions wins. This relies on the order Visible, Faded, Hidden in
        // the enum.
        if (page_)
            state = std::max(
                state, FindEdgeState(place.top(), place.bottom(), page_->height(), top, bottom, canFade)
            );
        asset->IsHiddenBecauseOfEdgeState = state == EdgeState::Hidden;
        asset->SetEdgeOpacity(OpacityOf(state));
    }
}

// ---- Scrolling

// Tiles stay in whole columns: what scrolls in stands where its predecessor stood.
void TileListView::ShowTilesInSight(Ui::BringIntoViewRequest* request) const {
    // The room right of a full line. A width of 1920, a start margin of 60 and 6 tiles of 283 with
    // gaps of 20 leave 62. A tile brought in at the right then ends at 1858, and the first column
    // still starts at 60.
    const double end = width() - StartMargin() - Columns() * (TileWidth() + Spacing()) + Spacing();
    const QMarginsF margin(StartMargin(), 0, end, 0);
    const QSizeF tile(request->TargetElement->width(), request->TargetElement->height());
    request->TargetRect = WidenForView(tile, margin, BringIntoViewAlignment::Default, height());
}

// After a drag or a sideways wheel.
void TileListView::SnapToTile() {
    auto* viewer = Ui::ScrollViewer::Of(ScrollArea());
    // With a step of 303, an offset of 700 is 2.31 steps and goes back to 606. The test avoids
    // dividing by zero before tiles have a width.
    if (const double step = TileWidth() + Spacing(); step > 0)
        viewer->ChangeView({std::round(viewer->Offset().x() / step) * step, 0});
}

void TileListView::keyPressEvent(QKeyEvent* event) {
    const Ui::Direction direction = Ui::DirectionOf(event->key());
    // An event that is not accepted goes on to the parent item. That holds for all other keys, and
    // for left when the menu does not open.
    event->setAccepted(
        (direction == Ui::Direction::Left && IsLeftFocusConstrained() && TryOpenMenu(*event)) ||
        (direction == Ui::Direction::Right && IsRightFocusConstrained())
    );
}

// ---- Reports

TileRange TileListView::FindVisibleTiles() const {
    TileRange range;
    for (int i = 0; TilePanel() && i < TileCount(); ++i) {
        const QQuickItem* tile = TilePanel()->ContainerFromIndex(i);
        if (tile && IsOnScreen(tile, this) && IsOnScreen(tile, page_)) {
            range.Last = i;
            if (range.First < 0)
                range.First = i;
        } else if (range.First >= 0) {
            // Only the first unbroken run counts; a tile without a container ends it too.
            break;
        }
    }
    return range;
}

void TileListView::CheckForViewedEvent() {
    // Set even when the list is not on the screen yet, so that later scrolling can report it.
    reportsScrolling_ = true;
    if (IsOnScreen(this))
        FireViewedEvent();
}

// When the tiles stand where they belong.
void TileListView::ReportSoon() {
    report_ = Timer(TimeSpan(), [this] {
        // FindVisibleTiles reads positions, which must be up to date before the report.
        Ui::UpdateLayout(this);
        FireViewedEvent();
    });
}

void TileListView::FireViewedEvent() {
    const Ref<TileServices> services = TileServices::Current();
    if (!services || !services->AreViewsReported() || !Row())
        return;
    const TileRange visible = FindVisibleTiles();
    if (visible.IsEmpty())
        return;
    const SeenTiles seen = FindSeenTiles(seen_, visible);
    List<Ref<Logic::ITile>> viewed;
    TileRange reported;
    // The range before may reach past the end if tiles have been removed since.
    for (int i = seen.Range.First; i <= std::min(seen.Range.Last, TileCount() - 1); ++i) {
        const Ref<Logic::ContentAsset> tile = TileAt(i);
        // Placeholders are never reported. Tiles hidden at an edge count only after a jump, when
        // they have been passed over.
        if (tile->IsPlaceholder() || (tile->IsHiddenBecauseOfEdgeState && !seen.IncludesCutOff))
            continue;
        viewed.Add(tile);
        // Positions in the full row, not loop indices: if the tile at position 1 is hidden, index
        // 2 reports position 3.
        reported = {reported.First < 0 ? tile->PositionIndex : reported.First, tile->PositionIndex};
    }
    if (viewed.empty())
        return;
    // Keeps what is in sight, not the widened range. If only placeholders were in sight, the last
    // reported range stays for the next comparison.
    seen_ = visible;
    services->Messenger->Send(Logic::ContainerViewMessage(
        GetPageViewId(this),
        Ref<Logic::ITileContainer>(Row()),
        Columns(),
        reported.First,
        reported.Last,
        viewed
    ));
}

} // namespace Pryx::UI

#include "moc_TileListView.cpp"
