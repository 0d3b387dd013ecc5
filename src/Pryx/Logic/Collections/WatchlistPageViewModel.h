#pragma once
// WatchlistPageViewModel: what the viewer has put on the watchlist.

#include "CollectionViewModelBase.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

struct WatchlistChanged {}; // by another page, which may have been left since

class WatchlistPageViewModel : public Pryx::Logic::CollectionViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    Q_PROPERTY(bool enlargesFew READ EnlargesFew CONSTANT FINAL) // known before it is loaded

public:
    using CollectionViewModelBase::CollectionViewModelBase;

    static bool EnlargesFew() { return true; } // a few titles have larger tiles, and fill the page

protected:
    bool BeginsWithArtwork() const override { return false; }
    QString PageLoadEventName() const override { return WatchlistPageUrns::PageActivatedUrn; }
    QString ContainerViewEventName() const override { return WatchlistPageUrns::ContainerViewedUrn; }
    PageTraits Traits() const override;

    void OnInitialize() override;
    Task<> LoadAsync(CancellationToken cancellation) override;
    void OnAssetsAdded(const List<Ref<ContentAssetContainer>>& rows) override;
};

} // namespace Pryx::Logic
