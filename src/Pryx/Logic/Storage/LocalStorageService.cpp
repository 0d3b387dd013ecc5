#include "LocalStorageService.h"

namespace Pryx::Logic {

void ViewedBy::Add(const QString& profileId) {
    constexpr qsizetype MaxTooltipStorageLength = 3900;
    if (Contains(profileId))
        return;
    const QString longer = profileIds_.Value() + ',' + profileId;
    profileIds_.SetValue(longer.size() > MaxTooltipStorageLength ? profileId : longer);
}

const QStringList LocalStorageService::ApiVersionKeys{
    "avatarsApiVersion",
    "becauseYouSetApiVersion",
    "collectionBySlugApiVersion",
    "completeCollectionBySlugApiVersion",
    "continueWatchingSeasonApiVersion",
    "continueWatchingSeriesApiVersion",
    "continueWatchingSetApiVersion",
    "continueWatchingVideoApiVersion",
    "curatedSetApiVersion",
    "kavoVideoApiVersion",
    "airingApiVersion",
    "liveNowApiVersion",
    "episodesApiVersion",
    "extrasApiVersion",
    "personalizedCuratedSetApiVersion",
    "relatedApiVersion",
    "recommendedSetApiVersion",
    "seriesBundleApiVersion",
    "siteSearchApiVersion",
    "trendingSetApiVersion",
    "upNextApiVersion",
    "videoBundleApiVersion",
    "watchlistApiVersion",
    "watchlistSetApiVersion",
};

} // namespace Pryx::Logic
