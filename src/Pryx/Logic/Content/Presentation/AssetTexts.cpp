/*
 * Turns a KavoAsset into the short texts of tiles, heroes, panels and badges, and into the
 * sentences for screen readers. The methods first find out by cast and ProgramType what kind of
 * asset they hold, then fill a localized template or join single facts; a kind that has no such
 * text gets an empty string. AssetTexts keeps nothing but its injected services, so its methods
 * can be called in any order. AccessibleNames builds on it: it takes the row's style to choose a
 * sentence and borrows the title, year and number formatting from AssetTexts, so that speech and
 * screen agree.
 */
#include "AssetTexts.h"

#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/DatePattern.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

namespace {
// Casting the pointer gives null on a mismatch, where a cast of the reference would throw. Classes
// derived from T match too, so callers that treat a subtype differently must ask for it first. The
// result points into the asset and must not outlive it.
template <class T>
const T* Cast(const KavoAsset& asset) {
    return dynamic_cast<const T*>(&asset);
}

// Null for anything but an episode, so one call serves as both test and cast.
const KavoVideo* EpisodeIn(const KavoAsset& asset) {
    const auto* video = Cast<KavoVideo>(asset);
    return video && video->IsEpisode() ? video : nullptr;
}

// True implies that the asset is a KavoMedia. Callers rely on this when they dereference
// Cast<KavoMedia>(asset) without a check of their own.
bool IsSports(const KavoAsset& asset) {
    const auto* media = Cast<KavoMedia>(asset);
    return media && media->ProgramType == ProgramType::Sports;
}

QString CallToActionOf(const KavoAsset& asset) {
    const KavoText texts = MemberOf(asset.CallToAction, &CallToAction::Texts);
    return texts.First(TextType::Title, TextForm::Full);
}

// For a ProgramType that a switch does not handle. The callers still return an empty text
// afterwards, so the panel line stays blank.
void ReportUnexpected(ProgramType type) {
    Alert("Unexpected ProgramType: " + NameOf(type));
}

// The form chooses which name is read: Full for a league or sport, City, State or Country for a
// venue.
QString NameOfEntity(const Ref<SportEntityDetail>& entity, TextForm form, TextSource source) {
    return MemberOf(entity, &SportEntityDetail::Texts).Get(TextType::Name, form, source);
}
} // namespace

AssetTexts::AssetTexts(Needs needs) : needs_(std::move(needs)) {}

// ---- Any title

QString AssetTexts::Title(const KavoAsset& asset) const {
    return EpisodeIn(asset) ? asset.SeriesTitle() : asset.Title();
}

// Names come from the localized strings by genre id, in the order of the title's list. A genre
// whose id has no string is left out, and an asset that is not a KavoTitle gives an empty list.
List<QString> AssetTexts::Genres(const KavoAsset& asset) const {
    auto names = List<QString>::Empty();
    const auto* title = Cast<KavoTitle>(asset);
    for (const auto& [id, type, ownName] : title ? title->TypedGenres : TypedGenres())
        if (const QString name = needs_.CustomStrings->GetGenreFromGenreId(id); !name.isEmpty())
            names.Add(name);
    return names;
}

// Empty without a year, which lets JoinFacts drop it together with its separator.
QString AssetTexts::Year(const KavoVideo& video) const {
    const auto year = video.ReleaseYear();
    return year ? needs_.Formatter->Format(year) : QString();
}

// Keeps the order of the participants and shares the delimiter of the genres. Without directors
// the join gives an empty string.
QString AssetTexts::Directors(const KavoAsset& asset) const {
    QStringList names;
    for (const auto& director : MemberOf(asset.Participants, &KavoParticipant::Directors))
        names += director.DisplayName;
    return names.join(needs_.Strings->details_genre_delimiter());
}

// ---- Heroes

