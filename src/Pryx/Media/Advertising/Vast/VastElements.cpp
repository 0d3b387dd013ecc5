/*
 * Turns the XML elements of an ad into model objects. Static tables, built on first use, map child
 * paths and attributes to fields, each through a conversion rule. Load makes a new object from a
 * table, while Fill adds to one that another function has begun, which is how inline ads and
 * wrappers share their common parts. The rule chosen for a field decides whether bad text is a
 * failure or just an absent value. Nothing here catches a failure, so it ends the load and reaches
 * the caller.
 */
#include "VastElements.h"

#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Media/Advertising/Xml/XmlFields.h"

namespace Pryx::Media::Advertising::Vast {

using namespace Xml;

// ---- Values

static QString OrEmpty(const QString& text) {
    // Null marks a missing text; a field read with this rule no longer tells missing from empty.
    return text.isNull() ? "" : text;
}

// Unwraps the result of a rule, or throws with the text in the message, cut to 40 characters so
// that a long element does not fill it.
template <class Value>
static Value Readable(const std::optional<Value>& value, const QString& text) {
    if (!value)
        throw VastFormatFailure(QStringLiteral("The value \"%1\" cannot be read.").arg(text.left(40)));
    return *value;
}

// Rule is a template argument, so that each use is a plain function of one text, as the field
// tables take it. Only a null text counts as missing: an empty one that is there still goes to
// Rule, and throws if Rule makes no value of it.
template <auto Rule>
static auto UnlessMissing(const QString& text) {
    return text.isNull() ? std::nullopt : std::optional(Readable(Rule(text), text));
}

// A missing text gives zero, or false where Rule yields a bool. An unreadable one still throws in
// UnlessMissing and does not become zero.
template <auto Rule>
static auto OrZero(const QString& text) {
    return UnlessMissing<Rule>(text).value_or(0);
}

// Case and outer spaces do not matter, so " TRUE " is true. Another word, such as "yes", gives an
// empty result, which XmlBoolean turns into a failure.
static std::optional<bool> ToNullableBool(const QString& text) {
    const QString word = text.trimmed().toLower();
    if (word == "true" || word == "1")
        return true;
    return word == "false" || word == "0" ? std::optional(false) : std::nullopt;
}

// These throw on unreadable text, whereas ToNullableInt or ToNullableLong used directly in a table
// leaves the field empty. Swapping one for the other changes whether a single bad attribute ends
// the load.
static constexpr auto XmlInteger = UnlessMissing<ToNullableInt>;
static constexpr auto XmlIntegerOrZero = OrZero<ToNullableInt>;
static constexpr auto XmlLongOrZero = OrZero<ToNullableLong>;
static constexpr auto XmlBoolean = OrZero<ToNullableBool>;

// Has no case of its own for a missing text, so a caller with an optional attribute must test for
// null first, as GetRequired does.
template <class E>
static E Enumeration(const QString& text) {
    return Readable(ToNullableEnum<E>(text.trimmed()), text);
}

static double Decimal(const QString& text) {
    return Readable(ToNullableDouble(text), text);
}

// Text that is there but does not parse throws UriFormatFailure, not the VastFormatFailure of the
// rules above, so a caller that tells failures apart must expect both.
std::optional<AbsoluteUri> GetUriValue(const QString& text) {
    if (IsBlank(text))
        return {};
    if (const auto uri = AbsoluteUri::TryParse(text))
        return uri;
    throw UriFormatFailure();
}

// With xmlEncoded set, the content was escaped once more than XML needs, so a "&amp;" that is left
// after parsing becomes "&". Without it the text stays as parsed, since decoding would change
// entities that belong to the content.
static QString XmlDecode(const XmlElement& element) {
    return XmlBoolean(element.Attribute("xmlEncoded")) ? Core::HtmlDecode(element.Text()) : element.Text();
}

// ---- What several elements have

static Ref<Extension> LoadExtension(const XmlElement& element) {
    static const XmlFields<Extension> fields{
        Attribute("type", &Extension::Type, OrEmpty),
        Self(&Extension::Value, AsWritten),
    };
    return fields.Load(element);
}

static Ref<IResource> GetResource(const XmlElement& owner) { // of several, the simplest to show
    static const XmlFields<StaticResource> picture{
        Attribute("creativeType", &StaticResource::CreativeType, OrEmpty),
        Self(&StaticResource::Value, GetUriValue),
    };
    static const XmlFields<HtmlResource> markup{Self(&HtmlResource::Value, XmlDecode)};
    static const XmlFields<IFrameResource> frame{Self(&IFrameResource::Value, GetUriValue)};

    // The order of the tests is the order of preference. The first element present decides, even
    // if it holds no address, and the later ones are not tried. With none of them the item is
    // null, and Companion::Type throws for such a companion.
    if (const XmlElement& element = owner.Child(u"StaticResource"))
        return picture.Load(element);
    if (const XmlElement& element = owner.Child(u"HTMLResource"))
        return markup.Load(element);
    if (const XmlElement& element = owner.Child(u"IFrameResource"))
        return frame.Load(element);
    return {};
}

// An event name outside TrackingType gives an empty result rather than a failure, so an unknown
// event does not cost the ad.
static std::optional<Ref<TrackingEvent>> GetTrackingEvent(const XmlElement& element) {
    const auto type = ToNullableEnum<TrackingType>(element.Attribute("event").trimmed());
    if (!type)
        return {};
    const auto event = New<TrackingEvent>();
    event->Type = *type;
    event->Value = element.Text();
    // An offset that is missing or unreadable leaves Offset empty, but the event itself is kept.
    if (type == TrackingType::Progress)
        event->Offset = FlexibleOffset::Parse(element.Attribute("offset"));
    return event;
}

// ---- Linear creatives

static Ref<Icon> LoadIcon(const XmlElement& element) {
    // A bad width or height throws, while a bad duration or offset is left empty, because
    // ToNullableTimeSpan does not throw. The click-through is parsed and can fail the load; the
    // tracking addresses are not parsed.
    static const XmlFields<Icon> fields{
        Child("IconClicks/IconClickThrough", &Icon::ClickThrough, GetUriValue),
        Children("IconClicks/IconClickTracking", &Icon::ClickTracking, AsWritten),
        Attribute("apiFramework", &Icon::ApiFramework, OrEmpty),
        Attribute("duration", &Icon::Duration, ToNullableTimeSpan),
        Attribute("width", &Icon::Width, XmlInteger),
        Attribute("height", &Icon::Height, XmlInteger),
        Attribute("offset", &Icon::Offset, ToNullableTimeSpan),
        Attribute("program", &Icon::Program, OrEmpty),
        Attribute("xPosition", &Icon::XPosition, OrEmpty),
        Attribute("yPosition", &Icon::YPosition, OrEmpty),
        Self(&Icon::Item, GetResource),
        Children("IconViewTracking", &Icon::ViewTracking, AsWritten),
    };
    return fields.Load(element);
}

static Ref<MediaFile> LoadMediaFile(const XmlElement& element) {
    // An unreadable bitrate is left empty, but a missing minBitrate or maxBitrate becomes 0. After
    // a load these two hold a value even where the document gives none, so 0 must not be read as a
    // real limit.
    static const XmlFields<MediaFile> fields{
        Attribute("apiFramework", &MediaFile::ApiFramework, OrEmpty),
        Attribute("bitrate", &MediaFile::Bitrate, ToNullableLong),
        Attribute("codec", &MediaFile::Codec, OrEmpty),
        Attribute("delivery", &MediaFile::Delivery, Enumeration<MediaFileDelivery>),
        Attribute("width", &MediaFile::Width, XmlIntegerOrZero),
        Attribute("height", &MediaFile::Height, XmlIntegerOrZero),
        Attribute("id", &MediaFile::Id, AsWritten),
        Attribute("maintainAspectRatio", &MediaFile::MaintainAspectRatio, XmlBoolean),
        Attribute("maxBitrate", &MediaFile::MaxBitrate, XmlLongOrZero),
        Attribute("minBitrate", &MediaFile::MinBitrate, XmlLongOrZero),
        Attribute("scalable", &MediaFile::Scalable, XmlBoolean),
        Attribute("type", &MediaFile::Type, AsWritten),
        Self(&MediaFile::Value, GetUriValue),
    };
    return fields.Load(element);
}

// The paths are relative to the given element, so this serves a Linear element as well as a VAST 1
// wrapper, which has TrackingEvents and VideoClicks directly below it.
static Ref<CreativeLinear> LoadEventsAndClicks(const XmlElement& element) {
    static const XmlFields<CreativeLinear> fields{
        Children("TrackingEvents/Tracking", &CreativeLinear::TrackingEvents, GetTrackingEvent),
        Child("VideoClicks/ClickThrough", &CreativeLinear::ClickThrough, GetUriValue),
        Children("VideoClicks/ClickTracking", &CreativeLinear::ClickTracking, AsWritten),
        Children("VideoClicks/CustomClick", &CreativeLinear::CustomClick, GetUriValue),
    };
    return fields.Load(element);
}

static Ref<CreativeLinear> LoadLinear(const XmlElement& element) {
    static const XmlFields<CreativeLinear> fields{
        OptionalChild("AdParameters", &CreativeLinear::AdParameters, XmlDecode),
        Children("CreativeExtensions/CreativeExtension", &CreativeLinear::Extensions, LoadExtension),
        Child("Duration", &CreativeLinear::Duration, ToNullableTimeSpan),
        Attribute("skipoffset", &CreativeLinear::SkipOffset, FlexibleOffset::Parse),
        Children("Icons/Icon", &CreativeLinear::Icons, LoadIcon),
        Children("MediaFiles/MediaFile", &CreativeLinear::MediaFiles, LoadMediaFile),
    };
    // Goes on with the object that LoadEventsAndClicks made, so that one creative holds the fields
    // of both tables.
    return fields.Fill(LoadEventsAndClicks(element), element);
}

// ---- Overlays

static Ref<NonLinear> LoadNonLinear(const XmlElement& element) {
    // A missing width or height becomes 0, while a missing expanded size stays empty; all four
    // throw when unreadable.
    static const XmlFields<NonLinear> fields{
        OptionalChild("AdParameters", &NonLinear::AdParameters, XmlDecode),
        Attribute("apiFramework", &NonLinear::ApiFramework, AsWritten),
        Child("NonLinearClickThrough", &NonLinear::ClickThrough, GetUriValue),
        Children("NonLinearClickTracking", &NonLinear::ClickTracking, AsWritten),
        Children("CreativeExtensions/CreativeExtension", &NonLinear::Extensions, LoadExtension),
        Attribute("expandedWidth", &NonLinear::ExpandedWidth, XmlInteger),
        Attribute("expandedHeight", &NonLinear::ExpandedHeight, XmlInteger),
        Attribute("width", &NonLinear::Width, XmlIntegerOrZero),
        Attribute("height", &NonLinear::Height, XmlIntegerOrZero),
        Attribute("maintainAspectRatio", &NonLinear::MaintainAspectRatio, XmlBoolean),
        Attribute("minSuggestedDuration", &NonLinear::MinSuggestedDuration, ToNullableTimeSpan),
        Attribute("scalable", &NonLinear::Scalable, XmlBoolean),
        Self(&NonLinear::Item, GetResource),
    };
    return fields.Load(element);
}

// The tracking events belong to the group and not to a single overlay, so a merge adds them to the
// creative.
static Ref<CreativeNonLinears> LoadNonLinears(const XmlElement& element) {
    static const XmlFields<CreativeNonLinears> fields{
        Children("TrackingEvents/Tracking", &CreativeNonLinears::TrackingEvents, GetTrackingEvent),
        Children("NonLinear", &CreativeNonLinears::NonLinears, LoadNonLinear),
    };
    return fields.Load(element);
}

// ---- Companions

static std::optional<QString> GetViewTracking(const XmlElement& element) {
    // Of a companion's events only the creative view is kept, and of that only its address; for
    // the others the result is empty.
    const auto event = GetTrackingEvent(element);
    const bool isView = event && (*event)->Type == TrackingType::CreativeView;
    return isView ? std::optional((*event)->Value) : std::nullopt;
}

static Ref<Companion> LoadCompanion(const XmlElement& element) {
    // Self hands over the companion element as a whole, which lets GetResource search its children
    // for the item.
    static const XmlFields<Companion> fields{
        Children("TrackingEvents/Tracking", &Companion::ViewTracking, GetViewTracking),
        OptionalChild("AdParameters", &Companion::AdParameters, XmlDecode),
        Attribute("adSlotId", &Companion::AdSlotId, OrEmpty),
        Child("AltText", &Companion::AltText, OrEmpty),
        Attribute("apiFramework", &Companion::ApiFramework, OrEmpty),
        Attribute("assetWidth", &Companion::AssetWidth, XmlInteger),
        Attribute("assetHeight", &Companion::AssetHeight, XmlInteger),
        Child("CompanionClickThrough", &Companion::ClickThrough, GetUriValue),
        Children("CreativeExtensions/CreativeExtension", &Companion::Extensions, LoadExtension),
        Attribute("expandedWidth", &Companion::ExpandedWidth, XmlInteger),
        Attribute("expandedHeight", &Companion::ExpandedHeight, XmlInteger),
        Attribute("width", &Companion::Width, XmlIntegerOrZero),
        Attribute("height", &Companion::Height, XmlIntegerOrZero),
        Self(&Companion::Item, GetResource),
    };
    return fields.Load(element);
}

// A missing attribute means None, while a word that is not in the enumeration throws.
static CompanionAdsRequired GetRequired(const QString& text) {
    return text.isNull() ? CompanionAdsRequired::None : Enumeration<CompanionAdsRequired>(text);
}

// Also declared in the header, so a CompanionAds element can be loaded by itself. Id, AdId and
// Sequence then keep their defaults, since LoadCreative is what fills them.
Ref<CreativeCompanions> LoadCompanions(const XmlElement& companionAds) {
    static const XmlFields<CreativeCompanions> fields{
        Attribute("required", &CreativeCompanions::Required, GetRequired),
        Children("Companion", &CreativeCompanions::Companions, LoadCompanion),
    };
    return fields.Load(companionAds);
}

// ---- Ads

static std::optional<Ref<ICreative>> LoadCreative(const XmlElement& element) {
    static const XmlFields<ICreative> fields{
        Attribute("AdID", &ICreative::AdId, AsWritten),
        Attribute("id", &ICreative::Id, AsWritten),
        Attribute("sequence", &ICreative::Sequence, ToNullableInt),
    };
    // The first child alone decides the kind; another name gives an empty result instead of a
    // failure.
    const XmlElement& kind = element.FirstChild();
    // The content is in the child but the identifying attributes are on the creative, so each
    // branch loads the child first and then fills the shared ICreative fields from the outer
    // element.
    if (kind.LocalName() == "Linear")
        return fields.Fill(LoadLinear(kind), element);
    if (kind.LocalName() == "CompanionAds")
        return fields.Fill(LoadCompanions(kind), element);
    if (kind.LocalName() == "NonLinearAds")
        return fields.Fill(LoadNonLinears(kind), element);
    return {};
}

static Ref<AdSystem> GetAdSystem(const XmlElement& element) {
    static const XmlFields<AdSystem> fields{
        Attribute("version", &AdSystem::Version, AsWritten),
        Self(&AdSystem::Value, AsWritten),
    };
    // Without the element the ad still gets an object with empty texts, so AdSystem of a loaded ad
    // is not null.
    return element ? fields.Load(element) : New<AdSystem>();
}

// A missing element gives the defaults, so a Value of 0 can also mean that no price was declared.
// A price that is there must have a readable number and model, or the load fails.
static Ref<Pricing> GetPricing(const XmlElement& element) {
    static const XmlFields<Pricing> fields{
        Attribute("currency", &Pricing::Currency, AsWritten),
        Attribute("model", &Pricing::Model, Enumeration<PricingModel>),
        Self(&Pricing::Value, Decimal),
    };
    return element ? fields.Load(element) : New<Pricing>();
}

// The part that inline ads and wrappers of each version share. An Error element that is there adds
// its text unchecked; without one, Errors stays empty.
static Ref<Ad> LoadSystemAndError(const XmlElement& element) {
    const auto ad = New<Ad>();
    ad->AdSystem = GetAdSystem(element.Child(u"AdSystem"));
    if (const XmlElement& error = element.Child(u"Error"))
        ad->Errors.Add(error.Text());
    return ad;
}

// The events and clicks of the wrapper become its one linear creative, as MergeCreatives pairs
// creatives and knows no loose events. It meets the first linear creative of the ad; a second one
// gains nothing from it.
Ref<Ad> LoadVast1WrapperAd(const XmlElement& wrapper) {
    const auto ad = LoadSystemAndError(wrapper);
    ad->Creatives.Add(LoadEventsAndClicks(wrapper));
    return ad;
}

// Serves a wrapper and an InLine element alike, since both keep these children at the same paths.
Ref<Ad> LoadWrapperAd(const XmlElement& wrapper) {
    static const XmlFields<Ad> fields{
        Children("Impression", &Ad::Impressions, AsWritten),
        Children("Creatives/Creative", &Ad::Creatives, LoadCreative),
    };
    return fields.Fill(LoadSystemAndError(wrapper), wrapper);
}

Ref<Ad> LoadInlineAd(const XmlElement& ad) { // has all that a wrapper has, and these
    // The argument is the outer Ad element, because the id stands there. Hence the InLine prefix
    // in these paths, while LoadWrapperAd gets the InLine child itself and uses paths without it.
    static const XmlFields<Ad> fields{
        Attribute("id", &Ad::Id, AsWritten),
        Child("InLine/Advertiser", &Ad::Advertiser, AsWritten),
        Child("InLine/Description", &Ad::Description, AsWritten),
        Child("InLine/AdTitle", &Ad::Title, AsWritten),
        Child("InLine/Survey", &Ad::Survey, GetUriValue),
        Child("InLine/Pricing", &Ad::Pricing, GetPricing),
        Children("InLine/Extensions/Extension", &Ad::Extensions, LoadExtension),
    };
    return fields.Fill(LoadWrapperAd(ad.Child(u"InLine")), ad);
}

} // namespace Pryx::Media::Advertising::Vast
