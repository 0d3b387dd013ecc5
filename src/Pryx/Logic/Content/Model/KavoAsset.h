/*
 * Declares the records that catalogue JSON is read into, and the questions the rest of the program
 * asks of them. Each RECORD ties members to their JSON keys, and a derived record adds its own
 * fields to those of its base. KavoAssets reads a mixed list, where an item's type decides which
 * class is built; after that, callers can work through KavoAsset or KavoMedia, whose virtual
 * methods hide the differences between videos and airings. Records that do not derive from
 * KavoAsset, such as channels, airing summaries and collection groups, are parts of other answers
 * and cannot be items of that list.
 */
#pragma once
// What the catalogue holds: films, episodes, series, seasons, live airings, collections and avatars.
//
//     KavoAsset ─┬─ KavoTitle ─┬─ KavoMedia ─┬─ KavoVideo     a film, an episode, an extra, a replay
//                │             │             └─ Airing        on a channel at its time
//                │             └─ KavoSeries
//                ├─ KavoSeason
//                ├─ StandardCollection                        a page of its own
//                └─ Avatar
//
// They are read once, on a worker, and then shared between all lists: never change one that others may have.
// What a screen shows of them that needs texts or settings comes from AssetTexts and AssetPictures.

#include "Bookmarks.h"
#include "CommonRecords.h"
#include "KavoImages.h"
#include "KavoText.h"
#include "Sports.h"

namespace Pryx::Logic {

// Names and wire texts pair up by position, so both lists must keep the same order and length:
// Extra is "supplement", Short is "short-form", and the airing state "D" is Deleted. In
// EventState, None is a value with a wire text of its own and differs from Unknown.
// TimedTextSupportMode has no wire texts, as it is worked out by code and is not a field of these
// records.
ENUM(ProgramType, Unknown, Episode, Movie, Extra, Short, Promotional, Sports)
WIRE(ProgramType, "Unknown", "episode", "movie", "supplement", "short-form", "promotional", "sports")
FALLBACK(ProgramType, Unknown)
ENUM(SeriesType, Unknown, StudioShow, Standard)
WIRE(SeriesType, "Unknown", "studio-show", "standard")
FALLBACK(SeriesType, Unknown)
ENUM(ProgramContentType, Unknown, Full, Trailer, Clip, Bonus, EasterEgg, Audio)
WIRE(ProgramContentType, "Unknown", "FULL", "TRAILER", "CLIP", "BONUS", "EASTER-EGG", "AUDIO")
FALLBACK(ProgramContentType, Unknown)
ENUM(EventState, Unknown, None, Pre, Mid, Post)
WIRE(EventState, "Unknown", "NONE", "PRE", "MID", "POST")
FALLBACK(EventState, Unknown)
ENUM(AiringState, Undefined, Active, Deleted)
WIRE(AiringState, "Undefined", "A", "D")
FALLBACK(AiringState, Undefined)
ENUM(TimedTextSupportMode, ClosedCaptions, Subtitles, None)

// ---- All

struct VideoArtUrl : RecordOf<VideoArtUrl> {
    List<QString> Regions;
    QString Url;

    RECORD(FIELD(Regions, "regions"), FIELD(Url, "url"))
};

struct VideoArtMetadata : RecordOf<VideoArtMetadata> {
    // Order matters: KavoAsset::VideoArtUri takes the first entry.
    List<Ref<VideoArtUrl>> Urls;

    RECORD(FIELD(Urls, "urls", SkipBroken))
};

struct VideoArt : RecordOf<VideoArt> { // a short loop in place of a picture
    // The key by which VideoArtUri finds the art, ignoring case.
    QString Purpose;
    // Not the metadata class that titles use under the same member name; this one holds only
    // addresses.
    Ref<VideoArtMetadata> MediaMetadata;

    RECORD(FIELD(Purpose, "purpose"), FIELD(MediaMetadata, "mediaMetadata"))
};

struct CallToAction : RecordOf<CallToAction> {
    KavoText Texts;

    // Asks for a title without naming a form or a source.
    QString Content() const { return Texts.First(TextType::Title); }

