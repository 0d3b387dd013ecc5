/*
 * Plain data that the factory fills and the rest of the FreeWheel code reads. FWAdResponse is the
 * root, and two branches hang from it: the site section leads through the player and the video
 * asset to the slots, and the ads lead through creatives to renditions. An FWAdReference ties the
 * branches together by text, not by pointer, so whoever follows one has to search and may find
 * nothing. The initial values matter, because they are what remains when the document is silent.
 */
#pragma once
// A FreeWheel response. Its slots refer to its ads by their ids. A text without an initial value here is null
// when the document has none.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Media::Advertising::FreeWheel {

// The factory converts text to these with ToNullableEnum, so the spelling of a member is part of
// the format and a rename changes what is recognized.
ENUM(FWCallbackType, Impression, Click, Action, Standard, Generic)
ENUM(FWCreativeApi, none, vpaid, clickTag, youtube, freewheelOverlay)
ENUM(
    FWPreference,
    StrongPreference = 10,
    Preference = 5,
    Neutral = 0,
    BiasAgainst = -5,
    StrongBiasAgainst = -10
)
// clang-format off
ENUM(FWBaseUnit,
    still_image, still_image_click_to_content, linear_animation, linear_animation_click_to_content,
    fixed_size_interactive, fixed_size_interactive_click_to_content, video, video_click_to_content,
    text_ad, text_ad_click_to_content, text_ad_logo, text_ad_logo_click_to_content,
    expand_east_still_image, expand_west_still_image, expand_north_still_image, expand_south_still_image,
    expand_northwest_still_image, expand_northeast_still_image, expand_southwest_still_image,
    expand_southeast_still_image, expanding_interactive)
// clang-format on

struct FWParameter : Object {
    QString Name = "";
    QString Category;
    QString Value;
};

// ---- Beacons

struct FWUrl : Object {
    QString Name = "";
    QString Value = "";
};

struct FWEventCallback : Object {
    // Event names for looking up callbacks. Being static inline, each is one string for the whole
    // program.
    static inline QString VideoView = "videoView";
    static inline QString SlotImpression = "slotImpression";
    static inline QString DefaultClick = "defaultClick";
    static inline QString DefaultImpression = "defaultImpression";

    QStringList GetUrls() const { // its own, if it has one, then those for tracking
        QStringList urls;
        // With Url "a" and tracking values "b" and "c" the result is a, b, c. Without a Url it is
        // b, c.
        if (!Url.isEmpty())
            urls += Url;
        for (const Ref<FWUrl>& url : TrackingUrls)
            urls += url->Value;
        return urls;
    }

    QString Name = "";
    QString Url = "";
    // A callback with a missing or unknown type therefore counts as an impression.
    FWCallbackType Type = FWCallbackType::Impression;
    bool ShowBrowser = false; // Url is a page to open
    QString Use = "";
    List<Ref<FWUrl>> TrackingUrls;
};

// ---- Ads

struct FWAsset : Object {
    QString Content = "";
    QString Id = "";
    QString ContentType = "";
    QString MimeType = "";
    QString Name = "";
    QString Url = "";
    // Taken from the document, or estimated from bitrate and duration when VastConverter made the
    // asset.
    int Bytes = 0;
};

struct FWCreativeRendition : Object {
    FWCreativeApi CreativeApi = FWCreativeApi::none;
    QString ContentType = "";
    QString WrapperType = ""; // with WrapperUrl in place of an asset: see VastConverter
    QString WrapperUrl = "";
    QString Id = "";
    int Height = 0;
    int Width = 0;
    // Starts as "0", whereas FWAdReference::ReplicaId starts empty. When the document gives
    // neither, the two texts differ.
    QString AdReplicaId = "0";
    FWPreference Preference = FWPreference::Neutral;
    // Null if the document has no asset for the rendition.
    Ref<FWAsset> Asset;
    List<Ref<FWAsset>> OtherAssets;
    List<Ref<FWParameter>> Parameters;
};