QString AssetTexts::HeroCta(const KavoAsset& asset) const {
    // The text source has to match the kind of asset, hence one branch for each. Sports videos,
    // and assets that are neither collection, series nor video, get no call to action here.
    const KavoText texts = MemberOf(asset.CallToAction, &CallToAction::Texts);
    if (Cast<StandardCollection>(asset))
        return texts.Get(TextType::Title, TextForm::Full, TextSource::Collection);
    if (Cast<KavoSeries>(asset))
        return texts.Get(TextType::Title, TextForm::Full, TextSource::Series);
    return Cast<KavoVideo>(asset) && !IsSports(asset) ? CallToActionOf(asset) : QString();
}

QString AssetTexts::HeroMetadata(const KavoAsset& asset) const {
    // Special cases go first: an event shows league and place, an episode its number and title.
    // Both may be KavoVideo as well and would otherwise end up with the genres below.
    if (IsSports(asset)) {
        const auto& media = *Cast<KavoMedia>(asset);
        return JoinFacts({GetSportsEventLeague(media), GetSportsEventLocation(media)});
    }
    if (const KavoVideo* episode = EpisodeIn(asset))
        return SeriesFormattedTitleText(*episode);
    // Beyond sports and episodes, just videos and series show genres.
    if (!Cast<KavoVideo>(asset) && !Cast<KavoSeries>(asset))
        return {};
    const QString delimiter = needs_.Strings->details_genre_delimiter();
    return DisplayFormatter::GetListFormattedInSingleLineWithSeparator(Genres(asset), delimiter);
}

QString AssetTexts::YearAndRunningTime(const KavoAsset& asset) const {
    // A series without a release year of its own falls back on SeasonsMinYear. It shows no running
    // time.
    if (const auto* series = Cast<KavoSeries>(asset)) {
        const auto year = series->ReleaseYear();
        return needs_.Formatter->Format(year ? year : series->SeasonsMinYear);
    }
    const auto* video = Cast<KavoVideo>(asset);
    if (!video || (video->ProgramType != ProgramType::Movie && video->ProgramType != ProgramType::Short))
        return {};
    // A running time of zero counts as unknown and becomes an empty fact. A film with no year and
    // 90 minutes thus shows the running time alone, without a separator.
    const TimeSpan runtime = video->RunTime();
    return JoinFacts(
        {Year(*video), runtime > 0s ? needs_.Formatter->GetRunningTimeDescription(runtime) : QString()}
    );
}

// Takes the list by value because it removes blank facts from it. Two facts are joined by the
// delimiter with a space on each side; {"", "Lyon"} gives just "Lyon".
QString AssetTexts::JoinFacts(QStringList facts) const {
    facts.removeIf([](const QString& fact) { return IsBlank(fact); });
    return facts.join(' ' + needs_.Strings->pipe_delimiter() + ' ');
}

// ---- Editorial panels

QString AssetTexts::EditorialPanelLine1(const KavoAsset& asset) const {
    if (const KavoVideo* episode = EpisodeIn(asset))
        return ShortEpisodeNumber(*episode);
    // The dereference holds because IsSports is true for a KavoMedia alone.
    if (IsSports(asset))
        return GetSportsEventLeague(*Cast<KavoMedia>(asset));
    // What remains is told by the collection's group. Anything that is not a collection, or has no
    // group, leaves the line empty.
    const auto* collection = Cast<StandardCollection>(asset);
    const auto group = collection ? collection->CollectionGroup : nullptr;
    if (!group)
        return {};
    // A group shows the level above itself: a league its sport, a team the first of its leagues.
    // The content class is compared without regard to case.
    if (group->ContentClass.compare(u"league", Qt::CaseInsensitive) == 0)
        return NameOfEntity(group->FindSportEntityByContentClass("sport"), TextForm::Full, TextSource::Sport);
    const bool isTeam = group->ContentClass.compare(u"team", Qt::CaseInsensitive) == 0;
    // The lookup is made for teams only. The list of leagues must be tested before its first
    // element is read, as a team may have none.
    const auto team = isTeam ? group->FindSportEntityByContentClass() : nullptr;
    return team && !team->Leagues.empty() ? NameOfEntity(team->Leagues[0], TextForm::Full, TextSource::League)
                                          : QString();
}

