#include "SearchPage.h"

#include "Pryx/UI/Tiles/AssetOf.h"

namespace Pryx::UI {

void SearchPage::OnApplyTemplate() {
    SearchPageBase::OnApplyTemplate();
    connect(Ui::Element::Of(Results()), &Ui::Element::gotFocus, this, &SearchPage::FollowFocus);
}

void SearchPage::FollowFocus(QQuickItem* source) const {
    ViewModel()->FollowFocusedResult(ViewModel()->Results()->IndexOf(AssetOf(*source).Get()));
}

} // namespace Pryx::UI

#include "moc_SearchPage.cpp"
