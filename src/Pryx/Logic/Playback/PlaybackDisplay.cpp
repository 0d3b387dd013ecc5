/*
 * Chooses a video range from a title's features and the abilities of the hardware, then requests
 * the display mode for it. The overload for features settles on a range and passes it to the
 * overload for ranges, which can also be called directly. Both, like the restore, do nothing
 * unless HasModes finds an Xbox with a current mode.
 */
#include "PlaybackDisplay.h"

#include "Pryx/Core/EnvironmentHelper.h"

namespace Pryx::Logic {

// Callers get no result to test: a refused mode ends in an alert.
static Task<> RequireModeAsync(Task<bool> request, QString mode) {
    if (!co_await request)
        Alert(QString("Display Mode Failure: Unable to set the device to %1 mode.").arg(mode));
}

bool PlaybackDisplay::HasModes() const {
    return Core::EnvironmentHelper::ActualDeviceType() == Core::DeviceType::Xbox && Display().CurrentMode();
}

Task<> PlaybackDisplay::SetDisplayModeAsync(List<MediaFeature> features, CancellationToken cancellation) {
    if (!HasModes())
        co_return;
    // Protection is looked up only for a title that lists features. Without it the range stays
    // standard, even if Dolby Vision or HDR10 is listed.
    const bool isProtected = !features.empty() &&
        co_await capabilities_->GetUhdProtectionSupportAsync(cancellation) ==
            PlayReadyProtectionSupportType::Supported;
    const auto offers = [&](MediaFeature feature) { return isProtected && Contains(features, feature); };
    VideoRange range = VideoRange::StandardDefinition;
    // Dolby Vision goes first. A title with both on a display that supports only HDR10 falls
    // through to HDR10.
    if (offers(MediaFeature::DolbyVision) && capabilities_->IsDolbyVisionSupported())
        range = VideoRange::DolbyVision;
    else if (offers(MediaFeature::Hdr10) && capabilities_->IsHdr10Supported())
        range = VideoRange::HDR10;
    co_await SetDisplayModeAsync(range, cancellation);
}

Task<> PlaybackDisplay::SetDisplayModeAsync(VideoRange range, CancellationToken cancellation) {
    if (!HasModes())
        co_return;
    if (range == VideoRange::DolbyVision)
        co_await RequireModeAsync(
            Display().TryRequestDolbyVisionDisplayModeAsync({}, cancellation), "Dolby Vision"
        );
    else if (range == VideoRange::HDR10)
        co_await RequireModeAsync(Display().TryRequestHdr10DisplayModeAsync({}, cancellation), "HDR10");
    else
        co_await RequireModeAsync(
            Display().TrySetDefaultDisplayModeAsync(cancellation), "the default display"
        );
}

Task<> PlaybackDisplay::RestoreAsync() {
    // A refusal is ignored here, without the alert that the setters raise.
    if (HasModes())
        co_await Display().TrySetDefaultDisplayModeAsync();
}

} // namespace Pryx::Logic
