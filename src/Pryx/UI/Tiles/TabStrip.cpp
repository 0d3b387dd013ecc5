/*
 * Keeps the selected tab in sight and leads focus from outside to it. A changed selection or list
 * asks for a polish, which lays out the tabs before it scrolls.
 */
#include "TabStrip.h"

#include "Platform/Ui/FocusManager.h"
#include "ViewTracking.h"

namespace Pryx::UI {

void TabStrip::OnPropertyChanged(const QString& name) {
    if (name == SelectedIndexProperty || name == ItemsProperty)
        polish();
}

void TabStrip::updatePolish() {
    for (int i = 0; i <= SelectedIndex(); ++i) // their widths decide where it stands
        TabPanel()->RealizeContainer(i);
    TabPanel()->polish();
    // The layout has to be done now, or the tab would be revealed at an old position.
    TabPanel()->ensurePolished();
    if (QQuickItem* tab = TabPanel()->RealizeContainer(SelectedIndex())) {
        isRevealing_ = true;
        Ui::FocusManager::StartBringIntoView(tab, false);
        isRevealing_ = false;
    }
}

void TabStrip::OnGettingFocus(Ui::FocusChange& change) {
    const bool isFromOutside = !change.OldElement() || !Ui::IsWithin(change.OldElement(), this);
    // A pointer has picked its own tab, and moves within the strip are left alone.
    if (!isFromOutside || change.State() == Ui::FocusState::Pointer)
        return;
    if (QQuickItem* selected = TabPanel()->RealizeContainer(SelectedIndex()))
        change.TrySetNewFocusedElement(selected);
}

void TabStrip::OnLostFocus(QQuickItem& /*source*/) {
    if (!Ui::IsWithin(Ui::FocusManager::Instance().GetFocusedElement(), this))
        reveal();
}

TileRange TabStrip::FindVisibleTabs() const {
    TileRange range;
    // With tabs 2 to 4 on screen, First stays at 2 while the end moves on to 4.
    for (int i = 0; Items() && i < Items()->Count(); ++i)
        if (const QQuickItem* tab = TabPanel()->ContainerFromIndex(i); tab && IsOnScreen(tab, this))
            range = {range.First < 0 ? i : range.First, i};
    return range;
}

} // namespace Pryx::UI

#include "moc_TabStrip.cpp"
