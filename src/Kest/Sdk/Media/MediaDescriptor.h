#pragma once
// MediaDescriptor: what to play and how the user would like it. From it, from the configuration and from what
// this device can do follows what the media service is asked for.

#include "Kest/Sdk/Configuration/SectionConfigurations.h"

namespace Kest::Sdk::Media {

ENUM(AdInsertionStrategy, None, Csai, Ssai) // by the client, by the server
ENUM(MediaQuality, Limited, Regular, High)
WIRE(MediaQuality, "limited", "regular", "high")
ENUM(EncryptionMode, Cbcs, Ctr, Unenc)
WIRE(EncryptionMode, "cbcs", "ctr", "unenc")
ENUM(AudioType, Atmos)
WIRE(AudioType, "ATMOS")
ENUM(HdrType, DolbyVision, Hdr10)
WIRE(HdrType, "DOLBY_VISION", "HDR10")
ENUM(SupportedCodec, H264, H265)
WIRE(SupportedCodec, "h.264", "h.265")
ENUM(HdcpSecurityLevel, Unknown, None, Basic, Enhanced)
using Protocol = PlaylistUrlHttpProtocol;
using ResolutionMax = MediaResolution;

struct MediaPreferences {
    std::optional<MediaQuality> PreferredMediaQuality;
    std::optional<AudioType> PreferredAudioType;
    std::optional<EncryptionMode> PreferredEncryptionMode;
    std::optional<Protocol> PreferredProtocol;
    std::optional<double> PreferredFrameRate;
    List<ResolutionMax> PreferredResolution; // at most
    QString QcPlaybackExperienceContext;     // for the service's own tests
};

struct MediaDescriptor {
    QString PlaybackUrl; // with the placeholder {scenario}
    QString PlaybackScenarioOverride;
    Media::AdInsertionStrategy AdInsertionStrategy = Media::AdInsertionStrategy::None;
    Dict<QString> AdTargeting;
    Media::MediaPreferences MediaPreferences;
};

// What this device can decode and show.
class IMediaCapabilitiesProvider {
public:
    virtual ~IMediaCapabilitiesProvider() = default;

    virtual std::vector<HdrType> GetSupportedHdrTypes() = 0;
    virtual Task<std::vector<SupportedCodec>> GetSupportedCodecsAsync(CancellationToken cancellation) = 0;
    virtual bool SupportsMultiCodecMaster() = 0;
    virtual Task<bool> SupportsAtmosAsync(CancellationToken cancellation) = 0;
    virtual Task<HdcpSecurityLevel> GetHdcpSecurityLevelAsync(CancellationToken cancellation) = 0;
};

// Our player is sure of H.264 only.
class MediaCapabilitiesProvider : public Object, public IMediaCapabilitiesProvider {
public:
    std::vector<HdrType> GetSupportedHdrTypes() override { return {}; }
    Task<std::vector<SupportedCodec>> GetSupportedCodecsAsync(CancellationToken) override {
        co_return std::vector{SupportedCodec::H264};
    }
    bool SupportsMultiCodecMaster() override { return false; }
    Task<bool> SupportsAtmosAsync(CancellationToken) override { co_return false; }
    Task<HdcpSecurityLevel> GetHdcpSecurityLevelAsync(CancellationToken) override {
        co_return HdcpSecurityLevel::Unknown;
    }
};

// ---- What the service is asked for

struct CodecAttributes : RecordOf<CodecAttributes> {
    List<SupportedCodec> Video;
    std::optional<bool> SupportsMultiCodecMaster;

    RECORD(
        FIELD(Video, "video", OmitNull), FIELD(SupportsMultiCodecMaster, "supportsMultiCodecMaster", OmitNull)
    )
};

struct VideoResolution : RecordOf<VideoResolution> {
    List<ResolutionMax> Max;

    RECORD(FIELD(Max, "max"))
};

struct PlaybackSelectionAttributes : RecordOf<PlaybackSelectionAttributes> {
    List<AudioType> AudioTypes;
    List<HdrType> HdrTypes;
    Ref<VideoResolution> Resolution;
    Ref<CodecAttributes> Codecs;
    std::optional<Media::Protocol> Protocol;
    std::optional<AdPartner> Ads;
    List<double> FrameRates;

    RECORD(
        FIELD(AudioTypes, "audioTypes", OmitNull),
        FIELD(HdrTypes, "videoRanges", OmitNull),
        FIELD(Resolution, "resolution", OmitNull),
        FIELD(Codecs, "codecs", OmitNull),
        FIELD(Protocol, "protocol", OmitNull),
        FIELD(Ads, "ads", OmitNull),
        FIELD(FrameRates, "frameRates", OmitNull)
    )
};

struct PlaybackSelectionTracking : RecordOf<PlaybackSelectionTracking> {
    QString PlaybackSessionId;

    RECORD(FIELD(PlaybackSessionId, "playbackSessionId"))
};

struct PlaybackSelectionProperties : RecordOf<PlaybackSelectionProperties> {
    Ref<PlaybackSelectionAttributes> Attributes;
    Ref<PlaybackSelectionTracking> Tracking;

    RECORD(FIELD(Attributes, "attributes"), FIELD(Tracking, "tracking", OmitNull))
};

struct MediaPlaybackSelectionPayload : RecordOf<MediaPlaybackSelectionPayload> {
    Ref<PlaybackSelectionProperties> Playback;

    RECORD(FIELD(Playback, "playback"))
};

// Asks the device only where the configuration does not restrict the content anyway.
class MediaSelection : public Object {
public:
    MediaSelection(
        Ref<MediaManagerExtrasConfiguration> configuration, Ref<IMediaCapabilitiesProvider> capabilities
    );

    struct Scenario {
        QString Name;
        bool IsLegacy = true; // the service finds everything in its name; else it gets the attributes too
    };

    // Throws SdkMisconfiguredException when nothing says what to ask for.
    Task<Scenario> ChooseScenarioAsync(MediaDescriptor descriptor, CancellationToken cancellation) const;
    Task<QString> DerivePlaybackScenarioAsync(MediaDescriptor descriptor, CancellationToken cancellation)
        const;
    Task<Ref<MediaPlaybackSelectionPayload>> DerivePlaybackSelectionAttributesAsync(
        MediaDescriptor descriptor, QString playbackSessionId, CancellationToken cancellation
    ) const;

private:
    bool AsksDevice() const { return !configuration_->IsContentAccessRestricted && capabilities_; }
    Task<std::vector<HdrType>> GetHdrTypesAsync(CancellationToken cancellation) const;
    Task<bool> UsesAtmosAsync(MediaDescriptor descriptor, CancellationToken cancellation) const;

    Ref<MediaManagerExtrasConfiguration> configuration_;
    Ref<IMediaCapabilitiesProvider> capabilities_; // may be absent
};

} // namespace Kest::Sdk::Media
