/*
 * Hands out a playlist's resources from the front, removing each one, and refuses an absent list
 * but accepts an empty one.
 */
#include "MediaResource.h"

namespace Pryx::Media {

MediaPlaylist::MediaPlaylist(List<Ref<MediaResource>> resources) : resources_(std::move(resources)) {
    if (!resources_)
        throw ArgumentNull("collection");
}

Ref<MediaResource> MediaPlaylist::TakeNext() {
    if (IsEmpty())
        throw InvalidOperation("Queue empty.");
    const Ref<MediaResource> next = resources_[0];
    resources_.RemoveAt(0);
    return next;
}

} // namespace Pryx::Media
