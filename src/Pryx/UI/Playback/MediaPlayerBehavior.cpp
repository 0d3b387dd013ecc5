/*
 * Wraps the view and its controls in one element, and hands that to the controller.
 */
#include "MediaPlayerBehavior.h"

#include "Pryx/Media/MediaPlayerAdapter.h"

namespace Pryx::UI {

void WireMediaController(
    Streaming::VideoView& view,
    const Ref<Pryx::Media::PlayerTransportControls>& controls,
    Media::IMediaController& controller
) {
    const auto element = New<Media::MediaPlayerElementAdapter>(&view, controls);
    if (controller.IsInitialized())
        controller.AttachMediaPlayerElement(element);
    else
        controller.Initialize(New<Media::MediaPlayerAdapter>(), element);
    // Asked for only now, since the controller may have got its player just above.
    if (controls)
        controls->FollowPlayer(controller.MediaPlayer());
}

} // namespace Pryx::UI
