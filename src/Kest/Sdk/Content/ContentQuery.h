#pragma once
// ContentQuery: one question to the content service. It names the endpoint that answers it, its context, and
// says how to ask: by filling the endpoint's address, with a GraphQL document, or with one that the service
// has stored.
//     ContentQuery{.Context = "getSet", .QueryBuilder = RestQuery{{{"setId", id}, {"page", "1"}}}}

#include "Platform/Foundation/Foundation.h"

#include <variant>

namespace Kest::Sdk::Content {

struct RestQuery {
    Dict<QString> Variables; // each fills {name} in the address; an absent text fails
};

struct GraphQlQuery {
    QString Query;
    QString OperationName;
    Dict<Json> Variables;
};

// Its endpoint is that of the context with "Persisted" behind it.
struct GraphQlPersistedQuery {
    QString QueryId;
    QString QueryLookupId; // the configuration may have another id under it
    Dict<Json> Variables;
};

using QueryBuilder = std::variant<RestQuery, GraphQlQuery, GraphQlPersistedQuery>;

// Asks for the catalogue of another day or another country, where the endpoint allows it.
struct SearchOverrides {
    std::optional<DateTime> ActiveDate;
    QString CountryCode;
};

struct ContentQuery {
    QString Context;
    Content::QueryBuilder QueryBuilder;
    SearchOverrides Overrides{};
    QString ContentTransactionId{};
};

// ---- What the client may ask without knowing an endpoint

inline ContentQuery WatchlistQuery(QueryBuilder query) {
    return {"watchlist", std::move(query)};
}

inline ContentQuery BookmarksQuery(QueryBuilder query) {
    return {"bookmarks", std::move(query)};
}

inline ContentQuery SearchQuery(QueryBuilder query) {
    return {"search", std::move(query)};
}

ContentQuery AddToWatchlistQuery(const QStringList& contentIds);
ContentQuery RemoveFromWatchlistQuery(const QStringList& contentIds);
ContentQuery ClearWatchlistQuery();

} // namespace Kest::Sdk::Content
