#include "SearchSuggestionListView.h"

#include "Platform/Ui/ItemsPanel.h"

namespace Pryx::UI {

void SearchSuggestionListView::CheckForViewedEvent() {
    const Ref<Logic::VirtualTileContainer>& container = Vm()->SearchSuggestionsContainer();
    List<Ref<Logic::ITile>> viewed;
    for (int i = 0; i < Vm()->SuggestedSearchTerms()->Count(); ++i) {
        const Ref<Logic::SuggestedSearchTerm> term = (*Vm()->SuggestedSearchTerms())[i];
        term->PositionIndex = i;
        term->ContainerPositionIndex = container->PositionIndex;
        const QQuickItem* chip = ChipPanel()->ContainerFromIndex(i);
        if (chip && chip->isEnabled()) // it has room
            viewed.Add(term);
    }
    const Ref<TileServices> services = TileServices::Current();
    if (!services || !services->AreViewsReported() || viewed.empty() || !IsOnScreen(this))
        return;
    const int count = int(viewed.size());
    services->Messenger->Send(
        Logic::ContainerViewMessage(GetPageViewId(this), container, count, 0, count - 1, viewed)
    );
}

} // namespace Pryx::UI

#include "moc_SearchSuggestionListView.cpp"
