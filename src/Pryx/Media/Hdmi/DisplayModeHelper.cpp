/*
 * Finds out whether a display offers or is in an HDR mode, and asks it to switch. Both kinds of
 * HDR are predicates over a mode: supported means that a listed mode passes, being in it means
 * that the current one does. Requests for either kind share TryRequestAsync, which tries the
 * current mode first, then picks from the list.
 */
#include "DisplayModeHelper.h"

namespace Pryx::Media::Hdmi {

namespace {
constexpr double HighestRefreshRate = 60;

bool IsHdr10(const HdmiDisplayMode& mode) {
    return mode.IsSmpte2084Supported && mode.RefreshRate <= HighestRefreshRate;
}

bool IsDolbyVision(const HdmiDisplayMode& mode) {
    return mode.IsDolbyVisionLowLatencySupported && mode.RefreshRate <= HighestRefreshRate;
}
} // namespace

std::optional<HdmiDisplayMode> DisplayModeHelper::CurrentMode() const {
    return display_ ? std::optional(display_->GetCurrentDisplayMode()) : std::nullopt;
}

bool DisplayModeHelper::IsHdr10Supported() const {
    return GetDisplayMode(IsHdr10).has_value();
}

bool DisplayModeHelper::IsDolbyVisionSupported() const {
    return GetDisplayMode(IsDolbyVision).has_value();
}

bool DisplayModeHelper::IsInHdr10Mode() const {
    return IsInDisplayMode(IsHdr10);
}

bool DisplayModeHelper::IsInDolbyVisionMode() const {
    return IsInDisplayMode(IsDolbyVision);
}

bool DisplayModeHelper::IsInDisplayMode(const Filter& filter) const {
    // Checked before the display, so that an empty filter fails on a desktop too, where it would
    // never be called.
    if (!filter)
        throw ArgumentNull("filter");
    return display_ && filter(display_->GetCurrentDisplayMode());
}

Task<bool> DisplayModeHelper::TryRequestHdr10DisplayModeAsync(Filter filter, CancellationToken cancellation) {
    return TryRequestAsync(IsHdr10, HdmiDisplayHdrOption::Eotf2084, std::move(filter), cancellation);
}

Task<bool> DisplayModeHelper::TryRequestDolbyVisionDisplayModeAsync(
    Filter filter, CancellationToken cancellation
) {
    const auto option = HdmiDisplayHdrOption::DolbyVisionLowLatency;
    return TryRequestAsync(IsDolbyVision, option, std::move(filter), cancellation);
}

Task<bool> DisplayModeHelper::TrySetDefaultDisplayModeAsync(CancellationToken cancellation) {
    if (display_)
        co_await display_->SetDefaultDisplayModeAsync(cancellation);
    // Tells whether there was a display to ask; the call itself yields no result.
    co_return bool(display_);
}

std::optional<HdmiDisplayMode> DisplayModeHelper::GetDisplayMode(const Filter& kind, const Filter& filter)
    const {
    std::optional<HdmiDisplayMode> best;
    // The comparison is strict, so of modes with equal rates the first listed wins: 24, 60, 60
    // gives the first 60. Resolution plays no part unless the filter looks at it.
    if (display_)
        for (const HdmiDisplayMode& mode : display_->GetSupportedDisplayModes())
            if (kind(mode) && (!filter || filter(mode)) && (!best || mode.RefreshRate > best->RefreshRate))
                best = mode;
    return best;
}

// The functions are taken by value because a coroutine may outlive its caller's arguments; the
// copies live in its frame.
Task<bool> DisplayModeHelper::TryRequestAsync(
    Filter kind, HdmiDisplayHdrOption option, Filter filter, CancellationToken cancellation
) {
    if (IsInDisplayMode(kind))
        co_return true;
    const auto mode = GetDisplayMode(kind, filter);
    if (!mode)
        co_return false;
    // A mode was found, so display_ is not null here.
    co_return co_await display_->RequestSetCurrentDisplayModeAsync(*mode, option, cancellation);
}

} // namespace Pryx::Media::Hdmi