    RECORD(FIELD(Texts, "text"))
};

struct KavoAsset : RecordOf<KavoAsset> {
    // The id of an asset whose class has none of its own; see Id().
    QString ContentId;
    QString Type; // names the class in JSON
    QString InternalTitle;
    QString Badging; // the service's name of a badge: an originals badge where the settings allow it
    KavoText Texts;
    KavoImages Images;
    Ref<KavoParticipant> Participants;
    // The type is written with its namespace because the member has the same name, which hides the
    // type inside the class. Other members below do the same.
    Ref<Logic::CallToAction> CallToAction;
    // Pairs of type and value. KavoVideo, for one, takes its air date from a tag when there is no
    // original release.
    List<Ref<Tag>> Tags;
    List<Ref<AssetGroup>> Groups; // brands and franchises
    List<Ref<Logic::VideoArt>> VideoArt;

    // Which id counts depends on the class: a series gives its encoded series id, and an airing, a
    // season, an avatar and a collection give their own. A video keeps the content id.
    virtual QString Id() const { return ContentId; }

    // Empty when missing, never null.
    QString Title() const;
    // On an episode this is the name of the show, while SeriesProgramTitle gives the name of the
    // episode's own program.
    QString SeriesTitle() const { return TextOf(TextType::Title, TextForm::Full, TextSource::Series); }
    QString SeriesProgramTitle() const {
        return TextOf(TextType::Title, TextForm::Full, TextSource::Program);
    }
    // Each of these six fixes one length and one source, then goes through Description and TextOf,
    // which turn a missing text into an empty one.
    QString ProgramBriefDescription() const { return Description(TextForm::Brief, TextSource::Program); }
    QString ProgramMediumDescription() const { return Description(TextForm::Medium, TextSource::Program); }
    QString ProgramLongDescription() const { return Description(TextForm::Full, TextSource::Program); }
    QString SeriesBriefDescription() const { return Description(TextForm::Brief, TextSource::Series); }
    QString SeriesMediumDescription() const { return Description(TextForm::Medium, TextSource::Series); }
    QString SeriesLongDescription() const { return Description(TextForm::Full, TextSource::Series); }

    Ref<Tag> GetTag(const QString& type) const; // ignoring case
    // Unlike the titles, this may be null.
    QString VideoArtUri(const QString& purpose) const;

    RECORD(
        FIELD(Type, "type"),
        FIELD(ContentId, "contentId"),
        FIELD(InternalTitle, "internalTitle"),
        FIELD(Badging, "badging"),
        FIELD(Texts, "text"),
        FIELD(Images, "image"),
        FIELD(Participants, "participant"),
        FIELD(CallToAction, "callToAction"),
        FIELD(Tags, "tags", SkipBroken),
        FIELD(Groups, "groups", SkipBroken),
        FIELD(VideoArt, "videoArt", SkipBroken)
    )

private:
    QString TextOf(TextType type, TextForm form, TextSource source) const;
    QString Description(TextForm form, TextSource source) const {
        return TextOf(TextType::Description, form, source);
    }
};

// ---- What can be watched

struct KavoTitle : RecordOf<KavoTitle, KavoAsset> {
    // Serves as the id of a KavoSeries.
    QString EncodedSeriesId;
    // Unknown until read, so a title without this field is never taken for a studio show.
    Logic::SeriesType SeriesType = Logic::SeriesType::Unknown;
    Logic::TypedGenres TypedGenres;
    List<Ref<Rating>> Ratings;
    // Looked up by release type, such as "original" for dates and years or "broadcast" for
    // BroadcastRelease.
    List<Ref<Release>> Releases;
    // Stands in when Family has no id: the first entry gives the family id, and a video also looks
    // through all of them for a parent series.
    List<Ref<Logic::Family>> Families;
    Ref<Logic::Family> Family;
    // Videos and airings create one in their constructors. A series does not, so it may be null
    // there.
    Ref<Logic::MediaMetadata> MediaMetadata;
    Ref<Logic::MediaRights> MediaRights;
    List<Ref<Label>> Labels; // advisories and disclaimers

