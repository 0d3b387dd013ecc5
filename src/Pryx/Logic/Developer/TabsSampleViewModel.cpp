#include "TabsSampleViewModel.h"

namespace Pryx::Logic {

Task<> TabsSampleViewModel::LoadAsync(CancellationToken cancellation) {
    const Ref<Config::CollectionPageConfiguration> source = Configuration()->HomeCollection;
    const Ref<CollectionBySlug> home = co_await Services()->ContentService->GetCollectionBySlugAsync(
        source->Slug, source->ContentClass, {}, cancellation
    );
    for (const Ref<LayoutContainer>& layout : MemberOf(home, &CollectionBySlug::Containers)) {
        const auto row = Services()->ContainerFactory->Create(layout, home->CollectionGroup);
        if (row && row->Assets()->Count() > 1 && (*row->Assets())[0]->Asset().As<StandardCollection>()) {
            SetNestedCollectionContainer(row);
            SetSelectedCollection((*row->Assets())[0]);
            break;
        }
    }
    co_await NestedCollectionViewModelBase::LoadAsync(cancellation);
}

} // namespace Pryx::Logic
