/*
 * Decides which format badges a title gets and builds them. Two free functions hold the rules as
 * ordered lists of a format and a condition: one looks at the title alone, the other also at what
 * the device can play. Choose turns such a list into formats, and MediaFormatBadges turns these
 * into view models. The badges are built anew on each call and don't follow the device, so after
 * RefreshDeviceAsync the supported ones have to be asked for again.
 */
#include "MediaFormatBadges.h"

#include "Pryx/Logic/MediaSession/CustomMediaCapabilitiesProvider.h"
#include "Pryx/Logic/MediaSession/MediaFormatParameters.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"

namespace Pryx::Logic {

namespace {
using enum FormatBadge;

// The formats whose rule holds, then the aids for hearing and seeing, which need nothing of the device.
std::vector<FormatBadge> Choose(
    const KavoVideo& video, std::initializer_list<std::pair<FormatBadge, bool>> rules
) {
    std::vector<FormatBadge> formats;
    for (const auto& [format, holds] : rules)
        if (holds)
            formats.push_back(format);
    const auto has = [](const auto& tracks, auto type) {
        return std::ranges::any_of(tracks, [type](const auto& track) { return track->TrackType == type; });
    };
    if (has(MemberOf(video.MediaMetadata, &MediaMetadata::AudioTracks), AudioTrackType::DescriptiveAudio))
        formats.push_back(AudioDescriptions);
    if (has(MemberOf(video.MediaMetadata, &MediaMetadata::TimedTextTracks), TimedTextTrackType::Sdh))
        formats.push_back(Sdh);
    return formats;
}

// A title without metadata has no format, so neither the HD nor the UHD rules hold for it.
bool HasFormat(const KavoVideo& video, MediaFormat format) {
    return video.MediaMetadata && video.MediaMetadata->Format == format;
}
} // namespace

std::vector<FormatBadge> FindAvailableFormats(const KavoVideo& video, bool isImaxEnabled) {
    const MediaFormatParameters title(video);
    const bool isUhd = HasFormat(video, MediaFormat::UltraHighDefinition);
    // Hd stands here twice but can't appear twice, as a title has one Format. An HD title takes
    // the early place. A UHD title with Dolby Vision and Dolby 5.1 gives UltraHd, DolbyVision, Hd,
    // Dolby51.
    return Choose(
        video,
        {{Imax, isImaxEnabled && video.HasImaxVersion()},
         {Hd, HasFormat(video, MediaFormat::HighDefinition)},
         {UltraHd, isUhd},
         {DolbyVision, title.MediaSupportsDolbyVision},
         {DolbyAtmos, title.MediaSupportsDolbyAtmos},
         {Hdr10, title.MediaSupportsHdr10},
         {Hd, isUhd},
         {Dolby51, title.MediaSupportsDolby51}}
    );
}

// Of two formats that exclude each other, only the better one has a badge.
std::vector<FormatBadge> FindSupportedFormats(
    const KavoVideo& video, bool isImaxEnabled, const DeviceFormats& device
) {
    const MediaFormatParameters title(video);
    const bool isUhd = HasFormat(video, MediaFormat::UltraHighDefinition);
    // UHD counts only for a title that also has HDR10 or Dolby Vision; whether the device plays
    // these isn't asked here. A UHD title with neither falls back to Hd on a device that plays HD.
    const bool playsUhd = isUhd && device.Uhd && (title.MediaSupportsHdr10 || title.MediaSupportsDolbyVision);
    const bool playsVision = title.MediaSupportsDolbyVision && device.DolbyVision;
    const bool playsAtmos = title.MediaSupportsDolbyAtmos && device.DolbyAtmos;
    // The negated flags keep the pairs apart: for a title with both Dolby Vision and HDR10, a
    // device that plays both gets DolbyVision, and one with HDR10 alone gets Hdr10. Imax depends
    // on the switch and the title, not on the device.
    return Choose(
        video,
        {{Imax, isImaxEnabled && video.HasImaxVersion()},
         {UltraHd, playsUhd},
         {Hd, !playsUhd && device.Hd && (isUhd || HasFormat(video, MediaFormat::HighDefinition))},
         {Hdr10, !playsVision && title.MediaSupportsHdr10 && device.Hdr10},
         {DolbyVision, playsVision},
         {DolbyAtmos, playsAtmos},
         {Dolby51, !playsAtmos && title.MediaSupportsDolby51 && device.Dolby51}}
    );
}

MediaFormatBadges::MediaFormatBadges(Needs needs) : needs_(std::move(needs)) {}

MediaFormatBadges::Badges MediaFormatBadges::GetAvailable(const KavoVideo& video) const {
    return MakeAll(FindAvailableFormats(video, needs_.Content->IsImaxEnabled()));
}

MediaFormatBadges::Badges MediaFormatBadges::GetSupported(const KavoVideo& video) const {
    const CustomMediaCapabilitiesProvider& can = *needs_.Capabilities;
    DeviceFormats device;
    // Until the capabilities are initialised, device keeps its defaults. The values go in by
    // position and are all yes-or-no answers, so a swapped pair would compile and show wrong
    // badges.
    if (can.IsInitialized())
        device = {
            can.IsHdSupported(),
            can.IsUhdSupported(),
            can.IsHdr10Supported(),
            can.IsDolbyVisionSupported(),
            can.IsDolbyAtmosSupported(),
            can.IsDolby51Supported(),
        };
    return MakeAll(FindSupportedFormats(video, needs_.Content->IsImaxEnabled(), device));
}

Task<bool> MediaFormatBadges::RefreshDeviceAsync(CancellationToken cancellation) const {
    return needs_.Capabilities->RefreshMediaCapabilitiesAsync(true, std::move(cancellation));
}

MediaFormatBadges::Badges MediaFormatBadges::MakeAll(const std::vector<FormatBadge>& formats) const {
    auto badges = Badges::Empty();
    for (const FormatBadge format : formats)
        badges.Add(Make(format));
    return badges;
}

Ref<MediaFormatViewModel> MediaFormatBadges::Make(FormatBadge format) const {
    const auto& app = needs_.Strings;
    const auto& spoken = needs_.AccessibilityStrings;
    const auto badge = New<MediaFormatViewModel>();
    // Writes to the badge made above, so that a case needs no more than its text and image id.
    const auto with = [&](const QString& text, const QString& imageId) {
        badge->SetAccessibilityText(text);
        badge->SetIconUri(needs_.Addresses->GetUriById(needs_.Crantle->MediaFeatureUrlFormat, imageId));
        return badge;
    };
    // clang-format off
    switch (format) {
    case Imax: return with(spoken->media_feature_IMAX_enhanced(), app->image_media_feature_IMAX_enhanced());
    case UltraHd: return with(app->media_format_uhd(), app->image_media_format_uhd());
    case Hd: return with(app->media_format_hd(), app->image_media_format_hd());
    case Hdr10: return with(app->media_feature_hdr_10(), app->image_media_feature_hdr_10());
    case DolbyVisionAndAtmos:
        return with(spoken->media_feature_dolby_vision_dolby_atmos(), app->image_media_feature_dolby_vision_dolby_atmos());
    case DolbyVision: return with(spoken->media_feature_dolby_vision(), app->image_media_feature_dolby_vision());
    case DolbyAtmos: return with(spoken->media_feature_dolby_atmos(), app->image_media_feature_dolby_atmos());
    case Dolby51: return with(app->media_feature_dolby_51(), app->image_media_feature_dolby_51());
    case ClosedCaptioning: return with(spoken->feature_closed_captioning(), spoken->image_feature_closed_captioning());
    case Sdh: return with(spoken->feature_sdh(), spoken->image_feature_sdh());
    case AudioDescriptions: return with(spoken->feature_audio_descriptions(), spoken->image_feature_audio_descriptions());
    // Hdr has no icon or spoken text here; it leaves the switch and gets a name instead. A new
    // enumerator without a case would leave the same way and be named HDR.
    case Hdr: break;
    }
    // clang-format on
    badge->SetName(app->media_feature_hdr());
    return badge;
}

} // namespace Pryx::Logic