QString AssetTexts::EditorialPanelLine2(const KavoAsset& asset) const {
    // Assets that are not videos go through YearAndRunningTime, which has a text for series and is
    // empty for the rest.
    const auto* video = Cast<KavoVideo>(asset);
    if (!video)
        return YearAndRunningTime(asset);
    switch (video->ProgramType) {
    // Shares the rule of the large panel: the title of the episode, and only when its series is a
    // Standard one.
    case ProgramType::Episode: return EditorialPanelLargeLine2(asset);
    // Listed by itself so that an event leaves the line empty without raising the alert of the
    // default case.
    case ProgramType::Sports: return {};
    case ProgramType::Movie:
    case ProgramType::Short: return YearAndRunningTime(asset);
    default: ReportUnexpected(video->ProgramType); return {};
    }
}

QString AssetTexts::EditorialPanelLargeLine1(const KavoAsset& asset) const {
    if (Cast<KavoSeries>(asset))
        return CallToActionOf(asset);
    // Must stay ahead of the switch below, which has no case for Sports and would report an event
    // as unexpected.
    if (IsSports(asset))
        return GetSportsEventLeague(*Cast<KavoMedia>(asset));
    const auto* video = Cast<KavoVideo>(asset);
    if (!video)
        return {};
    switch (video->ProgramType) {
    case ProgramType::Episode: return ShortEpisodeNumber(*video);
    case ProgramType::Movie:
    case ProgramType::Short: return CallToActionOf(asset);
    default: ReportUnexpected(video->ProgramType); return {};
    }
}

QString AssetTexts::EditorialPanelLargeLine2(const KavoAsset& asset) const {
    // Empty for films, series and events, and for episodes whose SeriesType is not Standard, such
    // as those of studio shows.
    const KavoVideo* episode = EpisodeIn(asset);
    return episode && episode->SeriesType == SeriesType::Standard ? asset.SeriesProgramTitle() : QString();
}

// ---- Episodes

QString AssetTexts::ShortEpisodeNumber(const KavoVideo& video) const {
    // Both numbers are needed; with one alone the template would be half filled.
    if (video.SeasonSequenceNumber && video.EpisodeSequenceNumber)
        return Replacer(needs_.Strings->series_season_episode())
            .Add("seasonNumber", needs_.Formatter->Format(video.SeasonSequenceNumber))
            .Add("episodeNumber", needs_.Formatter->Format(video.EpisodeSequenceNumber))
            .Render();
    // Studio shows may lack these numbers, so only other videos raise the alert. Either way the
    // text is empty.
    if (!video.IsStudioShow())
        Alert("KavoVideo with programType=Episode is missing SeasonSequenceNumber or EpisodeSequenceNumber");
    return {};
}

QString AssetTexts::SeriesFormattedTitleText(const KavoVideo& video) const {
    // Studio shows come first because their template takes the title alone. They keep a text even
    // without numbers.
    if (video.IsStudioShow())
        return Replacer(needs_.Strings->video_season_episode_studio_show())
            .Add("title", video.SeriesProgramTitle())
            .Render();
    // Without both numbers the whole text is dropped, title included, and no alert is raised here.
    if (!video.SeasonSequenceNumber || !video.EpisodeSequenceNumber)
        return {};
    return Replacer(needs_.Strings->video_season_episode())
        .Add("seasonNumber", needs_.Formatter->Format(video.SeasonSequenceNumber))
        .Add("episodeNumber", needs_.Formatter->Format(video.EpisodeSequenceNumber))
        .Add("title", video.SeriesProgramTitle())
        .Render();
}

// ---- Sports

