#pragma once
// Why media could not be opened or played. The base class stands for everything else.

#include "Platform/Foundation/Foundation.h"

namespace Streaming {

FAILURE(MediaFailure, Failure, "The media can not be played.")
FAILURE(MediaNetworkFailure, MediaFailure, "The media could not be loaded.", GeneralCode, IsTransient = true)
FAILURE(
    MediaRefused,
    MediaNetworkFailure,
    "The service has answered, but not with the media.",
    GeneralCode,
    IsTransient = false
)
FAILURE(MediaDecodingFailure, MediaFailure, "The media could not be decoded.")
FAILURE(MediaDecryptionFailure, MediaDecodingFailure, "The media could not be decrypted.", 0x8004C054)
FAILURE(MediaNotSupported, MediaFailure, "The media's format is not supported.")
FAILURE(MediaCodecNotSupported, MediaNotSupported, "The media's codec is not supported.")
FAILURE(MediaLicenseFailure, MediaFailure, "There is no licence for the media.")
FAILURE(MediaDecryptorMissing, MediaNotSupported, "This device can not decrypt the media.", 0x8004B896)

struct PlaybackFailed {
    Caught Failure; // mostly one of the above
};

} // namespace Streaming
