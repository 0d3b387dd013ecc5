#include "SearchPage.h"

namespace Pryx::UI {

void SearchPage::OnApplyTemplate() {
    SearchPageBase::OnApplyTemplate();
    connect(Ui::Element::Of(Results()), &Ui::Element::gotFocus, this, &SearchPage::FollowFocus);
}

void SearchPage::FollowFocus(QQuickItem* source) const {
    const auto* tile = source->property("item").value<Logic::ContentAsset*>();
    ViewModel()->FollowFocusedResult(ViewModel()->Results()->IndexOf(tile));
}

} // namespace Pryx::UI

#include "moc_SearchPage.cpp"