QString AssetTexts::GetSportsEventLeague(const KavoMedia& media) {
    const auto league = MemberOf(media.SportsEvent, &SportEvent::League);
    return NameOfEntity(league, TextForm::Full, TextSource::League);
}

QString AssetTexts::GetSportsEventLocation(const KavoMedia& media) const {
    const auto venue = MemberOf(media.SportsEvent, &SportEvent::Venue);
    const QString city = NameOfEntity(venue, TextForm::City, TextSource::Venue);
    const QString state = NameOfEntity(venue, TextForm::State, TextSource::Venue);
    const QString country = NameOfEntity(venue, TextForm::Country, TextSource::Venue);
    // Without a city the state stands alone, even if empty; the country is not used then.
    if (city.isEmpty())
        return state;
    // The state wins over the country, which fills the same slot of the template. "Austin",
    // "Texas", "USA" renders Austin with Texas; "Lyon", no state, "France" renders Lyon with
    // France. With neither, the city is returned without the template and its punctuation.
    const QString region = state.isEmpty() ? country : state;
    return region.isEmpty()
        ? city
        : Replacer(needs_.Strings->city_state()).Add("city", city).Add("state", region).Render();
}

// ---- Continue watching

QString AssetTexts::GetContinueWatchingMetadataLine1(const KavoAsset& asset) const {
    if (const KavoVideo* episode = EpisodeIn(asset))
        return SeriesFormattedTitleText(*episode);
    // Only sports videos show a date. GetStartTime has moved a day without a time to local noon,
    // so the conversion to local time below keeps the day.
    const auto start = Cast<KavoVideo>(asset) && IsSports(asset) ? GetStartTime(asset) : std::nullopt;
    return start ? needs_.Formatter->FormatShortDate(ToLocalTime(*start)) : QString();
}

QString AssetTexts::GetTimeRemainingDescription(const KavoAsset& asset) const {
    const auto* video = Cast<KavoVideo>(asset);
    if (!video)
        return {};
    // A video without a bookmark has not been started and gets the invitation to start, whatever
    // its ProgramType.
    const auto bookmark = video->BookmarkData();
    if (!bookmark)
        return needs_.Strings->continue_watching_start_episode();
    // A playhead beyond the bookmark's runtime would give a negative rest; it is held at zero.
    return needs_.Formatter->GetRemainingTimeDescription(
        std::max<TimeSpan>(bookmark->Runtime - bookmark->PlayheadPosition, 0s)
    );
}

// The video's own running time takes precedence over that of the bookmark, which steps in when the
// former is zero. A playhead at 30 of 120 minutes gives 0.25. The clamp holds a playhead past the
// end at 1, and the test for a positive runtime prevents a division by zero.
double AssetTexts::GetProgress(const KavoAsset& asset) {
    const auto* video = Cast<KavoVideo>(asset);
    const auto bookmark = video ? video->BookmarkData() : nullptr;
    if (!bookmark)
        return 0;
    const TimeSpan runtime = video->RunTime() > 0s ? video->RunTime() : bookmark->Runtime;
    return runtime > 0s ? std::clamp(ToSeconds(bookmark->PlayheadPosition) / ToSeconds(runtime), 0.0, 1.0)
                        : 0;
}

// ---- Broadcasts

std::optional<DateTime> AssetTexts::GetStartTime(const KavoAsset& asset) {
    // Zero ticks stand for an unset date and are treated like a missing one.
    const auto* media = Cast<KavoMedia>(asset);
    const auto start = media ? media->ReleaseDate() : std::nullopt;
    if (!start || start->Ticks == 0)
        return std::nullopt;
    // Midnight in UTC is a day without a time. It is the same day everywhere.
    const bool isDay = TimeSpan(start->Ticks) % 24h == 0s && !Cast<Airing>(asset);
    // Moves such a day to noon in local time, so that converting it later cannot slip to a
    // neighbouring date. At an offset of -300 minutes, midnight of the 10th would be 19:00 on the
    // 9th; 0:00 + 12 h + 5 h is 17:00 UTC, which is noon on the 10th there. An Airing is exempt,
    // since it may really begin at midnight UTC.
    return isDay ? *start + 12h - std::chrono::minutes(ToLocalTime(*start).OffsetMinutes) : *start;
}

