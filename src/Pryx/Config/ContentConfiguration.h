/*
 * Describes the content part of the configuration as plain records whose member initialisers are
 * the defaults. The RECORD list at the end of each type ties its members to their names in the
 * document, which do not always match. ContentConfiguration holds the page, cache, image and
 * onboarding records through references, while the records for details, promotions and search
 * stand beside it. Almost everything here is data; the exception is IsImaxEnabled, which combines
 * a configured value with a choice made on this device.
 */
#pragma once
// What the pages show, how much of it they ask for and how long they keep it.

#include "Constants.h"
#include "ListsByKey.h"

namespace Pryx::Config {

// Names one collection page by its slug and its content class. The default constructor has to be
// written out, because the constructor with two arguments would otherwise suppress it; an object
// made that way has both texts empty.
struct CollectionPageConfiguration : RecordOf<CollectionPageConfiguration> {
    CollectionPageConfiguration() = default;
    CollectionPageConfiguration(QString slug, QString contentClass)
        : Slug(std::move(slug)),
          ContentClass(std::move(contentClass)) {}

    QString Slug;
    QString ContentClass;

    RECORD(FIELD(Slug, "slug"), FIELD(ContentClass, "contentClass"))
};

// Serves as the value type of a dictionary in ContentConfiguration. Personalization is off until
// the document turns it on, and there is no default collection type.
struct PersonalizedCollectionConfiguration : RecordOf<PersonalizedCollectionConfiguration> {
    bool IsPersonalizationEnabled = false;
    QString DefaultCollectionType;

    RECORD(
        FIELD(IsPersonalizationEnabled, "enablePersonalizedCollection"),
        FIELD(DefaultCollectionType, "defaultCollectionType")
    )
};

// One lifetime per kind of page, so that the document can shorten or lengthen each of them without
// touching the others. The literals carry their unit; a bare number would not say whether minutes
// or seconds are meant.
struct NavigationRestoreCacheConfiguration : RecordOf<NavigationRestoreCacheConfiguration> {
    TimeSpan HomeCacheTtl = 120min;
    TimeSpan SeriesDetailEpisodeCacheTtl = 120min;
    TimeSpan MovieDetailCacheTtl = 120min;
    TimeSpan SeriesCacheTtl = 120min;
    TimeSpan MoviesCacheTtl = 120min;
    TimeSpan SearchResultsCacheTtl = 120min;
    TimeSpan ExploreCacheTtl = 120min;
    TimeSpan WatchlistCacheTtl = 120min;
    TimeSpan OriginalsCacheTtl = 120min;
    TimeSpan BrandCollectionCacheTtl = 120min;
    TimeSpan EditorialCollectionCacheTtl = 120min;
    TimeSpan SportLeagueCollectionCacheTtl = 120min;
    TimeSpan SeeAllCollectionCacheTtl = 120min;
    TimeSpan TeamSuperEventCollectionCacheTtl = 120min;
    // Half the lifetime of the other pages.
    TimeSpan TolvexCacheTtl = 60min;

    RECORD(
        FIELD(HomeCacheTtl, "homeCacheTtl"),
        FIELD(SeriesDetailEpisodeCacheTtl, "seriesDetailEpisodeCacheTtl"),
        FIELD(MovieDetailCacheTtl, "movieDetailCacheTtl"),
        FIELD(SeriesCacheTtl, "seriesCacheTtl"),
        FIELD(MoviesCacheTtl, "moviesCacheTtl"),
        FIELD(SearchResultsCacheTtl, "searchResultsCacheTtl"),
        FIELD(ExploreCacheTtl, "exploreCacheTtl"),
        FIELD(WatchlistCacheTtl, "watchlistCacheTtl"),
        FIELD(OriginalsCacheTtl, "originalsCacheTtl"),
        FIELD(BrandCollectionCacheTtl, "brandCollectionCacheTtl"),
        FIELD(EditorialCollectionCacheTtl, "editorialCollectionCacheTtl"),
        FIELD(SportLeagueCollectionCacheTtl, "sportLeagueCollectionCacheTtl"),
        FIELD(SeeAllCollectionCacheTtl, "seeAllCollectionCacheTtl"),
        FIELD(TeamSuperEventCollectionCacheTtl, "teamSuperEventCollectionCacheTtl"),
        FIELD(TolvexCacheTtl, "tolvexCacheTtl")
    )
};

// Lists the image purposes that suit each place on a detail page. A place has several names
// because the same picture can be filed under different purposes; the background, for example, may
// come from "background_details", "background" or "hero".
struct DetailImagePurposes : RecordOf<DetailImagePurposes> {
    List<QString> TilePurposes{"tile", "tile_keystone", "keystone"};
    // The three tile purposes with "thumbnail" in front. The list is written out and not derived
    // from TilePurposes, so a change to that one does not carry over.
    List<QString> ThumbnailPurposes{"thumbnail", "tile", "tile_keystone", "keystone"};
    List<QString> BackgroundPurposes{"background_details", "background", "hero"};
    List<QString> LogoPurposes{"title_treatment", "logo"};
    QString EpisodeThumbnailSourceEntity = "program";