struct FWCreative : Object {
    QString AdUnit = "";
    FWBaseUnit BaseUnit = FWBaseUnit::still_image;
    // Empty when not given, which is different from a duration of zero.
    std::optional<TimeSpan> Duration;
    QString Id = "";
    QString RedirectUrl = "";
    // VastConverter adds to this list and removes from it, so keep no index into it across an
    // import.
    List<Ref<FWCreativeRendition>> CreativeRenditions;
    List<Ref<FWParameter>> Parameters;
};

struct FWAd : Object {
    QString AdUnit = "";
    QString Id = "";
    bool NoPreload = false;
    bool NoLoad = false;
    int BundleId = 0;
    List<Ref<FWCreative>> Creatives;
};

// ---- Slots

struct FWAdReference : Object {
    // AdId, CreativeId and CreativeRenditionId correspond to the Id of FWAd, FWCreative and
    // FWCreativeRendition, from the outside in.
    QString AdId = "";
    QString CreativeId = "";
    QString CreativeRenditionId = "";
    QString ReplicaId = "";
    QString SlotEnv = "";
    QString SlotId = "";
    List<Ref<FWEventCallback>> EventCallbacks;
    List<Ref<FWAdReference>> CompanionAds;
    List<Ref<FWAdReference>> FallbackAds;
};

// Holds data in spite of its interface-like name. LoadAdSlot fills these members for each kind of
// slot.
struct IFWAdSlot : Object {
    List<Ref<FWAdReference>> SelectedAds;
    QString CustomId = "";
    QString AdUnit = "";
    std::optional<int> Height;
    std::optional<int> Width;
    QString CompatibleDimensions = "";
};

struct FWAdSlot : IFWAdSlot {}; // on the page or on the player

struct FWNonTemporalAdSlot : IFWAdSlot {
    List<Ref<FWParameter>> Parameters;
};

struct FWTemporalAdSlot : IFWAdSlot { // a break in the video
    QString Source = "";
    // Zero also stands for a missing or unusable value here, as there is no optional to tell them
    // apart.
    TimeSpan MaxSlotDuration{};
    QString TimePositionClass = "";
    TimeSpan TimePosition{};
    int TimePositionSequence = 0;
    List<Ref<FWEventCallback>> EventCallbacks;
    List<Ref<FWParameter>> Parameters;
};

struct FWVideoAsset : Object {
    QString Id = "";
    QString CustomId = "";
    QString VideoPlayRandom = "";
    List<Ref<FWTemporalAdSlot>> AdSlots;
    List<Ref<FWEventCallback>> EventCallbacks;
};

struct FWVideoPlayer : Object {
    Ref<FWVideoAsset> VideoAsset;
    List<Ref<FWAdSlot>> AdSlots;
};

struct FWSiteSection : Object {
    QString Id = "";
    QString CustomId = "";
    QString PageViewRandom = "";
    // May be null, as may the VideoAsset behind it; test both on the way to the breaks.
    Ref<FWVideoPlayer> VideoPlayer;
    List<Ref<FWAdSlot>> AdSlots;
};

// ---- The response

struct FWHttpHeader : Object {
    QString Name = "";
    QString Value;
};

struct FWState : Object {
    QString Name = "";
    QString Value = "";
};

struct FWVisitor : Object {
    QString CustomId = "";
    List<Ref<FWHttpHeader>> HttpHeaders;
    Ref<FWState> State;
};

struct FWError : Object {
    QString Severity = "";
    QString Name = "";
    QString Id = "";
    QString Context;
};

struct FWAdResponse : Object {
    QString Version = "";
    QString CustomId = "";
    std::optional<int> NetworkId;
    QString Diagnostic = "";
    QString CustomState = "";
    List<Ref<FWParameter>> Parameters;
    List<Ref<FWError>> Errors;
    Ref<FWVisitor> Visitor;
    List<Ref<FWAd>> Ads;
    List<Ref<FWEventCallback>> EventCallbacks;
    Ref<FWSiteSection> SiteSection;
    QString RendererManifest = "";
    QString RendererManifestVersion = "";
};

} // namespace Pryx::Media::Advertising::FreeWheel