VideoBadgeOverlayState AssetTexts::GetVideoBadgeState(const KavoAsset& asset) {
    const auto* airing = Cast<Airing>(asset);
    // Without an Airing there is no event state to go by; a video can at most be a replay.
    if (!airing) {
        const auto* video = Cast<KavoVideo>(asset);
        return video && video->IsReplay() ? VideoBadgeOverlayState::ReplayVOD
                                          : VideoBadgeOverlayState::Unknown;
    }
    switch (airing->EventState) {
    case EventState::Pre: {
        // Compares days in local time by the first ten characters of the text, which must
        // therefore hold the whole date. An event today needs just its time on the badge, one on
        // another day its date as well.
        const auto dayOf = [](const DateTime& time) { return ToLocalTime(time).ToText().left(10); };
        return dayOf(airing->StartDate) == dayOf(Clock::Now()) ? VideoBadgeOverlayState::UpcomingTime
                                                               : VideoBadgeOverlayState::UpcomingTimeDate;
    }
    case EventState::Mid:
        // A broadcast that is under way but not live is a repeat and gets a badge of its own.
        return airing->IsLiveBroadcast ? VideoBadgeOverlayState::Live : VideoBadgeOverlayState::LiveReAir;
    case EventState::Post: return VideoBadgeOverlayState::ReplayVOD;
    default: return VideoBadgeOverlayState::Unknown;
    }
}

QString AssetTexts::GetVideoBadgeText(const KavoAsset& asset) const {
    // The switch turns off all badge texts, those of replays included. GetVideoBadgeState does not
    // look at it and still reports a state.
    if (!needs_.Content->AreLiveAiringsEnabled)
        return {};
    const VideoBadgeOverlayState state = GetVideoBadgeState(asset);
    return needs_.Formatter->FormatVideoBadgeOverlayText(*needs_.Decorations, state, GetStartTime(asset))
        .trimmed();
}

// ---- Ratings and channels

Ref<RatingItemViewModel> AssetTexts::GetRating(const KavoAsset& asset, int height) const {
    // Null when the asset is not a KavoTitle, so callers must check before use.
    const auto* title = Cast<KavoTitle>(asset);
    return title ? needs_.Ratings->GetRating(*title, height) : nullptr;
}

bool AssetTexts::ShouldShowRating(const KavoAsset& asset) const {
    // GetRating needs some height; here the result is merely tested for null and then dropped. The
    // style is checked first, which spares the lookup where icons are not used.
    constexpr int IconHeight = 28;
    using Style = Kest::Sdk::Orchestration::Models::ContentMaturityRatingDisplayStyle;
    return needs_.Localization->RatingsDisplayStyle() == Style::Icons && GetRating(asset, IconHeight);
}

ChannelAttribution AssetTexts::ChannelOf(const KavoAsset& asset) const {
    // Stays unset for assets that have no channel to show, such as a series that is not a studio
    // show. The lookup below is called even then and decides what comes back.
    std::optional<ChannelOfContent> channel;
    const auto* title = Cast<KavoTitle>(asset);
    const bool isStudioShow = title && title->SeriesType == SeriesType::StudioShow;
    // Tried first because an Airing is the one kind that brings the ids of its channel and
    // network. The other branches leave both ids empty and pass on only the flag.
    if (const auto* airing = Cast<Airing>(asset))
        channel = {
            MemberOf(airing->Channel, &KavoChannel::Id),
            MemberOf(airing->Channel, &KavoChannel::NetworkId),
            IsSports(asset) || isStudioShow
        };
    else if (Cast<KavoVideo>(asset))
        channel = {{}, {}, IsSports(asset)};
    else if (Cast<KavoSeries>(asset) && isStudioShow)
        channel = {{}, {}, true};
    return needs_.CustomStrings->GetChannelAttributionInformation(channel);
}

