#pragma once
// WatchlistPageViewModel: what the viewer has put on the watchlist.

#include "CollectionViewModelBase.h"

namespace Pryx::Logic {

class WatchlistPageViewModel : public Pryx::Logic::CollectionViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")

public:
    using CollectionViewModelBase::CollectionViewModelBase;

protected:
    QString PageLoadEventName() const override { return "app:page:watchlist:state:Activated"; }
    QString ContainerViewEventName() const override { return "app:page:watchlist:state:ContainerViewed"; }
    Page GetPage() const override;

    Task<> OnActivateAsync(CancellationToken cancellation) override;
    void OnAssetsAdded(const List<Ref<ContentAssetContainer>>& rows) override;
};

} // namespace Pryx::Logic
