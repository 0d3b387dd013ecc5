/*
 * Loads a series, picks the episode that the play button starts, and opens the list of episodes.
 * LoadAsync fetches the answers together, ShowEpisodeToPlayAsync fills in the series texts and
 * chooses between going on with an episode and starting with the first one, and the promotional
 * label may then put an extra in its place. Later refreshes ask for the progress alone and repeat
 * the choice if the episode is another. The episode picker gets its starting point through its
 * Initial fields, which have to be set before OpenEpisodesAsync activates it. Studio shows take
 * their own branch in many of these steps.
 */
#include "SeriesDetailsPageViewModel.h"

#include "EarlyAccessViewModel.h"
#include "Platform/Foundation/Persist.h"
#include "Pryx/Logic/Shell/TrackingHelper.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"

namespace Pryx::Logic {

namespace {
constexpr DetailsPageViewModelBase::PageTraits SeriesTraits{
    .Name = "SeriesDetailsPageViewModel",
    .Events = DETAILS_EVENTS(SeriesDetailsPageUrns),
    .Tabs = {DetailsTab::Episodes, DetailsTab::Related, DetailsTab::Extras, DetailsTab::Details},
    .CacheKey = "SeriesEpisodeCacheKey",
    .CacheTtl = &Config::NavigationRestoreCacheConfiguration::SeriesDetailEpisodeCacheTtl,
    .IsAspectRatioToggleEnabled = &Config::ContentConfiguration::IsSeriesAspectRatioToggleEnabled,
    .RelatedElement = TileElementType::RelatedTab,
};

// TrackDetailsTabChanged uses the tab index as the position in this table, so a change to the
// order of Tabs in SeriesTraits has to be made here too.
constexpr std::pair<const char*, TileElementType> TabClicks[]{
    // in the order of the tabs
    {SeriesDetailsPageUrns::SeasonsContainerClickedUrn, TileElementType::SeasonsTab},
    {SeriesDetailsPageUrns::RelatedContainerClickedUrn, TileElementType::RelatedTab},
    {SeriesDetailsPageUrns::ExtrasContainerClickedUrn, TileElementType::ExtrasTab},
    {SeriesDetailsPageUrns::DetailsContainerClickedUrn, TileElementType::DetailsTab},
};

// KeepForReturn writes this entry when an item is chosen, and OpenEpisodesAsync reads and removes
// it on the way back.
constexpr char SelectedSeasonKey[] = "SeriesDetailsSelectedSeasonKey"; // in the page's state

bool IsSame(const QString& left, const QString& right) {
    return left.compare(right, Qt::CaseInsensitive) == 0;
}
} // namespace

SeriesDetailsPageViewModel::SeriesDetailsPageViewModel(
    Ref<DetailsServices> services,
    Ref<TandroButtonViewModel> tandroButton,
    Ref<EpisodeSelectionControlViewModel> episodePicker,
    Ref<Config::DetailsConfiguration> detailsConfiguration
)
    : DetailsPageViewModelBase(std::move(services), std::move(tandroButton), SeriesTraits),
      episodePicker_(std::move(episodePicker)),
      configuration_(std::move(detailsConfiguration)) {
    SetRefreshInterval(5min);
}

// ---- Loading

Task<> SeriesDetailsPageViewModel::LoadAsync(
    Ref<DetailsNavigation> navigation, CancellationToken cancellation
) {
    // The page id and the studio show flag are set before the calls start, because the two helpers
    // for progress and related titles read them from the page and not from arguments.
    pageId_ = navigation->Id;
    if (const auto id = Parameter().As<QString>()) {
        Alert("Parameter is of type string. Please pass DetailsNavigation");
        pageId_ = *id;
    }
    SetIsStudioShow(navigation->IsStudioShow);
    const auto bundling = Services().ContentService->GetSeriesBundleBySeriesIdAsync(pageId_, cancellation);
    const auto personalizing = TryContinueWatchingSeriesBySeriesIdAsync(cancellation);
    const auto related = TryGetRelatedForSeriesAsync(cancellation);
    const auto location = TryGetLocationAsync(cancellation);
    co_await WhenAll({bundling, personalizing, related, location});
    bundle_ = co_await bundling;
    const auto personal = co_await personalizing;
    Answers answers{bundle_, MemberOf(bundle_, &KavoSeriesBundle::Series)};
    answers.Related = co_await related;
    answers.LocationCountryCode = co_await location;
    // Without a series the id is emptied before ShowAnswers gets it.
    if (!answers.Title)
        pageId_ = "";

    ShowAnswers(answers, pageId_);
    // Comes before the label, since SetPromotionalLabelAsync looks at the trailer and may replace
    // the content that is chosen here.
    co_await ShowEpisodeToPlayAsync(personal, cancellation);
    if (!PromoLabels().empty())
        co_await SetPromotionalLabelAsync(PromoLabels()[0], cancellation);
    // Waits for the label step, which can set ShouldShowPlayExtra and so change the words on the
    // button.
    ShowPlayButtonTexts();
    // With something to play both flags are false. Otherwise the trailer gets the icon form if
    // there is one, and the watchlist button its label if not.
    SetShouldShowWatchlistWithLabel(!Content() && !Trailer());
    SetShouldShowTrailerWithIcon(!Content() && Trailer());
    co_await ShowWatchlistAsync(personal, navigation->AddToWatchlist);
    co_await ShowAspectRatioAsync(cancellation);
    ShowRestrictions();
    SetListsState(navigation->TabIndex);
    co_await OpenEpisodesAsync(cancellation);
    co_await ShowTandroButtonAsync(false, cancellation);
}

// The series may have gone on on another device. The place in an episode is asked for when it starts. The
// lists stay as they are: the user may be in them.
Task<> SeriesDetailsPageViewModel::OnRefreshAsync() {
    const CancellationToken page = PageToken();
    if (IsStudioShow() || !IsLoaded())
        co_return;
    const auto personal = co_await TryContinueWatchingSeriesBySeriesIdAsync(page);
    ThrowIfCancelled(page);
    const Ref<KavoVideo> resume = MemberOf(personal, &PersonalizedSeriesBundle::Resume);
    // With an episode to go on with, the page is out of date if it offers nothing or another id:
    // showing episode 3 when the answer is episode 4 gives true. With none, it is out of date only
    // if it still shows a resumed episode.
    const bool isOther = resume ? !Content() || Content()->Id() != resume->Id() : IsResuming();
    // A null answer also stands for a failed call or a disabled feature, so it leaves the page as
    // it is instead of taking the resumed episode away.
    if (!personal || !isOther)
        co_return;
    co_await ShowEpisodeToPlayAsync(personal, page);
    ShowPlayButtonTexts();
    co_await ShowTandroButtonAsync(false, page);
}

Task<> SeriesDetailsPageViewModel::OnResumeAsync() {
    co_await DetailsPageViewModelBase::OnResumeAsync();
    co_await OnRefreshAsync(); // no timer runs while the machine sleeps
}

Task<Ref<PersonalizedSeriesBundle>> SeriesDetailsPageViewModel::TryContinueWatchingSeriesBySeriesIdAsync(
    CancellationToken cancellation
) const {
    if (!Services().Content->IsContinueWatchingOnSeriesDetailEnabled)
        co_return nullptr;
    // The service and the id are captured by value, so the request does not reach through the page
    // each time Persist runs it.
    const auto ask = [=, service = Services().ContentService, id = pageId_] {
        return service->GetPersonalizedSeriesBundleAsync(id, cancellation);
    };
    co_return co_await Try(
        Persist(PatienceWithOwnPlace, ask, cancellation), "TryContinueWatchingSeriesBySeriesIdAsync", nullptr
    );
}

Task<Ref<KavoRelatedBundle>> SeriesDetailsPageViewModel::TryGetRelatedForSeriesAsync(
    CancellationToken cancellation
) const {
    // Studio shows need a second setting on top of the general one.
    if (!Services().Content->IsRelatedCallEnabled ||
        (IsStudioShow() && !configuration_->IsStudioShowRelatedEnabled))
        co_return nullptr;
    co_return co_await Try(
        Services().ContentService->GetRelatedForSeriesAsync(pageId_, cancellation),
        "Failed to get related items for series " + pageId_,
        nullptr
    );
}

void SeriesDetailsPageViewModel::PopulateSeriesDetails() {
    constexpr int MostCreators = 3;
    const KavoSeries& series = *bundle_->Series;
    const auto& strings = StringService();
    const auto& formatter = Services().Formatter;
    SetDescription(
        FirstNonNullOrWhiteSpace({series.SeriesBriefDescription(), series.ProgramBriefDescription()})
    );
    SetLongDescription(
        FirstNonNullOrWhiteSpace({series.SeriesLongDescription(), series.ProgramLongDescription()})
    );
    SetCreatorsSingleLineList(
        FirstNames(MemberOf(series.Participants, &KavoParticipant::Creators), MostCreators)
            .join(strings->details_genre_delimiter())
    );
    // The range starts with the release year of the series, or with the lowest year of its seasons
    // if that is missing.
    SetYearReleased(formatter->GetYearRangeFormattedInSingleLine(
        series.ReleaseYear() ? series.ReleaseYear() : series.SeasonsMinYear, series.SeasonsMaxYear
    ));
    // No count is taken as 0 and shows nothing; 1 takes the singular text and 3 the plural one.
    const int seasons = MemberOf(bundle_->Seasons, &KavoSeasonsBundle::Meta, &Metadata::Hits).value_or(0);
    Replacer count(seasons < 2 ? strings->detail_total_season() : strings->detail_total_seasons());
    ShowMetaData(
        seasons > 0 ? count.Add("number_of_seasons", formatter->Format(seasons)).Render() : QString()
    );
}

bool SeriesDetailsPageViewModel::IsTabAvailable(DetailsTab::Kind tab) const {
    const auto hasEpisodes = [](const Ref<KavoSeason>& season) {
        // A season without metadata or a count compares as not greater than 0, so it does not make
        // the tab available.
        return MemberOf(season->EpisodesMetadata, &Metadata::Hits) > 0;
    };
    // Unlike the film page, the answer for Episodes is final and is not passed on to the base
    // class. The same goes for Details once a title is shown.
    if (tab == DetailsTab::Episodes)
        return std::ranges::any_of(Seasons(), hasEpisodes);
    if (tab == DetailsTab::Details && ShownTitle())
        return !IsBlank(ShownTitle()->SeriesBriefDescription() + ShownTitle()->ProgramBriefDescription());
    return DetailsPageViewModelBase::IsTabAvailable(tab);
}

// ---- The episode to play

Task<> SeriesDetailsPageViewModel::ShowEpisodeToPlayAsync(
    Ref<PersonalizedSeriesBundle> personal, CancellationToken cancellation
) {
    // Has to run first, also on a refresh: it puts the description of the series back, which
    // SetupForResume uses when the new episode has none. Otherwise the text of the previous
    // episode could remain.
    PopulateSeriesDetails();
    co_await ChooseEpisodeToPlayAsync(personal, cancellation);
    const Ref<KavoVideo> episode = Content() ? Content()->Video() : nullptr;
    if (episode)
        Detach(TryDisplayMediaFormatsAsync(episode), "Unable to show the formats");
    // A rating of the episode is passed along just while resuming; a series that starts afresh
    // passes nullptr.
    const Ref<Rating> ofEpisode = IsResuming() && !episode->Ratings.empty() ? episode->Ratings[0] : nullptr;
    co_await ShowRatingsAsync(ofEpisode, cancellation);
}

// A studio show lists its newest episode first, and offers that one.
Task<> SeriesDetailsPageViewModel::ChooseEpisodeToPlayAsync(
    Ref<PersonalizedSeriesBundle> personal, CancellationToken cancellation
) {
    SetResumeSeasonAndEpisodeWithTitleText({});
    // Clears what an earlier choice left, because SetupForResume fills these in only when there is
    // an episode to go on with.
    EpisodePicker()->InitialSeasonId = EpisodePicker()->InitialEpisodeId = QString();
    // The list is cut to its first season before anything below reads Seasons(), so the search for
    // the resumed season and FirstSeasonId see the same single season.
    if (IsStudioShow() && !configuration_->AllowMultipleStudioShowSeasons && !Seasons().empty())
        bundle_->Seasons->Seasons = {Seasons()[0]};

    const Ref<KavoVideo> resume = MemberOf(personal, &PersonalizedSeriesBundle::Resume);
    const auto holdsResume = [&](const Ref<KavoSeason>& season) {
        return season->SeasonId == resume->SeasonId;
    };
    // A usual series resumes whenever there is an episode for it. A studio show also needs its
    // setting and the season among those listed: with the list cut to one season, an episode from
    // another season does not count.
    const bool resumes = resume &&
        (!IsStudioShow() ||
         (configuration_->IsStudioShowResumeEnabled && std::ranges::any_of(Seasons(), holdsResume)));
    const QString opensAt = resumes ? resume->SeasonId : FirstSeasonId();
    EpisodePicker()->AskForProgress(bundle_->Series, opensAt, cancellation);
    // The episodes are loaded to choose the first one from. A studio show loads them even when it
    // resumes, while a usual series that resumes skips the call.
    if (IsStudioShow() || !resumes) {
        bundle_->Episodes = New<KavoVideosBundle>();
        bundle_->Episodes->Videos = co_await GetEpisodesForFirstSeasonAsync(cancellation);
    }
    if (resumes) {
        SetupForResume(*personal);
        co_return;
    }
    // Takes back the resume point, since a refresh can lead here from a page that was resuming.
    ShowResumePoint(nullptr, {});
    const auto& episodes = bundle_->Episodes->Videos;
    const auto numberOf = [](const Ref<KavoVideo>& video) { return video->EpisodeSequenceNumber; };
    // A studio show takes the head of the list as it comes. For a usual series the lowest number
    // wins, so a list of 3, 1, 2 gives episode 1. An empty list gives end() in both cases and sets
    // no new content.
    const auto first = IsStudioShow() ? episodes.begin() : std::ranges::min_element(episodes, {}, numberOf);
    if (first != episodes.end())
        SetContent(Services().Items->MakeEpisode(*first, {}, ButtonContext()));
    if (!IsStudioShow())
        SetTrailer(FindExtra(ProgramContentType::Trailer));
}

QString SeriesDetailsPageViewModel::FirstSeasonId() const {
    const auto seasons = Seasons();
    // Seasons are compared by number and not by place in the list. The list is held in a local
    // variable because the iterator found must not outlive it.
    const auto first = std::ranges::min_element(seasons, {}, [](const Ref<KavoSeason>& each) {
        return each->SeasonSequenceNumber;
    });
    return first == seasons.end() ? QString() : (*first)->SeasonId;
}

Task<List<Ref<KavoVideo>>> SeriesDetailsPageViewModel::GetEpisodesForFirstSeasonAsync(
    CancellationToken cancellation
) const {
    if (FirstSeasonId().isEmpty())
        co_return List<Ref<KavoVideo>>();
    // Asks for page 1 alone, so the first episode is looked for among those on that page.
    const auto episodes = co_await Services().ContentService->GetEpisodesAsync(
        FirstSeasonId(), 1, VideoItemFactory::EpisodesPerPage, cancellation
    );
    co_return MemberOf(episodes, &KavoEpisodes::Videos);
}

void SeriesDetailsPageViewModel::SetupForResume(const PersonalizedSeriesBundle& personal) {
    const auto& formatter = Services().Formatter;
    const Ref<KavoVideo>& episode = personal.Resume;
    const auto bookmark = episode->BookmarkData();
    SetContent(Services().Items->MakeEpisode(episode, personal.EpisodesWithProgress, ButtonContext()));
    // The second choice is the current description, which PopulateSeriesDetails has just taken
    // from the series.
    SetDescription(FirstNonNullOrWhiteSpace({episode->ProgramBriefDescription(), Description()}));
    SetResumeSeasonAndEpisodeWithTitleText(
        Replacer(StringService()->season_episode_title_placeholder())
            .Add("S", formatter->Format(episode->SeasonSequenceNumber.value_or(0)))
            .Add("E", formatter->Format(episode->EpisodeSequenceNumber.value_or(0)))
            .Add("TITLE", episode->SeriesProgramTitle())
            .Render()
    );
    ShowResumePoint(bookmark, episode->RunTime());
    SetIsResuming(true); // also with the next episode, which has no bookmark yet
    // Comes after ShowResumePoint, whose outcome decides whether there is a remaining time to
    // show. At 40 of 45 minutes 5 are left; a position of 46 would give -1 and is raised to zero.
    SetRemainingTimeDescription(
        IsResumeDisplayed() ? formatter->GetFeaturedAreaRemainingTimeDescription(std::max<TimeSpan>(
                                  bookmark->Runtime - bookmark->PlayheadPosition, TimeSpan()
                              ))
                            : QString()
    );
    EpisodePicker()->InitialSeasonId = episode->SeasonId;
    EpisodePicker()->InitialEpisodeId = episode->Id();
    EpisodePicker()->InitialEpisodeNumber = // a studio show lists its newest first
        IsStudioShow() ? 0 : episode->EpisodeSequenceNumber.value_or(0);
}

void SeriesDetailsPageViewModel::ShowPlayButtonTexts() {
    const auto& shown = StringService();
    const auto& spoken = Services().AccessibilityStrings;
    // The tests go from special to general. An episode with a place to resume is also IsResuming,
    // so IsResumeDisplayed has to be asked first, or the next episode's text would hide the
    // continue text.
    if (ShouldShowPlayExtra())
        SetPlayButtonTexts(shown->btn_play_extra(), spoken->details_play());
    else if (IsStudioShow() && IsResumeDisplayed())
        SetPlayButtonTexts(shown->btn_resume_episode_studio_show(), spoken->btn_resume_episode_studio_show());
    else if (IsStudioShow() && IsResuming())
        SetPlayButtonTexts(
            shown->btn_play_specific_episode_studio_show(), spoken->btn_play_episode_studio_show()
        );
    else if (IsStudioShow())
        SetPlayButtonTexts(shown->btn_play_episode_studio_show(), spoken->btn_play_episode_studio_show());
    else if (IsResumeDisplayed())
        SetPlayButtonTexts(shown->btn_continue_details(), spoken->continue_btn());
    else if (IsResuming())
        SetPlayButtonTexts(shown->btn_play_episode(), shown->btn_play_episode());
    else
        SetPlayButtonTexts(shown->btn_play(), spoken->details_play());
}

Task<> SeriesDetailsPageViewModel::PlaySelectedAsync(Item item) {
    TrackPlay(item);
    Services().Navigation->NavigateToVideoPage(item->Asset());
    co_return;
}

// ---- What is new or to come

Task<> SeriesDetailsPageViewModel::SetPromotionalLabelAsync(
    Ref<Logic::PromotionalLabel> label, CancellationToken cancellation
) {
    const auto& promotion = Details().Promotion;
    const auto& texts = Details().CustomStrings;
    const bool isComing = IsSame(label->Type, promotion->ComingSoonTypeKey);
    // The one setting covers both kinds of label, and a label of another type is ignored. Types
    // are compared without regard to case.
    if (!promotion->IsSeriesComingSoonEnabled || label->Type.isEmpty() ||
        (!isComing && !IsSame(label->Type, promotion->NewlyAddedTypeKey)))
        co_return;

    QString text;
    // A text for this series and region comes first. It is looked up for a coming label alone, so
    // a newly added one does not wait for the region.
    if (isComing) {
        const QString region = co_await GetRegionCodeAsync(cancellation);
        text = texts->GetComingSoonLabel(region, bundle_->Series->EncodedSeriesId);
    }
    // The general text is the second choice. A newly added label may use it at once, a coming one
    // just when IsAnnounced allows its subtype; if the text is still empty, label and layout stay
    // as they were.
    if (text.isEmpty() && (!isComing || IsAnnounced(label->SubType)))
        text = texts->GetPromoLabelForTypeAndSubType(label->Type, label->SubType);
    if (!text.isEmpty()) {
        Replacer replacer(text);
        if (label->SeasonNumber)
            replacer.Add(
                isComing ? promotion->ComingSeasonNumberReplacerKey : promotion->NewSeasonNumberReplacerKey,
                Services().Formatter->Format(label->SeasonNumber)
            );
        replacer.Add(promotion->ComingDateReplacerKey, FormatSunset(label, *Services().Formatter));
        SetPromotionalLabel(replacer.Render());
        SetLayoutState(DetailsLayout::PromoLayout);
    }
    // With no episodes and no trailer to offer, the play button takes an extra. This does not
    // depend on a label text having been found.
    if (isComing && !IsTabAvailable(DetailsTab::Episodes) && promotion->IsTrailerOrExtraCtaOnSeriesEnabled &&
        !Trailer()) {
        SetContent(FindExtraToPlay());
        // A position kept from an episode would not fit the extra.
        SetIsResumeDisplayed(false);
        SetShouldShowPlayExtra(bool(Content()));
    }
}

bool SeriesDetailsPageViewModel::IsAnnounced(const QString& subType) const {
    const auto& promotion = Details().Promotion;
    // Each subtype has a setting of its own, so a matching name is not enough: a season label is
    // announced only while the season setting is on.
    return (promotion->IsComingSoonSeriesSubTypeEnabled && IsSame(subType, promotion->SeriesSubType)) ||
        (promotion->IsComingSoonEpisodeSubTypeEnabled && IsSame(subType, promotion->EpisodeSubType)) ||
        (promotion->IsComingSoonSeasonSubTypeEnabled && IsSame(subType, promotion->SeasonSubType));
}

// ---- Episodes

// The season that the user has left comes before that of the episode to go on with.
Task<> SeriesDetailsPageViewModel::OpenEpisodesAsync(CancellationToken cancellation) {
    // The text is read before Remove, as the pointer leads into the state. Removing the entry
    // makes it count for one return; the episode id is cleared because it may belong to another
    // season.
    if (const Value* season = State().Find(SelectedSeasonKey)) {
        EpisodePicker()->InitialSeasonId = season->ToText();
        EpisodePicker()->InitialEpisodeId = QString();
        State().Remove(SelectedSeasonKey);
    }
    return EpisodePicker()->OnActivateAsync(bundle_, VideoSelectedCommand(), std::move(cancellation));
}

void SeriesDetailsPageViewModel::KeepForReturn(const Item& chosen) {
    DetailsPageViewModelBase::KeepForReturn(chosen);
    // An item without a season, such as an extra, leaves an earlier entry alone. The episodes are
    // cached in either case, so that the list can be there again on return.
    if (!chosen->SeasonId().isEmpty())
        State()[SelectedSeasonKey] = chosen->SeasonId();
    EpisodePicker()->CacheEpisodes();
}

// ---- Reports

std::vector<TileElementType> SeriesDetailsPageViewModel::GetCallsToAction() const {
    using enum TileElementType;
    std::vector<TileElementType> buttons;
    // A studio show reports its play button even without content, unlike a usual series. The
    // trailer stands before restart here, the reverse of the film page.
    if (Content() || IsStudioShow())
        buttons.push_back(CanRestart() ? ResumeButton : PlayButton);
    if (Trailer())
        buttons.push_back(PlayTrailerButton);
    if (CanRestart())
        buttons.push_back(RestartButton);
    buttons.push_back(WatchlistElement());
    if (TandroButton()->IsVisible())
        buttons.push_back(TandroButton()->Element());
    return buttons;
}

Values SeriesDetailsPageViewModel::CreateTrackingVariables(Values variables) const {
    variables = DetailsPageViewModelBase::CreateTrackingVariables(std::move(variables));
    variables[TrackingKeys::IsStudioShow] = IsStudioShow();
    return variables;
}

void SeriesDetailsPageViewModel::OnPropertyChanged(const QString& name) {
    DetailsPageViewModelBase::OnPropertyChanged(name);
    // Follows each reported change of the tab index, after the base class has handled it.
    if (name == SupplementalDefaultTabIndexProperty)
        TrackDetailsTabChanged();
}

void SeriesDetailsPageViewModel::TrackDetailsTabChanged() {
    // The cast turns a negative index into a very large number, so the one comparison below turns
    // away both -1 and anything past the last of the four entries.
    const auto index = std::size_t(SupplementalDefaultTabIndex());
    if (index >= std::size(TabClicks))
        return;
    const auto& [eventName, element] = TabClicks[index];
    TrackContentEvent(
        TrackingService(), eventName, {element, ShownTitle()}, DescribeContainer(GetTabsTrackingContainer())
    );
}

} // namespace Pryx::Logic

#include "moc_SeriesDetailsPageViewModel.cpp"
