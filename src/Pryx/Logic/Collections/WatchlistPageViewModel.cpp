#include "WatchlistPageViewModel.h"

namespace Pryx::Logic {

CollectionViewModelBase::PageTraits WatchlistPageViewModel::Traits() const {
    return {
        "Watchlist_Containers",
        Configuration()->NavigationRestoreCache->WatchlistCacheTtl,
        WatchlistPageUrns::AssetClickedUrn,
    };
}

void WatchlistPageViewModel::OnInitialize() {
    CollectionViewModelBase::OnInitialize();
    Messenger()->Register<WatchlistChanged>(this, [this] {
        if (ActivationState() == Ui::Activation::Activated && HasContent())
            Detach(RefreshRowsAsync(LongRows::AreRefreshed), "Unable to refresh the watchlist");
        else if (ActivationState() != Ui::Activation::Unactivated)
            Detach(ActivateAsync(), "Unable to show the watchlist anew");
    });
}

Task<> WatchlistPageViewModel::LoadAsync(CancellationToken cancellation) {
    const Ref<Config::CollectionPageConfiguration> collection = Configuration()->WatchlistCollection;
    co_await LoadCollectionForSlugAndContentClassAsync(
        {collection->Slug, collection->ContentClass}, Traits().CacheKey, KeptRows::StayAsTheyAre, cancellation
    );
}

// The page says what it is; a second title would only repeat it.
void WatchlistPageViewModel::OnAssetsAdded(const List<Ref<ContentAssetContainer>>& rows) {
    for (const auto& row : rows)
        row->SuppressTitle(Configuration()->AreWatchlistSetTitlesSuppressed);
}

} // namespace Pryx::Logic

#include "moc_WatchlistPageViewModel.cpp"