    // The class decides how far to look. The base tries Family and then the first of Families, a
    // video goes on to EncodedParentOf, and an airing stops at Family.
    virtual QString EncodedFamilyId() const;
    Ref<Release> GetRelease(const QString& type) const; // ignoring case
    bool HasFacet(const QString& label) const;          // ignoring case
    bool HasLabel(const QString& value) const;          // ignoring case

    RECORD(
        FIELD(EncodedSeriesId, "encodedSeriesId"),
        FIELD(SeriesType, "seriesType"),
        FIELD(TypedGenres, "typedGenres"),
        FIELD(Ratings, "ratings", SkipBroken),
        FIELD(Releases, "releases", SkipBroken),
        FIELD(Families, "families", SkipBroken),
        FIELD(Family, "family"),
        FIELD(MediaMetadata, "mediaMetadata", SkipNull),
        FIELD(MediaRights, "mediaRights"),
        FIELD(Labels, "labels", SkipBroken)
    )
};

struct KavoSeries : RecordOf<KavoSeries, KavoTitle> {
    // Not what Id() returns; that is EncodedSeriesId.
    QString SeriesId;
    // Optional, so that a missing year is not mistaken for the year 0.
    std::optional<int> SeasonsMinYear;
    std::optional<int> SeasonsMaxYear;

    QString Id() const override { return EncodedSeriesId; }
    // Empty when there is no original release, or when that release has neither a year nor a date.
    std::optional<int> ReleaseYear() const;

    RECORD(
        FIELD(SeriesId, "seriesId"),
        FIELD(SeasonsMinYear, "seasonsMinYear"),
        FIELD(SeasonsMaxYear, "seasonsMaxYear")
    )
};

// What can be played.
struct KavoMedia : RecordOf<KavoMedia, KavoTitle> {
    QString ProgramId;
    QString SeasonId;
    QString TargetLanguage;
    // With Unknown as the start value, IsEpisode and IsStudioShow are false until a type is read.
    Logic::ProgramType ProgramType = Logic::ProgramType::Unknown;
    Logic::ProgramContentType ProgramContentType = Logic::ProgramContentType::Unknown;
    // Optional here, whereas KavoSeason holds a plain number that starts at 0.
    std::optional<int> SeasonSequenceNumber;
    std::optional<int> EpisodeSequenceNumber;
    Logic::Milestones Milestones;
    Ref<SportEvent> SportsEvent;

    bool IsEpisode() const { return ProgramType == Logic::ProgramType::Episode; }
    bool IsStudioShow() const; // a whole episode of one
    // Has no guard against null; compare the titles, which are never null.
    QString MediaId() const { return MemberOf(MediaMetadata, &Logic::MediaMetadata::MediaId); }
    int RunTimeInMilliseconds() const;
    // Zero when the length is unknown, as RunTimeInMilliseconds gives 0 then.
    TimeSpan RunTime() const { return std::chrono::milliseconds(RunTimeInMilliseconds()); }

    // From here on the defaults are neutral answers, so that callers can ask any medium without
    // knowing its class. KavoVideo and Airing override those that differ for them.
    virtual QString TitleOrSeriesTitle() const { return Title(); }
    virtual bool IsReplay() const { return false; }
    virtual bool IsLinear() const { return false; }
    // The return type needs its namespace because the method bears the name of the enum.
    virtual Logic::TimedTextSupportMode TimedTextSupportMode() const {
        return Logic::TimedTextSupportMode::Subtitles;
    }
    // A video answers with its original air date, an airing with its start.
    virtual std::optional<DateTime> ReleaseDate() const { return {}; }
    virtual Ref<Release> BroadcastRelease() const { return {}; }
    virtual bool HasImaxVersion() const { return false; }
    virtual bool HasAlternateAspectRatio() const { return false; }