// Logo and name both come from ChannelOf, so the picture and what is spoken of it belong to the
// same channel.
QUrl AssetTexts::GetChannelLogoUri(const KavoAsset& asset, int height) const {
    return needs_.Addresses->GetUriById(
        needs_.Crantle->ChannelAttributionLogoFormat, ChannelOf(asset).LogoId, height
    );
}

QString AssetTexts::GetChannelName(const KavoAsset& asset) const {
    return ChannelOf(asset).Name;
}

// ---- For screen readers

AccessibleNames::AccessibleNames(
    Ref<IAccessibilityStringService> accessibilityStringService, Ref<AssetTexts> texts
)
    : strings_(std::move(accessibilityStringService)),
      texts_(std::move(texts)) {
    // Checks the members, not the parameters: those have been moved from by now and would be null.
    REQUIRE(strings_, texts_);
}

// Uses the formatter of the visible texts, so numbers are spoken as they are shown. A missing
// number leaves its slot in the sentence empty.
QString AccessibleNames::Format(std::optional<int> number) const {
    return number ? texts_->Formatter()->Format(number) : QString("");
}

// The row's style picks the sentence, so one asset can be spoken differently in two rows.
QString AccessibleNames::GetName(const KavoAsset& asset, const TilePlace& place) const {
    switch (place.Style().Speech) {
    case TileSpeech::Hero: return GetHeroName(asset);
    case TileSpeech::Brand: return GetBrandName(asset);
    case TileSpeech::Panel: return GetHeroInlineName(asset);
    case TileSpeech::Started:
        // GetContinueWatchingName is empty for anything but a video, which would leave such a tile
        // silent.
        return Cast<KavoVideo>(asset) ? GetContinueWatchingName(asset) : GetContentName(asset);
    case TileSpeech::Title: break;
    }
    // Reached by TileSpeech::Title and by any value that the switch does not list.
    return GetContentName(asset);
}

QString AccessibleNames::GetContentName(const KavoAsset& asset) const {
    if (Cast<Avatar>(asset))
        return Replacer(strings_->profilesetup_avatar()).Add("avatar_name", asset.Title()).Render();
    return Replacer(strings_->contenttile()).Add("content_title", asset.Title()).Render();
}

// Takes the title from AssetTexts, so an episode is announced by its series. GetContentName uses
// the asset's own title instead.
QString AccessibleNames::GetHeroName(const KavoAsset& asset) const {
    return Replacer(strings_->home_hero()).Add("content_title", texts_->Title(asset)).Render();
}

QString AccessibleNames::GetBrandName(const KavoAsset& asset) const {
    return Replacer(strings_->home_brandtile()).Add("brand_name", asset.Title()).Render();
}

QString AccessibleNames::GetHeroInlineCtaName(
    const QString& collectionTitle, const QString& collectionMetadata
) const {
    return Replacer(strings_->heroinline_cta_btn())
        .Add("collection_title", collectionTitle)
        .Add("collection_metadata", collectionMetadata)
        .Render();
}

// Only the first rating is spoken; a title without ratings gives an empty string.
static QString FirstRating(const KavoTitle& title) {
    return title.Ratings.empty() ? QString() : MemberOf(title.Ratings[0], &Rating::Value);
}

