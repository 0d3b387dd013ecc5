#include "VideoItemListView.h"

#include "Platform/Ui/ScrollViewer.h"
#include "Pryx/Logic/Details/VideoItemViewModel.h"
#include "Pryx/Logic/Shell/Messages.h"

#include <QWheelEvent>

namespace Pryx::UI {

void VideoItemListView::OnLoaded() {
    for (const QQuickItem* inside : {static_cast<QQuickItem*>(TilePanel()), static_cast<QQuickItem*>(this)})
        if (const auto* viewer = Ui::ScrollViewer::Around(inside)) // its own, and that of the page
            connect(viewer, &Ui::ScrollViewer::viewChanged, this, &VideoItemListView::ReportSoon);
    resuming_ = OnResuming([this] { ReportSoon(); });
    ReportSoon();
}

void VideoItemListView::OnPropertyChanged(const QString& name) {
    if (name == ItemsProperty)
        FollowItems();
    else if (name == ColumnsProperty)
        UpdatePositions();
    else if (name == IsInteractiveProperty) { // the page glides to the list, or away from it
        if (!IsInteractive())
            ShowWholeLine(true);
        ReportSoon();
    }
}

void VideoItemListView::itemChange(ItemChange change, const ItemChangeData& data) {
    Control::itemChange(change, data);
    if (change == ItemVisibleHasChanged && data.boolValue)
        ReportSoon();
}

void VideoItemListView::FollowItems() {
    if (followed_)
        followed_->disconnect(this);
    followed_ = Items();
    seen_ = {};
    if (followed_)
        connect(followed_, &Ui::ItemsSource::countChanged, this, &VideoItemListView::UpdatePositions);
    if (TilePanel())
        Ui::ScrollViewer::Around(TilePanel())->Place({});
    UpdatePositions();
}

void VideoItemListView::UpdatePositions() {
    for (int i = 0; followed_ && i < followed_->Count(); ++i) {
        const auto tile = followed_->At(i).As<Logic::VideoItemViewModel>();
        const auto container = tile->ParentContainer();
        tile->PositionIndex = i;
        tile->PositionInGrid = QPoint(i % Columns(), i / Columns());
        tile->ContainerPositionIndex = container ? container->PositionIndex : 0;
    }
    ReportSoon();
}

// The length of tiles that were not shown yet is a guess: look again when they are there.
void VideoItemListView::scrollToTop(Ui::ViewModel* item) {
    const int index = followed_ ? followed_->IndexOf(item) : -1;
    for (int pass = 0; index >= 0 && pass < 2; ++pass) {
        Ui::UpdateLayout(this);
        Ui::ScrollViewer::Around(TilePanel())->ChangeView({0, TilePanel()->BoundsOf(index).top()}, false);
    }
    if (Columns() == 1) // near its end, the list does not go so far
        ShowWholeLine(false);
}

// For the top of the page, which shows little more than one line of tiles: a grid returns to its first. A
// column may be long, so it stays where the user was, but cuts off no tile.
void VideoItemListView::ShowWholeLine(bool glides) {
    if (!followed_ || !TilePanel())
        return;
    auto* viewer = Ui::ScrollViewer::Around(TilePanel());
    double top = 0;
    for (int i = 1; Columns() == 1 && i < followed_->Count(); ++i) {
        if (TilePanel()->y() + TilePanel()->BoundsOf(i - 1).bottom() > viewer->Goal().y())
            break;
        top = TilePanel()->BoundsOf(i).top();
    }
    viewer->ChangeView({0, top}, glides);
}

// A column may open in its middle. For each notch, the line above comes into sight.
void VideoItemListView::wheelEvent(QWheelEvent* event) {
    constexpr int Notch = 120;
    auto* viewer = TilePanel() ? Ui::ScrollViewer::Around(TilePanel()) : nullptr;
    const int turn = event->angleDelta().y();
    event->setAccepted(viewer && !IsInteractive() && turn > 0 && viewer->Goal().y() > 0);
    turned_ = event->isAccepted() ? turned_ + turn : 0;
    if (turned_ < Notch)
        return;
    turned_ = 0;
    viewer->scrollBy(0, -Notch);
    ShowWholeLine(true);
}

// ---- Reports

void VideoItemListView::ReportSoon() {
    report_ = Timer(TimeSpan(), [this] { CheckForViewedEvent(); });
}

TileRange VideoItemListView::FindVisibleTiles() const {
    TileRange range;
    for (int i = 0; followed_ && i < followed_->Count(); ++i) {
        const QQuickItem* tile = TilePanel()->ContainerFromIndex(i);
        if (tile && IsOnScreen(tile, this) &&
            !followed_->At(i).As<Logic::VideoItemViewModel>()->IsPlaceholder())
            range = {range.First < 0 ? i : range.First, i};
    }
    return range;
}

void VideoItemListView::CheckForViewedEvent() {
    const Ref<TileServices> services = IsOnScreen(this) ? TileServices::Current() : nullptr;
    if (!services || !services->AreViewsReported())
        return;
    Ui::UpdateLayout(this);
    const TileRange visible = FindVisibleTiles();
    if (visible.IsEmpty())
        return;
    const TileRange fresh = FindSeenTiles(std::exchange(seen_, visible), visible).Range;
    List<Ref<Logic::ITile>> viewed;
    for (int i = fresh.First; i >= 0 && i <= std::min(fresh.Last, followed_->Count() - 1); ++i)
        viewed.Add(followed_->At(i).As<Logic::VideoItemViewModel>());
    if (!viewed.empty())
        services->Messenger->Send(Logic::ContainerViewMessage(
            GetPageViewId(this),
            viewed[0].As<Logic::VideoItemViewModel>()->ParentContainer(),
            Columns(),
            fresh.First,
            fresh.Last,
            viewed
        ));
}

} // namespace Pryx::UI

#include "moc_VideoItemListView.cpp"
