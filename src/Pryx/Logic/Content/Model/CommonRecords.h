/*
 * Holds the building blocks that the larger title records are made of, from tracks and media to
 * ratings, people and list positions. Records derived from RecordOf pair members with JSON names
 * in a table, while people and genres are plain structs in lists that read and write themselves.
 * References may be null and optionals unset, and MemberOf walks such chains without a check at
 * each step. Enum members have explicit starting values.
 */
#pragma once
// The small records that titles carry: what can be played, ratings, releases, families, tags.
// Whatever the service leaves out stays empty; MemberOf reads through several of them. Titles come by the
// hundred: what each of them has many of is a plain value in a list.

#include "CustomJson.h"

namespace Pryx::Logic {

// MemberOf(video->Meta, &AssetMetadata::Labels, &AdditionalLabels::PromoLabels): the last member, or an empty
// one when something on the way is absent.
template <class T, class Owner, class Member>
Member MemberOf(const Ref<T>& from, Member Owner::* member) {
    // Returns by value, so a list is copied on each call. A caller cannot tell a null record from
    // an empty member. T and Owner are separate because a pointer to an inherited member names the
    // base: &KavoVideoBundle::Related belongs to KavoTitleBundle, and one shared parameter would
    // fail to deduce.
    return from ? from.Get()->*member : Member{};
}

template <class T, class Owner, class Member, class... More>
auto MemberOf(const Ref<T>& from, Member Owner::* member, More... more) {
    // Each call uses up one member pointer and passes the result on, so every member but the last
    // has to be a Ref. A null travels down the chain as an empty Ref: if Labels is null, the next
    // step gets a null Ref<AdditionalLabels> and returns an empty PromoLabels.
    return MemberOf(from ? from.Get()->*member : Member{}, more...);
}

// ---- Media

ENUM(MediaProductType, Unknown, Vod, Live)
WIRE(MediaProductType, "Unknown", "VOD", "LIVE")
FALLBACK(MediaProductType, Unknown)
ENUM(MediaState, Unknown, On, Off)
WIRE(MediaState, "Unknown", "ON", "OFF")
FALLBACK(MediaState, Unknown)
ENUM(MediaFormat, StandardDefinition, HighDefinition, UltraHighDefinition, Unknown)
WIRE(MediaFormat, "SD", "HD", "UHD", "Unknown")
FALLBACK(MediaFormat, Unknown)
ENUM(MediaFeature, Hdr, Hdr10, DolbyVision, Unknown)
WIRE(MediaFeature, "HDR", "HDR_10", "DOLBY_VISION", "Unknown")
FALLBACK(MediaFeature, Unknown)
ENUM(AudioTrackFeature, DolbyAtmos, Dolby20, Dolby51, Dolby71, Unknown)
WIRE(AudioTrackFeature, "DOLBY_ATMOS", "DOLBY_20", "DOLBY_51", "DOLBY_71", "Unknown")
FALLBACK(AudioTrackFeature, Unknown)
ENUM(AudioTrackType, Primary, DescriptiveAudio, Unknown)
WIRE(AudioTrackType, "PRIMARY", "NARRATION", "Unknown")
FALLBACK(AudioTrackType, Unknown)
ENUM(TimedTextTrackType, Normal, Forced, Sdh, ClosedCaptions, Unknown)
WIRE(TimedTextTrackType, "NORMAL", "FORCED", "SDH", "CC", "Unknown")
FALLBACK(TimedTextTrackType, Unknown)

struct AudioTrackModel : RecordOf<AudioTrackModel> {
    QString Language;
    QString Name;
    QString RenditionName;
    // Without the initializer a new track could hold an indeterminate value.
    AudioTrackType TrackType = AudioTrackType::Unknown;
    // Plain enum values in the list, so there is no null entry to check for, unlike in the lists
    // of Ref.
    List<AudioTrackFeature> Features;

    RECORD(
        FIELD(Language, "language"),
        FIELD(Name, "name"),
        FIELD(RenditionName, "renditionName"),
        FIELD(TrackType, "trackType"),
        FIELD(Features, "features")
    )
};

struct TimedTextTrackModel : RecordOf<TimedTextTrackModel> {
    QString Language;
    QString Name;
    QString RenditionName;
    TimedTextTrackType TrackType = TimedTextTrackType::Unknown;

    RECORD(
        FIELD(Language, "language"),
        FIELD(Name, "name"),
        FIELD(RenditionName, "renditionName"),
        FIELD(TrackType, "trackType")
    )
};

struct Param : RecordOf<Param> {
    QString Name;
    QString Description;

