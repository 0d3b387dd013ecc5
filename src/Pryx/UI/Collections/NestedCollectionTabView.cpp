/*
 * Joins a strip of tabs to the rows of the selected one and reports which of them are in view.
 * Scrolling the tabs, resuming and a newly loaded collection all lead to ReportLater, whose timer
 * ends in CheckForViewedEvent. That sends nothing until trackInitialView has been called.
 */
#include "NestedCollectionTabView.h"

#include "Platform/Ui/ScrollViewer.h"

namespace Pryx::UI {

using namespace Logic;

void NestedCollectionTabView::OnApplyTemplate() {
    const auto* tabs = Ui::ScrollViewer::Around(TabListView()->TabPanel());
    connect(tabs, &Ui::ScrollViewer::viewChanged, this, &NestedCollectionTabView::ReportLater);
    connect(
        TabListView(),
        &TabStrip::selectedIndexChanged,
        this,
        &NestedCollectionTabView::selectedCollectionLoading
    );
    resuming_ = OnResuming([this] { ReportLater(); });
}

void NestedCollectionTabView::OnPropertyChanged(const QString& name) {
    if (name != VmProperty)
        return;
    const auto onLoaded = [this] {
        ReportLater();
        Q_EMIT selectedCollectionLoaded();
    };
    // The connection belongs to the view model of the moment, so it is made anew whenever that
    // changes, and is empty when there is none.
    loaded_ = Vm() ? Vm()->SelectedCollectionChanged.Connect(onLoaded) : Connection();
}

int NestedCollectionTabView::indexOfTab(ContentAsset* tab) const {
    return Tabs() ? Tabs()->Assets()->IndexOf(tab) : -1;
}

// Needs a view model with tabs, and an index within them.
void NestedCollectionTabView::selectTab(int index) {
    const auto data = New<SelectedTabData>((*Tabs()->Assets())[index], Tabs());
    Vm()->TabSelectedCommand()->Execute(QVariant::fromValue<QObject*>(data.Get()));
}

// The page begins at its first title, and at the tabs only where it has none.
void NestedCollectionTabView::OnGettingFocus(Ui::FocusChange& change) {
    const bool isToTabs = Ui::IsWithin(change.NewElement(), TabListView());
    // The exchange stands first so that the very first focus change uses up the flag, wherever it
    // leads. A later move up from the rows to the tabs is then left alone.
    if (!std::exchange(isInitialFocusSet_, true) && isToTabs && change.State() != Ui::FocusState::Pointer &&
        Vm()->HasContent())
        change.TrySetNewFocusedElement(ContainerLayout());
}

// ---- Reports

void NestedCollectionTabView::trackInitialView() {
    isInitialViewTracked_ = true;
    ContainerLayout()->TrackInitialView();
    ReportLater();
}

void NestedCollectionTabView::ReportLater() {
    // Each call replaces the timer, so a burst of scroll changes less than 100 ms apart ends in
    // one report.
    report_ = Timer(100ms, [this] { CheckForViewedEvent(); });
}

void NestedCollectionTabView::CheckForViewedEvent() {
    const Ref<TileServices> services = TileServices::Current();
    if (!isInitialViewTracked_ || !services || !services->AreViewsReported() || !IsOnScreen(this))
        return;
    FireTabContainerViewedEvent();
    ContainerLayout()->CheckForViewedEvent();
}

void NestedCollectionTabView::FireTabContainerViewedEvent() const {
    const TileRange range = TabListView()->FindVisibleTabs();
    if (range.IsEmpty())
        return;
    List<Ref<ITile>> viewed;
    // Both ends of the range count: First 0 and Last 1 give two tabs.
    for (int i = range.First; i <= range.Last; ++i)
        viewed.Add((*Tabs()->Assets())[i]);
    TileServices::Current()->Messenger->Send(
        ContainerViewMessage(Vm()->PageViewId(), Tabs(), int(viewed.size()), range.First, range.Last, viewed)
    );
}

} // namespace Pryx::UI

#include "moc_NestedCollectionTabView.cpp"
