#pragma once
// The queries by which content is asked for.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Config {

struct RestQueryConfiguration : RecordOf<RestQueryConfiguration> {
    RestQueryConfiguration() = default;
    RestQueryConfiguration(QString apiVersion, QString queryId)
        : ApiVersion(std::move(apiVersion)),
          QueryId(std::move(queryId)) {}

    QString ApiVersion;
    QString QueryId;

    RECORD(FIELD(ApiVersion, "apiVersion", SkipNull), FIELD(QueryId, "queryId", SkipNull))
};

struct RestConfiguration : RecordOf<RestConfiguration> {
    Ref<RestQueryConfiguration> AddToWatchlist = New<RestQueryConfiguration>("5.0", "putItemInWatchlist");
    Ref<RestQueryConfiguration> AddToWatchlist_Legacy = New<RestQueryConfiguration>("5.0", "addToWatchlist");
    Ref<RestQueryConfiguration> Avatars = New<RestQueryConfiguration>("5.0", "getAvatars");
    Ref<RestQueryConfiguration> CollectionByGroupId =
        New<RestQueryConfiguration>("5.1", "getCollectionByGroupId");
    Ref<RestQueryConfiguration> CollectionBySlug = New<RestQueryConfiguration>("5.1", "getCollection");
    Ref<RestQueryConfiguration> CompleteCollectionByGroupId =
        New<RestQueryConfiguration>("5.1", "getCompleteCollectionByGroupId");
    Ref<RestQueryConfiguration> CompleteCollectionBySlug =
        New<RestQueryConfiguration>("5.1", "getCompleteStandardCollection");
    Ref<RestQueryConfiguration> PersonalizedSeriesBundle = New<RestQueryConfiguration>("5.0", "getCWSeries");
    Ref<RestQueryConfiguration> PersonalizedSeriesBundleWithBookmark =
        New<RestQueryConfiguration>("5.0", "getCWSeriesWithBookmark");
    Ref<RestQueryConfiguration> ContinueWatchingSeason = New<RestQueryConfiguration>("5.0", "getCWSeason");
    Ref<RestQueryConfiguration> ContinueWatchingSeasonWithBookmark =
        New<RestQueryConfiguration>("5.0", "getCWSeasonWithBookmark");
    Ref<RestQueryConfiguration> ContinueWatchingSet = New<RestQueryConfiguration>("5.0", "getCWSet");
    Ref<RestQueryConfiguration> ContinueWatchingSetWithBookmark =
        New<RestQueryConfiguration>("5.0", "getCWSetWithBookmark");
    Ref<RestQueryConfiguration> PersonalizedProgramBundle = New<RestQueryConfiguration>("5.0", "getCWVideo");
    Ref<RestQueryConfiguration> PersonalizedProgramBundleWithBookmark =
        New<RestQueryConfiguration>("5.0", "getCWVideoWithBookmark");
    Ref<RestQueryConfiguration> KavoVideo = New<RestQueryConfiguration>("5.0", "getKavoVideo");
    Ref<RestQueryConfiguration> Airing = New<RestQueryConfiguration>("5.0", "getAiring");
    Ref<RestQueryConfiguration> LiveNow = New<RestQueryConfiguration>("5.0", "getLiveNow");
    Ref<RestQueryConfiguration> Episodes = New<RestQueryConfiguration>("5.0", "getKavoEpisodes");
    Ref<RestQueryConfiguration> Extras = New<RestQueryConfiguration>("5.0", "getKavoExtras");
    Ref<RestQueryConfiguration> ProgramBundle = New<RestQueryConfiguration>("5.0", "getKavoProgramBundle");
    Ref<RestQueryConfiguration> RelatedForSeries =
        New<RestQueryConfiguration>("5.1", "getRelatedItemsForSeries");
    Ref<RestQueryConfiguration> RelatedForVideo =
        New<RestQueryConfiguration>("5.1", "getRelatedItemsForVideo");
    Ref<RestQueryConfiguration> RemoveFromWatchlist =
        New<RestQueryConfiguration>("5.0", "deleteItemFromWatchlist");
    Ref<RestQueryConfiguration> RemoveFromWatchlist_Legacy =
        New<RestQueryConfiguration>("5.0", "deleteFromWatchlist");
    Ref<RestQueryConfiguration> SeriesBundle = New<RestQueryConfiguration>("5.1", "getKavoSeriesBundle");
    Ref<RestQueryConfiguration> SetBySetId = New<RestQueryConfiguration>("5.1", "getSet");
    Ref<RestQueryConfiguration> SiteSearch = New<RestQueryConfiguration>("5.0", "getSiteSearch");
    Ref<RestQueryConfiguration> UpNext = New<RestQueryConfiguration>("5.0", "getUpNext");
    Ref<RestQueryConfiguration> VideoBundle = New<RestQueryConfiguration>("5.1", "getKavoVideoBundle");