    RECORD(FIELD(Name, "name"), FIELD(Description, "description"))
};

struct HypermediaLink : RecordOf<HypermediaLink> {
    QString Rel;
    QString Href; // a template when Templated: "https://…/{scenario}"
    // When false, Href holds no placeholders to fill in and can be used as it stands.
    bool Templated = false;
    List<Ref<Param>> Params;

    RECORD(
        FIELD(Rel, "rel"),
        FIELD(Href, "href"),
        FIELD(Templated, "templated", SkipNull),
        FIELD(Params, "params", SkipBroken)
    )
};

struct Facet : RecordOf<Facet> {
    QString Label;

    RECORD(FIELD(Label, "label"))
};

struct MediaMetadata : RecordOf<MediaMetadata> {
    MediaMetadata() = default;
    // Explicit, so that a product type does not silently turn into a whole record; the other
    // members keep the defaults below.
    explicit MediaMetadata(MediaProductType productType) : ProductType(productType) {}

    QString MediaId;
    // Starts as Vod rather than Unknown, so a default-built record counts as on demand.
    MediaProductType ProductType = MediaProductType::Vod;
    // Starts as Off: a medium counts as on only after something has said so.
    MediaState State = MediaState::Off;
    MediaFormat Format = MediaFormat::Unknown;
    List<MediaFeature> Features;
    // In milliseconds, whereas BookmarkUpsert counts its runtime in seconds: 5400000 here is 5400
    // there. Unset means unknown, not zero.
    std::optional<int> RuntimeMillis;
    // Zero stands for no ratio given; test for it before dividing by it.
    double ActiveAspectRatio = 0;
    List<Ref<Facet>> Facets;
    List<Ref<HypermediaLink>> PlaybackUrls;
    List<Ref<AudioTrackModel>> AudioTracks;
    List<Ref<TimedTextTrackModel>> TimedTextTracks;

    RECORD(
        FIELD(MediaId, "mediaId"),
        FIELD(ProductType, "productType", SkipNull),
        FIELD(State, "state", SkipNull),
        FIELD(Format, "format", SkipNull),
        FIELD(Features, "features", SkipNull),
        FIELD(RuntimeMillis, "runtimeMillis"),
        FIELD(ActiveAspectRatio, "activeAspectRatio", SkipNull),
        FIELD(Facets, "facets", SkipNull | SkipBroken),
        FIELD(PlaybackUrls, "playbackUrls", SkipNull | SkipBroken),
        FIELD(AudioTracks, "audioTracks", SkipNull | SkipBroken),
        FIELD(TimedTextTracks, "captions", SkipNull | SkipBroken)
    )
};

struct MediaRights : RecordOf<MediaRights> {
    // Three states: unset is not the same as false, so choose on purpose what a missing answer
    // means.
    std::optional<bool> PconBlocked; // by parental controls

    RECORD(FIELD(PconBlocked, "pconBlocked"))
};

struct Availability : RecordOf<Availability> {
    QString Region;
    // Each date may be missing by itself; test it before comparing it with the present time.
    std::optional<DateTime> Appears;
    std::optional<DateTime> Expires;
    std::optional<DateTime> MinPromotionalStartDate;

    RECORD(
        FIELD(Region, "region"),
        FIELD(Appears, "appears"),
        FIELD(Expires, "expires"),
        FIELD(MinPromotionalStartDate, "minPromotionalStartDate")
    )
};

// ---- What is said about a title

struct Release : RecordOf<Release> {
    QString ReleaseType; // "original", "broadcast"
    // Year and date are read independently and neither is derived from the other, so one may be
    // set without the other.
    std::optional<int> ReleaseYear;
    std::optional<DateTime> ReleaseDate;
    QString ReleaseOrg;

    RECORD(
        FIELD(ReleaseType, "releaseType"),
        FIELD(ReleaseYear, "releaseYear"),
        FIELD(ReleaseDate, "releaseDate"),
        FIELD(ReleaseOrg, "releaseOrg", SkipNull)
    )
};

struct Rating : RecordOf<Rating> {
    QString Value;
    QString System;
    QString Description;
    QString FilingNumber;
    List<QString> Advisories;

