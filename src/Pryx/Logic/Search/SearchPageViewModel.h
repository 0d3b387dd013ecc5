#pragma once
// SearchPageViewModel: finds titles while the user types. Each letter starts a search at once and ends the
// one before, so that the page shows what belongs to the newest text. Before anything is typed it shows rows
// to explore.

#include "Pryx/Core/TaskQueue.h"
#include "Pryx/Logic/Collections/CollectionViewModelBase.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "SearchEngine.h"
#include "SearchKeyboard.h"

namespace Pryx::Logic {

namespace SearchState {
Q_NAMESPACE
QML_ELEMENT
enum State { Explore, SearchResults, NoResults, EasterEgg, SearchInProgress };
Q_ENUM_NS(State)
} // namespace SearchState

// Whether the rating of the profile hides some of what was found.
namespace SearchPconMessagingState {
Q_NAMESPACE
QML_ELEMENT
enum State { MaxContentMaturityRating, MaturityFilteredWithResults, MaturityFilteredWithNoResults };
Q_ENUM_NS(State)
} // namespace SearchPconMessagingState

struct SearchCompletedEventArgs {
    QString Query;
    bool SearchSuggestionsUpdated = false;
};

class SearchPageViewModel : public Pryx::Logic::CollectionViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, SearchText, searchText, "") // each change starts a search
    PROPERTY(Pryx::Logic::SearchState::State, SearchState, searchState, Pryx::Logic::SearchState::Explore)
    PROPERTY(QString, SearchFailure, searchFailure) // for the user, until one succeeds
    PROPERTY(
        Pryx::Logic::SearchKeyboardState::State,
        KeyboardState,
        keyboardState,
        Pryx::Logic::SearchKeyboardState::FullKeyboardAvailable
    )

    // What was found
    Q_PROPERTY(Pryx::Logic::ContentAssetContainer* searchResultsContainer READ ResultsInQml CONSTANT FINAL)
    PROPERTY(int, IndexFromEndToTriggerFetch, indexFromEndToTriggerFetch, 0)
    LIST(Pryx::Logic::SuggestedSearchTerm, SuggestedSearchTerms, suggestedSearchTerms)
    OBJECT(Pryx::Logic::SuggestedSearchTerm, SuggestedTerm, suggestedTerm) // that the user has chosen

    // Where to search
    SNAPSHOT(List<Ref<Config::SearchCategory>>, Categories, categories)
    PROPERTY(QString, SelectedCategory, selectedCategory) // its Category

    // What the page says of it
    PROPERTY(QString, NoResultsLabelWithSearchText, noResultsLabelWithSearchText)
    PROPERTY(QString, NoResultsAccessibleText, noResultsAccessibleText, "")
    PROPERTY(QString, ExclusiveVideoLabelText, exclusiveVideoLabelText)
    PROPERTY(
        Pryx::Logic::SearchPconMessagingState::State,
        SearchPconMessagingState,
        searchPconMessagingState,
        Pryx::Logic::SearchPconMessagingState::MaxContentMaturityRating
    )
    PROPERTY(QString, MaturityRatingMessage, maturityRatingMessage)
    PROPERTY(QString, AccessibleMaturityRatingMessage, accessibleMaturityRatingMessage, "")

    COMMAND(
        SearchSuggestionCommand,
        searchSuggestionCommand,
        &SearchPageViewModel::TrySearchWithSearchSuggestionAsync
    )
    COMMAND(SearchAgainCommand, searchAgainCommand, &SearchPageViewModel::SearchAgainAsync)
    COMMAND(
        ShiftToFullKeyboardAvailableCommand,
        shiftToFullKeyboardAvailableCommand,
        &SearchPageViewModel::ShiftToFullKeyboardAvailable
    )
    COMMAND(
        ShiftToKeyboardBasedOnRowIndexCommand,
        shiftToKeyboardBasedOnRowIndexCommand,
        &SearchPageViewModel::ShiftToKeyboardBasedOnRowIndex
    )

