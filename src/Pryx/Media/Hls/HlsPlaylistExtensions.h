#pragma once
// Narrows a master playlist before the player gets it.

#include "../Audio/AudioHelper.h"
#include "HlsPlaylist.h"

namespace Pryx::Media::Hls {

// Takes out every item of one kind.
template <class T>
Ref<HlsPlaylist> Filter(Ref<HlsPlaylist> playlist) {
    auto kept = List<Ref<HlsContent>>::Empty();
    for (const Ref<HlsContent>& item : playlist->Items)
        if (!item.As<T>())
            kept.Add(item);
    playlist->Items = kept;
    return playlist;
}

// Keeps only the best sound that the device can play, with the variants that have it. Where none would be
// left, the playlist stays as it is.
Ref<HlsPlaylist> Filter(Ref<HlsPlaylist> playlist, Audio::SupportedAudioType supported);

} // namespace Pryx::Media::Hls
