#pragma once

#include "SearchPageBase.h"

namespace Pryx::UI {

// The page with one line of keys above the results. It makes room for them as the user goes down.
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
