#pragma once
// SearchPage: the search page with one line of keys, the ribbon, above the results, which makes room for them
// as the user goes down. It shows only if the service switches SearchPage2 off.

#include "SearchPageBase.h"

namespace Pryx::UI {

class SearchPage : public Pryx::UI::SearchPageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Search, SearchPage)

public:
    using SearchPageBase::SearchPageBase;

protected:
    void OnApplyTemplate() override;

private:
    void FollowFocus(QQuickItem* source) const;
};

} // namespace Pryx::UI
