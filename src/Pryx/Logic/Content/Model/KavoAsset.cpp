/*
 * Turns catalogue JSON into typed assets and answers questions about the ones already read.
 * KavoAssets::Read hands each item to MakeAsset, which unwraps it, matches its type name against
 * the Kinds table and builds the record of that class. Most later questions, such as a tag, a
 * release, a label or a sport tag, go through FindByKey, and the getters above them add their own
 * fallbacks. Nothing found is an ordinary answer here, given as a null reference, a null string or
 * an empty optional.
 */
#include "KavoAsset.h"

#include "Pryx/Core/TextExtensions.h"

namespace Pryx::Logic {

// The first match in list order wins. An empty key finds nothing, even if an item's own text is
// empty too. Key is a separate parameter so that the member may be declared in a base class of T.
template <class T, class Key>
static Ref<T> FindByKey(const List<Ref<T>>& list, QString Key::* member, const QString& key) {
    for (const Ref<T>& item : list)
        if (!key.isEmpty() && Core::AreEqualIgnoringCase(MemberOf(item, member), key))
            return item;
    return {};
}

// Qt tells a null string from an empty one, although isEmpty() is true for both. The titles and
// descriptions promise an empty one.
static QString NeverNull(const QString& text) {
    return text.isNull() ? QString("") : text;
}

// ---- KavoAsset

QString KavoAsset::TextOf(TextType type, TextForm form, TextSource source) const {
    return NeverNull(Texts.Get(type, form, source));
}

// Names no source, unlike TextOf, which asks for the text of one given source.
QString KavoAsset::Title() const {
    return NeverNull(Texts.First(TextType::Title, TextForm::Full));
}

Ref<Tag> KavoAsset::GetTag(const QString& type) const {
    return FindByKey(Tags, &Tag::Type, type);
}

// Null when no art has this purpose or the art has no addresses. Only the first address counts;
// its regions are not looked at.
QString KavoAsset::VideoArtUri(const QString& purpose) const {
    const auto art = FindByKey(VideoArt, &Logic::VideoArt::Purpose, purpose);
    const auto urls = MemberOf(art, &Logic::VideoArt::MediaMetadata, &VideoArtMetadata::Urls);
    return urls.empty() ? QString() : MemberOf(urls[0], &VideoArtUrl::Url);
}

// ---- Titles

QString KavoTitle::EncodedFamilyId() const {
    // Only a null id lets the first of Families step in; an id that is present but empty is kept.
    const QString own = MemberOf(Family, &Logic::Family::EncodedFamilyId);
    return own.isNull() && !Families.empty() ? MemberOf(Families[0], &Logic::Family::EncodedFamilyId) : own;
}

Ref<Release> KavoTitle::GetRelease(const QString& type) const {
    return FindByKey(Releases, &Release::ReleaseType, type);
}

bool KavoTitle::HasFacet(const QString& label) const {
    const auto facets = MemberOf(MediaMetadata, &Logic::MediaMetadata::Facets);
    return bool(FindByKey(facets, &Facet::Label, label));
}

bool KavoTitle::HasLabel(const QString& value) const {
    return bool(FindByKey(Labels, &Label::Value, value));
}

// The year is the first four characters of the date's text, so a text that begins with 2019 gives
// 2019.
static std::optional<int> YearOf(const std::optional<DateTime>& date) {
    return date ? std::optional(date->ToText().left(4).toInt()) : std::nullopt;
}

std::optional<int> KavoSeries::ReleaseYear() const {
    const Ref<Release> original = GetRelease("original");
    const auto year = MemberOf(original, &Release::ReleaseYear);
    // A year stated by the original release wins over the year of its date. A series does not look
    // at tags, as a video does.
    return year ? year : YearOf(MemberOf(original, &Release::ReleaseDate));
}

// A trailer or clip of a studio show does not count, as its content type is not Full.
bool KavoMedia::IsStudioShow() const {
    return IsEpisode() && SeriesType == Logic::SeriesType::StudioShow &&
        ProgramContentType == Logic::ProgramContentType::Full;
}

// Zero stands for an unknown length, so callers cannot tell the two apart.
int KavoMedia::RunTimeInMilliseconds() const {
    return MemberOf(MediaMetadata, &Logic::MediaMetadata::RuntimeMillis).value_or(0);
}

// ---- Videos

KavoVideo::KavoVideo() {
    // A video has metadata from the start, even before anything is read into it.
    MediaMetadata = New<Logic::MediaMetadata>();
}

QString KavoVideo::EncodedFamilyId() const {
    const QString family = KavoTitle::EncodedFamilyId();
    // Third choice, after Family and the first of Families.
    return family.isNull() ? EncodedParentOf : family;
}

// The parent named by Family wins if it is not empty, then the first one in Families that is not
// null. The result is never null.
QString KavoVideo::ParentEncodedSeriesId() const {
    const auto parentOf = [](const Ref<Logic::Family>& family) {
        return MemberOf(family, &Logic::Family::ParentReference, &ParentReference::EncodedSeriesId);
    };
    if (const QString own = parentOf(Family); !own.isEmpty())
        return own;
    for (const auto& family : Families)
        if (const QString id = parentOf(family); !id.isNull())
            return id;
    return "";
}

std::optional<DateTime> KavoVideo::OriginalAirDate() const {
    // Once there is an original release its date is final, even when it is missing; the tag is
    // asked only when there is no such release.
    if (const Ref<Release> original = GetRelease("original"))
        return original->ReleaseDate;
    const Ref<Tag> tag = GetTag("originalAirDate");
    return tag ? DateTime::Parse(tag->Value) : std::nullopt;
}

std::optional<int> KavoVideo::ReleaseYear() const {
    const auto year = MemberOf(GetRelease("original"), &Release::ReleaseYear);
    // Through OriginalAirDate the year may also come from the tag, if there is no original
    // release.
    return year ? year : YearOf(OriginalAirDate());
}

bool KavoVideo::IsReplay() const {
    return ProgramType == Logic::ProgramType::Sports || IsStudioShow();
}

TimedTextSupportMode KavoVideo::TimedTextSupportMode() const {
    return IsReplay() ? Logic::TimedTextSupportMode::ClosedCaptions : Logic::TimedTextSupportMode::Subtitles;
}

// ---- Airings

Airing::Airing() {
    MediaMetadata = New<Logic::MediaMetadata>(MediaProductType::Live);
}

// Writes into the metadata object that the reference points to, so everyone who shares that object
// gets the new links.
bool Airing::ReplacePlaybackUrls(const List<Ref<HypermediaLink>>& links) {
    if (links.empty() || !MediaMetadata)
        return false;
    MediaMetadata->PlaybackUrls = links;
    return true;
}

// ---- Collections

QString GetParentCollectionGroupId(const List<Ref<CollectionGroupAssociation>>& associations) {
    for (const auto& association : associations)
        if (association && association->AssociationType == CollectionGroupAssociationType::Parent)
            return association->CollectionGroupId;
    return {};
}

Ref<SportTag> CollectionGroup::GetContentClassSportTag(const QString& contentClass) const {
    // Both choices are existing strings, so the reference binds to one of them without a copy.
    const QString& wanted = contentClass.isEmpty() ? ContentClass : contentClass;
    return IsBlank(wanted) ? nullptr : FindByKey(SportTags, &SportTag::Type, wanted);
}

// Asks first for a tag of the wanted class, then for an entity nested in the data of any tag. For
// "team", a tag of type "team" with data answers at once; otherwise the first tag whose data holds
// a readable "team" property does.
Ref<SportEntityDetail> CollectionGroup::FindSportEntityByContentClass(const QString& contentClass) const {
    const QString& wanted = contentClass.isEmpty() ? ContentClass : contentClass;
    if (IsBlank(wanted))
        return {};
    if (const auto own = MemberOf(GetContentClassSportTag(wanted), &SportTag::Data))
        return own;
    for (const auto& tag : SportTags)
        if (const auto data = MemberOf(tag, &SportTag::Data))
            if (const auto nested = data->GetNestedSportEntity(wanted))
                return nested;
    return {};
}

Ref<SportEntityDetail> SportEntityDetail::GetNestedSportEntity(const QString& kind) const {
    const Json* json = AdditionalProperties.Find(kind);
    if (!json)
        return {};
    // A broken entity is reported and counts as not found, so the search goes on with the next
    // tag.
    try {
        return FromJson<SportEntityDetail>(*json);
    } catch (const JsonFailure&) {
        Alert(
            "Exception deserializing SportEntityDetail for unsupported sport entity " + kind,
            Caught::Current()
        );
        return {};
    }
}

// ---- Lists

namespace {
struct Kind {
    const char* Name;
    const RecordType& (*Type)();
};
// A class can be read from a list only if it has a row here. Names are compared exactly, case
// included. Each class must derive from KavoAsset, because MakeAsset casts without a check.
constexpr Kind Kinds[] = {
    {"KavoVideo", &KavoVideo::StaticType},
    {"KavoSeries", &KavoSeries::StaticType},
    {"KavoSeason", &KavoSeason::StaticType},
    {"StandardCollection", &StandardCollection::StaticType},
    {"Avatar", &Avatar::StaticType},
    {"Airing", &Airing::StaticType},
};

const Json& TypeIn(const Json& item) {
    // Static because the function returns a reference, which must outlive the call.
    static const Json none;
    for (const Json& member : item.Members())
        if (member.Name.compare(u"type", Qt::CaseInsensitive) == 0)
            return member;
    return none;
}

// An item that names no type may be a wrapper around one that does.
const Json& Unwrap(const Json& item) {
    // Looks one level down and takes the first object with a type in text. If there is none, the
    // item itself goes back and MakeAsset drops it.
    if (TypeIn(item).IsNull())
        for (const Json& member : item.Members())
            if (member.GetKind() == Json::Kind::Object && TypeIn(member).IsText())
                return member;
    return item;
}

Ref<KavoAsset> MakeAsset(const Json& json) {
    const Json& item = Unwrap(json);
    const QString type = TypeIn(item).ToText();
    // An item without a type is dropped silently; only an unknown name or a failed read raises an
    // alert.
    if (type.isEmpty())
        return {};
    const auto kind = std::ranges::find(Kinds, type, [](const Kind& kind) { return QString(kind.Name); });
    if (kind == std::end(Kinds)) {
        Alert(QString("Unsupported KavoAsset type '%1'").arg(type.left(80)));
        return {};
    }
    try {
        return Ref<KavoAsset>(static_cast<KavoAsset*>(MakeRecord(kind->Type(), item).Get()));
    } catch (const JsonFailure&) {
        Alert("A title cannot be read", Caught::Current());
        return {};
    }
}
} // namespace

void KavoAssets::Read(const Json& json) {
    *this = {};
    // Null ends here, after the old items are gone.
    if (json.IsNull())
        return;
    Clear();
    const auto add = [this](const Json& item) {
        if (Ref<KavoAsset> asset = MakeAsset(item))
            Add(std::move(asset));
    };
    if (json.GetKind() == Json::Kind::Object)
        add(json);
    else
        std::ranges::for_each(json.Members(), add);
}

Json KavoAssets::Write() const {
    // A list that tests false is written as null, not as an empty array. Below, a null entry is
    // written as null and so keeps its place.
    if (!*this)
        return {};
    Json items = Json::Array();
    for (const auto& asset : *this)
        items.Add(asset ? ToJson(*asset) : Json());
    return items;
}

} // namespace Pryx::Logic
