#pragma once
// SearchSuggestionListView: terms that the user may mean, as many as the line has room for.

#include "Platform/Ui/ItemsPanel.h"
#include "Pryx/Logic/Search/SearchPageViewModel.h"
#include "Pryx/UI/Tiles/ViewTracking.h"

namespace Pryx::UI {

class SearchSuggestionListView : public Ui::Control, public IViewTrackable {
    Q_OBJECT
    QML_NAMED_ELEMENT(SearchSuggestionListViewCode)
    PROPERTY(Ui::ItemsPanel*, ChipPanel, chipPanel, nullptr)
    PROPERTY(Pryx::Logic::SearchPageViewModel*, Vm, vm, nullptr)

public:
    using Control::Control;

    void CheckForViewedEvent() override;
};

} // namespace Pryx::UI
