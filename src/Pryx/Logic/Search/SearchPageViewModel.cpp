/*
 * Runs the search page: typed text, a chosen suggestion, another category, a retry and a restored
 * page all become a Search that RunInTurnAsync puts into one queue. RunAsync wraps each run with
 * progress and failure text, and SearchAsync asks the engine, fills suggestions and results,
 * chooses the SearchState and reports completion. A change of SearchState also leads through
 * OnPropertyChanged to the rating message, so results must be in the list before the state is set.
 * Leaving for a title hands the loaded results to the cache, while OnSaveState stores what is
 * needed to search again.
 */
#include "SearchPageViewModel.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Logic/Account/TryingAgain.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"
#include "Pryx/Logic/Strings/RatingItemViewModel.h"
#include "Pryx/Logic/Strings/Replacer.h"

#include <QMetaEnum>

namespace Pryx::Logic {

using Core::AreEqualIgnoringCase;

namespace {
constexpr char FallbackSearchCategory[] = "ge";

template <class T>
Value::Items ItemsOf(const Ui::ObservableList<T>& list) {
    auto items = Value::Items::Empty();
    for (int i = 0; i < list.Count(); ++i)
        items.Add(list[i]);
    return items;
}
} // namespace

// ---- What the page consists of

static Ref<ContentAssetContainer> MakeResultsContainer(
    const Ref<TilePresenter>& presenter,
    const Ref<Config::ContentConfiguration>& configuration,
    const QString& title
) {
    const auto group = New<CollectionGroup>();
    group->ContentClass = SearchResultsContentClass;
    const auto layout = New<LayoutContainer>();
    layout->Style = "editorial";
    const auto results = New<ContentAssetContainer>(ContentAssetContainer::Options{
        .Kind = RowKind::Grid,
        .Id = QUuid::createUuid().toString(QUuid::WithoutBraces),
        .Title = title,
        .Layout = layout,
        .CollectionGroup = group,
        .Presenter = presenter,
        .Configuration = configuration,
    });
    results->TileContainerType = TileContainerType::SearchResults;
    results->PositionIndex = 1;
    return results;
}

// The base takes its part of needs before needs_ is moved from it, and needs_ is declared before
// engine_, so the engine can be built from it. After the move everything must be read through
// needs_, not through the parameter.
SearchPageViewModel::SearchPageViewModel(Needs needs)
    : CollectionViewModelBase(needs.Collection),
      needs_(std::move(needs)),
      engine_(New<SearchEngine>(Services(), needs_.Cache, needs_.Search)),
      formContainer_(New<VirtualTileContainer>(
          TileContainerType::SearchForm, List<Ref<ITile>>{New<TileElement>(TileElementType::SearchInputForm)}
      )),
      suggestionsContainer_(New<VirtualTileContainer>(TileContainerType::SearchSuggestions)),
      categoriesContainer_(New<VirtualTileContainer>(TileContainerType::SearchCategories)),
      resultsContainer_(MakeResultsContainer(needs_.Presenter, Configuration(), StringService()->nav_search())
      ) {
    SetIndexFromEndToTriggerFetch(Configuration()->SearchPageDefaultIndexFromEndToTrigger);
    suggestionsContainer_->Kind = VirtualContainerKind::ItemsWrapGrid;
    suggestionsContainer_->PositionIndex = 1;
    categoriesContainer_->PositionIndex = 1;
    resultsContainer_->Context()->ItemSelectedCommand = AssetSelectedCommand();
    resultsContainer_->Context()->Place.DefaultImageLayouts = SearchResultsImageLayouts();

    List<Ref<Config::SearchCategory>> categories{};
    for (const auto& configured : needs_.Search->Categories) {
        // Each category is copied because DisplayName is filled in here, and the configuration
        // object should not change with it. A key without a text in the resources is shown as it
        // stands.
        const auto category = New<Config::SearchCategory>(*configured);
        const QString name = StringService()->GetResource(category->DictionaryKey);
        category->DisplayName = name.isEmpty() ? category->DictionaryKey : name;
        categories.Add(category);
        const auto isIt = [&](const Ref<ITile>& tile) {
            return AreEqualIgnoringCase(tile->Id(), category->Category);
        };
        // Ids that differ only in case share one button, although both categories stay in the list
        // that Categories() returns.
        if (std::ranges::none_of(categoriesContainer_->Elements, isIt))
            categoriesContainer_->Elements.Add(
                New<TileElement>(TileElementType::SearchCategoryButton, category->Category)
            );
    }
    SetSelectedCategory(categories.empty() ? QString(FallbackSearchCategory) : categories[0]->Category);
    SetCategories(categories);
}

Dict<Ref<ImageLayout>> SearchPageViewModel::SearchResultsImageLayouts() const {
    const auto tile = New<ImageLayout>();
    tile->AspectRatio = AspectRatios::SixteenByNine;
    tile->Purposes = needs_.Search->ResultsTilePurposes;
    Dict<Ref<ImageLayout>> layouts{};
    layouts[Configuration()->ImageLayoutKeys->Tile] = tile;
    return layouts;
}

// The laid-out grid decides once it has columns; until then the configured page variant gives 3 or
// 4. Paging, row count and keyboard all use this number, and it is above zero in either case, so
// dividing by it works.
int SearchPageViewModel::NumberOfColumns() const {
    const int shown = resultsContainer_->NumberOfColumns(); // a narrow window has fewer
    return shown > 0 ? shown : Configuration()->IsSearchPage2Enabled ? 3 : 4;
}

int SearchPageViewModel::NumberOfRows() const {
    const int columns = NumberOfColumns();
    // Rounds up so that a last, partly filled row counts: 9 results in 4 columns give (9 + 3) / 4
    // = 3, and no results give 0.
    return (Results()->Count() + columns - 1) / columns;
}

Ref<Config::SearchCategory> SearchPageViewModel::FindSelectedCategory() const {
    if (ShowTabs())
        for (const auto& category : Categories())
            if (category->Category == SelectedCategory())
                return category;
    return {};
}

void SearchPageViewModel::OnPropertyChanged(const QString& name) {
    CollectionViewModelBase::OnPropertyChanged(name);
    // The rating message follows the state even while the page is being restored, so this test has
    // to come before the one that returns early.
    if (name == SearchStateProperty)
        ApplyPconMessaging();
    else if (!IsViewReady() || isTakingOver_)
        return; // the page is still being restored, or the search runs already
    else if (name == SearchTextProperty)
        Detach(TrySearchWithSearchTermAsync(SearchText()), "Unable to search");
    else if (name == SelectedCategoryProperty)
        SearchInOtherCategory();
}

// ---- Coming to the page, and back to it

Task<> SearchPageViewModel::LoadAsync(CancellationToken cancellation) {
    const Ref<Config::CollectionPageConfiguration> explore = Configuration()->ExploreCollection;
    co_await LoadCollectionForSlugAndContentClassAsync(
        {explore->Slug, explore->ContentClass}, Traits().CacheKey, KeptRows::AreRefreshed, cancellation
    );
    // A kept search goes before text that is already present, and only without either does the
    // page explore. These searches are awaited with the load's own token through RunInTurnAsync,
    // so a failure reaches the caller of LoadAsync instead of being handled as in
    // TryQueueSearchAsync.
    if (const std::optional<KeptSearch> kept = KeptSearch::Take(State()))
        co_await RestoreSearchAsync(*kept, cancellation);
    else if (!IsBlank(SearchText())) // the profile's settings have changed
        co_await RunInTurnAsync({SearchText()}, cancellation);
    else
        SetSearchState(SearchState::Explore);
}

Task<> SearchPageViewModel::RestoreSearchAsync(KeptSearch kept, CancellationToken cancellation) {
    SetSearchState(SearchState::SearchResults);
    SetSearchText(kept.Text);
    // A kept category that is no longer configured is dropped, and the search then runs in the one
    // already selected. The category must be set before the search is queued, since SearchAsync
    // reads it from the property and not from the Search.
    const auto category = std::ranges::find(Categories(), kept.Category, &Config::SearchCategory::Category);
    if (category != Categories().end())
        SetSelectedCategory(kept.Category);
    Search search{kept.Text};
    if (kept.Suggestions && needs_.Search->IsSearchSuggestionsEnabled) {
        search.UpdatesSuggestions = false;
        search.KnownSuggestions = kept.Suggestions;
    }
    co_await RunInTurnAsync(search, cancellation);
    // The search itself brings only the first page, so the list is then filled up to the number of
    // results the user had before. This has its own Try because the first page is already shown
    // and stays useful if later ones cannot be loaded.
    co_await Try(
        Results()->LoadUntilAsync(kept.ResultCount, cancellation), "Unable to load the further results"
    );
}

void SearchPageViewModel::OnSaveState(Ui::PageState& state) {
    CollectionViewModelBase::OnSaveState(state);
    auto suggestions = List<QString>::Empty();
    for (int i = 0; i < SuggestedSearchTerms()->Count(); ++i)
        suggestions.Add((*SuggestedSearchTerms())[i]->Id());
    // The suggestions are stored as plain terms, from which ShowSuggestions can build them again.
    // The count includes what scrolling has added and becomes the target of LoadUntilAsync on
    // return.
    KeptSearch{SearchText(), suggestions, SelectedCategory(), Results()->Count()}.Store(state);
}

// ---- What starts a search

Task<> SearchPageViewModel::TrySearchWithSearchTermAsync(QString searchTerm) {
    ReportPageLoad();
    const Values variables{
        {TrackingKeys::TileElementType, TileElementType::SearchInputForm},
        {TrackingKeys::SearchTerm, searchTerm},
        {TrackingKeys::Container, formContainer_},
    };
    TrackingService()->TrackEvent(
        SearchPageUrns::SearchStartedUrn, CreateContainerTrackingVars(formContainer_, variables)
    );
    // Typed text uses the defaults of Search, so it asks for new suggestions. The other ways to
    // start a search from the page either leave the suggestions as they are or repeat the earlier
    // choice.
    co_await TryQueueSearchAsync({searchTerm}, PageToken());
}

Task<> SearchPageViewModel::TrySearchWithSearchSuggestionAsync(Ref<SuggestedSearchTerm> suggestion) {
    if (!suggestion || suggestion->Id().isEmpty())
        co_return;
    ReportPageLoad();
    const QString term = suggestion->Id();
    const Values about{
        {TrackingKeys::SearchSuggestionTerm, term}, {TrackingKeys::SearchSuggestion, suggestion}
    };
    TrackInteraction(
        TrackingService(),
        SearchPageUrns::AutoCompleteSuggestionClickedUrn,
        TileElementType::SearchSuggestionButton,
        CreateContainerTrackingVars(suggestionsContainer_, about)
    );
    // One tap gives two reports: the click on the suggestion above, and here the start of a
    // search, which is counted under the form just as for typed text.
    const Values started{
        {TrackingKeys::TileElementType, TileElementType::SearchInputForm},
        {TrackingKeys::SearchTerm, term},
        {TrackingKeys::SearchSuggestion, suggestion},
        {TrackingKeys::SearchSuggestionTerm, term},
        {TrackingKeys::Container, formContainer_},
    };
    TrackingService()->TrackEvent(
        SearchPageUrns::SearchStartedUrn, CreateContainerTrackingVars(formContainer_, started)
    );
    // The search is told not to update the suggestions, since ShowSuggestions would clear the term
    // chosen here. TrackAssetSelection still needs it when a title is opened later.
    SetSuggestedTerm(suggestion);
    co_await SearchAndTakeOverAsync({term, false});
}

// The text becomes what was searched for.
Task<> SearchPageViewModel::SearchAndTakeOverAsync(Search search) {
    // The text is replaced only after the search has succeeded and no newer one has come.
    // Otherwise a late answer could overwrite what the user has typed in the meantime.
    if (!co_await TryQueueSearchAsync(search, PageToken()))
        co_return;
    // The flag is up just while the text is set, so that OnPropertyChanged does not take the new
    // text for typing and search for the same term a second time.
    isTakingOver_ = true;
    SetSearchText(search.Term);
    isTakingOver_ = false;
}

Task<> SearchPageViewModel::SearchAgainAsync() {
    Messenger()->Send(TryingAgain{});
    // Repeats the term and the choice about suggestions of the last search, whether it failed or
    // was cut short. The category is not part of it: the one selected now is used.
    return SearchAndTakeOverAsync(lastSearch_);
}

void SearchPageViewModel::SearchInOtherCategory() {
    ReportPageLoad();
    // Only the results depend on the new category here, so the suggestions stay. With blank text
    // the search ends in Explore again and asks the service nothing.
    Detach(TryQueueSearchAsync({SearchText(), false}, PageToken()), "Unable to search in another category");
    if (!ShowTabs())
        return;
    const auto& buttons = categoriesContainer_->Elements;
    const auto button = std::ranges::find_if(buttons, [this](const Ref<ITile>& tile) {
        return AreEqualIgnoringCase(tile->Id(), SelectedCategory());
    });
    TrackInteraction(
        TrackingService(),
        SearchPageUrns::SearchCategoryClickedUrn,
        TileElementType::SearchCategoryButton,
        button == buttons.end() ? nullptr : *button,
        CreateContainerTrackingVars(categoriesContainer_)
    );
}

// ---- One search at a time

// No other attempt helps. The error service logs out, or asks for an update.
static bool LeadsAway(const Caught& failure) {
    return failure.As<Kest::Sdk::ExpiredAuthenticationException>() ||
        failure.As<Kest::Sdk::ClientUpgradeRequiredException>();
}

// False when a newer one has come meanwhile.
Task<bool> SearchPageViewModel::RunInTurnAsync(Search search, CancellationToken cancellation) {
    // Time and search are noted before queueing, so the measured duration includes any wait in the
    // queue, and SearchAgainAsync can repeat a search that never finished.
    searchStarted_ = Clock::Now();
    lastSearch_ = search;
    // The run holds a Ref to this object, because the queue may still have it when the caller no
    // longer waits. The token it receives is the queue's own and comes in addition to the
    // caller's.
    const auto run = [self = Ref(this), search, cancellation](CancellationToken newerOne) {
        return self->RunAsync(search, cancellation, newerOne);
    };
    return searchTaskQueue_->PushAsync(
        run, Core::TaskQueueImmediacy::Greedy, Core::TaskQueuePriority::Mandatory
    );
}

Task<> SearchPageViewModel::RunAsync(
    Search search, CancellationToken cancellation, CancellationToken newerOne
) {
    // Either token ends the search: the caller's when the page no longer wants it, the queue's
    // when a newer search takes its place.
    const CancellationSource either(cancellation, newerOne);
    // Settle turns a failure into a value, so the page can be brought up to date before the
    // failure is thrown on at the end.
    const auto searched = co_await Settle(WithProgressAsync(SearchAsync(search, either.Token())));
    // A cancelled search leaves the message alone, because the page now belongs to the search that
    // replaced it. Success clears the message, and so does a failure that leads away, since trying
    // again would not help there.
    if (!searched.Failed<Cancelled>())
        SetSearchFailure(
            searched.Failure && !LeadsAway(searched.Failure)
                ? ErrorService()->GetExceptionMessage(searched.Failure)
                : QString()
        );
    // Raised after the text is set, so that a listener finds the message already in SearchFailure.
    if (searched.Failure && !searched.Failed<Cancelled>())
        SearchFailed.Raise();
    if (searched.Failure)
        searched.Failure.Throw();
}

Task<bool> SearchPageViewModel::TryQueueSearchAsync(Search search, CancellationToken cancellation) {
    // Sorts the outcomes of a search. Fatal failures are thrown on, service failures are only
    // reported because RunAsync has already put their text on the page, and cancellation ends
    // quietly. All others go to the error service, among them an expired sign-in, which LeadsAway
    // keeps out of the second group. Every failure that is not thrown gives false.
    const auto searched = co_await Settle(RunInTurnAsync(search, cancellation));
    if (!searched.Failure)
        co_return co_await searched.Work;
    if (searched.Failure.IsFatal())
        searched.Failure.Throw();
    if (searched.Failed<Kest::Sdk::ApiException>() && !LeadsAway(searched.Failure)) // the page says it
        Alert("TryQueueSearchAsync", searched.Failure);
    else if (!searched.Failed<Cancelled>())
        co_await ErrorService()->HandleExceptionAsync(searched.Failure, cancellation);
    co_return false;
}

Task<> SearchPageViewModel::SearchAsync(Search search, CancellationToken cancellation) {
    // A search that was overtaken before it began must stop here, before it changes the state that
    // the newer one is about to set.
    ThrowIfCancelled(cancellation);
    // Blank text needs no request. Suggestions and results are emptied and the results move back
    // to position 1, as no suggestions stand before them.
    if (IsBlank(search.Term)) {
        SetSearchState(SearchState::Explore);
        ShowSuggestions({});
        Results()->Clear();
        resultsContainer_->PositionIndex = 1;
        Complete(search, search.UpdatesSuggestions);
        co_return;
    }
    // Passing through this state makes the later step to SearchResults a real change even when
    // results follow results, so the rating message is worked out anew for each search.
    SetSearchState(SearchState::SearchInProgress);
    const bool asksForSuggestions = search.UpdatesSuggestions && needs_.Search->IsSearchSuggestionsEnabled;
    const SearchAnswer answer =
        co_await engine_->FindAsync({search.Term, SelectedCategory(), asksForSuggestions}, cancellation);

    const List<QString> terms = asksForSuggestions ? answer.Suggestions : search.KnownSuggestions;
    // An empty answer to a question that was asked still replaces the old suggestions. When none
    // was asked, only known terms are shown, and without them the present list stays, as after a
    // change of category.
    if (asksForSuggestions || !terms.empty()) {
        ShowSuggestions(terms);
        resultsContainer_->PositionIndex = 2;
    }
    // Without a response the earlier results stay, together with the response they came from.
    // ChooseState then judges by what is still in the list, and it reads lastResponse_, so both
    // must be set before it is called.
    if (answer.Response) {
        ShowResults(*answer.Response, search.Term);
        lastResponse_ = answer.Response;
    }
    ChooseState(search.Term);
    Complete(search, asksForSuggestions || search.KnownSuggestions);
}

// ---- What the page shows of it

void SearchPageViewModel::ShowSuggestions(const List<QString>& terms) {
    List<Ref<SuggestedSearchTerm>> suggestions{};
    for (const QString& term : terms)
        suggestions.Add(New<SuggestedSearchTerm>(term));
    // The chosen term belonged to the list that is being replaced, so it goes too.
    SetSuggestedTerm(nullptr);
    SuggestedSearchTerms()->Reset(suggestions);
}

void SearchPageViewModel::ShowResults(const SearchQueryResponse& response, const QString& searchTerm) {
    // A missing count becomes -1, which differs from a reported 0: the titles that came are still
    // shown, but no further pages are offered.
    const int hits = MemberOf(response.Meta, &Metadata::Hits).value_or(-1);
    const int pageSize = MemberOf(response.Meta, &Metadata::PageSize).value_or(0);
    const bool hasTitles = AreEqualIgnoringCase(response.ResultType, needs_.Search->RealResultTypeKey) ||
        AreEqualIgnoringCase(response.ResultType, needs_.Search->EasterEggResultTypeKey);
    if (!hasTitles || hits == 0) {
        Results()->Clear();
        return;
    }
    const auto& context = resultsContainer_->Context();
    PagedList<ContentAsset>::Source further;
    // With 60 hits, 24 titles and a page size of 24 there is more to load, so the list gets a
    // source for it. With 24 hits, or without a page size, the titles at hand are all it shows.
    if (hits > int(response.Items.size()) && pageSize > 0)
        further = Services()->ContainerFactory->PagesOfSearch(
            searchTerm, SelectedCategory(), pageSize, hits, context
        );
    further.Columns = NumberOfColumns();
    Results()->Reset(ContentAsset::MakeAll(response.Items, context), further);
}

void SearchPageViewModel::ChooseState(const QString& searchTerm) {
    // The texts are set before the state in this method, so that a view reacting to the state
    // finds the words for this term.
    SetNoResultsLabelWithSearchText(
        Replacer(StringService()->search_noresults()).Add("USER_SEARCH_INPUT", searchTerm).Render()
    );
    const int count = Results()->Count();
    const bool isSpecial = lastResponse_ &&
        AreEqualIgnoringCase(lastResponse_->ResultType, needs_.Search->EasterEggResultTypeKey);
    // A special answer without titles is treated like any other empty one and ends in NoResults.
    if (isSpecial && count > 0) {
        SetExclusiveVideoLabelText(
            count == 1 ? StringService()->searcheasteregg_singleresult()
                       : StringService()->searcheasteregg_multipleresults()
        );
        SetSearchState(SearchState::EasterEgg);
        return;
    }
    if (count == 0)
        SetNoResultsAccessibleText(Replacer(Services()->AccessibilityStringService->cdsearch_noresults())
                                       .Add("search_query", searchTerm)
                                       .Render());
    SetSearchState(count > 0 ? SearchState::SearchResults : SearchState::NoResults);
    // Comes after the state is set, because it reports only in NoResults and also reads the rating
    // state that the change has just brought about.
    TrackEmptyContentContainerView();
}

void SearchPageViewModel::Complete(const Search& search, bool areSuggestionsUpdated) {
    TrackSearchStopped(
        TrackingService(),
        Clock::Now() - searchStarted_,
        search.Term,
        areSuggestionsUpdated ? QString("") : search.Term,
        QMetaEnum::fromType<SearchState::State>().valueToKey(SearchState()),
        CreatePageLoadTrackingVars({})
    );
    // A blank search ends in Explore and does not count as a view of the category buttons. With a
    // single category there are no tabs to report either.
    const bool hasEnded =
        SearchState() != SearchState::Explore && SearchState() != SearchState::SearchInProgress;
    if (hasEnded && ShowTabs())
        Messenger()->Send(ContainerViewMessage(PageViewId(), categoriesContainer_));
    SearchCompleted.Raise({search.Term, areSuggestionsUpdated});
}

// ---- What the rating of the profile hides

void SearchPageViewModel::ApplyPconMessaging() {
    using namespace SearchPconMessagingState;
    if (SearchState() != SearchState::SearchResults && SearchState() != SearchState::NoResults) {
        SetSearchPconMessagingState(MaxContentMaturityRating);
        return; // what was found before stays in sight, with its message and the badge in that
    }
    // Clears the model of an earlier rating first, as not every branch below puts another in its
    // place.
    SetPconMessagingModel(nullptr);
    const Ref<MaturityRating> rating = ProfileService()->MaturityRating();
    const bool hasHighestRating = !rating || rating->IsMaxContentMaturityRating;
    const bool isQuillonPlus = needs_.Settings->Identity == Config::AppIdentity::QuillonPlus;
    // A profile without a rating sees everything. With the highest rating one app identity needs
    // nothing more, while the others also require live and unrated content to be enabled.
    const bool showsAll = isQuillonPlus
        ? hasHighestRating
        : !rating || (hasHighestRating && ProfileService()->IsLiveAndUnratedContentEnabled());
    // Kids mode is tested first, so its message appears even where the rating alone would hide
    // nothing.
    if (ProfileService()->IsInKidsMode()) {
        SetMaturityRatingMessage(Services()->PconStringService->browse_content_hidden_body_kids());
        SetAccessibleMaturityRatingMessage(MaturityRatingMessage());
    } else if (showsAll) {
        SetSearchPconMessagingState(MaxContentMaturityRating);
        return;
    } else if (isQuillonPlus) {
        // The rating can be dereferenced here, because a missing one has made showsAll true and
        // left through the branch above.
        SetAccessibleMaturityRatingMessage(ShowBadgeOf(*rating));
        SetMaturityRatingMessage(HiddenContentBody(*rating));
    } else {
        SetMaturityRatingMessage(StringService()->no_search_results_copy());
        SetAccessibleMaturityRatingMessage(MaturityRatingMessage());
    }
    // Relies on the list holding the new results already, which is why SearchAsync fills it before
    // ChooseState sets the state.
    SetSearchPconMessagingState(
        Results()->Count() > 0 ? MaturityFilteredWithResults : MaturityFilteredWithNoResults
    );
}

// ---- The keyboard above the results

void SearchPageViewModel::ShiftToFullKeyboardAvailable() {
    ShiftKeyboard(SearchKeyboardState::FullKeyboardAvailable);
}

void SearchPageViewModel::ShiftToKeyboardBasedOnRowIndex() {
    const Ref<ContentAssetContainer> row = ContainerFromAsset(SelectedAsset());
    // An asset that belongs to no row gives false and so collapses the keyboard. The column count
    // passed here serves only rows that have not been laid out yet.
    const bool isInSecondRow =
        row && IsInSecondRow(*SelectedAsset(), *Assets(), Assets()->IndexOf(row.Get()), NumberOfColumns());
    ShiftKeyboard(
        isInSecondRow ? SearchKeyboardState::TextBoxOnlyAvailable : SearchKeyboardState::KeyboardCollapsed
    );
}

void SearchPageViewModel::FollowFocusedResult(int index) {
    ShiftKeyboard(KeyboardAboveResult(
        index,
        {
            .Columns = NumberOfColumns(),
            .Count = Results()->Count(),
            .HasMessageBelow =
                SearchPconMessagingState() != SearchPconMessagingState::MaxContentMaturityRating,
        }
    ));
}

void SearchPageViewModel::ShiftKeyboard(SearchKeyboardState::State state) {
    SetKeyboardState(state);
    // The form is still visible in part, so each such call reports a view of it, even when the
    // state was the same before.
    if (state != SearchKeyboardState::KeyboardCollapsed)
        TrackSearchFormContainerViewImpression();
}

// ---- Leaving for a title

CollectionViewModelBase::PageTraits SearchPageViewModel::Traits() const {
    return {
        "ExploreCacheKey",
        Configuration()->NavigationRestoreCache->ExploreCacheTtl,
        SearchPageUrns::AssetClickedUrn,
    };
}

void SearchPageViewModel::AssetSelected(Ref<ContentAsset> asset) {
    if (asset && !asset->IsPlaceholder() &&
        (SearchState() == SearchState::SearchResults || SearchState() == SearchState::EasterEgg))
        KeepResults();
    CollectionViewModelBase::AssetSelected(asset);
}

void SearchPageViewModel::TrackAssetSelection(const QString& eventName, const Ref<ContentAsset>& asset) {
    // The event carries both the explore rows and the results, since the selected tile can come
    // from either. The asset must not be null, as it is dereferenced below.
    const ContentEvent event{
        TileElementType::ContentAssetTile, asset, ItemsOf(*Assets()), ItemsOf(*Results())
    };
    const Values searched{
        {TrackingKeys::SearchTerm, SearchText()},
        {TrackingKeys::SearchSuggestionTerm, SuggestedTerm() ? Value(SuggestedTerm()->Id()) : Value()},
    };
    // The base class is named because this class declares a CreateTrackingVariables of its own,
    // which hides the overload that takes an asset.
    TrackContentClickNavigation(
        TrackingService(),
        eventName,
        event,
        Services()->ContentNavigation->GetDestinationPage(asset->Asset()),
        CollectionViewModelBase::CreateTrackingVariables(asset, searched)
    );
}

// With the pages that were added by scrolling.
void SearchPageViewModel::KeepResults() {
    if (!Configuration()->IsCachingEnabled || !lastResponse_ || Results()->Count() == 0)
        return;
    // The last response is changed in place: its titles become all those now loaded, without
    // placeholders. Its metadata stays, so with 60 hits and 48 titles ShowResults can still see
    // that there is more.
    lastResponse_->Items.Clear();
    for (int i = 0; i < Results()->Count(); ++i)
        if (const Ref<ContentAsset> tile = (*Results())[i]; !tile->IsPlaceholder())
            lastResponse_->Items.Add(tile->Asset());
    const auto kept = New<SearchResultsRestoreData>();
    kept->SearchResponse = lastResponse_;
    // The text serves as the term because SearchAndTakeOverAsync has made it match a suggestion
    // that was searched for.
    kept->SearchTerm = SearchText();
    kept->Category = SelectedCategory();
    needs_.Cache->Keep(kept, Configuration()->NavigationRestoreCache->SearchResultsCacheTtl);
}

// ---- Reports

void SearchPageViewModel::TrackSearchFormContainerViewImpression() {
    Messenger()->Send(ContainerViewMessage(PageViewId(), formContainer_, 0, 0, 0, formContainer_->Elements));
}

void SearchPageViewModel::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    CollectionViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    if (Configuration()->IsSearchPage2Enabled)
        Messenger()->Send(ContainerViewMessage(PageViewId(), formContainer_));
}

// The rows to explore are covered while results are shown.
void SearchPageViewModel::TrackContainerView(const ContainerViewMessage& message, Values variables) {
    // Only containers of the explore rows are held back outside Explore; form, suggestions,
    // categories and results are passed on in every state.
    const bool isRow =
        message.TileContainer && message.TileContainer->TileContainerType == TileContainerType::Collection;
    if (!isRow || SearchState() == SearchState::Explore)
        CollectionViewModelBase::TrackContainerView(message, std::move(variables));
}

void SearchPageViewModel::TrackEmptyContentContainerView() {
    // The flag tells an empty result that the profile's rating may explain from one where nothing
    // is hidden.
    if (SearchState() == SearchState::NoResults)
        SendEmptyContainer(SearchPconMessagingState() != SearchPconMessagingState::MaxContentMaturityRating);
}

Values SearchPageViewModel::CreateTrackingVariables(Values variables) const {
    variables = CollectionViewModelBase::CreateTrackingVariables(std::move(variables));
    // Added to the base's values only when there are tabs and the selected category is among them.
    if (const auto category = FindSelectedCategory())
        variables[TrackingKeys::SearchCategory] = category;
    return variables;
}

} // namespace Pryx::Logic

#include "moc_SearchPageViewModel.cpp"
