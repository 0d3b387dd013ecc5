#include "SearchSuggestionListView.h"

#include "Platform/Ui/ItemsPanel.h"

namespace Pryx::UI {

void SearchSuggestionListView::CheckForViewedEvent() {
    const Ref<Logic::VirtualTileContainer>& container = Vm()->SearchSuggestionsContainer();
    const auto* chips = findChild<Ui::ItemsPanel*>("Suggestions");
    List<Ref<Logic::ITile>> viewed;
    for (int i = 0; i < Vm()->SuggestedSearchTerms()->Count(); ++i) {
        const Ref<Logic::SuggestedSearchTerm> term = (*Vm()->SuggestedSearchTerms())[i];
        term->PositionIndex = i;
        term->ContainerPositionIndex = container->PositionIndex;
        const QQuickItem* chip = chips->ContainerFromIndex(i);
        if (chip && chip->property("hasRoom").toBool())
            viewed.Add(term);
    }
    const Ref<TileServices> services = TileServices::Current();
    if (!services || !services->AreViewsReported() || viewed.empty() || !IsOnScreen(this))
        return;
    const int count = int(viewed.size());
    services->Messenger->Send(
        Logic::ContainerViewMessage(PageViewIdOf(this), container, count, 0, count - 1, viewed)
    );
}

} // namespace Pryx::UI

#include "moc_SearchSuggestionListView.cpp"