    RECORD(
        FIELD(AddToWatchlist, "AddToWatchlist"),
        FIELD(AddToWatchlist_Legacy, "AddToWatchlist_Legacy"),
        FIELD(Avatars, "Avatars"),
        FIELD(CollectionByGroupId, "CollectionByGroupId"),
        FIELD(CollectionBySlug, "CollectionBySlug"),
        FIELD(CompleteCollectionByGroupId, "CompleteCollectionByGroupId"),
        FIELD(CompleteCollectionBySlug, "CompleteCollectionBySlug"),
        FIELD(PersonalizedSeriesBundle, "PersonalizedSeriesBundle"),
        FIELD(PersonalizedSeriesBundleWithBookmark, "PersonalizedSeriesBundleWithBookmark"),
        FIELD(ContinueWatchingSeason, "ContinueWatchingSeason"),
        FIELD(ContinueWatchingSeasonWithBookmark, "ContinueWatchingSeasonWithBookmark"),
        FIELD(ContinueWatchingSet, "ContinueWatchingSet"),
        FIELD(ContinueWatchingSetWithBookmark, "ContinueWatchingSetWithBookmark"),
        FIELD(PersonalizedProgramBundle, "PersonalizedProgramBundle"),
        FIELD(PersonalizedProgramBundleWithBookmark, "PersonalizedProgramBundleWithBookmark"),
        FIELD(KavoVideo, "KavoVideo"),
        FIELD(Airing, "Airing"),
        FIELD(LiveNow, "LiveNow"),
        FIELD(Episodes, "Episodes"),
        FIELD(Extras, "Extras"),
        FIELD(ProgramBundle, "ProgramBundle"),
        FIELD(RelatedForSeries, "RelatedForSeries"),
        FIELD(RelatedForVideo, "RelatedForVideo"),
        FIELD(RemoveFromWatchlist, "RemoveFromWatchlist"),
        FIELD(RemoveFromWatchlist_Legacy, "RemoveFromWatchlist_Legacy"),
        FIELD(SeriesBundle, "SeriesBundle"),
        FIELD(SetBySetId, "SetBySetId"),
        FIELD(SiteSearch, "SiteSearch"),
        FIELD(UpNext, "UpNext"),
        FIELD(VideoBundle, "VideoBundle")
    )
};

struct GraphQlQueryConfiguration : RecordOf<GraphQlQueryConfiguration> {
    std::optional<TimeSpan> QueryResultsTtl;
    QString Query;
    std::optional<bool> IsPersistedQuery;
    Dict<Json> Variables;

    RECORD(
        FIELD(QueryResultsTtl, "queryResultsTtl"),
        FIELD(Query, "query"),
        FIELD(IsPersistedQuery, "isPersistedQuery"),
        FIELD(Variables, "variables", SkipNull)
    )
};

struct GraphQlConfiguration : RecordOf<GraphQlConfiguration> {
    TimeSpan DefaultQueryResultsTtl = 30s;
    Dict<Ref<GraphQlQueryConfiguration>> QueryOverrides;
    Dict<QString> FragmentOverrides;

    RECORD(
        FIELD(DefaultQueryResultsTtl, "defaultQueryResultsTtl"),
        FIELD(QueryOverrides, "queryOverrides", SkipNull),
        FIELD(FragmentOverrides, "fragmentOverrides", SkipNull)
    )
};

} // namespace Pryx::Config
