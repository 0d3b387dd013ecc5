#pragma once
// PlaybackDisplay: puts a television into the mode that a title asks for, and back. Displays whose mode
// the application cannot choose are left alone.

#include "Pryx/Logic/Content/Model/CommonRecords.h"
#include "Pryx/Logic/MediaSession/CustomMediaCapabilitiesProvider.h"
#include "Pryx/Logic/MediaSession/MainContentMediaResource.h"

namespace Pryx::Logic {

class PlaybackDisplay : public Object {
public:
    explicit PlaybackDisplay(Ref<CustomMediaCapabilitiesProvider> capabilities)
        : capabilities_(std::move(capabilities)) {}

    Task<> SetDisplayModeAsync(List<MediaFeature> features, CancellationToken cancellation);
    Task<> SetDisplayModeAsync(VideoRange range, CancellationToken cancellation);
    Task<> RestoreAsync();

private:
    Pryx::Media::Hdmi::DisplayModeHelper& Display() const { return *capabilities_->Hardware.Display; }
    bool HasModes() const;

    Ref<CustomMediaCapabilitiesProvider> capabilities_;
};

} // namespace Pryx::Logic
