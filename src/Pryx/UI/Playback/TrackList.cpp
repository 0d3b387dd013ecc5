/*
 * Finds the selected track for scrolling and for focus.
 */
#include "TrackList.h"

#include "Platform/Ui/ScrollViewer.h"
#include "Pryx/Media/Controls/PlayerTransportControls.h"

namespace Pryx::UI {

int TrackList::SelectedIndex() const {
    const Ui::ItemsSource* items = Panel() ? Panel()->Items() : nullptr;
    for (int i = 0; items && i < items->Count(); ++i)
        if (items->At(i).As<Pryx::Media::TrackChoice>()->IsSelected())
            return i;
    return -1;
}

void TrackList::revealSelected() {
    constexpr QPointF Glimpse(160, 110); // of what comes before it
    const int index = SelectedIndex();
    if (index < 0 || !IsLoaded())
        return;
    // Brings the layout up to date first, since the bounds read next depend on it.
    Ui::UpdateLayout(this);
    // An item at (500, 300) scrolls to (340, 190), leaving part of its predecessors visible.
    Ui::ScrollViewer::Around(Panel())->ChangeView(Panel()->BoundsOf(index).topLeft() - Glimpse, false);
}

void TrackList::OnGettingFocus(Ui::FocusChange& change) {
    // Moves within the list and pointer focus keep their own target.
    const bool enters = !Ui::IsWithin(change.OldElement(), this) && change.State() != Ui::FocusState::Pointer;
    if (const int index = SelectedIndex(); enters && index >= 0)
        change.TrySetNewFocusedElement(Panel()->RealizeContainer(index));
}

} // namespace Pryx::UI

#include "moc_TrackList.cpp"
