/*
 * Writes a search into the page state and takes it out again. Store clears what is there before
 * writing, and Take removes each key it reads, so no part of an older search can mix with a newer
 * one.
 */
#include "SearchCache.h"

namespace Pryx::Logic {

namespace {
constexpr char TextKey[] = "SearchTextStateKey";
constexpr char SuggestionsKey[] = "SearchSuggestionsStateKey";
constexpr char CategoryKey[] = "SerachCategoryStateKey"; // as stored pages have it
constexpr char ResultCountKey[] = "SearchResultCount";

Value TakeOne(Ui::PageState& state, const char* key) {
    const Value* found = state.Find(key);
    // Copied before Remove, because found points into the state. A missing key gives an empty
    // value.
    const Value value = found ? *found : Value();
    state.Remove(key);
    return value;
}
} // namespace

std::optional<KeptSearch> KeptSearch::Take(Ui::PageState& state) {
    // Tested before the text is taken, as its key marks a stored search.
    const bool isThere = state.Find(TextKey);
    KeptSearch kept{.Text = TakeOne(state, TextKey).ToText()};
    const Value suggestions = TakeOne(state, SuggestionsKey);
    kept.Category = TakeOne(state, CategoryKey).ToText();
    kept.ResultCount = TakeOne(state, ResultCountKey).As<int>().value_or(0);
    if (!isThere)
        return {};
    // A stored list without terms comes back empty, not absent.
    if (suggestions.ToList())
        kept.Suggestions = List<QString>::Empty();
    if (suggestions.ToList())
        for (const Value& term : *suggestions.ToList())
            kept.Suggestions.Add(term.ToText());
    return kept;
}

void KeptSearch::Store(Ui::PageState& state) const {
    Take(state); // an older one was saved if the machine has slept
    if (IsBlank(Text))
        return;
    auto suggestions = Value::Items::Empty();
    for (const QString& term : Suggestions)
        suggestions.Add(term);
    state[TextKey] = Text;
    state[SuggestionsKey] = suggestions;
    state[CategoryKey] = Category;
    state[ResultCountKey] = ResultCount;
}

} // namespace Pryx::Logic
