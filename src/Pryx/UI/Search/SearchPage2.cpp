#include "SearchPage2.h"

namespace Pryx::UI {

void SearchPage2::OnApplyTemplate() {
    SearchPageBase::OnApplyTemplate();
    connect(Ui::Element::Of(ScreenKeyboard()), &Ui::Element::gettingFocus, this, &SearchPage2::ChooseKey);
}

// It is to the left of what was found, not below. Who comes back from there mostly wants to change the text.
void SearchPage2::ChooseKey(Ui::FocusChange* change) const {
    if (!change->Enters(ScreenKeyboard()))
        return;
    const double left = change->OldElement()->mapToItem(ScreenKeyboard(), QPointF()).x();
    const bool isUpOrDown =
        change->MoveDirection() == Ui::Direction::Up || change->MoveDirection() == Ui::Direction::Down;
    if (left >= ScreenKeyboard()->width() && isUpOrDown)
        change->TryCancel();
    else if (Ui::IsWithin(change->OldElement(), Results()) ||
             Ui::IsWithin(change->OldElement(), ExploreRows()))
        change->TrySetNewFocusedElement(ScreenKeyboard()->getButtonForKey(KeyboardControl::BackspaceKey()));
}

} // namespace Pryx::UI

#include "moc_SearchPage2.cpp"
