#pragma once
// DisplayModeHelper: whether the display offers HDR10 or Dolby Vision, and the switch into such a mode.

#include "Platform/Foundation/Foundation.h"

#include <QSize>

namespace Pryx::Media::Hdmi {

struct HdmiDisplayMode {
    QSize Resolution;
    double RefreshRate = 0;
    bool IsSmpte2084Supported = false;
    bool IsDolbyVisionLowLatencySupported = false;
};

ENUM(HdmiDisplayHdrOption, Eotf2084, DolbyVisionLowLatency)

// A display whose mode the application may choose. A desktop has none: its compositor decides.
class IHdmiDisplayInformation {
public:
    virtual ~IHdmiDisplayInformation() = default;

    virtual std::vector<HdmiDisplayMode> GetSupportedDisplayModes() const = 0;
    virtual HdmiDisplayMode GetCurrentDisplayMode() const = 0;
    virtual Task<bool> RequestSetCurrentDisplayModeAsync(
        HdmiDisplayMode mode, HdmiDisplayHdrOption option, CancellationToken cancellation
    ) = 0;
    virtual Task<> SetDefaultDisplayModeAsync(CancellationToken cancellation) = 0;
};

// Without a display, every answer is false. Modes above 60 Hz never count as HDR modes.
class DisplayModeHelper : public Object {
public:
    using Filter = std::function<bool(const HdmiDisplayMode&)>;

    explicit DisplayModeHelper(Ref<IHdmiDisplayInformation> display = {}) : display_(std::move(display)) {}

    std::optional<HdmiDisplayMode> CurrentMode() const;

    bool IsHdr10Supported() const;
    bool IsDolbyVisionSupported() const;
    bool IsInHdr10Mode() const;
    bool IsInDolbyVisionMode() const;
    bool IsInDisplayMode(const Filter& filter) const;

    // True when the display is in such a mode afterwards. Of those that pass the filter, the fastest is
    // taken.
    Task<bool> TryRequestHdr10DisplayModeAsync(Filter filter = {}, CancellationToken cancellation = {});
    Task<bool> TryRequestDolbyVisionDisplayModeAsync(Filter filter = {}, CancellationToken cancellation = {});
    Task<bool> TrySetDefaultDisplayModeAsync(CancellationToken cancellation = {});

private:
    std::optional<HdmiDisplayMode> GetDisplayMode(const Filter& kind, const Filter& filter = {}) const;
    Task<bool> TryRequestAsync(
        Filter kind, HdmiDisplayHdrOption option, Filter filter, CancellationToken cancellation
    );

    Ref<IHdmiDisplayInformation> display_;
};

} // namespace Pryx::Media::Hdmi
