/*
 * Answers a search by running three lookups together: suggested terms, results and live airings.
 * FindAsync waits for all of them, merges the airings into the results and returns these with the
 * suggestions. Results come from SearchCache if it holds this search, otherwise from the content
 * service.
 */
#include "SearchEngine.h"

namespace Pryx::Logic {

SearchEngine::SearchEngine(
    Ref<CollectionServices> services, Ref<SearchCache> cache, Ref<Config::SearchConfiguration> configuration
)
    : services_(std::move(services)),
      cache_(std::move(cache)),
      configuration_(std::move(configuration)) {
    REQUIRE(services_, cache_, configuration_);
}

Task<SearchAnswer> SearchEngine::FindAsync(SearchRequest request, CancellationToken cancellation) {
    // Stands in for the request when no suggestions are wanted, so the wait below treats both
    // cases alike.
    const auto none = []() -> Task<List<QString>> { co_return List<QString>(); };
    const auto suggestions =
        request.AsksForSuggestions ? TrySearchSuggestionsAsync(request.Term, cancellation) : Async(none);
    const auto results = FindResultsAsync(request, cancellation);
    const auto liveNow = FindLiveNowAsync(cancellation);
    co_await Wait(WhenAll({suggestions, results, liveNow}), cancellation);
    const Ref<SearchQueryResponse> response = co_await results;
    // Without a response there are no items to merge into, and the answer carries null.
    if (response)
        services_->LiveNowService->MergeContentWithLiveNowData(response->Items, co_await liveNow);
    co_return SearchAnswer{response, co_await suggestions};
}

Task<List<QString>> SearchEngine::TrySearchSuggestionsAsync(
    QString searchTerm, CancellationToken cancellation
) {
    // Failed suggestions become an empty list, so the results still arrive.
    return Try(services_->ContentService->SearchSuggestedTermsAsync(searchTerm, cancellation), "", {});
}

Task<Ref<SearchQueryResponse>> SearchEngine::FindResultsAsync(
    SearchRequest request, CancellationToken cancellation
) {
    // Taking also removes the entry, so repeating the same search asks the service for page 1.
    if (const Ref<SearchQueryResponse> kept = cache_->Take(request.Term, request.Category))
        co_return kept;
    co_return Answered(co_await services_->ContentService->SearchMediaAsync(
        request.Term, request.Category, 1, configuration_->QueryPageSize, cancellation
    ));
}

Task<Dict<Ref<LiveNowAiring>>> SearchEngine::FindLiveNowAsync(CancellationToken cancellation) {
    const Config::ContentConfiguration& content = *services_->ContentConfiguration;
    // When search results are not in the configured list, no request is made and the merge gets an
    // empty set.
    if (!Contains(content.ContentClassesAllowLiveNowList, SearchResultsContentClass, Qt::CaseInsensitive))
        co_return Dict<Ref<LiveNowAiring>>();
    co_return co_await services_->LiveNowService->GetLiveNowAsync(cancellation);
}

} // namespace Pryx::Logic