    RECORD(
        FIELD(ProgramId, "programId"),
        FIELD(SeasonId, "seasonId"),
        FIELD(TargetLanguage, "targetLanguage"),
        FIELD(ProgramType, "programType"),
        FIELD(ProgramContentType, "contentType"),
        FIELD(SeasonSequenceNumber, "seasonSequenceNumber"),
        FIELD(EpisodeSequenceNumber, "episodeSequenceNumber"),
        FIELD(Milestones, "milestone"),
        FIELD(SportsEvent, "event", SkipNull)
    )
};

struct KavoVideo : RecordOf<KavoVideo, KavoMedia> {
    KavoVideo();

    QString VideoId;
    // The last resort of EncodedFamilyId, used when neither Family nor Families gives an id.
    QString EncodedParentOf;
    QString OriginalLanguage;
    Ref<AssetMetadata> Meta; // what the service knows of this viewer

    // An episode goes by the name of its show; a film or an extra by its own.
    QString TitleOrSeriesTitle() const override { return IsEpisode() ? SeriesTitle() : Title(); }
    QString EncodedFamilyId() const override;
    QString ParentEncodedSeriesId() const;
    Ref<BookmarkUserMetadata> BookmarkData() const { return MemberOf(Meta, &AssetMetadata::BookmarkData); }
    std::optional<DateTime> OriginalAirDate() const;
    // Prefers the year stated by the original release and otherwise takes it from OriginalAirDate.
    std::optional<int> ReleaseYear() const;
    int ContinueWatchingTitleMaxLength() const { return IsEpisode() ? 2 : 3; } // lines on a tile

    // True for sports of any content type, but for a studio show only if it is a full episode.
    // TimedTextSupportMode follows this answer: captions for a replay, subtitles for the rest.
    bool IsReplay() const override;
    Logic::TimedTextSupportMode TimedTextSupportMode() const override;
    // So the fallback to the air date tag applies here too.
    std::optional<DateTime> ReleaseDate() const override { return OriginalAirDate(); }
    // Null when the video has no such release.
    Ref<Release> BroadcastRelease() const override { return GetRelease("broadcast"); }
    // The whole label must match, number included; only case is ignored. HasAlternateAspectRatio
    // works the same way with another label.
    bool HasImaxVersion() const override { return HasFacet("ImageAspectRatio=190"); }
    bool HasAlternateAspectRatio() const override { return HasFacet("ImageAspectRatio=133"); }

    RECORD(
        FIELD(VideoId, "videoId"),
        FIELD(EncodedParentOf, "encodedParentOf"),
        FIELD(OriginalLanguage, "originalLanguage"),
        FIELD(Meta, "meta")
    )
};

// ---- Live

struct KavoChannel : RecordOf<KavoChannel> {
    // A plain field, not the virtual Id() of the assets, since a channel is no asset.
    QString Id;
    QString Callsign;
    QString NetworkId;
    QString NetworkName;
    QString PartnerId;

    RECORD(
        FIELD(Id, "id"),
        FIELD(Callsign, "callsign"),
        FIELD(NetworkId, "networkId"),
        FIELD(NetworkName, "networkName"),
        FIELD(PartnerId, "partnerId")
    )
};

struct ChannelAvailability : RecordOf<ChannelAvailability> {
    QString Region;
    // Neither end is optional, so a missing one cannot be told from a default date.
    DateTime Appears;
    DateTime Expires;

    RECORD(FIELD(Region, "region"), FIELD(Appears, "appears", SkipNull), FIELD(Expires, "expires", SkipNull))
};

// The few fields that identify and time an airing. The media id stands here directly, while a full
// Airing reaches it through its metadata.
struct AiringSummary : RecordOf<AiringSummary> {
    QString AiringId;
    QString MediaId;
    DateTime StartDate;
    DateTime EndDate;

    RECORD(
        FIELD(AiringId, "airingId"),
        FIELD(MediaId, "mediaId"),
        FIELD(StartDate, "startDate", SkipNull),
        FIELD(EndDate, "endDate", SkipNull)
    )
};

struct Airing : RecordOf<Airing, KavoMedia> {
    // Creates the metadata as Live, where a video uses the default kind.
    Airing();

