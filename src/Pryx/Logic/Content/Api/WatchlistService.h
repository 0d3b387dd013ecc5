#pragma once
// IWatchlistService: puts titles on the viewer's list and takes them off again.

#include "ContentService.h"
#include "Pryx/Core/ServiceFailures.h"

namespace Pryx::Logic {

FAILURE(
    WatchlistAddOperationFailedException,
    Core::ServiceResponseException,
    "The watchlist add operation was not completed successfully."
)
FAILURE(
    WatchlistRemoveOperationFailedException,
    Core::ServiceResponseException,
    "The watchlist remove operation was not completed successfully."
)

class IWatchlistService {
public:
    virtual ~IWatchlistService() = default;

    virtual Task<> AddToWatchlistAsync(Ref<KavoMedia> media, CancellationToken cancellation) = 0;
    virtual Task<> AddToWatchlistAsync(Ref<KavoSeries> series, CancellationToken cancellation) = 0;
    virtual Task<> AddToWatchlistAsync(QString groupId, CancellationToken cancellation) = 0; // a page
    virtual Task<> RemoveFromWatchlistAsync(Ref<KavoMedia> media, CancellationToken cancellation) = 0;
    virtual Task<> RemoveFromWatchlistAsync(Ref<KavoSeries> series, CancellationToken cancellation) = 0;
    virtual Task<> RemoveFromWatchlistAsync(QString groupId, CancellationToken cancellation) = 0;
};

class WatchlistService : public Object, public IWatchlistService {
public:
    WatchlistService(
        Ref<IContentService> contentService, Ref<Config::ContentConfiguration> contentConfiguration
    );

    Task<> AddToWatchlistAsync(Ref<KavoMedia> media, CancellationToken cancellation) override;
    Task<> AddToWatchlistAsync(Ref<KavoSeries> series, CancellationToken cancellation) override;
    Task<> AddToWatchlistAsync(QString groupId, CancellationToken cancellation) override;
    Task<> RemoveFromWatchlistAsync(Ref<KavoMedia> media, CancellationToken cancellation) override;
    Task<> RemoveFromWatchlistAsync(Ref<KavoSeries> series, CancellationToken cancellation) override;
    Task<> RemoveFromWatchlistAsync(QString groupId, CancellationToken cancellation) override;

private:
    struct Item {
        QString ContentId; // for services that know no references yet
        QString RefId;
        WatchlistRefType RefType;
    };
    static Item ItemOf(const Ref<KavoMedia>& media);
    static Item ItemOf(const Ref<KavoSeries>& series);
    static Item ItemOf(const QString& groupId);
    Task<> Add(const Item& item, CancellationToken cancellation);
    Task<> Remove(const Item& item, CancellationToken cancellation);

    Ref<IContentService> contentService_;
    Ref<Config::ContentConfiguration> content_;
};

} // namespace Pryx::Logic
