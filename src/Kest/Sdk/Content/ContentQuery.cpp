#include "ContentQuery.h"

namespace Kest::Sdk::Content {

// The service knows these by their look-up ids only.
static ContentQuery ChangeWatchlist(const QString& lookupId, Dict<Json> variables) {
    return {"watchlist", GraphQlPersistedQuery{.QueryLookupId = lookupId, .Variables = std::move(variables)}};
}

static Dict<Json> ContentIds(const QStringList& contentIds) {
    return {{"contentIds", Json::Array({contentIds.begin(), contentIds.end()})}};
}

ContentQuery AddToWatchlistQuery(const QStringList& contentIds) {
    return ChangeWatchlist("addToWatchlist", ContentIds(contentIds));
}

ContentQuery RemoveFromWatchlistQuery(const QStringList& contentIds) {
    return ChangeWatchlist("removeFromWatchlist", ContentIds(contentIds));
}

ContentQuery ClearWatchlistQuery() {
    return ChangeWatchlist("clearWatchlist", {});
}

} // namespace Kest::Sdk::Content
