/*
 * Turns the formats of a video into badge view models. FindAvailableFormats and
 * FindSupportedFormats yield ordered FormatBadge values, the second also weighing a DeviceFormats,
 * and MediaFormatBadges offers the same two views as lists of MediaFormatViewModel. Its methods
 * are const and work through the services in Needs, which stay fixed after construction.
 */
#pragma once
// MediaFormatBadges: in which formats a title is offered, and which of them this device plays.
//     SupportedFormats()->Reset(badges->GetSupported(*video));

#include "MediaFormatViewModel.h"
#include "Pryx/Logic/Content/Presentation/ImageAddresses.h"
#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::Logic {

class CustomMediaCapabilitiesProvider;

ENUM(
    FormatBadge,
    Imax,
    UltraHd,
    Hd,
    Hdr,
    Hdr10,
    DolbyVisionAndAtmos,
    DolbyVision,
    DolbyAtmos,
    Dolby51,
    ClosedCaptioning,
    Sdh,
    AudioDescriptions
)

struct DeviceFormats {
    // Each flag starts as false, so a default DeviceFormats claims no format for the device.
    bool Hd = false;
    bool Uhd = false;
    bool Hdr10 = false;
    bool DolbyVision = false;
    bool DolbyAtmos = false;
    bool Dolby51 = false;
};

// In the order in which they are shown.
std::vector<FormatBadge> FindAvailableFormats(const KavoVideo& video, bool isImaxEnabled);
std::vector<FormatBadge> FindSupportedFormats(
    const KavoVideo& video, bool isImaxEnabled, const DeviceFormats& device
);

class MediaFormatBadges : public Object {
public:
    using Badges = List<Ref<MediaFormatViewModel>>;

    struct Needs {
        Ref<CustomMediaCapabilitiesProvider> Capabilities;
        Ref<IAppStringService> Strings;
        Ref<IAccessibilityStringService> AccessibilityStrings;
        Ref<ImageAddresses> Addresses;
        Ref<Config::CrantleConfiguration> Crantle;
        Ref<Config::ContentConfiguration> Content;
    };
    explicit MediaFormatBadges(Needs needs);

    Badges GetAvailable(const KavoVideo& video) const;
    Badges GetSupported(const KavoVideo& video) const;
    // After a true answer a list from an earlier GetSupported is out of date and has to be asked
    // for again.
    Task<bool> RefreshDeviceAsync(CancellationToken cancellation) const; // true when it plays others now
    Ref<MediaFormatViewModel> Make(FormatBadge format) const;

private:
    Badges MakeAll(const std::vector<FormatBadge>& formats) const;

    const Needs needs_;
};

} // namespace Pryx::Logic
