#pragma once
// What is kept of a search while the user looks at one of the titles. KeptSearch: what was typed and chosen,
// in the state of the page. SearchCache: the results. They are there again when the user comes back, and for
// nobody else.

#include "Platform/Ui/PageViewModel.h"
#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Logic/Content/Model/Responses.h"
#include "Pryx/Logic/Storage/CachingService.h"

namespace Pryx::Logic {

struct KeptSearch {
    QString Text;
    List<QString> Suggestions; // may be absent
    QString Category;
    int ResultCount = 0; // with the pages that were added by scrolling

    static std::optional<KeptSearch> Take(Ui::PageState& state); // good for one return
    void Store(Ui::PageState& state) const;                      // nothing without a text
};

struct SearchResultsRestoreData : Object {
    Ref<SearchQueryResponse> SearchResponse;
    QString SearchTerm;
    QString Category;
};

class SearchCache : public Object {
public:
    void Keep(Ref<SearchResultsRestoreData> results, TimeSpan timeToLive) {
        results_.Add(Key, std::move(results), timeToLive);
    }

    void Clear() { results_.Remove(Key); }

    // Good for one return. Absent when they belong to another search.
    Ref<SearchQueryResponse> Take(const QString& searchTerm, const QString& category) {
        const Ref<SearchResultsRestoreData> kept = results_.Get(Key).Value;
        if (!kept || kept->SearchTerm != searchTerm)
            return {};
        results_.Remove(Key);
        return kept->Category == category ? kept->SearchResponse : nullptr;
    }

private:
    static inline const QString Key = "SearchResultsCacheKey";

    CachingService<Ref<SearchResultsRestoreData>> results_;
};

} // namespace Pryx::Logic
