#pragma once
// SearchEngine: asks the service which titles fit a text, and how the text might go on.
//     const SearchAnswer answer = co_await engine->FindAsync({"harb", category}, cancellation);

#include "Pryx/Logic/Collections/CollectionViewModelBase.h"
#include "SearchCache.h"

namespace Pryx::Logic {

inline constexpr char SearchResultsContentClass[] = "searchResults"; // of the page that shows them

struct SearchRequest {
    QString Term;
    QString Category;
    bool AsksForSuggestions = true;
};

struct SearchAnswer {
    Ref<SearchQueryResponse> Response; // absent when the service says nothing
    List<QString> Suggestions;
};

class SearchEngine : public Object {
public:
    SearchEngine(
        Ref<CollectionServices> services,
        Ref<SearchCache> cache,
        Ref<Config::SearchConfiguration> configuration
    );

    Task<SearchAnswer> FindAsync(SearchRequest request, CancellationToken cancellation);

private:
    Task<List<QString>> TrySearchSuggestionsAsync(QString searchTerm, CancellationToken cancellation);
    Task<Ref<SearchQueryResponse>> FindResultsAsync(SearchRequest request, CancellationToken cancellation);
    Task<Dict<Ref<LiveNowAiring>>> FindLiveNowAsync(CancellationToken cancellation);

    const Ref<CollectionServices> services_;
    const Ref<SearchCache> cache_; // of what the user has just left
    const Ref<Config::SearchConfiguration> configuration_;
};

} // namespace Pryx::Logic
