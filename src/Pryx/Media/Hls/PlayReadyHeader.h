#pragma once
// The header that a licence for a rotated key is asked for with.

#include "HlsPlaylist.h"
#include "Platform/Streaming/PlayReadyContentHeader.h"

namespace Pryx::Media::Hls {

using Streaming::MalformedContentHeader;
using Streaming::PlayReadyContentHeader;
using Streaming::PlayReadyEncryptionAlgorithm;

// Absent when the key's address holds no data. Throws MalformedContentHeader.
inline Ref<PlayReadyContentHeader> CreatePlayReadyContentHeader(const IKey& key) {
    return Streaming::ReadPlayReadyContentHeader(key.Uri());
}

} // namespace Pryx::Media::Hls
