#pragma once
// Answers of the service that are neither titles nor sets. The name under which an answer comes is the
// content service's concern.

#include "Bundles.h"
#include "LayoutSets.h"

namespace Pryx::Logic {

struct SearchQueryResponse : RecordOf<SearchQueryResponse> {
    QString ResultType;
    Ref<Metadata> Meta;
    KavoAssets Items;

    RECORD(FIELD(ResultType, "resultType"), FIELD(Meta, "meta"), FIELD(Items, "hits"))
};

// What a viewer has seen of a title, and whether it is on the watchlist.
struct PersonalizedBundle : RecordOf<PersonalizedBundle> {
    Ref<AdditionalLabels> Labels;
    Ref<WatchlistLabel> Watchlist;

    bool IsInWatchlist() const; // the labels know better

    RECORD(FIELD(Labels, "labels"), FIELD(Watchlist, "watchlist"))
};

struct PersonalizedProgramBundle : RecordOf<PersonalizedProgramBundle, PersonalizedBundle> {
    Ref<Bookmark> Resume;

    RECORD(FIELD(Resume, "resume"))
};

struct PersonalizedSeriesBundle : RecordOf<PersonalizedSeriesBundle, PersonalizedBundle> {
    Ref<KavoVideo> Resume; // the episode to go on with
    List<Ref<Bookmark>> EpisodesWithProgress;

    RECORD(FIELD(Resume, "resume"), FIELD(EpisodesWithProgress, "episodesWithProgress", SkipBroken))
};

struct ContinueWatchingSeason : RecordOf<ContinueWatchingSeason> {
    Dict<Ref<BookmarkUpsert>> Bookmarks; // by the episodes' content ids

    RECORD(FIELD(Bookmarks, "bookmarks"))
};

struct AvatarByAvatarId : RecordOf<AvatarByAvatarId> {
    Ref<Metadata> Meta;
    List<Ref<Avatar>> Avatars;

    RECORD(FIELD(Meta, "meta"), FIELD(Avatars, "avatars", SkipBroken))
};

struct WatchlistCounts : RecordOf<WatchlistCounts> { // of one change
    int Attempted = 0;
    int Succeeded = 0;

    RECORD(
        FIELD(Attempted, "additionsAttempted", SkipNull),
        FIELD(Succeeded, "additionsSucceeded", SkipNull),
        FIELD(Attempted, "deletionsAttempted", SkipNull | Alias),
        FIELD(Succeeded, "deletionsSucceeded", SkipNull | Alias)
    )
};

struct WatchlistResult : RecordOf<WatchlistResult> {
    Ref<WatchlistCounts> Metadata;

    RECORD(FIELD(Metadata, "meta"))
};

} // namespace Pryx::Logic
