#include "SearchPage2.h"

namespace Pryx::UI {

void SearchPage2::OnApplyTemplate() {
    SearchPageBase::OnApplyTemplate();
    connect(Ui::Element::Of(ScreenKeyboard()), &Ui::Element::gettingFocus, this, &SearchPage2::ChooseKey);
    BeginAtFirstInSight(Results(), Results()->TilePanel());
    BeginAtFirstInSight(ExploreRows(), ExploreRows()->RowPanel());
}

// It is to the left of what was found, not below. A user who comes back mostly wants to change the text.
void SearchPage2::ChooseKey(Ui::FocusChange* change) const {
    if (!change->Enters(ScreenKeyboard()))
        return;
    const QQuickItem* old = change->OldElement();
    const bool isBeside = old && old->mapToItem(ScreenKeyboard(), QPointF()).x() >= ScreenKeyboard()->width();
    const bool isUpOrDown =
        change->MoveDirection() == Ui::Direction::Up || change->MoveDirection() == Ui::Direction::Down;
    if (isBeside && isUpOrDown)
        change->TryCancel();
    else if (Ui::IsWithin(old, Results()) || Ui::IsWithin(old, ExploreRows()))
        change->TrySetNewFocusedElement(ScreenKeyboard()->getButtonForKey(KeyboardControl::BackspaceKey()));
}

// What fits best stands first, not beside the key that was pressed last.
void SearchPage2::BeginAtFirstInSight(QQuickItem* list, const Ui::ItemsPanel* items) {
    const auto choose = [this, list, items](Ui::FocusChange* change) {
        if (change->Enters(list) && Ui::IsWithin(change->OldElement(), ScreenKeyboard()))
            change->TrySetNewFocusedElement(items->FirstVisible());
    };
    connect(Ui::Element::Of(list), &Ui::Element::gettingFocus, this, choose);
}

} // namespace Pryx::UI

#include "moc_SearchPage2.cpp"
