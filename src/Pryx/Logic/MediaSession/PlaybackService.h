#pragma once
// PlaybackService: fetches titles for the player. What the service refuses fails with a class of
// MediaExceptions.h, which says what that means for the user. For all else there is IMediaApi.

#include "Kest/Sdk/Media/MediaApi.h"
#include "Pryx/Logic/Diagnostics/MediaExceptions.h"

namespace Pryx::Logic {

class PlaybackService : public Object {
public:
    explicit PlaybackService(Ref<Kest::Sdk::Media::IMediaApi> mediaApi) : media_(std::move(mediaApi)) {
        REQUIRE(media_);
    }

    Task<Ref<Kest::Sdk::Media::MediaItem>> FetchMediaAsync(
        Kest::Sdk::Media::MediaDescriptor mediaDescriptor,
        Ref<Kest::Sdk::Media::PlaybackContext> playbackContext,
        Kest::Sdk::Media::PlaylistType playlistType,
        CancellationToken cancellation
    );

private:
    Ref<Kest::Sdk::Media::IMediaApi> media_;
};

} // namespace Pryx::Logic