    // The lists carry Replace as well as SkipNull, while the single text carries only SkipNull. A
    // new list here should follow the other lists.
    RECORD(
        FIELD(TilePurposes, "tilePurposes", SkipNull | Replace),
        FIELD(ThumbnailPurposes, "thumbnailPurposes", SkipNull | Replace),
        FIELD(BackgroundPurposes, "backgroundPurposes", SkipNull | Replace),
        FIELD(LogoPurposes, "logoPurposes", SkipNull | Replace),
        FIELD(EpisodeThumbnailSourceEntity, "episodeThumbnailSourceEntity", SkipNull)
    )
};

// Maps the roles that the code knows to the keys that layouts use for them. The member values are
// the keys to look up, while the names in RECORD are those of the settings themselves: FocusSd is
// set through "focusSd" but holds "focus_sd".
struct ImageLayoutKeys : RecordOf<ImageLayoutKeys> {
    QString Tile = "tile";
    QString Focus = "focus";
    QString FocusSd = "focus_sd";
    QString Thumbnail = "thumbnail";
    QString Logo = "logo";
    QString LogoCta = "logoCta";
    QString Background = "background";
    // The three full-bleed roles start with the same keys as their ordinary counterparts. They are
    // separate members so that the document can give full-bleed tiles their own images without
    // changing the others.
    QString TileFullBleed = "tile";
    QString LogoFullBleed = "logo";
    QString LogoCtaFullBleed = "logoCta";

    RECORD(
        FIELD(Tile, "tile"),
        FIELD(Focus, "focus"),
        FIELD(FocusSd, "focusSd"),
        FIELD(Thumbnail, "thumbnail"),
        FIELD(Logo, "logo"),
        FIELD(LogoCta, "logoCta"),
        FIELD(Background, "background"),
        FIELD(TileFullBleed, "tileFullBleed"),
        FIELD(LogoFullBleed, "logoFullBleed"),
        FIELD(LogoCtaFullBleed, "logoCtaFullBleed")
    )
};

// Patterns for image addresses with numbered placeholders, which differ in width and format: JPEG
// at 1920 for the large picture, PNG at 680 and 252 for brands and logos. Nothing stands between
// {0} and {1}, so "a/" and "b" give "a/b/scale?width=680&format=png", while "a" and "b" would run
// together as "ab".
struct OnBoardingConfiguration : RecordOf<OnBoardingConfiguration> {
    QString UrlFormat = "{0}{1}/scale?width=1920&format=jpeg";
    QString BrandUrlFormat = "{0}{1}/scale?width=680&format=png";
    QString LogoUrlFormat = "{0}{1}/scale?width=252&format=png";