QString AccessibleNames::GetHeroInlineName(const KavoAsset& asset) const {
    if (const auto* series = Cast<KavoSeries>(asset)) {
        const auto year = series->ReleaseYear();
        return Replacer(strings_->heroinline_editorialpanel_series())
            .Add("content_title", asset.Title())
            .Add("year_range", Format(year ? year : series->SeasonsMinYear))
            .Add("rating", FirstRating(*series))
            .Render();
    }
    const auto* video = Cast<KavoVideo>(asset);
    // Unknown stands for "not a video". The branches below dereference video only after type has
    // matched Episode, Movie or Short, which proves that it is not null.
    const ProgramType type = video ? video->ProgramType : ProgramType::Unknown;
    if (type == ProgramType::Episode) {
        const QString episode = Replacer(strings_->heroinline_editorialpanel_episode())
                                    .Add("content_title", asset.SeriesTitle())
                                    .Add("season_number", Format(video->SeasonSequenceNumber))
                                    .Add("episode_number", Format(video->EpisodeSequenceNumber))
                                    .Add("episode_title", asset.SeriesProgramTitle())
                                    .Render();
        // The rating is a sentence of its own, appended after the full stop, and is left out when
        // there is none.
        const QString rating = FirstRating(*video);
        return episode + ". " +
            (rating.isEmpty()
                 ? QString()
                 : Replacer(strings_->heroinline_editorialpanel_rating()).Add("rating", rating).Render());
    }
    // Events and other kinds without a panel sentence fall back on the plain title.
    if (type != ProgramType::Movie && type != ProgramType::Short)
        return GetContentName(asset);
    // A running time of zero is unknown and leaves the duration empty instead of having it read as
    // no time at all.
    const TimeSpan runtime = video->RunTime();
    return Replacer(strings_->heroinline_editorialpanel_movie())
        .Add("content_title", asset.Title())
        .Add("release_year", texts_->Year(*video))
        .Add("rating", FirstRating(*video))
        .Add("duration", runtime > 0s ? strings_->ConvertTimeSpanToAccessibleString(runtime) : QString())
        .Render();
}

QString AccessibleNames::GetContinueWatchingName(const KavoAsset& asset) const {
    const auto* video = Cast<KavoVideo>(asset);
    if (!video)
        return {};
    // Unset means never started, which is different from 0. Seconds are cut to whole minutes: 150
    // s left gives 2, and 40 s gives 0, which still counts as started. A playhead past the end is
    // held at 0.
    std::optional<int> minutesLeft;
    if (const auto bookmark = video->BookmarkData())
        minutesLeft = int(std::max(0.0, ToSeconds(bookmark->Runtime - bookmark->PlayheadPosition)) / 60);
    const bool hasNumbers = video->SeasonSequenceNumber && video->EpisodeSequenceNumber;

    // Studio shows are spoken without season and episode numbers. One that has no bookmark passes
    // this branch and the next and ends with the plain title.
    if (video->IsStudioShow() && minutesLeft)
        return Replacer(strings_->continuewatching_episode_studio_show())
            .Add("content_title", asset.Title())
            .Add("episode_title", asset.SeriesProgramTitle())
            .Add("time_left", Format(minutesLeft))
            .Render();
    // The only branch that also serves videos not yet started: they get the sentence for a new
    // episode, with time_left empty. An episode that lacks a number goes on to the sentences
    // below.
    if (video->IsEpisode() && !video->IsStudioShow() && hasNumbers) {
        Replacer episode(
            minutesLeft ? strings_->continuewatching_episode() : strings_->continuewatching_newepisode()
        );
        return episode.Add("content_title", asset.SeriesTitle())
            .Add("season_number", Format(video->SeasonSequenceNumber))
            .Add("episode_number", Format(video->EpisodeSequenceNumber))
            .Add("episode_title", asset.SeriesProgramTitle())
            .Add("time_left", Format(minutesLeft))
            .Render();
    }
    if (!minutesLeft) // "Continue …, no minutes left" would be nonsense
        return GetContentName(asset);
    // Serves films, events and numberless episodes alike, as it needs no more than a title and the
    // minutes.
    return Replacer(strings_->continuewatching_movie())
        .Add("content_title", asset.Title())
        .Add("time_left", Format(minutesLeft))
        .Render();
}

} // namespace Pryx::Logic
