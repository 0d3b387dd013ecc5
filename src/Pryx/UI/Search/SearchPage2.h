#pragma once

#include "Pryx/UI/Forms/KeyboardControl.h"
#include "SearchPageBase.h"

namespace Pryx::UI {

// The page with a text box, and on the television with a keyboard beside the results.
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
