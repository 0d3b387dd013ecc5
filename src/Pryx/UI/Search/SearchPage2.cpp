#include "SearchPage2.h"

namespace Pryx::UI {

void SearchPage2::OnApplyTemplate() {
    SearchPageBase::OnApplyTemplate();
    keyboard_ = findChild<KeyboardControl*>("Keyboard");
    connect(Ui::Element::Of(keyboard_), &Ui::Element::gettingFocus, this, &SearchPage2::ChooseKey);
}

// Who comes back from what was found mostly wants to change the text.
void SearchPage2::ChooseKey(Ui::FocusChange* change) const {
    if (!change->Enters(keyboard_))
        return;
    if (Ui::IsWithin(change->OldElement(), Results()) || Ui::IsWithin(change->OldElement(), ExploreRows()))
        change->TrySetNewFocusedElement(keyboard_->getButtonForKey(KeyboardControl::BackspaceKey()));
}

} // namespace Pryx::UI

#include "moc_SearchPage2.cpp"