    QString AiringId;
    QString KavoContentId;
    // May be null, so check it before use.
    Ref<KavoChannel> Channel;
    // Not optional, so ReleaseDate below always holds a value, even if no start was read.
    DateTime StartDate;
    DateTime EndDate;
    Logic::EventState EventState = Logic::EventState::Unknown;
    AiringState State = AiringState::Undefined;
    // Decides IsLinear(). IsLiveBroadcast is a flag of its own and has no part in that.
    bool IsLinearBroadcast = false;
    bool IsLiveBroadcast = false;
    bool AddCaptions = false;
    bool CreateHighlights = false;
    bool RetainVod = false;
    QString AdRightsOwner;
    QString AlternateSource;
    QString ContentProtection;
    QString DistributionContext;
    QString FeedType;
    QString FeedSubtype;
    QString Source;

    QString Id() const override { return AiringId; }
    // Replaces the rule of KavoTitle: Families is not asked, and the result may be null.
    QString EncodedFamilyId() const override { return MemberOf(Family, &Logic::Family::EncodedFamilyId); }
    bool IsLinear() const override { return IsLinearBroadcast; }
    // Captions for every airing, live or not, without asking IsReplay as a video does.
    Logic::TimedTextSupportMode TimedTextSupportMode() const override {
        return Logic::TimedTextSupportMode::ClosedCaptions;
    }
    std::optional<DateTime> ReleaseDate() const override { return StartDate; }

    // False when there are no new ones; then the old ones stay.
    bool ReplacePlaybackUrls(const List<Ref<HypermediaLink>>& links);

    RECORD(
        FIELD(AiringId, "airingId"),
        FIELD(KavoContentId, "kavoContentId"),
        FIELD(Channel, "channel"),
        FIELD(StartDate, "startDate", SkipNull),
        FIELD(EndDate, "endDate", SkipNull),
        FIELD(EventState, "eventState"),
        FIELD(State, "state"),
        FIELD(IsLinearBroadcast, "linear", SkipNull),
        FIELD(IsLiveBroadcast, "liveBroadcast", SkipNull),
        FIELD(AddCaptions, "addCaptions", SkipNull),
        FIELD(CreateHighlights, "createHighlights", SkipNull),
        FIELD(RetainVod, "retainVod", SkipNull),
        FIELD(AdRightsOwner, "adRightsOwner"),
        FIELD(AlternateSource, "alternateSource"),
        FIELD(ContentProtection, "contentProtection"),
        FIELD(DistributionContext, "distributionContext"),
        FIELD(FeedType, "feedType"),
        FIELD(FeedSubtype, "feedSubtype"),
        FIELD(Source, "source")
    )
};

// Not an asset: it has no id and no texts, only times, state and what is needed for playback.
struct LiveNowAiring : RecordOf<LiveNowAiring> {
    DateTime StartDate;
    DateTime EndDate;
    // Created as Live from the start, just as the constructor of Airing does.
    Ref<Logic::MediaMetadata> MediaMetadata = New<Logic::MediaMetadata>(MediaProductType::Live);
    Logic::EventState EventState = Logic::EventState::Unknown;

    RECORD(
        FIELD(StartDate, "startDate", SkipNull),
        FIELD(EndDate, "endDate", SkipNull),
        FIELD(MediaMetadata, "mediaMetadata", SkipNull),
        FIELD(EventState, "eventState")
    )
};

// ---- The rest

struct KavoSeason : RecordOf<KavoSeason, KavoAsset> {
    QString SeasonId;
    QString SeriesId;
    QString SeasonNumber; // as shown
    // 0 also stands for a missing number.
    int SeasonSequenceNumber = 0;
    Ref<AssetMetadata> Meta;
    // Comes from its own key, "episodes_meta", and is about the episodes of the season; Meta above
    // comes from "meta".
    Ref<Metadata> EpisodesMetadata;

    QString Id() const override { return SeasonId; }

