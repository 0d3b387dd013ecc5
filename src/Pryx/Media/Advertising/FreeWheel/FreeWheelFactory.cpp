/*
 * Builds the object tree of a FreeWheel response from Smart XML. CreateFromSmartXml parses the
 * bytes and tests the root, then LoadAdResponse starts a descent in which the loader of an element
 * names the loaders of its children, so control follows the nesting of the document. A loader is
 * mostly a table that pairs an attribute or a child path with a member and a converter. The tables
 * are static: they are built at the first call, shared by later ones and hold nothing about a
 * particular document. Converters report unusable text as an empty optional, and ToDuration alone
 * throws for a number it cannot hold.
 */
#include "FreeWheelFactory.h"

#include "Pryx/Media/Advertising/Xml/XmlFields.h"
#include "Pryx/Media/Extensions/XmlExtensions.h"

namespace Pryx::Media::Advertising::FreeWheel {

using namespace Extensions;
using namespace Xml;

// ---- Values

static std::optional<QString> Usable(const QString& text) {
    // Text that passes is handed on as it stands, without trimming. Blank text becomes no value,
    // so an attribute that is present but blank is treated like a missing one.
    return IsBlank(text) ? std::nullopt : std::optional(text);
}

// Reads seconds, fractions and negative numbers included: "-5" gives five seconds before zero. A
// number out of range is dropped silently, which suits the slot times; ToDuration adds the
// stricter rule.
static std::optional<TimeSpan> ToSpan(const QString& text) {
    // A second short of the longest span, which leaves room for the rounding of a double when
    // FromSeconds converts back.
    constexpr double Longest = ToSeconds(TimeSpan::max()) - 1;
    const auto seconds = ToNullableDouble(text);
    // A NaN fails this comparison and an infinity exceeds the bound, so neither reaches
    // FromSeconds, where the conversion would have no valid result.
    return seconds && qAbs(*seconds) < Longest ? std::optional(FromSeconds(*seconds)) : std::nullopt;
}

// Tells apart the two reasons for which ToSpan gives nothing. Text that is no number stays without
// a value, but a number that is too large, such as 1e300, throws, and nothing in the loaders here
// catches that.
static std::optional<TimeSpan> ToDuration(const QString& text) {
    const auto duration = ToSpan(text);
    if (!duration && ToNullableDouble(text))
        throw ArgumentFailure("duration", "The duration cannot be represented as a time span.");
    return duration;
}

// The document writes hyphens, which a C++ name cannot have: "video-click-to-content" has to
// become video_click_to_content before it can match a member. The text is copied first because
// replace changes its string in place.
static std::optional<FWBaseUnit> ToBaseUnit(const QString& text) {
    return ToNullableEnum<FWBaseUnit>(QString(text).replace(u'-', u'_'));
}

// The attribute wins over the text of the element. With value="" and the text 5 the result is "5",
// because Usable rejects the blank attribute.
static std::optional<QString> GetParameterValue(const XmlElement& element) {
    if (const auto value = Usable(element.Attribute("value")))
        return value;
    // The text is not put through Usable. An element with neither source gives no value, which
    // leaves FWParameter::Value null instead of empty.
    return element.HasOwnText() ? std::optional(element.Text()) : std::nullopt;
}

// ---- What several elements have

static Ref<FWParameter> LoadParameter(const XmlElement& element) {
    // Self hands the whole element to the converter. Attribute would pass one text only, and
    // GetParameterValue has to look in two places.
    static const XmlFields<FWParameter> fields{
        Attribute("name", &FWParameter::Name, Usable),
        Attribute("category", &FWParameter::Category, Usable),
        Self(&FWParameter::Value, GetParameterValue),
    };
    return fields.Load(element);
}

// Works for a type that has the text members Name and Value. Each type it is used with gets a
// table of its own, since the static belongs to the instantiation.
template <class T>
static Ref<T> LoadNameAndValue(const XmlElement& element) {
    static const XmlFields<T> fields{
        Attribute("name", &T::Name, Usable),
        Attribute("value", &T::Value, Usable),
    };
    return fields.Load(element);
}

// Shared by the response, the video asset, the breaks and the ad references, so a change here
// affects the beacons at all of these levels.
static Ref<FWEventCallback> LoadEventCallback(const XmlElement& element) {
    static const XmlFields<FWEventCallback> fields{
        Attribute("url", &FWEventCallback::Url, Usable),
        Attribute("name", &FWEventCallback::Name, Usable),
        Attribute("type", &FWEventCallback::Type, ToNullableEnum<FWCallbackType>),
        Attribute("showBrowser", &FWEventCallback::ShowBrowser, GetBoolAttribute),
        Attribute("use", &FWEventCallback::Use, Usable),
        Children("trackingURLs/url", &FWEventCallback::TrackingUrls, LoadNameAndValue<FWUrl>),
    };
    return fields.Load(element);
}

// ---- Ads

static Ref<FWAsset> LoadAsset(const XmlElement& element) {
    // One table for the main asset of a rendition and for its other assets.
    static const XmlFields<FWAsset> fields{
        Attribute("bytes", &FWAsset::Bytes, GetIntAttribute),
        Attribute("contentType", &FWAsset::ContentType, Usable),
        Attribute("id", &FWAsset::Id, Usable),
        Attribute("name", &FWAsset::Name, Usable),
        Attribute("url", &FWAsset::Url, Usable),
        Attribute("mimeType", &FWAsset::MimeType, Usable),
        Attribute("content", &FWAsset::Content, Usable),
    };
    return fields.Load(element);
}

static Ref<FWCreativeRendition> LoadCreativeRendition(const XmlElement& element) {
    // The two asset paths fill different members: the list takes those below otherAsset, and the
    // single Ref takes the direct child. That Ref stays null without such a child, so readers have
    // to test it.
    static const XmlFields<FWCreativeRendition> fields{
        Attribute("contentType", &FWCreativeRendition::ContentType, Usable),
        Attribute("creativeRenditionId", &FWCreativeRendition::Id, Usable),
        Attribute("wrapperType", &FWCreativeRendition::WrapperType, Usable),
        Attribute("wrapperUrl", &FWCreativeRendition::WrapperUrl, Usable),
        Attribute("adReplicaId", &FWCreativeRendition::AdReplicaId, Usable),
        Attribute("width", &FWCreativeRendition::Width, GetIntAttribute),
        Attribute("height", &FWCreativeRendition::Height, GetIntAttribute),
        Attribute("preference", &FWCreativeRendition::Preference, ToNullableEnum<FWPreference>),
        Attribute("creativeApi", &FWCreativeRendition::CreativeApi, ToNullableEnum<FWCreativeApi>),
        Children("otherAsset/asset", &FWCreativeRendition::OtherAssets, LoadAsset),
        OptionalChild("asset", &FWCreativeRendition::Asset, LoadAsset),
        Children("parameters/parameter", &FWCreativeRendition::Parameters, LoadParameter),
    };
    return fields.Load(element);
}

static Ref<FWCreative> LoadCreative(const XmlElement& element) {
    // Duration goes through ToDuration, unlike the times of a slot. An excessive duration is thus
    // a failure, while an excessive slot time is merely ignored.
    static const XmlFields<FWCreative> fields{
        Attribute("redirectUrl", &FWCreative::RedirectUrl, Usable),
        Attribute("adUnit", &FWCreative::AdUnit, Usable),
        Attribute("baseUnit", &FWCreative::BaseUnit, ToBaseUnit),
        Attribute("duration", &FWCreative::Duration, ToDuration),
        Attribute("creativeId", &FWCreative::Id, Usable),
        Children(
            "creativeRenditions/creativeRendition", &FWCreative::CreativeRenditions, LoadCreativeRendition
        ),
        Children("parameters/parameter", &FWCreative::Parameters, LoadParameter),
    };
    return fields.Load(element);
}

static Ref<FWAd> LoadAd(const XmlElement& element) {
    // The id remains text because FWAdReference::AdId is text as well, and the two have to compare
    // equal.
    static const XmlFields<FWAd> fields{
        Attribute("adId", &FWAd::Id, Usable),
        Attribute("adUnit", &FWAd::AdUnit, Usable),
        Attribute("bundleId", &FWAd::BundleId, GetIntAttribute),
        Attribute("noLoad", &FWAd::NoLoad, GetBoolAttribute),
        Attribute("noPreload", &FWAd::NoPreload, GetBoolAttribute),
        Children("creatives/creative", &FWAd::Creatives, LoadCreative),
    };
    return fields.Load(element);
}

// ---- Slots

static Ref<FWAdReference> LoadAdReference(const XmlElement& element) {
    // The table names its own loader for companions and fallbacks, so references nest as deeply as
    // the document does. Building the table only takes the address of the function; calling it
    // there would enter the initialization of the same static again.
    static const XmlFields<FWAdReference> fields{
        Attribute("creativeId", &FWAdReference::CreativeId, Usable),
        Attribute("creativeRenditionId", &FWAdReference::CreativeRenditionId, Usable),
        Attribute("adId", &FWAdReference::AdId, Usable),
        Attribute("replicaId", &FWAdReference::ReplicaId, Usable),
        Attribute("adSlotEnv", &FWAdReference::SlotEnv, Usable),
        Attribute("slotCustomId", &FWAdReference::SlotId, Usable),
        Children("eventCallbacks/eventCallback", &FWAdReference::EventCallbacks, LoadEventCallback),
        Children("companionAds/adReference", &FWAdReference::CompanionAds, LoadAdReference),
        Children("fallbackAds/adReference", &FWAdReference::FallbackAds, LoadAdReference),
    };
    return fields.Load(element);
}

// Fills the part that the kinds of slot share. The table is written for the base type, whose Load
// could not make the derived slot, so the slot is created here and then filled.
template <class Slot>
static Ref<Slot> LoadAdSlot(const XmlElement& element) { // what all kinds of them have
    // Height and width use ToNullableInt and optional members, which keeps a size that was not
    // given apart from a size of 0.
    static const XmlFields<IFWAdSlot> fields{
        Attribute("height", &IFWAdSlot::Height, ToNullableInt),
        Attribute("width", &IFWAdSlot::Width, ToNullableInt),
        Attribute("compatibleDimensions", &IFWAdSlot::CompatibleDimensions, Usable),
        Attribute("adUnit", &IFWAdSlot::AdUnit, Usable),
        Attribute("customId", &IFWAdSlot::CustomId, Usable),
        Children("selectedAds/adReference", &IFWAdSlot::SelectedAds, LoadAdReference),
    };
    const auto slot = New<Slot>();
    // Fill sees only the base part. The local variable keeps the derived type that the caller
    // needs for its own fields.
    fields.Fill(slot, element);
    return slot;
}

// Two passes over one element: LoadAdSlot creates the slot with the shared fields, then the table
// here adds the parameters to that same object.
Ref<FWNonTemporalAdSlot> FreeWheelFactory::LoadNonTemporalAdSlot(const XmlElement& element) {
    static const XmlFields<FWNonTemporalAdSlot> fields{
        Children("parameters/parameter", &FWNonTemporalAdSlot::Parameters, LoadParameter),
    };
    return fields.Fill(LoadAdSlot<FWNonTemporalAdSlot>(element), element);
}

static Ref<FWTemporalAdSlot> LoadTemporalAdSlot(const XmlElement& element) {
    // Both times are in seconds, so a timePosition of "90" becomes a minute and a half. If ToSpan
    // gives nothing, the zero from the model remains.
    static const XmlFields<FWTemporalAdSlot> fields{
        Attribute("source", &FWTemporalAdSlot::Source, Usable),
        Attribute("maxSlotDuration", &FWTemporalAdSlot::MaxSlotDuration, ToSpan),
        Attribute("timePosition", &FWTemporalAdSlot::TimePosition, ToSpan),
        Attribute("timePositionSequence", &FWTemporalAdSlot::TimePositionSequence, GetIntAttribute),
        Attribute("timePositionClass", &FWTemporalAdSlot::TimePositionClass, Usable),
        Children("eventCallbacks/eventCallback", &FWTemporalAdSlot::EventCallbacks, LoadEventCallback),
        Children("parameters/parameter", &FWTemporalAdSlot::Parameters, LoadParameter),
    };
    return fields.Fill(LoadAdSlot<FWTemporalAdSlot>(element), element);
}

static Ref<FWVideoAsset> LoadVideoAsset(const XmlElement& element) {
    // The slots below a video asset are breaks in time and need LoadTemporalAdSlot. Those of the
    // player and the page have no fields beyond the shared ones.
    static const XmlFields<FWVideoAsset> fields{
        Attribute("id", &FWVideoAsset::Id, Usable),
        Attribute("customId", &FWVideoAsset::CustomId, Usable),
        Attribute("videoPlayRandom", &FWVideoAsset::VideoPlayRandom, Usable),
        Children("adSlots/temporalAdSlot", &FWVideoAsset::AdSlots, LoadTemporalAdSlot),
        Children("eventCallbacks/eventCallback", &FWVideoAsset::EventCallbacks, LoadEventCallback),
    };
    return fields.Load(element);
}

static Ref<FWVideoPlayer> LoadVideoPlayer(const XmlElement& element) {
    // Without a videoAsset child the Ref stays null, and the response then has no breaks at all.
    static const XmlFields<FWVideoPlayer> fields{
        OptionalChild("videoAsset", &FWVideoPlayer::VideoAsset, LoadVideoAsset),
        Children("adSlots/adSlot", &FWVideoPlayer::AdSlots, LoadAdSlot<FWAdSlot>),
    };
    return fields.Load(element);
}

static Ref<FWSiteSection> LoadSiteSection(const XmlElement& element) {
    // Slots found here belong to the page. Those of the player are reached through VideoPlayer,
    // which may be null.
    static const XmlFields<FWSiteSection> fields{
        Attribute("id", &FWSiteSection::Id, Usable),
        Attribute("customId", &FWSiteSection::CustomId, Usable),
        Attribute("pageviewRandom", &FWSiteSection::PageViewRandom, Usable),
        OptionalChild("videoPlayer", &FWSiteSection::VideoPlayer, LoadVideoPlayer),
        Children("adSlots/adSlot", &FWSiteSection::AdSlots, LoadAdSlot<FWAdSlot>),
    };
    return fields.Load(element);
}

// ---- The response

static Ref<FWVisitor> LoadVisitor(const XmlElement& element) {
    // Headers form a list, but State is a single Ref, so one entry at most is kept.
    static const XmlFields<FWVisitor> fields{
        Attribute("customId", &FWVisitor::CustomId, Usable),
        Children("httpHeaders/httpHeader", &FWVisitor::HttpHeaders, LoadNameAndValue<FWHttpHeader>),
        OptionalChild("state/entry", &FWVisitor::State, LoadNameAndValue<FWState>),
    };
    return fields.Load(element);
}

static Ref<FWError> LoadError(const XmlElement& element) {
    static const XmlFields<FWError> fields{
        Attribute("id", &FWError::Id, Usable),
        Attribute("severity", &FWError::Severity, Usable),
        Attribute("name", &FWError::Name, Usable),
        Attribute("context", &FWError::Context, Usable),
    };
    return fields.Load(element);
}

// OptionalChild passes an element to its converter, not a text, hence this small adapter around
// Usable.
static std::optional<QString> GetVersion(const XmlElement& element) {
    return Usable(element.Attribute("version"));
}

static Ref<FWAdResponse> LoadAdResponse(const XmlElement& element) {
    // The rendererManifest element is read twice, once for its content as written and once for its
    // version attribute, because one entry fills one member.
    static const XmlFields<FWAdResponse> fields{
        Attribute("version", &FWAdResponse::Version, Usable),
        Attribute("customId", &FWAdResponse::CustomId, Usable),
        Attribute("networkId", &FWAdResponse::NetworkId, ToNullableInt),
        Attribute("diagnostic", &FWAdResponse::Diagnostic, Usable),
        Attribute("customState", &FWAdResponse::CustomState, Usable),
        OptionalChild("rendererManifest", &FWAdResponse::RendererManifest, AsWritten),
        OptionalChild("rendererManifest", &FWAdResponse::RendererManifestVersion, GetVersion),
        OptionalChild("visitor", &FWAdResponse::Visitor, LoadVisitor),
        OptionalChild("siteSection", &FWAdResponse::SiteSection, LoadSiteSection),
        Children("ads/ad", &FWAdResponse::Ads, LoadAd),
        Children("parameters/parameter", &FWAdResponse::Parameters, LoadParameter),
        Children("errors/error", &FWAdResponse::Errors, LoadError),
        Children("eventCallbacks/eventCallback", &FWAdResponse::EventCallbacks, LoadEventCallback),
    };
    return fields.Load(element);
}

Ref<FWAdResponse> FreeWheelFactory::CreateFromSmartXml(const QByteArray& document) {
    const XmlElement root = XmlElement::Parse(document);
    // Without this test a document of another kind would pass as a nearly empty response, since
    // its elements match few of the paths.
    if (!root.Is(u"adResponse"))
        throw ArgumentFailure("document", "Smart XML root 'adResponse' expected");
    return LoadAdResponse(root);
}

} // namespace Pryx::Media::Advertising::FreeWheel