    RECORD(
        FIELD(UrlFormat, "urlFormat"),
        FIELD(BrandUrlFormat, "brandUrlFormat"),
        FIELD(LogoUrlFormat, "logoUrlFormat")
    )
};

// Gathers the settings for pages, sets, tiles and paging in one record. Nested records are created
// by the member initialisers, so each default-constructed ContentConfiguration gets its own and
// readers find a record there even before any document is applied.
struct ContentConfiguration : RecordOf<ContentConfiguration> {
    bool IsCachingEnabled = true;
    bool IsRefreshOnResumeEnabled = true;
    bool IsVideoUriFromSearchForTilesEnabled = true;
    bool IsProgressiveDownloadStreamEnabled = true;
    TimeSpan MotionTileAnimationTimeoutDuration = 1min;
    // The same texts as the defaults of WatchListSetKey and ContinueWatchingSetKey, but not linked
    // to them. If the service renames a set type, both places have to change.
    List<QString> CachedSetTypesRequiringRefresh{"WatchlistSet", "ContinueWatchingSet"};
    List<QString> CachedContainerStylesRequiringRefresh;
    // For the pages from here to TolvexCollection, the first argument is the slug and the second
    // the content class. They are often equal, which makes it easy to swap them unnoticed.
    Ref<CollectionPageConfiguration> HomeCollection = New<CollectionPageConfiguration>("home", "home");
    Ref<CollectionPageConfiguration> ExploreCollection =
        New<CollectionPageConfiguration>("explore", "explore");
    // Movies and series share the content class "contentType", so only the slug tells these two
    // pages apart.
    Ref<CollectionPageConfiguration> MoviesCollection =
        New<CollectionPageConfiguration>("movies", "contentType");
    Ref<CollectionPageConfiguration> SeriesCollection =
        New<CollectionPageConfiguration>("series", "contentType");
    Ref<CollectionPageConfiguration> WatchlistCollection =
        New<CollectionPageConfiguration>("watchlist", "watchlist");
    Ref<CollectionPageConfiguration> OriginalsCollection =
        New<CollectionPageConfiguration>("originals", "originals");
    Ref<CollectionPageConfiguration> AvatarCollection =
        New<CollectionPageConfiguration>("avatars", "avatars");
    Ref<CollectionPageConfiguration> TolvexCollection = New<CollectionPageConfiguration>("tolvex", "tolvex");
    // The document still calls this a content class: the value is read from
    // "defaultLayoutContentClass". DefaultAvatarContainerStyle below follows the same pattern.
    QString DefaultLayoutContainerStyle = "default";
    int DefaultLayoutTilesPerRow = 5;
    QString DefaultBreakpointKeyForAll = "all";
    QString DefaultTileImageKey = "tile";
    QString VideoArtTilePurposeKey = "tile";
    QString VideoArtBackgroundPurposeKey = "full_bleed";
    // The keys are numbers written as text, so they must be converted before they are compared by
    // size: as text, "1440" sorts before "320". Both "320" and "1" lead to "xs", and there is no
    // entry for "s".
    Dict<QString> LayoutBreakpointKeys{
        {"1440", "xl"}, {"768", "l"}, {"480", "m"}, {"320", "xs"}, {"1", "xs"}
    };
    Ref<NavigationRestoreCacheConfiguration> NavigationRestoreCache =
        New<NavigationRestoreCacheConfiguration>();
    // Durations in this record use whatever unit reads best, from 500ms to 1min. Keep the unit in
    // the literal when changing one.
    TimeSpan CollectionPageBackgroundDuration = 3s;
    TimeSpan HeroInteractiveBackgroundImageDuration = 3s;
    // The type is written with Config:: because the member has the same name. Without the
    // qualifier, the name would mean the type at first and the member afterwards, which C++ does
    // not allow within a class.
    Ref<Config::DetailImagePurposes> DetailImagePurposes = New<Config::DetailImagePurposes>();
    Ref<Config::ImageLayoutKeys> ImageLayoutKeys = New<Config::ImageLayoutKeys>();
    QString DefaultAvatarContainerStyle = "hidden";
    // A dictionary of dictionaries: the outer key is the layout key, and the inner entries are the
    // overrides for that layout. It is empty by default, so no template is overridden.
    Dict<Dict<QString>> TileTemplateOverridesByLayoutKey;
    List<QString> ActorParticipantRoleKeys{"actor"};
    // Two spellings are listed for directors, and likewise for creators below, because the role
    // may be given as a noun or as a phrase. Actors have only one.
    List<QString> DirectorParticipantRoleKeys{"director", "directed by"};
    List<QString> CreatorParticipantRoleKeys{"creator", "created by"};
    TimeSpan HeroAutoRotateDuration = 5s;
    Ref<OnBoardingConfiguration> OnBoarding = New<OnBoardingConfiguration>();
    List<QString> ContainersThatUseTypeInsteadOfContainerStyle{
        "HeroScrollingContentAssetContainer", "FullBleedScrollingContentAssetContainer"
    };
    bool IsOnlyAllowListedContentClassesEnabled = true;
    List<QString> ContentClassesToIgnoreAllowListAlerts;
    TimeSpan BrandCollectionSelectionDelayDuration = 500ms;
    TimeSpan BrandSplashVideoTimeOutDuration = 2s;
    TimeSpan HeroInteractiveSelectionDelayDuration = 500ms;
    bool IsBrandSplashVideoTimeOutEnabled = true;
    // These triggers count from the end of the list and not from its start, so a larger number
    // asks for more data earlier. They belong together with the page sizes below: the grid has 30
    // for both, so its trigger distance spans a whole page, while a shelf with pages of 15 has a
    // distance of 4.
    int HorizontalPagingShelfDefaultIndexFromEndToTrigger = 4;
    int ContentTypeLandingPageDefaultIndexFromEndToTrigger = 17;
    int SearchPageDefaultIndexFromEndToTrigger = 27;
    int DetailPageHorizontalPagingShelfDefaultIndexFromEndToTrigger = 5;
    int GridContainerDefaultIndexFromEndToTrigger = 30;
    int HeroInteractiveIndexFromEndToTrigger = 5;
    int SetBySetIdDefaultPageSize = 15;
    int GridContainerDefaultPageSize = 30;
    int ContentTypeLandingPageSetBySetIdDefaultPageSize = 30;
    bool WaitForScrollingToCompleteBeforeFetchingIncrementalData = false;
    List<QString> AvatarTileImagePurposes{"tile"};
    // Width and height are equal, so avatar tiles are square.
    double AvatarTileAspectRatio = 1;
    bool IsContinueWatchingOnMovieDetailEnabled = true;
    bool IsContinueWatchingOnSeriesDetailEnabled = true;
    List<QString> ReferenceSetContainerStyleExcludedList;
    QString EpisodesContentClass = "episode";
    int ContinueWatchingMinimumInitialRenderCount = 5;
    // The switch and the number are separate settings. A document can lift the limit without
    // losing the 3, or change the number while the limit stays on.
    bool IsDetailPageBackStackLimited = true;
    int DetailPageBackStackLimit = 3;
    bool IsSeriesAspectRatioToggleEnabled = false;
    bool IsMovieAspectRatioToggleEnabled = false;
    bool IsSeriesWatchHistoryEnabled = false;
    // The keys from here to WatchListSetKey are the set types as the service writes them. Except
    // for "CuratedSet", their defaults also appear in ContainerStylesAllowList, where they are
    // spelled out again.
    QString CuratedSetKey = "CuratedSet";
    QString RecommendationSetKey = "RecommendationSet";
    QString BecauseYouSetKey = "BecauseYouSet";
    QString TrendingSetKey = "TrendingSet";
    QString PersonalizedCuratedSetKey = "PersonalizedCuratedSet";
    QString ContinueWatchingSetKey = "ContinueWatchingSet";
    QString WatchListSetKey = "WatchlistSet";
    QString NegativeStereotypeAdvisoryKey = "heritage_disclaimer";
    bool IsNegativeStereotypeAdvisoryEnabled = false;
    // Labels to be shown as visual disclaimers. The heritage disclaimer is not among them: it has
    // its own key and its own switch above.
    List<QString> ContentLabelsToTreatAsVisualDisclaimers{
        "product_placement_disclaimer", "smoking_disclaimer", "graphic_content_disclaimer", "pse_disclaimer"
    };
    // Takes labels out again for single countries. By default only "KR" has an entry, so
    // "graphic_content_disclaimer" from the list above is suppressed there and the other three
    // labels are not.
    ListsByKey<QString> SuppressedDisclaimerKeysByCountry{{"KR", {"graphic_content_disclaimer"}}};
    // Without a value there is no override. Test for its presence instead of comparing with some
    // special date.
    std::optional<DateTime> ActiveDateOverride;
    QString StandardCollectionSubtype = "StandardCollection";
    bool IsFallbackMaturityRatingEnabled = true;
    // A text although it looks like a number, so it has to be compared as text.
    QString FallbackMaturityRatingValue = "1450";
    // Container styles and set types stand side by side in this list. Of the styles in
    // Constants.h, "collectionLogos", "tabs", "poster", "editorialPanel" and "editorialPanelLarge"
    // are not in it, so a document that needs them has to supply a list of its own.
    List<QString> ContainerStylesAllowList{
        "BecauseYouSet",
        "brand",
        "brandSix",
        "category",
        "character",
        "contentType",
        "ContinueWatchingSet",
        "editorial",
        "episode",
        "featured",
        "franchise",
        "genre",
        "hero",
        "RecommendationSet",
        "TrendingSet",
        "WatchlistSet",
        "PersonalizedCuratedSet"
    };
    // One record per key, and empty by default, so a lookup has to cope with a missing entry.
    // Config:: is needed here for the same reason as at DetailImagePurposes.
    Dict<Ref<Config::PersonalizedCollectionConfiguration>> PersonalizedCollectionConfiguration;
    bool IsRelatedCallEnabled = true;
    bool IsGridPagingEnabled = true;
    bool IsStringFallbackEnabled = false;
    bool UseLegacyWatchlistApis = true;
    bool IsSearchPage2Enabled = true;
    // The live features are off by default: the switches here are false and the list of content
    // classes is empty. The 30 seconds of LiveNowTtl are set all the same, so turning the service
    // on does not require a lifetime as well.
    bool IsLiveNowServiceEnabled = false;
    bool AreLiveAiringsEnabled = false;
    List<QString> ContentClassesAllowLiveNowList;
    TimeSpan LiveNowTtl = 30s;
    bool IsLiveEpisodesOnSeriesDetailsEnabled = false;
    // Holds the value that the document calls "isImaxEnabled". The name differs because the method
    // IsImaxEnabled gives the final answer, which may overrule this value.
    bool IsImaxConfigured = false;               // ask IsImaxEnabled
    // May be left unset, which counts as "Config". It is a function so that the choice is read
    // again at every question and a change takes effect without loading a new configuration.
    std::function<QString()> SelectedImaxOption; // what the debug page keeps: "Config", "Enable" or "Disable"
    bool AreWatchlistSetTitlesSuppressed = true;

