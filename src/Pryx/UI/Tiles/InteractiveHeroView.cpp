/*
 * Settles the first title of a new row at once, and later the focused one after a delay that
 * starts again with each tile.
 */
#include "InteractiveHeroView.h"

namespace Pryx::UI {

void InteractiveHeroView::OnPropertyChanged(const QString& name) {
    if (name == "Row" && Row() && Row()->Assets()->Count() > 0)
        SetSettledAsset((*Row()->Assets())[0]);
}

// While focus hurries through the row, the picture stands still.
void InteractiveHeroView::OnGotFocus(QQuickItem& source) {
    auto* asset = source.property("item").value<Logic::ContentAsset*>();
    if (!asset || !Row())
        return;
    // The Ref keeps the title alive until the timer fires.
    selectionDelay_ =
        Timer(Row()->Configuration().HeroInteractiveSelectionDelayDuration, [this, asset = Ref(asset)] {
            SetSettledAsset(asset);
        });
}

} // namespace Pryx::UI

#include "moc_InteractiveHeroView.cpp"
