/*
 * Builds the season picker of a series and keeps the episode list behind it filled. Activation
 * takes videos from the cache or the bundle, adds the opening episodes and the user's bookmarks,
 * sorts them into seasons and opens one. After that, a change of the selected season starts a
 * load, and each season's list calls back for further pages. The series, tile context and
 * cancellation token are shared state that activation sets first, since the cache key, the
 * progress check and the page loads read them.
 */
#include "EpisodeSelectionControlViewModel.h"

#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

// Gives 0 when the metadata or its count is absent, and a season with 0 is left out of the picker.
static int CountEpisodes(const KavoSeason& season) {
    return MemberOf(season.EpisodesMetadata, &Metadata::Hits).value_or(0);
}

// EpisodesContainer is declared before needs_, so it is initialised first and can still read
// needs.Strings. With the two fields swapped, the strings would be read after the move.
EpisodeSelectionControlViewModel::EpisodeSelectionControlViewModel(Needs needs)
    : EpisodesContainer(New<VirtualTileContainer>(
          QUuid::createUuid().toString(QUuid::WithoutBraces),
          needs.Strings->nav_episodes(),
          1,
          TileContainerType::Episodes
      )),
      needs_(std::move(needs)) {
    EpisodesContainer->Kind = VirtualContainerKind::Shelf;
    indexFromEndToTriggerFetch_ = needs_.Content->DetailPageHorizontalPagingShelfDefaultIndexFromEndToTrigger;
}

// ---- Activation

Task<> EpisodeSelectionControlViewModel::OnActivateAsync(
    Ref<KavoSeriesBundle> seriesBundle, Ref<Ui::Command> videoSelectedCommand, CancellationToken cancellation
) {
    REQUIRE(seriesBundle);
    // While this is false, OnPropertyChanged ignores the season that OpenInitialSeasonAsync
    // selects and loads by itself. The cancelled load belongs to an earlier activation.
    SetIsActivated(false);
    seasonLoad_.Cancel();
    cancellation_ = cancellation;
    series_ = seriesBundle->Series;
    context_ = needs_.Items->MakeContext(EpisodesContainer, videoSelectedCommand);
    auto placeholders = VideoItems::Empty();
    for (int i = 0; i < VideoItemFactory::EpisodesPerPage; ++i)
        placeholders.Add(VideoItemFactory::MakePlaceholder(context_));
    placeholders_->Reset(placeholders);

    // CacheKey reads series_, so that has to be set by now. What CacheEpisodes kept wins over the
    // bundle's videos.
    auto videos = MemberOf(Take(*needs_.Cache, CacheKey()), &VideoItemRestoreData::Episodes);
    if (videos.empty())
        videos = MemberOf(seriesBundle->Episodes, &KavoVideosBundle::Videos);
    QStringList seasonIds;
    for (const Ref<KavoVideo>& video : videos)
        seasonIds += video->SeasonId;
    // Tested before the initial id joins the list, or it would always hold. If it holds, the null
    // bundle makes TryGetInitialEpisodesAsync count 0 episodes and ask for no page.
    const bool hasInitial = seasonIds.contains(InitialSeasonId);
    seasonIds += InitialSeasonId;
    const auto finding = GetBookmarksAsync(seasonIds, cancellation);
    const auto opening = TryGetInitialEpisodesAsync(hasInitial ? nullptr : seriesBundle, cancellation);
    co_await WhenAll({finding, opening});
    const Bookmarks bookmarks = co_await finding;
    const auto initial = co_await opening;
    for (const Ref<KavoVideo>& video : initial)
        videos.Add(video);
    // Those answers are used up. With the map emptied, a later GetBookmarksAsync sends a fresh
    // request instead of reusing an old answer.
    asked_.clear();

    auto seasons = List<Season>::Empty();
    for (const Ref<KavoSeason>& season : MemberOf(seriesBundle->Seasons, &KavoSeasonsBundle::Seasons)) {
        if (CountEpisodes(*season) <= 0)
            continue;
        List<Ref<KavoVideo>> own;
        for (const Ref<KavoVideo>& video : videos)
            if (video->SeasonId == season->SeasonId)
                own.Add(video);
        const Season item = seasons.Add(MakeSeason(season));
        // Seasons that were not asked about keep an empty optional, which tells GetPageAsync to
        // fetch their progress with their first page.
        if (seasonIds.contains(season->SeasonId))
            item->Bookmarks = bookmarks;
        ResetItems(item, needs_.Items->MakeEpisodes(own, bookmarks, context_));
    }
    Seasons()->Reset(seasons);
    co_await OpenInitialSeasonAsync();
    SetIsActivated(true);
}

