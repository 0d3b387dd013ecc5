#pragma once
// SearchPage2: the search page. It has a text box, and on the television a keyboard beside the results. The
// other one, SearchPage, has a ribbon of keys and shows only if the service asks for it.

#include "Pryx/UI/Forms/KeyboardControl.h"
#include "SearchPageBase.h"

namespace Pryx::UI {

class SearchPage2 : public Pryx::UI::SearchPageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Search, SearchPage2)
    PROPERTY(Pryx::UI::KeyboardControl*, ScreenKeyboard, screenKeyboard, nullptr)

public:
    using SearchPageBase::SearchPageBase;

protected:
    void OnApplyTemplate() override;

private:
    void ChooseKey(Ui::FocusChange* change) const;
    void BeginAtFirstInSight(QQuickItem* list, const Ui::ItemsPanel* items);
};

} // namespace Pryx::UI
