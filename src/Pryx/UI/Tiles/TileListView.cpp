#include "TileListView.h"

#include "Platform/Ui/ScrollViewer.h"

#include <QKeyEvent>
#include <QQuickWindow>

namespace Pryx::UI {

static constexpr char OffsetKey[] = "Offset"; // in the row's state

void TileListView::OnApplyTemplate() {
    if (!ScrollArea())
        return;
    connect(
        Ui::Element::Of(TilePanel()),
        &Ui::Element::bringIntoViewRequested,
        this,
        &TileListView::ShowTilesInSight
    );
    connect(Ui::ScrollViewer::Of(ScrollArea()), &Ui::ScrollViewer::viewChanged, this, [this] {
        if (Row())
            Row()->State[OffsetKey] = Ui::ScrollViewer::Of(ScrollArea())->Offset().x();
        if (reportsScrolling_)
            ReportSoon();
    });
    connect(ScrollArea(), SIGNAL(contentXChanged()), this, SLOT(UpdateEdgeStates()));
    PlaceTiles();
    if (const Ref<TileServices> services = TileServices::Current())
        edgeStates_ = services->Messenger->Register<Logic::UpdateTileEdgeStatesVisibilityMessage>(
            [this](const Logic::UpdateTileEdgeStatesVisibilityMessage& message) {
                if (std::exchange(isEdgeStatesHidden_, message.IsEdgeStatesHidden) != isEdgeStatesHidden_)
                    UpdateEdgeStates();
            }
        );
}

// A list shows one row after another: each stands where the user has left it.
void TileListView::PlaceTiles() {
    const Value* offset = Row() ? Row()->State.Find(OffsetKey) : nullptr;
    if (ScrollArea())
        Ui::ScrollViewer::Of(ScrollArea())->Place({offset ? offset->As<double>().value_or(0) : 0, 0});
    polish();
}

void TileListView::updatePolish() {
    if (!ScrollArea())
        return;
    TilePanel()->ensurePolished();
    UpdateEdgeStates(); // of tiles that were just made, too
}

void TileListView::OnPropertyChanged(const QString& name) {
    if (name == RowProperty) {
        seen_ = {};
        PlaceTiles();
        if (Row()) {
            connect(
                Row()->Assets().Get(),
                &QAbstractItemModel::rowsInserted,
                this,
                &TileListView::UpdatePositions,
                Qt::UniqueConnection
            );
            connect(
                Row()->Assets().Get(),
                &QAbstractItemModel::modelReset,
                this,
                &TileListView::UpdatePositions,
                Qt::UniqueConnection
            );
        }
        UpdatePositions();
    }
    constexpr const char* Inputs[] = {
        "Row", "StartMargin", "EndMargin", "Spacing", "BreakpointsWidth", "WantedColumns"
    };
    if (std::ranges::any_of(Inputs, [&](const char* input) { return name == QLatin1StringView(input); }))
        UpdateTileWidth();
}

void TileListView::OnLoaded() {
    UpdateTileWidth();
}

void TileListView::geometryChange(const QRectF& now, const QRectF& before) {
    Control::geometryChange(now, before);
    if (now.width() != before.width())
        UpdateTileWidth();
}

// ---- Layout

void TileListView::UpdateTileWidth() {
    const double margins = StartMargin() + EndMargin();
    if (!Row() || !window() || width() <= margins)
        return;
    // In a small or low window the layout is scaled down and holds more than the window's width would say.
    constexpr double LeastScale = 0.66;
    const double scale = mapRectToScene({0, 0, 1, 1}).width();
    const double windowWidth = window()->width() * std::max(1.0, LeastScale / scale);
    const int wanted = WantedColumns() > 0 ? WantedColumns() : Row()->columnsAt(windowWidth);
    // A line of tiles ends with a gap less than it has tiles.
    const int columns = ChooseColumns(wanted, BreakpointsWidth() - margins, width() - margins).Columns;
    SetAspectRatio(Row()->aspectRatioAt(windowWidth));
    SetIsAnimated(Row()->isAnimatedAt(windowWidth));
    SetTileWidth(std::floor((width() - margins - Spacing() * (columns - 1)) / columns));
    if (columns == Columns())
        return;
    Row()->SetNumberOfColumns(columns);
    SetColumns(columns);
    UpdatePositions();
    if (reportsScrolling_)
        ReportSoon(); // others are in sight now
}

void TileListView::UpdatePositions() {
    if (!Row())
        return;
    const auto& tiles = *Row()->Assets();
    const int family = tiles.Count() > 0 ? templateOf(tiles[0].Get()) : TileTemplate::Standard;
    SetHasLastingTexts(family == TileTemplate::ContinueWatching || family == TileTemplate::Episode);
    const bool isGrid = !ScrollArea() || Row()->Kind() == Logic::RowKind::Brand;
    for (int i = 0; i < tiles.Count(); ++i) {
        tiles[i]->PositionIndex = i;
        tiles[i]->ContainerPositionIndex = Row()->PositionIndex;
        if (isGrid)
            tiles[i]->PositionInGrid = QPoint(i % Columns(), i / Columns());
    }
}

int TileListView::templateOf(Ui::ViewModel* tile) const {
    const auto* asset = dynamic_cast<const Logic::ContentAsset*>(tile);
    return Row() && asset ? ChooseTemplate(*Row(), *asset) : TileTemplate::Standard;
}

// ---- Edges

void TileListView::UpdateEdgeStates() {
    const Ref<TileServices> services = TileServices::Current();
    const bool isInKidsMode = services && services->Viewer->IsInKidsMode();
    const EdgeRules left{
        IsLeftEdgeStateHidden() || isEdgeStatesHidden_, IsLeftEdgeStateFaded(), LeftOffset()
    };
    const EdgeRules right{
        IsRightEdgeStateHidden() || isEdgeStatesHidden_, IsRightEdgeStateFaded(), RightOffset()
    };
    const double offset = Ui::ScrollViewer::Of(ScrollArea())->Offset().x() - TilePanel()->x();
    for (int i = 0; Row() && i < Row()->Assets()->Count(); ++i) {
        QQuickItem* tile = TilePanel()->ContainerFromIndex(i);
        if (!tile)
            continue;
        const Ref<Logic::ContentAsset> asset = (*Row()->Assets())[i];
        const double from = tile->x() - offset;
        const bool canFade = !isInKidsMode && !asset->IsPlaceholder();
        const EdgeState state = FindEdgeState(from, from + tile->width(), width(), left, right, canFade);
        asset->IsHiddenBecauseOfEdgeState = state == EdgeState::Hidden;
        tile->setProperty(
            "edgeOpacity",
            state == EdgeState::Hidden      ? 0
                : state == EdgeState::Faded ? 0.4
                                            : 1
        );
    }
}

// ---- Scrolling

// Tiles stay in whole columns: what scrolls in stands where its predecessor stood.
void TileListView::ShowTilesInSight(Ui::BringIntoViewRequest* request) const {
    const double end = width() - StartMargin() - Columns() * (TileWidth() + Spacing()) + Spacing();
    const QMarginsF margin(StartMargin(), 0, end, 0);
    const QSizeF tile(request->TargetElement->width(), request->TargetElement->height());
    request->TargetRect = WidenForView(tile, margin, BringIntoViewAlignment::Default, height());
}

void TileListView::scrollByPage(int pages) {
    auto* viewer = Ui::ScrollViewer::Of(ScrollArea());
    const double page = Columns() * (TileWidth() + Spacing());
    viewer->ChangeView(viewer->Offset() + QPointF(pages * page, 0));
}

void TileListView::keyPressEvent(QKeyEvent* event) {
    const Ui::Direction direction = Ui::DirectionOf(event->key());
    event->setAccepted(
        (direction == Ui::Direction::Left && IsLeftFocusConstrained() && TryOpenMenu(*event)) ||
        (direction == Ui::Direction::Right && IsRightFocusConstrained())
    );
}

// ---- Reports

TileRange TileListView::FindVisibleTiles() const {
    TileRange range;
    for (int i = 0; TilePanel() && Row() && i < Row()->Assets()->Count(); ++i) {
        const QQuickItem* tile = TilePanel()->ContainerFromIndex(i);
        if (tile && IsOnScreen(tile, this)) {
            range.Last = i;
            if (range.First < 0)
                range.First = i;
        } else if (range.First >= 0) {
            break;
        }
    }
    return range;
}

void TileListView::CheckForViewedEvent() {
    reportsScrolling_ = true;
    if (IsOnScreen(this))
        FireViewedEvent();
}

// When the tiles stand where they belong.
void TileListView::ReportSoon() {
    report_ = Timer(TimeSpan(), [this] {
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
    const auto& tiles = *Row()->Assets();
    List<Ref<Logic::ITile>> viewed;
    TileRange reported;
    for (int i = seen.Range.First; i <= std::min(seen.Range.Last, tiles.Count() - 1); ++i) {
        const Ref<Logic::ContentAsset> tile = tiles[i];
        if (tile->IsPlaceholder() || (tile->IsHiddenBecauseOfEdgeState && !seen.IncludesCutOff))
            continue;
        viewed.Add(tile);
        reported = {reported.First < 0 ? i : reported.First, i};
    }
    if (viewed.empty())
        return;
    seen_ = visible;
    services->Messenger->Send(Logic::ContainerViewMessage(
        PageViewIdOf(this),
        Ref<Logic::ITileContainer>(Row()),
        Columns(),
        reported.First,
        reported.Last,
        viewed
    ));
}

} // namespace Pryx::UI

#include "moc_TileListView.cpp"