// Opens the season with InitialSeasonId, else the first listed, else none. A named episode is
// looked for before its list is shown, so that the opening position is known when Episodes
// changes. Only the fallback to the first season selects that season's first episode.
Task<> EpisodeSelectionControlViewModel::OpenInitialSeasonAsync() {
    const Season initial = FindSeason(InitialSeasonId);
    const Season season = initial || Seasons()->Count() == 0 ? initial : (*Seasons())[0];
    SetSelectedEpisode(nullptr);
    SetSelectedSeason(season);
    if (!season) {
        SetEpisodes(nullptr);
    } else if (initial && !InitialEpisodeId.isEmpty()) {
        SetSelectedEpisode(co_await EnsureEpisodeRealizedAsync(season->Items, InitialEpisodeId));
        SetEpisodes(season->Items);
    } else {
        co_await TryFetchEpisodesForSeasonAsync(season, cancellation_);
        if (!initial && season->Items->Count() > 0)
            SetSelectedEpisode((*season->Items)[0]);
    }
}

// Loads until the episode turns up, and gives null once a load adds nothing. An episode near the
// end gets one more page: with a trigger distance of 5 and 20 items, index 18 gives 23 and loads,
// while index 15 gives 20 and does not.
Task<Ref<VideoItemViewModel>> EpisodeSelectionControlViewModel::EnsureEpisodeRealizedAsync(
    Ref<VideoItemList> episodes, QString episodeId
) {
    while (episodes->IndexOfId(episodeId) < 0)
        if (const bool hasGrown = co_await TryLoadMoreAsync(episodes); !hasGrown)
            co_return nullptr;
    const int index = episodes->IndexOfId(episodeId);
    if (index + IndexFromEndToTriggerFetch() > episodes->Count()) // so that others follow it
        co_await TryLoadMoreAsync(episodes);
    co_return (*episodes)[index];
}

// Judges a load by the growth of the list, so a load that adds nothing, for whatever reason, ends
// the loop in EnsureEpisodeRealizedAsync.
Task<bool> EpisodeSelectionControlViewModel::TryLoadMoreAsync(Ref<VideoItemList> episodes) {
    const int before = episodes->Count();
    co_await Try(Wait(episodes->LoadMoreAsync(), cancellation_), "GetMoreItemsAsync");
    co_return episodes->Count() > before;
}

// The item's texts are CONSTANT properties without a change signal, so they must be complete
// before the item reaches the Seasons list.
EpisodeSelectionControlViewModel::Season EpisodeSelectionControlViewModel::MakeSeason(
    const Ref<KavoSeason>& season
) const {
    const auto& strings = needs_.Strings;
    const int count = CountEpisodes(*season);
    const QString number = needs_.Formatter->Format(season->SeasonSequenceNumber);
    const auto labels = MemberOf(season->Meta, &AssetMetadata::Labels, &AdditionalLabels::PromoLabels);
    const auto item = New<SeriesSeasonItemViewModel>(season);
    item->Title = Replacer(strings->season_number())
                      .Add("seasonNumber", season->SeasonNumber.isEmpty() ? number : season->SeasonNumber)
                      .Render();
    item->EpisodesCopy = Replacer(count == 1 ? strings->episode_singular() : strings->episodes_placeholder())
                             .Add("E", needs_.Formatter->Format(count))
                             .Render();
    item->IsNewlyAdded = needs_.Promotion->IsNewSeasonBadgingEnabled && !labels.empty() &&
        labels[0]->Type.compare(needs_.Promotion->NewlyAddedTypeKey, Qt::CaseInsensitive) == 0;
    item->AutomationName = Replacer(needs_.AccessibilityStrings->details_seasons())
                               .Add("season_number", number)
                               .Add("total_episodes", QString::number(count))
                               .Render();
    return item;
}

EpisodeSelectionControlViewModel::Season EpisodeSelectionControlViewModel::FindSeason(const QString& id
) const {
    const int index = id.isEmpty() ? -1 : Seasons()->IndexOfId(id);
    return index < 0 ? nullptr : (*Seasons())[index];
}