    RECORD(
        FIELD(SeasonId, "seasonId"),
        FIELD(SeriesId, "seriesId"),
        FIELD(SeasonNumber, "seasonNumber"),
        FIELD(SeasonSequenceNumber, "seasonSequenceNumber", SkipNull),
        FIELD(Meta, "meta"),
        FIELD(EpisodesMetadata, "episodes_meta")
    )
};

struct Avatar : RecordOf<Avatar, KavoAsset> {
    // What Id() returns. The two partner ids below play no part in it.
    QString AvatarId;
    QString PartnerCharacterId;
    QString PartnerContextId;

    QString Id() const override { return AvatarId; }

    RECORD(
        FIELD(AvatarId, "avatarId"),
        FIELD(PartnerCharacterId, "partnerCharacterId"),
        FIELD(PartnerContextId, "partnerContextId")
    )
};

// Only Parent has a use here: GetParentCollectionGroupId searches for it.
ENUM(CollectionGroupAssociationType, Unknown, Parent, Link)
FALLBACK(CollectionGroupAssociationType, Unknown)

struct CollectionGroupAssociation : RecordOf<CollectionGroupAssociation> {
    QString CollectionGroupId;
    CollectionGroupAssociationType AssociationType = CollectionGroupAssociationType::Unknown;

    RECORD(FIELD(CollectionGroupId, "collectionGroupId"), FIELD(AssociationType, "associationType"))
};

// The first parent in list order, or a null string when there is none. Null entries are passed
// over.
QString GetParentCollectionGroupId(const List<Ref<CollectionGroupAssociation>>& associations);

// What a page is, in every language and region.
struct CollectionGroup : RecordOf<CollectionGroup> {
    QString CollectionGroupId;
    QString Key;
    // Also the class that the two lookups below use when they are called without one.
    QString ContentClass; // the kind of page: "home", "brand", "team"
    List<Ref<Slug>> Slugs;
    List<Ref<CollectionGroupAssociation>> AssociatedCollectionGroups;
    // Order matters: if no tag of the wanted class has data, FindSportEntityByContentClass takes
    // the first nested entity it meets.
    List<Ref<SportTag>> SportTags;

    // For the given class of content, or the page's own.
    Ref<SportTag> GetContentClassSportTag(const QString& contentClass = {}) const;
    // Reaches further than GetContentClassSportTag, as it also looks inside the data of the other
    // tags. Nested entities are read from JSON at each call, so keep the result rather than ask
    // again.
    Ref<SportEntityDetail> FindSportEntityByContentClass(const QString& contentClass = {}) const;

    RECORD(
        FIELD(CollectionGroupId, "collectionGroupId"),
        FIELD(Key, "key"),
        FIELD(ContentClass, "contentClass"),
        FIELD(Slugs, "slugs", SkipBroken),
        FIELD(AssociatedCollectionGroups, "associatedCollectionGroups", SkipBroken),
        FIELD(SportTags, "sportTags", SkipBroken)
    )
};

struct StandardCollection : RecordOf<StandardCollection, KavoAsset> {
    QString CollectionId;
    // May be null. The sport tags and the class of the page are reached only through it.
    Ref<Logic::CollectionGroup> CollectionGroup;
    QString Subtype;
    // Separate from the list of the same name in CollectionGroup; either can be given to
    // GetParentCollectionGroupId.
    List<Ref<CollectionGroupAssociation>> AssociatedCollectionGroups;

    QString Id() const override { return CollectionId; }

    RECORD(
        FIELD(CollectionId, "collectionId"),
        FIELD(CollectionGroup, "collectionGroup"),
        FIELD(Subtype, "subtype"),
        FIELD(AssociatedCollectionGroups, "associatedCollectionGroups", SkipBroken)
    )
};

// ---- Lists of any of them

// An item of a kind that this version does not know, or that cannot be read, is left out with an alert. Items
// may be wrapped ({"hit": {…}}), and one alone may stand for the list.
struct KavoAssets : List<Ref<KavoAsset>> {
    using List::List;

    // Replaces what the list held, also when the JSON is null.
    void Read(const Json& json);
    // Writes a plain array. Wrappers met in reading are not restored, and a single item comes back
    // as an array of one.
    Json Write() const;
};

} // namespace Pryx::Logic
