#pragma once
// A VAST response, versions 1 to 3: a document has pods, a pod has ads, an ad has creatives of three kinds.
// A null text was missing in the document. Addresses to be called stay texts: they may hold macros.

#include "FlexibleOffset.h"
#include "Pryx/Media/Advertising/AbsoluteUri.h"

namespace Pryx::Media::Advertising::Vast {

ENUM(PricingModel, Cpc, Cpm, Cpe, Cpv)
ENUM(MediaFileDelivery, Streaming, Progressive)
ENUM(CompanionAdsRequired, None, Any, All)
ENUM(CompanionType, Static, Html, IFrame)
// clang-format off
ENUM(TrackingType,
    CreativeView, Start, FirstQuartile, Midpoint, ThirdQuartile, Complete, Mute, Unmute, Pause, Rewind, Resume,
    Fullscreen, ExitFullscreen, Expand, Collapse, AcceptInvitation, Close, Skip, Progress)
// clang-format on

struct Extension : Object {
    QString Type = "";
    QString Value = "";
};

struct TrackingEvent : Object {
    TrackingType Type = TrackingType::CreativeView;
    std::optional<FlexibleOffset> Offset; // of Progress
    QString Value = "";
};

// ---- What an icon, an overlay or a companion shows

struct IResource : Object {};

struct StaticResource : IResource {
    QString CreativeType = ""; // MIME
    std::optional<AbsoluteUri> Value;
};

struct HtmlResource : IResource {
    QString Value = "";
};

struct IFrameResource : IResource {
    std::optional<AbsoluteUri> Value;
};

// ---- Creatives

struct ICreative : Object {
    QString Id = "";
    std::optional<int> Sequence;
    QString AdId = "";
};

struct MediaFile : Object {
    QString Id = "";
    MediaFileDelivery Delivery = MediaFileDelivery::Streaming;
    QString Type = ""; // MIME
    std::optional<AbsoluteUri> Value;
    int Width = 0;
    int Height = 0;
    std::optional<qint64> Bitrate; // kbit/s, as the next two
    std::optional<qint64> MinBitrate;
    std::optional<qint64> MaxBitrate;
    std::optional<bool> Scalable;
    std::optional<bool> MaintainAspectRatio;
    QString ApiFramework = "";
    QString Codec;
    int Ranking = 0; // for the caller
};

struct Icon : Object {
    Ref<IResource> Item;
    List<QString> ClickTracking;
    std::optional<AbsoluteUri> ClickThrough;
    List<QString> ViewTracking;
    QString Program = "";
    std::optional<int> Width;
    std::optional<int> Height;
    QString XPosition = "";
    QString YPosition = "";
    std::optional<TimeSpan> Offset;
    std::optional<TimeSpan> Duration;
    QString ApiFramework = "";
};

struct CreativeLinear : ICreative { // a video in the stream
    std::optional<TimeSpan> Duration;
    QString AdParameters = "";
    std::optional<AbsoluteUri> ClickThrough;
    List<Ref<MediaFile>> MediaFiles; // to choose from
    std::optional<FlexibleOffset> SkipOffset;
    List<Ref<Extension>> Extensions;
    List<Ref<Icon>> Icons;
    List<QString> ClickTracking;
    List<AbsoluteUri> CustomClick;
    List<Ref<TrackingEvent>> TrackingEvents;
};

struct NonLinear : Object { // an overlay
    Ref<IResource> Item;
    std::optional<AbsoluteUri> ClickThrough;
    QString AdParameters = "";
    List<Ref<Extension>> Extensions;
    std::optional<AbsoluteUri> Value;
    int Width = 0;
    int Height = 0;
    std::optional<int> ExpandedWidth;
    std::optional<int> ExpandedHeight;
    std::optional<bool> Scalable;
    std::optional<bool> MaintainAspectRatio;
    std::optional<TimeSpan> MinSuggestedDuration;
    QString ApiFramework = "";
    List<QString> ClickTracking;
    QString Id = "";
};

struct CreativeNonLinears : ICreative {
    List<Ref<NonLinear>> NonLinears;
    List<Ref<TrackingEvent>> TrackingEvents;
};

struct Companion : Object {     // a banner beside the player
    CompanionType Type() const; // throws NotImplemented without an item, as Content does
    QString MimeType() const;   // of a static resource, else null
    QString Content() const;    // an address, or markup

    Ref<IResource> Item;
    List<Ref<Extension>> Extensions;
    std::optional<AbsoluteUri> ClickThrough;
    QString AltText = "";
    QString AdParameters = "";
    std::optional<int> Width;
    std::optional<int> Height;
    std::optional<int> AssetWidth;
    std::optional<int> AssetHeight;
    std::optional<int> ExpandedWidth;
    std::optional<int> ExpandedHeight;
    QString ApiFramework = "";
    QString AdSlotId = "";
    QString Id = "";
    List<QString> ViewTracking;
    List<QString> ClickTracking;
};

struct CreativeCompanions : ICreative {
    List<Ref<Companion>> Companions;
    CompanionAdsRequired Required = CompanionAdsRequired::None;
};

// ---- Ads

struct AdSystem : Object {
    QString Version = "";
    QString Value = "";
};

struct Pricing : Object {
    PricingModel Model = PricingModel::Cpc;
    QString Currency = "";
    double Value = 0;
};

struct Ad : Object {
    QString Id = "";
    Ref<Vast::AdSystem> AdSystem;
    List<QString> Impressions; // its own, then those of its wrappers, the nearest first
    List<Ref<ICreative>> Creatives;
    List<Ref<Extension>> Extensions;
    QString Title = "";
    QString Description = "";
    QString Advertiser = "";
    Ref<Vast::Pricing> Pricing;
    std::optional<AbsoluteUri> Survey;
    List<QString> Errors;      // in the order of Impressions
    List<Ref<Ad>> FallbackAds; // for the caller
};

struct AdPod : Object {
    List<Ref<Ad>> Ads; // in the order of playing
};

struct AdDocumentPayload : Object {
    List<Ref<AdPod>> AdPods;
    QString Version = "";
    QString Error = "";
};

} // namespace Pryx::Media::Advertising::Vast
