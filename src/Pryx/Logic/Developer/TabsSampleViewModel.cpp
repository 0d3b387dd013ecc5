#include "TabsSampleViewModel.h"

namespace Pryx::Logic {

Task<> TabsSampleViewModel::OnActivateAsync(CancellationToken cancellation) {
    co_await RunLoadAsync(LoadTabsAsync(cancellation));
    co_await NestedCollectionViewModelBase::OnActivateAsync(cancellation);
}

Task<> TabsSampleViewModel::LoadTabsAsync(CancellationToken cancellation) {
    const Ref<Config::CollectionPageConfiguration> source = Configuration()->HomeCollection;
    const Ref<CollectionBySlug> home = co_await Services()->ContentService->GetCollectionBySlugAsync(
        source->Slug, source->ContentClass, {}, cancellation
    );
    for (const Ref<LayoutContainer>& layout : Follow(home, &CollectionBySlug::Containers)) {
        const auto row = Services()->ContainerFactory->Create(layout, home->CollectionGroup);
        if (row && row->Assets()->Count() > 1 && (*row->Assets())[0]->Asset().As<StandardCollection>()) {
            SetNestedCollectionContainer(row);
            SetSelectedCollection((*row->Assets())[0]);
            break;
        }
    }
}

} // namespace Pryx::Logic