    // The List members carry Replace, while the Dict and ListsByKey members do not; keep to this
    // when adding one. Some document names differ from the member names, such as
    // "referenceSetContentClassExcludedList", and must not be adapted to them, or the service's
    // values would no longer be found. SelectedImaxOption is entered with LOCAL and has no
    // document name, since it comes from this device.
    RECORD(
        FIELD(IsCachingEnabled, "isCachingEnabled"),
        FIELD(IsRefreshOnResumeEnabled, "isRefreshOnResumeEnabled"),
        FIELD(IsVideoUriFromSearchForTilesEnabled, "isVideoUriFromSearchForTilesEnabled"),
        FIELD(IsProgressiveDownloadStreamEnabled, "isProgressiveDownloadStreamEnabled"),
        FIELD(MotionTileAnimationTimeoutDuration, "motionTileAnimationTimeoutDuration"),
        FIELD(CachedSetTypesRequiringRefresh, "cachedSetTypesRequiringRefresh", Replace),
        FIELD(CachedContainerStylesRequiringRefresh, "cachedContainerStylesRequiringRefresh", Replace),
        FIELD(HomeCollection, "homeCollection"),
        FIELD(ExploreCollection, "exploreCollection"),
        FIELD(MoviesCollection, "moviesCollection"),
        FIELD(SeriesCollection, "seriesCollection"),
        FIELD(WatchlistCollection, "watchlistCollection"),
        FIELD(OriginalsCollection, "originalsCollection"),
        FIELD(AvatarCollection, "avatarCollection"),
        FIELD(TolvexCollection, "tolvexCollection"),
        FIELD(DefaultLayoutContainerStyle, "defaultLayoutContentClass"),
        FIELD(DefaultLayoutTilesPerRow, "defaultLayoutTilesPerRow"),
        FIELD(DefaultBreakpointKeyForAll, "defaultBreakpointKeyForAll"),
        FIELD(DefaultTileImageKey, "defaultTileImageKey"),
        FIELD(VideoArtTilePurposeKey, "videoArtTilePurposeKey"),
        FIELD(VideoArtBackgroundPurposeKey, "videoArtBackgroundPurposeKey"),
        FIELD(LayoutBreakpointKeys, "layoutBreakpointKeys"),
        FIELD(NavigationRestoreCache, "navigationRestoreCache"),
        FIELD(CollectionPageBackgroundDuration, "collectionPageBackgroundDuration"),
        FIELD(HeroInteractiveBackgroundImageDuration, "heroInteractiveBackgroundImageDuration"),
        FIELD(DetailImagePurposes, "detailImagePurposes"),
        FIELD(ImageLayoutKeys, "imageLayoutKeys"),
        FIELD(DefaultAvatarContainerStyle, "defaultAvatarContentClass"),
        FIELD(TileTemplateOverridesByLayoutKey, "tileTemplateOverridesByLayoutKey"),
        FIELD(ActorParticipantRoleKeys, "actorParticipantRoleKeys", Replace),
        FIELD(DirectorParticipantRoleKeys, "directorParticipantRoleKeys", Replace),
        FIELD(CreatorParticipantRoleKeys, "creatorParticipantRoleKeys", Replace),
        FIELD(HeroAutoRotateDuration, "heroAutoRotateDuration"),
        FIELD(OnBoarding, "onBoarding"),
        FIELD(
            ContainersThatUseTypeInsteadOfContainerStyle,
            "containersThatUseTypeInsteadOfContentClass",
            Replace
        ),
        FIELD(IsOnlyAllowListedContentClassesEnabled, "isOnlyAllowListedContentClassesEnabled"),
        FIELD(ContentClassesToIgnoreAllowListAlerts, "contentClassesToIgnoreAllowListAlerts", Replace),
        FIELD(BrandCollectionSelectionDelayDuration, "brandCollectionSelectionDelayDuration"),
        FIELD(BrandSplashVideoTimeOutDuration, "brandSplashVideoTimeOutDuration"),
        FIELD(HeroInteractiveSelectionDelayDuration, "heroInteractiveSelectionDelayDuration"),
        FIELD(IsBrandSplashVideoTimeOutEnabled, "isBrandSplashVideoTimeOutEnabled"),
        FIELD(
            HorizontalPagingShelfDefaultIndexFromEndToTrigger,
            "horizontalPagingShelfDefaultIndexFromEndToTrigger"
        ),
        FIELD(
            ContentTypeLandingPageDefaultIndexFromEndToTrigger,
            "contentTypeLandingPageDefaultIndexFromEndToTrigger"
        ),
        FIELD(SearchPageDefaultIndexFromEndToTrigger, "searchPageDefaultIndexFromEndToTrigger"),
        FIELD(
            DetailPageHorizontalPagingShelfDefaultIndexFromEndToTrigger,
            "detailPageHorizontalPagingShelfDefaultIndexFromEndToTrigger"
        ),
        FIELD(GridContainerDefaultIndexFromEndToTrigger, "gridContainerDefaultIndexFromEndToTrigger"),
        FIELD(HeroInteractiveIndexFromEndToTrigger, "heroInteractiveIndexFromEndToTrigger"),
        FIELD(SetBySetIdDefaultPageSize, "setBySetIdDefaultPageSize"),
        FIELD(GridContainerDefaultPageSize, "gridContainerDefaultPageSize"),
        FIELD(
            ContentTypeLandingPageSetBySetIdDefaultPageSize, "contentTypeLandingPageSetBySetIdDefaultPageSize"
        ),
        FIELD(
            WaitForScrollingToCompleteBeforeFetchingIncrementalData,
            "waitForScrollingToCompleteBeforeFetchingIncrementalData"
        ),
        FIELD(AvatarTileImagePurposes, "avatarTileImagePurposes", Replace),
        FIELD(AvatarTileAspectRatio, "avatarTileAspectRatio"),
        FIELD(IsContinueWatchingOnMovieDetailEnabled, "isContinueWatchingOnMovieDetailEnabled"),
        FIELD(IsContinueWatchingOnSeriesDetailEnabled, "isContinueWatchingOnSeriesDetailEnabled"),
        FIELD(ReferenceSetContainerStyleExcludedList, "referenceSetContentClassExcludedList", Replace),
        FIELD(EpisodesContentClass, "episodesContentClass"),
        FIELD(ContinueWatchingMinimumInitialRenderCount, "continueWatchingMinimumInitialRenderCount"),
        FIELD(IsDetailPageBackStackLimited, "isDetailPageBackStackLimited"),
        FIELD(DetailPageBackStackLimit, "detailPageBackStackLimit"),
        FIELD(IsSeriesAspectRatioToggleEnabled, "isSeriesAspectRatioToggleEnabled"),
        FIELD(IsMovieAspectRatioToggleEnabled, "isMovieAspectRatioToggleEnabled"),
        FIELD(IsSeriesWatchHistoryEnabled, "isSeriesWatchHistoryEnabled"),
        FIELD(CuratedSetKey, "curatedSetKey"),
        FIELD(RecommendationSetKey, "recommendationSetKey"),
        FIELD(BecauseYouSetKey, "becauseYouSetKey"),
        FIELD(TrendingSetKey, "trendingSetKey"),
        FIELD(PersonalizedCuratedSetKey, "personalizedCuratedSetKey"),
        FIELD(ContinueWatchingSetKey, "continueWatchingSetKey"),
        FIELD(WatchListSetKey, "watchlistSetKey"),
        FIELD(NegativeStereotypeAdvisoryKey, "negativeStereotypeAdvisoryKey"),
        FIELD(IsNegativeStereotypeAdvisoryEnabled, "isNegativeStereotypeAdvisoryEnabled"),
        FIELD(ContentLabelsToTreatAsVisualDisclaimers, "contentLabelsToTreatAsVisualDisclaimers", Replace),
        FIELD(SuppressedDisclaimerKeysByCountry, "suppressedDisclaimerKeysByCountry"),
        FIELD(ActiveDateOverride, "activeDateOverride"),
        FIELD(StandardCollectionSubtype, "standardCollectionSubtype"),
        FIELD(IsFallbackMaturityRatingEnabled, "isFallbackMaturityRatingEnabled"),
        FIELD(FallbackMaturityRatingValue, "fallbackMaturityRatingValue"),
        FIELD(ContainerStylesAllowList, "containerStylesAllowList", Replace),
        FIELD(PersonalizedCollectionConfiguration, "personalizedCollectionConfiguration"),
        FIELD(IsRelatedCallEnabled, "isRelatedCallEnabled"),
        FIELD(IsGridPagingEnabled, "isGridPagingEnabled"),
        FIELD(IsStringFallbackEnabled, "isStringFallbackEnabled"),
        FIELD(UseLegacyWatchlistApis, "useLegacyWatchlistApis"),
        FIELD(IsSearchPage2Enabled, "isSearchPage2Enabled"),
        FIELD(IsLiveNowServiceEnabled, "isLiveNowServiceEnabled"),
        FIELD(AreLiveAiringsEnabled, "areLiveAiringsEnabled"),
        FIELD(ContentClassesAllowLiveNowList, "contentClassesAllowLiveNowList", Replace),
        FIELD(LiveNowTtl, "liveNowTtl"),
        FIELD(IsLiveEpisodesOnSeriesDetailsEnabled, "isLiveEpisodesOnSeriesDetailsEnabled"),
        FIELD(IsImaxConfigured, "isImaxEnabled"),
        LOCAL(SelectedImaxOption),
        FIELD(AreWatchlistSetTitlesSuppressed, "areWatchlistSetTitlesSuppressed")
    )

