#include "SearchPageBase.h"

#include "Platform/Ui/Announcer.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::UI {

void SearchPageBase::OnApplyTemplate() {
    suggestions_ = findChild<SearchSuggestionListView*>();
    searchCompleted_ =
        ViewModel()->SearchCompleted.Connect([this](auto& search) { OnSearchCompleted(search); });
}

void SearchPageBase::OnReady() {
    PageBase::OnReady();
    if (ViewModel()->SearchState() == Logic::SearchState::Explore)
        ExploreRows()->TrackInitialView();
    else
        Results()->CheckForViewedEvent();
}

// Letter by letter.
void SearchPageBase::speakTyped(const QString& text) const {
    const QString space = Logic::StringServices::Current().Accessibility->cdsearch_space();
    QStringList words;
    for (const QChar character : text)
        words += character == u' ' ? space : QString(character);
    Ui::Announcer::Instance().Say(words.join(' '));
}

void SearchPageBase::OnSearchCompleted(const Logic::SearchCompletedEventArgs& search) {
    const auto& strings = *Logic::StringServices::Current().Accessibility;
    const bool hasText = !search.Query.trimmed().isEmpty();
    const bool hasSuggestions = ViewModel()->SuggestedSearchTerms()->Count() > 0;
    QStringList news;
    if (!hasText)
        news += strings.cdsearch_functions_downnav_explore();
    else if (isNewSearch_)
        news += strings.cdsearch_functions_downnav_results();
    else if (ViewModel()->Results()->Count() > 0)
        news +=
            Logic::Replacer(strings.cdsearch_updated_results()).Add("search_query", search.Query).Render();
    if (hasSuggestions && !hadSuggestions_)
        news += strings.cdsearch_letters_upnav_autocomplete();
    Ui::Announcer::Instance().Say(news.join(". "));
    isNewSearch_ = !hasText;
    hadSuggestions_ = hasSuggestions;
    if (ViewModel()->IsViewReady())
        report_ = Timer(TimeSpan(), [this] { ReportWhatIsSeen(); }); // results are shown after this event
}

void SearchPageBase::ReportWhatIsSeen() const {
    Ui::UpdateLayout(const_cast<SearchPageBase*>(this));
    if (ViewModel()->SearchState() == Logic::SearchState::Explore)
        ExploreRows()->CheckForViewedEvent();
    else
        Results()->CheckForViewedEvent();
    suggestions_->CheckForViewedEvent();
}

} // namespace Pryx::UI

#include "moc_SearchPageBase.cpp"