// The episodes with which the picker opens. Without them it asks again when it looks for the initial one.
Task<List<Ref<KavoVideo>>> EpisodeSelectionControlViewModel::TryGetInitialEpisodesAsync(
    Ref<KavoSeriesBundle> seriesBundle, CancellationToken cancellation
) const {
    const auto seasons = MemberOf(seriesBundle, &KavoSeriesBundle::Seasons, &KavoSeasonsBundle::Seasons);
    const auto season = std::ranges::find(seasons, InitialSeasonId, &KavoSeason::SeasonId);
    const int count = season == seasons.end() ? 0 : CountEpisodes(**season);
    // A number above the season's count is not used; one episode, hence one page, is wanted
    // instead. For episode 30 of 40 with a trigger distance of 5, wanted is 35. With pages of 20,
    // say, that takes pages 1 and 2, as page 3 would start after 40.
    const bool isPlaceKnown = !InitialEpisodeId.isEmpty() && InitialEpisodeNumber <= count;
    const int wanted = isPlaceKnown ? std::min(count, InitialEpisodeNumber + IndexFromEndToTriggerFetch())
                                    : std::min(count, 1);

    std::vector<Task<Ref<KavoEpisodes>>> pages;
    for (int page = 1; (page - 1) * VideoItemFactory::EpisodesPerPage < wanted; ++page)
        pages.push_back(
            Try(needs_.ContentService->GetEpisodesAsync(
                    InitialSeasonId, page, VideoItemFactory::EpisodesPerPage, cancellation
                ),
                "GetMoreItemsAsync",
                nullptr)
        );
    co_await WhenAll({pages.begin(), pages.end()});
    List<Ref<KavoVideo>> videos;
    for (const auto& page : pages) {
        const auto episodes = co_await page;
        // Pages after a gap are dropped, as their episodes would otherwise follow straight on
        // those before the missing page.
        if (!episodes)
            break;
        for (const Ref<KavoVideo>& video : episodes->Videos)
            videos.Add(video);
    }
    co_return videos;
}

// ---- How far the user has come

bool EpisodeSelectionControlViewModel::ShowsProgress() const {
    const bool isStudioShow = MemberOf(series_, &KavoSeries::SeriesType) == SeriesType::StudioShow;
    return needs_.Content->IsSeriesWatchHistoryEnabled &&
        (!isStudioShow || needs_.Details->IsStudioShowProgressEnabled);
}

void EpisodeSelectionControlViewModel::AskForProgress(
    Ref<KavoSeries> series, const QString& seasonId, CancellationToken cancellation
) {
    // ShowsProgress reads series_, so it is set before the test. At most one season's request is
    // kept, for GetBookmarksAsync to find by id.
    series_ = std::move(series);
    asked_.clear();
    if (ShowsProgress() && !seasonId.isEmpty())
        asked_.emplace(seasonId, TryGetProgressAsync(seasonId, std::move(cancellation)));
}

// A season whose progress can't be had is shown without.
EpisodeSelectionControlViewModel::Progress EpisodeSelectionControlViewModel::TryGetProgressAsync(
    const QString& seasonId, CancellationToken cancellation
) const {
    return Try(
        needs_.ContentService->GetContinueWatchingSeasonBySeasonIdAsync(seasonId, std::move(cancellation)),
        "TryGetContinueWatchingSeasonBySeasonIdAsync",
        nullptr
    );
}

// Merges the bookmarks of the given seasons into one collection, reusing a request from
// AskForProgress that has the same season id. A season without an answer adds nothing.
Task<VideoItemFactory::Bookmarks> EpisodeSelectionControlViewModel::GetBookmarksAsync(
    QStringList seasonIds, CancellationToken cancellation
) {
    Bookmarks bookmarks;
    if (!ShowsProgress())
        co_return bookmarks;
    seasonIds.removeDuplicates();
    seasonIds.removeAll(QString());
    std::vector<Progress> requests;
    for (const QString& id : seasonIds) {
        const auto asked = asked_.find(id);
        requests.push_back(asked != asked_.end() ? asked->second : TryGetProgressAsync(id, cancellation));
    }
    co_await WhenAll({requests.begin(), requests.end()});
    for (const auto& request : requests) {
        const auto season = co_await request;
        for (const auto& written : MemberOf(season, &ContinueWatchingSeason::Bookmarks))
            if (written.Value) {
                const Ref<Bookmark> bookmark = bookmarks.Add(New<Bookmark>(*written.Value));
                // With a runtime of 3000, a bookmark that counts as complete at 2900 is moved to
                // 3000. One without a runtime stays as it is.
                if (written.Value->RuntimeInSeconds > 0 && written.Value->IsComplete())
                    bookmark->UserMetadata->PlayheadPosition = bookmark->UserMetadata->Runtime; // a full bar
            }
    }
    co_return bookmarks;
}

