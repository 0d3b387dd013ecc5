#pragma once
// The ladder: those variants of a master playlist among which playback adapts. They fit the device, and they
// fit each other, because a decoder can not change its codec while it plays.

#include "Playlist.h"

namespace Streaming {

// With only the sound that belongs to them. Throws MediaCodecNotSupported when the device can play no
// variant.
MasterPlaylist ChooseLadder(const MasterPlaylist& master, int deviceChannels);

} // namespace Streaming
