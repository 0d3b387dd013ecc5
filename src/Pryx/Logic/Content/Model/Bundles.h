/*
 * Describes the nested answers for whole pages as records, each pairing its members with their
 * JSON names in a RECORD table. The bundles for a video and a series build on a common base with
 * related titles, extras and labels, and add their own title to it. Most parts are references that
 * can be null, so a reader has to check each level or go through MemberOf. The last records
 * describe what follows a video.
 */
#pragma once
// All that a details page or the player asks for at once: a title with its seasons, extras and what is like
// it.

#include "KavoAsset.h"

namespace Pryx::Logic {

struct KavoRelatedBundle : RecordOf<KavoRelatedBundle> {
    Ref<Metadata> Meta;
    QString ExperimentToken;
    KavoAssets Items;

    RECORD(FIELD(Meta, "meta"), FIELD(ExperimentToken, "experimentToken", NoSecret), FIELD(Items, "items"))
};

struct KavoVideosBundle : RecordOf<KavoVideosBundle> {
    Ref<Metadata> Meta;
    // The same shape serves for the extras of a title and the episodes of a series.
    List<Ref<KavoVideo>> Videos;

    RECORD(FIELD(Meta, "meta"), FIELD(Videos, "videos", SkipBroken))
};

struct KavoSeasonsBundle : RecordOf<KavoSeasonsBundle> {
    Ref<Metadata> Meta;
    // MemberOf(series->Seasons, &KavoSeasonsBundle::Seasons) gives this list, or an empty one when
    // the bundle is null.
    List<Ref<KavoSeason>> Seasons;

    RECORD(FIELD(Meta, "meta"), FIELD(Seasons, "seasons", SkipBroken))
};

// What the bundles of a video and of a series have in common.
struct KavoTitleBundle : RecordOf<KavoTitleBundle> {
    Ref<KavoRelatedBundle> Related;
    Ref<KavoVideosBundle> Extras;
    Ref<PromotionalLabel> Label;
    List<Ref<PromotionalLabel>> PromoLabels;

    RECORD(
        FIELD(Related, "related"),
        FIELD(Extras, "extras"),
        FIELD(Label, "label"),
        FIELD(PromoLabels, "promoLabels", SkipBroken)
    )
};

struct KavoVideoBundle : RecordOf<KavoVideoBundle, KavoTitleBundle> {
    // The table below lists only what is added; the common members are in the table of
    // KavoTitleBundle.
    Ref<KavoVideo> Video;

    RECORD(FIELD(Video, "video"))
};

struct KavoSeriesBundle : RecordOf<KavoSeriesBundle, KavoTitleBundle> {
    Ref<KavoSeries> Series;
    Ref<KavoSeasonsBundle> Seasons;
    Ref<KavoVideosBundle> Episodes; // the page fetches them and sets them

    // Episodes is LOCAL and has no JSON name, unlike its two neighbours, so it stays null until it
    // is set in code.
    RECORD(FIELD(Series, "series"), FIELD(Seasons, "seasons"), LOCAL(Episodes))
};

struct KavoProgramBundle : RecordOf<KavoProgramBundle> {
    // The type is qualified because the member has the same name and hides it inside the struct.
    Ref<Logic::Airing> Airing;
    List<Ref<Logic::Airing>> Airings;
    Ref<KavoVideo> Video;
    List<Ref<KavoVideo>> Videos;

    RECORD(
        FIELD(Airing, "airing"),
        FIELD(Airings, "airings", SkipBroken),
        FIELD(Video, "video"),
        FIELD(Videos, "videos", SkipBroken)
    )
};

struct EpisodeMeta : RecordOf<EpisodeMeta> {
    // Optional counts keep a missing value apart from a zero.
    std::optional<int> Hits;
    std::optional<int> EpisodePage;
    std::optional<int> EpisodePageSize;
    std::optional<int> MaxHitsPerSeason;
    std::optional<int> PageSize;
    std::optional<int> Offset;

    // These names use underscores, unlike the camel case of the other tables here; they must match
    // the service's spelling.
    RECORD(
        FIELD(Hits, "hits"),
        FIELD(EpisodePage, "episode_page"),
        FIELD(EpisodePageSize, "episode_page_size"),
        FIELD(MaxHitsPerSeason, "max_hits_per_season"),
        FIELD(PageSize, "page_size"),
        FIELD(Offset, "offset")
    )
};

struct KavoEpisodes : RecordOf<KavoEpisodes> {
    Ref<EpisodeMeta> Meta;
    List<Ref<KavoVideo>> Videos;

    RECORD(FIELD(Meta, "meta"), FIELD(Videos, "videos", SkipBroken))
};

// ---- After the video

ENUM(UpNextType, Sequential, Recommendation, Stop, SneakPeek, Unknown)
WIRE(UpNextType, "sequential", "recommendation", "stop", "sneak-peek", "Unknown")
FALLBACK(UpNextType, Unknown)

struct UpNextItem : RecordOf<UpNextItem> {
    Logic::ProgramType ProgramType = Logic::ProgramType::Unknown;

    RECORD(FIELD(ProgramType, "programType"))
};

struct UpNextParentItem : RecordOf<UpNextParentItem> {
    // Null on its own account or because ParentItemTo is null; MemberOf gives a null reference in
    // both cases.
    Ref<Availability> CurrentAvailability;

    RECORD(FIELD(CurrentAvailability, "currentAvailability"))
};

struct UpNextResult : RecordOf<UpNextResult> {
    Ref<Metadata> Meta;
    // Starts as Unknown, so a result that was never filled does not pass for one of the real
    // kinds.
    Logic::UpNextType UpNextType = Logic::UpNextType::Unknown;
    Ref<UpNextItem> ItemFrom;
    Ref<UpNextItem> ItemTo;
    Ref<UpNextParentItem> ParentItemTo;
    KavoAssets Items;
    QString ExperimentToken;

    RECORD(
        FIELD(Meta, "meta"),
        FIELD(UpNextType, "upNextType"),
        FIELD(ItemFrom, "itemFrom"),
        FIELD(ItemTo, "itemTo"),
        FIELD(ParentItemTo, "parentItemTo"),
        FIELD(Items, "items", SkipNull),
        FIELD(ExperimentToken, "experimentToken", NoSecret)
    )
};

} // namespace Pryx::Logic