    bool IsImaxEnabled() const {
        // The test for an empty function comes first because calling an empty std::function
        // throws. Both branches end up as a QString, although the constant is a Latin-1 view.
        const QString selected =
            SelectedImaxOption ? SelectedImaxOption() : Constants::ConfigOptionDebugPanel;
        const bool isConfigured = selected == Constants::ConfigOptionDebugPanel;
        // "Config" passes the document's value on. With IsImaxConfigured false, "Enable" still
        // gives true; with it true, "Disable" gives false. Any other text, including "enable" in
        // lower case, also counts as off.
        return isConfigured ? IsImaxConfigured : selected == Constants::EnableOptionDebugPanel;
    }
};

// Switches for studio shows on the detail pages. All of them are off by default, so these features
// appear only after the document asks for them.
struct DetailsConfiguration : RecordOf<DetailsConfiguration> {
    bool IsStudioShowProgressEnabled = false;
    bool IsStudioShowResumeEnabled = false;
    bool AllowMultipleStudioShowSeasons = false;
    bool IsStudioShowRelatedEnabled = false;

    RECORD(
        FIELD(IsStudioShowProgressEnabled, "isStudioShowProgressEnabled", SkipNull),
        FIELD(IsStudioShowResumeEnabled, "isStudioShowResumeEnabled", SkipNull),
        FIELD(AllowMultipleStudioShowSeasons, "limitStudioShowSeasons", SkipNull),
        FIELD(IsStudioShowRelatedEnabled, "isStudioShowRelatedEnabled", SkipNull)
    )
};

// Holds the type keys that mark promotions, the switches for where they appear, and the names of
// the placeholders in their texts. Most switches are on by default; the two for early access are
// off, although their type keys are already filled in.
struct PromotionConfiguration : RecordOf<PromotionConfiguration> {
    QString ComingSoonTypeKey = "ComingSoon";
    QString NewlyAddedTypeKey = "NewlyAdded";
    bool IsSeriesNewlyAddedEnabled = true;
    bool IsSeriesComingSoonEnabled = true;
    bool IsMovieComingSoonEnabled = true;
    bool IsTrailerOrExtraCtaOnSeriesEnabled = true;
    bool IsTrailerOrExtraCtaOnMovieEnabled = true;
    bool IsComingSoonSeasonSubTypeEnabled = true;
    bool IsComingSoonSeriesSubTypeEnabled = true;
    bool IsComingSoonEpisodeSubTypeEnabled = true;
    QString SeasonSubType = "season";
    QString SeriesSubType = "series";
    QString EpisodeSubType = "episode";
    bool IsNewSeasonBadgingEnabled = true;
    // This key and those down to UpNextComingDateReplacerKey are names of placeholders, not values
    // to show. New and coming seasons both use "season_number", but the date is "date" in one text
    // and "sunriseDayOfWeek" in the up-next text, so the two date keys cannot be exchanged.
    QString NewSeasonNumberReplacerKey = "season_number";
    QString ComingSeasonNumberReplacerKey = "season_number";
    QString ComingDateReplacerKey = "date";
    QString UpNextComingDateReplacerKey = "sunriseDayOfWeek";
    bool IsEarlyAccessEnabled = false;
    QString EarlyAccessComingSoonTypeKey = "ComingSoonEarlyAccess";
    QString EarlyAccessTypeKey = "AvailableEarlyAccess";
    bool IsEarlyAccessGapPeriodEnabled = false;

