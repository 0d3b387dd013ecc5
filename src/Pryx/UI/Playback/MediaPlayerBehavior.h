#pragma once
// Joins a media controller with the view that shows its film, and with the controls over it, if any.

#include "Pryx/Media/Controls/PlayerTransportControls.h"
#include "Pryx/Media/IMediaController.h"

namespace Pryx::UI {

// The controller of a media session comes with its player, and goes on in the new view. One without a player
// gets it here.
void WireMediaController(
    Streaming::VideoView& view,
    const Ref<Pryx::Media::PlayerTransportControls>& controls,
    Media::IMediaController& controller
);

} // namespace Pryx::UI
