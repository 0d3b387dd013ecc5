#include "SearchPage2.h"

namespace Pryx::UI {

void SearchPage2::OnApplyTemplate() {
    SearchPageBase::OnApplyTemplate();
    connect(Ui::Element::Of(ScreenKeyboard()), &Ui::Element::gettingFocus, this, &SearchPage2::ChooseKey);
}

// Who comes back from what was found mostly wants to change the text.
void SearchPage2::ChooseKey(Ui::FocusChange* change) const {
    if (!change->Enters(ScreenKeyboard()))
        return;
    if (Ui::IsWithin(change->OldElement(), Results()) || Ui::IsWithin(change->OldElement(), ExploreRows()))
        change->TrySetNewFocusedElement(ScreenKeyboard()->getButtonForKey(KeyboardControl::BackspaceKey()));
}

} // namespace Pryx::UI

#include "moc_SearchPage2.cpp"