public:
    struct Needs {
        Ref<CollectionServices> Collection;
        Ref<SearchCache> Cache;
        Ref<TilePresenter> Presenter;
        Ref<Config::SearchConfiguration> Search;
        Ref<Config::ApplicationSettings> Settings;
    };
    explicit SearchPageViewModel(Needs needs);

    Event<SearchCompletedEventArgs> SearchCompleted;
    Event<> SearchFailed; // each time, also with the same words

    const Ref<PagedList<ContentAsset>>& Results() const { return resultsContainer_->Assets(); }
    const Ref<ContentAssetContainer>& SearchResultsContainer() const { return resultsContainer_; }
    const Ref<VirtualTileContainer>& SearchSuggestionsContainer() const { return suggestionsContainer_; }
    Dict<Ref<ImageLayout>> SearchResultsImageLayouts() const;
    int NumberOfColumns() const; // of the results
    int NumberOfRows() const;
    bool ShowTabs() const { return Categories().size() > 1; }

    // The keyboard makes room for the results when one further down has the focus.
    void FollowFocusedResult(int index);
    void TrackSearchFormContainerViewImpression();

    void OnSaveState(Ui::PageState& state) override;

protected:
    bool BeginsWithArtwork() const override { return false; }
    bool NeedsRows() const override { return false; } // to search
    QString PageLoadEventName() const override { return SearchPageUrns::PageActivatedUrn; }
    QString ContainerViewEventName() const override { return SearchPageUrns::ContainerViewedUrn; }

    Task<> LoadAsync(CancellationToken cancellation) override;
    void OnPropertyChanged(const QString& name) override;
    void ApplyPconMessaging() override;

    void AssetSelected(Ref<ContentAsset> asset) override;
    PageTraits Traits() const override;

    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;
    void TrackContainerView(const ContainerViewMessage& message, Values variables = {}) override;
    void TrackEmptyContentContainerView() override;
    void TrackAssetSelection(const QString& eventName, const Ref<ContentAsset>& asset) override;
    Values CreateTrackingVariables(Values variables = {}) const override;

private:
    struct Search {
        QString Term;
        bool UpdatesSuggestions = true;
        List<QString> KnownSuggestions{}; // absent, or shown without asking for any
    };

    Task<> RestoreSearchAsync(KeptSearch kept, CancellationToken cancellation);

    Task<> TrySearchWithSearchTermAsync(QString searchTerm);
    Task<> TrySearchWithSearchSuggestionAsync(Ref<SuggestedSearchTerm> suggestion);
    Task<> SearchAgainAsync();
    Task<> SearchAndTakeOverAsync(Search search);
    void SearchInOtherCategory();

    Task<bool> RunInTurnAsync(Search search, CancellationToken cancellation);
    Task<> RunAsync(Search search, CancellationToken cancellation, CancellationToken newerOne);
    Task<bool> TryQueueSearchAsync(Search search, CancellationToken cancellation);
    Task<> SearchAsync(Search search, CancellationToken cancellation);

    void ShowSuggestions(const List<QString>& terms);
    void ShowResults(const SearchQueryResponse& response, const QString& searchTerm);
    void ChooseState(const QString& searchTerm);
    void Complete(const Search& search, bool areSuggestionsUpdated);

    void ShiftToFullKeyboardAvailable();
    void ShiftToKeyboardBasedOnRowIndex();
    void ShiftKeyboard(SearchKeyboardState::State state);

    void KeepResults();
    Ref<Config::SearchCategory> FindSelectedCategory() const; // absent when there is no choice
    ContentAssetContainer* ResultsInQml() const { return resultsContainer_.Get(); }

    const Needs needs_;
    const Ref<SearchEngine> engine_;
    Ref<Core::TaskQueue> searchTaskQueue_ = New<Core::TaskQueue>();
    Ref<SearchQueryResponse> lastResponse_;
    DateTime searchStarted_;
    Search lastSearch_;
    bool isTakingOver_ = false; // of a text that has been searched for

    // How the parts of the page are reported
    Ref<VirtualTileContainer> formContainer_;
    Ref<VirtualTileContainer> suggestionsContainer_;
    Ref<VirtualTileContainer> categoriesContainer_;
    Ref<ContentAssetContainer> resultsContainer_;
};

} // namespace Pryx::Logic