    RECORD(
        FIELD(Value, "value"),
        FIELD(System, "system"),
        FIELD(Description, "description"),
        FIELD(FilingNumber, "filingNumber"),
        FIELD(Advisories, "advisories")
    )
};

struct Participant {
    // Participants::Read fills this struct with designated initializers, which must follow the
    // order of declaration; moving a member here means moving it there too.
    QString DisplayName;
    std::optional<int> Order;
    QString ParticipantId;
    QString SortName;
    QString Role;
};

struct Participants : List<Participant> {
    // Having Read and a Write that returns Json satisfies HasCustomJson, so CodecFor hands the
    // whole array to these two methods. Changing either signature would take the type out of that
    // codec.
    void Read(const Json& json);
    Json Write() const;
};

struct KavoParticipant : RecordOf<KavoParticipant> {
    Participants Actors;
    Participants Creators;
    Participants Directors;
    Participants Executives;
    Participants Producers;

    // The JSON names are singular although each holds a list.
    RECORD(
        FIELD(Actors, "actor"),
        FIELD(Creators, "creator"),
        FIELD(Directors, "director"),
        FIELD(Executives, "executive"),
        FIELD(Producers, "producer")
    )
};

struct TypedGenre {
    // TypedGenres::Read fills the members by position, and all three are QString: swapping two
    // here would still compile and put the values in the wrong places.
    QString GenreId; // its name in the user's language comes from the texts
    QString Type;
    QString Name;
};

struct TypedGenres : List<TypedGenre> {
    // Replaces the whole list; it does not add to what was there.
    void Read(const Json& json);
    Json Write() const;
};

struct Tag : RecordOf<Tag> {
    QString Type;
    QString Value;
    QString DisplayName;

    RECORD(FIELD(Type, "type"), FIELD(Value, "value"), FIELD(DisplayName, "displayName"))
};

struct Keyword : RecordOf<Keyword> {
    QString Type;
    QString Value;

    RECORD(FIELD(Type, "type"), FIELD(Value, "value"))
};

struct Label : RecordOf<Label> {
    QString Region;
    QString Value;

    RECORD(FIELD(Region, "region"), FIELD(Value, "value"))
};

// ---- How titles belong together

struct ParentReference : RecordOf<ParentReference> {
    QString EncodedProgramId;
    QString EncodedSeasonId;
    QString EncodedSeriesId;
    QString ProgramId;
    QString SeasonId;

    RECORD(
        FIELD(EncodedProgramId, "encodedProgramId"),
        FIELD(EncodedSeasonId, "encodedSeasonId"),
        FIELD(EncodedSeriesId, "encodedSeriesId"),
        FIELD(ProgramId, "programId"),
        FIELD(SeasonId, "seasonId")
    )
};

struct Family : RecordOf<Family> {
    QString EncodedFamilyId;
    bool IsParent = false;
    // Null when the service names no parent, so check it before reading ids from it. Qualified
    // because the member hides the type of the same name.
    Ref<Logic::ParentReference> ParentReference;

    RECORD(
        FIELD(EncodedFamilyId, "encodedFamilyId"),
        FIELD(IsParent, "parent", SkipNull),
        FIELD(ParentReference, "parentRef")
    )
};

// The names in WIRE stand in the order of the enumerators here, so a new group has to go in the
// same place in both lists.
ENUM(AssetGroupType, Unknown, StorefrontBrand, StorefrontSubBrand, Franchise)
WIRE(
    AssetGroupType,
    "unknown",
    "quillonPlusStorefrontBrand",
    "quillonPlusStorefrontSubBrand",
    "quillonPlusFranchise"
)
FALLBACK(AssetGroupType, Unknown)

struct AssetGroup : RecordOf<AssetGroup> {
    QString PartnerGroupId;
    AssetGroupType Type = AssetGroupType::Unknown;
    QString Name;

    RECORD(FIELD(PartnerGroupId, "partnerGroupId"), FIELD(Type, "type"), FIELD(Name, "name"))
};

struct Slug : RecordOf<Slug> {
    QString Language;
    QString Value;

    RECORD(FIELD(Language, "language"), FIELD(Value, "value"))
};

// Which part of a list this is.
struct Metadata : RecordOf<Metadata> {
    // All three are optional, so paging code must decide what a missing count means before doing
    // sums with it.
    std::optional<int> Hits; // in the whole list
    std::optional<int> PageSize;
    std::optional<int> Offset;

    RECORD(FIELD(Hits, "hits"), FIELD(PageSize, "page_size"), FIELD(Offset, "offset"))
};

// The base of what editors make: collections and sets.
struct CmsItem : RecordOf<CmsItem> {
    // Records built on this one inherit these members and need to list only their own in their
    // tables.
    QString ContentId;
    QString Type;
    List<Ref<Tag>> Tags;

    RECORD(FIELD(ContentId, "contentId"), FIELD(Type, "type"), FIELD(Tags, "tags", SkipBroken))
};

} // namespace Pryx::Logic
