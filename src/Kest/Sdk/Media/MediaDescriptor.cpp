/*
 * Works out what to ask the media service for, from the descriptor, the configuration and the
 * abilities of the device. ChooseScenarioAsync settles on a name: the override, else one built
 * from preferences and defaults, else one that DerivePlaybackScenarioAsync extends with device
 * suffixes. DerivePlaybackSelectionAttributesAsync expresses the same kind of wishes as a
 * structured payload. Both derivations share GetHdrTypesAsync and UsesAtmosAsync, and call them
 * only after AsksDevice has agreed, because these two use capabilities_ without a check.
 */
#include "MediaDescriptor.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"

namespace Kest::Sdk::Media {

template <class E>
static QString WireText(E value) {
    return InfoOf<E>().Find(int(value))->Wire;
}

static QString SuffixOf(AdInsertionStrategy strategy) {
    switch (strategy) {
    case AdInsertionStrategy::None: return {};
    case AdInsertionStrategy::Csai: return "~csai";
    case AdInsertionStrategy::Ssai: return "~ssai";
    }
    // Reached only by a value outside the enumeration, which then counts as None.
    return {};
}

MediaSelection::MediaSelection(
    Ref<MediaManagerExtrasConfiguration> configuration, Ref<IMediaCapabilitiesProvider> capabilities
)
    : configuration_(std::move(configuration)),
      capabilities_(std::move(capabilities)) {
    Require("configuration", configuration_);
}

Task<std::vector<HdrType>> MediaSelection::GetHdrTypesAsync(CancellationToken cancellation) const {
    const auto level = co_await capabilities_->GetHdcpSecurityLevelAsync(cancellation);
    // Unknown passes as well as Enhanced; only None and Basic empty the list. A provider that
    // cannot tell the level therefore still has its HDR types used.
    const bool isSafe = level == HdcpSecurityLevel::Unknown || level == HdcpSecurityLevel::Enhanced;
    co_return isSafe ? capabilities_->GetSupportedHdrTypes() : std::vector<HdrType>();
}

Task<bool> MediaSelection::UsesAtmosAsync(MediaDescriptor descriptor, CancellationToken cancellation) const {
    // The device is asked only if the user prefers Atmos. An unset preference compares unequal and
    // ends it here.
    co_return descriptor.MediaPreferences.PreferredAudioType ==
        AudioType::Atmos&& co_await capabilities_->SupportsAtmosAsync(cancellation);
}

// ---- By name

Task<MediaSelection::Scenario> MediaSelection::ChooseScenarioAsync(
    MediaDescriptor descriptor, CancellationToken cancellation
) const {
    // The override is used unchanged, without device or advertising suffix, and IsLegacy keeps its
    // default of true.
    if (!descriptor.PlaybackScenarioOverride.isNull())
        co_return Scenario{descriptor.PlaybackScenarioOverride};
    // A reference into the coroutine's own copy of the descriptor, so it stays valid across each
    // co_await.
    const MediaPreferences& wanted = descriptor.MediaPreferences;
    QStringList parts;
    parts += wanted.PreferredEncryptionMode ? WireText(*wanted.PreferredEncryptionMode)
                                            : configuration_->PlaybackEncryptionDefault;
    parts += wanted.PreferredMediaQuality ? WireText(*wanted.PreferredMediaQuality)
                                          : configuration_->MediaQualityDefault;
    // Blank parts go before the join, so no stray hyphen appears. Encryption "ctr", quality "high"
    // and Ssai give "ctr-high~ssai"; without the encryption it is "high~ssai".
    parts.removeIf([](const QString& part) { return IsBlank(part); });
    if (!parts.isEmpty())
        co_return Scenario{parts.join(u'-') + SuffixOf(descriptor.AdInsertionStrategy), false};
    // Checked here because the derivation would otherwise return a name made of suffixes alone.
    if (IsBlank(configuration_->DefaultPlaybackScenario))
        throw SdkMisconfiguredException();
    co_return Scenario{co_await DerivePlaybackScenarioAsync(descriptor, cancellation)};
}

Task<QString> MediaSelection::DerivePlaybackScenarioAsync(
    MediaDescriptor descriptor, CancellationToken cancellation
) const {
    QString scenario = descriptor.PlaybackScenarioOverride.isNull() ? configuration_->DefaultPlaybackScenario
                                                                    : descriptor.PlaybackScenarioOverride;
    if (AsksDevice()) {
        const auto codecs = co_await capabilities_->GetSupportedCodecsAsync(cancellation);
        // HDR is considered only together with H.265, and Dolby Vision wins over HDR10. From
        // "base", a device with H.265, both ranges and Atmos, with Atmos preferred and Csai, gets
        // "base-h265-dovi-atmos~csai".
        if (Contains(codecs, SupportedCodec::H265)) {
            scenario += "-h265";
            const auto ranges = co_await GetHdrTypesAsync(cancellation);
            if (Contains(ranges, HdrType::DolbyVision))
                scenario += "-dovi";
            else if (Contains(ranges, HdrType::Hdr10))
                scenario += "-hdr10";
        }
        if (co_await UsesAtmosAsync(descriptor, cancellation))
            scenario += "-atmos";
    }
    co_return scenario + SuffixOf(descriptor.AdInsertionStrategy);
}

// ---- By attributes

Task<Ref<MediaPlaybackSelectionPayload>> MediaSelection::DerivePlaybackSelectionAttributesAsync(
    MediaDescriptor descriptor, QString playbackSessionId, CancellationToken cancellation
) const {
    const auto attributes = New<PlaybackSelectionAttributes>();
    if (descriptor.AdInsertionStrategy == AdInsertionStrategy::Ssai)
        attributes->Ads = configuration_->AdPartner;
    if (AsksDevice()) {
        attributes->Codecs = New<CodecAttributes>();
        attributes->Codecs->SupportsMultiCodecMaster = capabilities_->SupportsMultiCodecMaster();
        for (const SupportedCodec codec : co_await capabilities_->GetSupportedCodecsAsync(cancellation)) {
            attributes->Codecs->Video.Add(codec);
            // As with the names, HDR depends on H.265, but here every supported range is listed
            // instead of the best one.
            if (codec == SupportedCodec::H265)
                for (const HdrType range : co_await GetHdrTypesAsync(cancellation))
                    attributes->HdrTypes.Add(range);
        }
        if (co_await UsesAtmosAsync(descriptor, cancellation))
            attributes->AudioTypes.Add(AudioType::Atmos);
    }
    const MediaPreferences& wanted = descriptor.MediaPreferences;
    // A preferred list takes the place of the configured one; they are not combined.
    const auto& resolutions =
        wanted.PreferredResolution ? wanted.PreferredResolution : configuration_->ResolutionDefault;
    if (wanted.PreferredResolution || !resolutions.empty()) {
        attributes->Resolution = New<VideoResolution>();
        attributes->Resolution->Max = resolutions;
    }
    // Only a preference for HTTPS overrules the configuration; with any other or none, the
    // configured protocol applies.
    const bool isSecure = wanted.PreferredProtocol == Protocol::Https;
    attributes->Protocol = isSecure ? Protocol::Https : configuration_->PlaylistUrlHttpProtocol;
    if (wanted.PreferredFrameRate)
        attributes->FrameRates.Add(*wanted.PreferredFrameRate);

    const auto payload = New<MediaPlaybackSelectionPayload>();
    payload->Playback = New<PlaybackSelectionProperties>();
    payload->Playback->Attributes = attributes;
    // Without a session id Tracking stays null, and its field is then left out of the request.
    if (!IsBlank(playbackSessionId)) {
        payload->Playback->Tracking = New<PlaybackSelectionTracking>();
        payload->Playback->Tracking->PlaybackSessionId = playbackSessionId;
    }
    co_return payload;
}

} // namespace Kest::Sdk::Media