// ---- Another season

void EpisodeSelectionControlViewModel::OnPropertyChanged(const QString& name) {
    if (name != SelectedSeasonProperty || !IsActivated() || !SelectedSeason())
        return;
    // Both captures are strong and taken now: picker and season stay alive for the detached load,
    // and a later choice can't change which season it fetches.
    const auto load = [self = Ref(this), season = SelectedSeason()](CancellationToken cancellation) {
        return self->TryFetchEpisodesForSeasonAsync(season, cancellation);
    };
    Detach(seasonLoad_.Run(cancellation_, load), "Unable to show a season");
}

Task<> EpisodeSelectionControlViewModel::TryFetchEpisodesForSeasonAsync(
    Season season, CancellationToken cancellation
) {
    const auto loaded = co_await Settle(GetEpisodesForSeasonAsync(season, cancellation));
    // Has to come before SetEpisodes, or a load overtaken by another choice could put its season's
    // list over the newer one.
    ThrowIfCancelled(cancellation);
    SetEpisodes(season->Items); // also after a failure: the list tries again by itself
    co_await TellIfItFailsAsync(needs_.ErrorService, loaded.Work);
}

Task<> EpisodeSelectionControlViewModel::GetEpisodesForSeasonAsync(
    Season season, CancellationToken cancellation
) {
    if (season->Items->Count() > 0)
        co_return;
    SetEpisodes(placeholders_);
    ResetItems(season, co_await GetPageAsync(season, 1, cancellation));
}

// The first page that arrives brings the user's progress in the whole season.
Task<VideoItems> EpisodeSelectionControlViewModel::GetPageAsync(
    Season season, int page, CancellationToken cancellation
) {
    // Asked for before the bookmarks are awaited, so that the two requests can overlap. Bookmarks
    // is set even when the answer has none, and later pages then don't ask again.
    const auto episodes = needs_.ContentService->GetEpisodesAsync(
        season->Id(), page, VideoItemFactory::EpisodesPerPage, cancellation
    );
    if (!season->Bookmarks) {
        const auto bookmarks = GetBookmarksAsync({season->Id()}, cancellation);
        co_await WhenAll({episodes, bookmarks});
        season->Bookmarks = co_await bookmarks;
    }
    const auto videos = Answered(co_await episodes)->Videos;
    co_return needs_.Items->MakeEpisodes(videos, *season->Bookmarks, context_);
}

// The list begins with these episodes, and fetches the others while the user scrolls.
void EpisodeSelectionControlViewModel::ResetItems(const Season& season, const VideoItems& first) {
    const int hits = CountEpisodes(*season->Season);
    // The season owns Items, and Items keeps these callbacks, so a strong reference to the season
    // in GetPage would close a circle that is never freed. The maximum is the full count only
    // while episodes are missing: 20 of 48 gives 48, and 48 of 48 gives 0.
    season->Items->Reset(
        first,
        {.GetPage =
             [weak = Weak(this), weakSeason = Weak(season)](int page, int, CancellationToken token) {
                 const auto picker = weak.Lock();
                 const Season of = weakSeason.Lock();
                 if (!picker || !of)
                     throw Cancelled("The picker has gone with its page.");
                 return picker->GetPageAsync(of, page, token);
             },
         .MakePlaceholder = [context = context_] { return VideoItemFactory::MakePlaceholder(context); },
         .PageSize = VideoItemFactory::EpisodesPerPage,
         .MaxNumberOfItems = int(first.size()) < hits ? hits : 0}
    );
}

// ---- For the way back

QString EpisodeSelectionControlViewModel::CacheKey() const {
    return "EpisodePickerCacheKey_" + MemberOf(series_, &KavoSeries::EncodedSeriesId);
}

// Keeps the videos of all seasons in one flat list, which activation splits again by SeasonId.
// Bookmarks are not kept, so progress is asked for anew.
void EpisodeSelectionControlViewModel::CacheEpisodes() const {
    if (!needs_.Content->IsCachingEnabled)
        return;
    const auto kept = New<VideoItemRestoreData>();
    for (int i = 0; i < Seasons()->Count(); ++i)
        for (const Ref<KavoVideo>& video : VideosOf(*(*Seasons())[i]->Items))
            kept->Episodes.Add(video);
    needs_.Cache->Add(CacheKey(), kept, needs_.Content->NavigationRestoreCache->SeriesDetailEpisodeCacheTtl);
}

} // namespace Pryx::Logic

#include "moc_EpisodeSelectionControlViewModel.cpp"
