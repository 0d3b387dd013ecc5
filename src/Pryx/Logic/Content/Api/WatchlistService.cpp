#include "WatchlistService.h"

namespace Pryx::Logic {

WatchlistService::WatchlistService(
    Ref<IContentService> contentService, Ref<Config::ContentConfiguration> contentConfiguration
)
    : contentService_(std::move(contentService)),
      content_(std::move(contentConfiguration)) {
    REQUIRE(contentService_, content_);
}

WatchlistService::Item WatchlistService::ItemOf(const Ref<KavoMedia>& media) {
    REQUIRE(media);
    return {media->ContentId, media->ProgramId, WatchlistRefType::ProgramId};
}

WatchlistService::Item WatchlistService::ItemOf(const Ref<KavoSeries>& series) {
    REQUIRE(series);
    return {series->ContentId, series->SeriesId, WatchlistRefType::SeriesId};
}

WatchlistService::Item WatchlistService::ItemOf(const QString& groupId) {
    if (IsBlank(groupId))
        throw ArgumentNull("groupId");
    return {groupId, groupId, WatchlistRefType::CollectionGroupId};
}

Task<> WatchlistService::Add(const Item& item, CancellationToken cancellation) {
    return content_->UseLegacyWatchlistApis
        ? contentService_->AddToWatchlistAsync(item.ContentId, std::move(cancellation))
        : contentService_->AddToWatchlistAsync(item.RefId, item.RefType, std::move(cancellation));
}

Task<> WatchlistService::Remove(const Item& item, CancellationToken cancellation) {
    return content_->UseLegacyWatchlistApis
        ? contentService_->RemoveFromWatchlistAsync(item.ContentId, std::move(cancellation))
        : contentService_->RemoveFromWatchlistAsync(item.RefId, item.RefType, std::move(cancellation));
}

Task<> WatchlistService::AddToWatchlistAsync(Ref<KavoMedia> media, CancellationToken cancellation) {
    return Add(ItemOf(media), std::move(cancellation));
}

Task<> WatchlistService::AddToWatchlistAsync(Ref<KavoSeries> series, CancellationToken cancellation) {
    return Add(ItemOf(series), std::move(cancellation));
}

Task<> WatchlistService::AddToWatchlistAsync(QString groupId, CancellationToken cancellation) {
    return Add(ItemOf(groupId), std::move(cancellation));
}

Task<> WatchlistService::RemoveFromWatchlistAsync(Ref<KavoMedia> media, CancellationToken cancellation) {
    return Remove(ItemOf(media), std::move(cancellation));
}

Task<> WatchlistService::RemoveFromWatchlistAsync(Ref<KavoSeries> series, CancellationToken cancellation) {
    return Remove(ItemOf(series), std::move(cancellation));
}

Task<> WatchlistService::RemoveFromWatchlistAsync(QString groupId, CancellationToken cancellation) {
    return Remove(ItemOf(groupId), std::move(cancellation));
}

} // namespace Pryx::Logic