    // The first two keys have no SkipNull, unlike the rest of the list. Take care not to level
    // this out by accident when editing the entries.
    RECORD(
        FIELD(ComingSoonTypeKey, "comingSoonTypeKey"),
        FIELD(NewlyAddedTypeKey, "newlyAddedTypeKey"),
        FIELD(IsSeriesNewlyAddedEnabled, "isSeriesNewlyAddedEnabled", SkipNull),
        FIELD(IsSeriesComingSoonEnabled, "isSeriesComingSoonEnabled", SkipNull),
        FIELD(IsMovieComingSoonEnabled, "isMovieComingSoonEnabled", SkipNull),
        FIELD(IsTrailerOrExtraCtaOnSeriesEnabled, "isTrailerOrExtraCtaOnSeriesEnabled", SkipNull),
        FIELD(IsTrailerOrExtraCtaOnMovieEnabled, "isTrailerOrExtraCtaOnMovieEnabled", SkipNull),
        FIELD(IsComingSoonSeasonSubTypeEnabled, "isComingSoonSeasonSubTypeEnabled", SkipNull),
        FIELD(IsComingSoonSeriesSubTypeEnabled, "isComingSoonSeriesSubTypeEnabled", SkipNull),
        FIELD(IsComingSoonEpisodeSubTypeEnabled, "isComingSoonEpisodeSubTypeEnabled", SkipNull),
        FIELD(SeasonSubType, "seasonSubType", SkipNull),
        FIELD(SeriesSubType, "seriesSubType", SkipNull),
        FIELD(EpisodeSubType, "episodeSubType", SkipNull),
        FIELD(IsNewSeasonBadgingEnabled, "isNewSeasonBadgingEnabled", SkipNull),
        FIELD(NewSeasonNumberReplacerKey, "newSeasonNumberReplacerKey", SkipNull),
        FIELD(ComingSeasonNumberReplacerKey, "comingSeasonNumberReplacerKey", SkipNull),
        FIELD(ComingDateReplacerKey, "comingDateReplacerKey", SkipNull),
        FIELD(UpNextComingDateReplacerKey, "upNextComingDateReplacerKey", SkipNull),
        FIELD(IsEarlyAccessEnabled, "isEarlyAccessEnabled", SkipNull),
        FIELD(EarlyAccessComingSoonTypeKey, "earlyAccessComingSoonTypeKey", SkipNull),
        FIELD(EarlyAccessTypeKey, "earlyAccessTypeKey", SkipNull),
        FIELD(IsEarlyAccessGapPeriodEnabled, "isEarlyAccessGapPeriodEnabled", SkipNull)
    )
};

// A tab of the search page: DictionaryKey is the key of its label, and Category is the value that
// identifies it. The constructor with two arguments leaves DisplayName empty, so a reader cannot
// rely on that text being there.
struct SearchCategory : RecordOf<SearchCategory> {
    SearchCategory() = default;
    SearchCategory(QString dictionaryKey, QString category)
        : DictionaryKey(std::move(dictionaryKey)),
          Category(std::move(category)) {}

    QString DictionaryKey;
    QString Category;
    QString DisplayName;

    // These names start with a capital letter, unlike those of the other records here. They have
    // to stay so to match the document.
    RECORD(
        FIELD(DictionaryKey, "DictionaryKey"), FIELD(Category, "Category"), FIELD(DisplayName, "DisplayName")
    )
};

// Settings for the search request and for the way its results are shown. The two result type keys
// tell ordinary hits from easter eggs, so they must match the texts in the service's answer
// exactly.
struct SearchConfiguration : RecordOf<SearchConfiguration> {
    int QueryPageSize = 30;
    QString RealResultTypeKey = "real";
    QString EasterEggResultTypeKey = "easter-egg";
    // The same three purposes as the default of DetailImagePurposes::TilePurposes, but held
    // separately, so search tiles can be changed on their own.
    List<QString> ResultsTilePurposes{"tile", "tile_keystone", "keystone"};
    bool IsSearchSuggestionsEnabled = true;
    // The same text as Constants::QuillonPartner, spelled out here again; a change to one does not
    // reach the other.
    QString Partner = "quillon";
    // One category exists by default. Its first argument is the dictionary key and its second the
    // category, and its display name stays empty.
    List<Ref<SearchCategory>> Categories{New<SearchCategory>("search_tab_ge_results", "ge")};

    // Both lists carry Replace, as do the lists of ContentConfiguration.
    RECORD(
        FIELD(QueryPageSize, "queryPageSize"),
        FIELD(RealResultTypeKey, "realResultTypeKey"),
        FIELD(EasterEggResultTypeKey, "easterEggResultTypeKey"),
        FIELD(ResultsTilePurposes, "resultsTilePurposes", Replace),
        FIELD(IsSearchSuggestionsEnabled, "isSearchSuggestionsEnabled"),
        FIELD(Partner, "partner"),
        FIELD(Categories, "categories", Replace)
    )
};

} // namespace Pryx::Config
