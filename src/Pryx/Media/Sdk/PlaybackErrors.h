#pragma once
// What telemetry calls a failure of playback. The service client tries another network only after Unknown and
// ServiceError.

#include "Kest/Sdk/Media/MediaExceptions.h"

namespace Pryx::Media::Sdk {

Kest::Sdk::PlaybackError GetPlaybackError(const Caught& error);
QString GetErrorDetail(const Caught& error); // null without an error

// Whether the failure is a refusal by the service, with this among its reasons.
bool IsRefusedFor(const Caught& error, Kest::Sdk::Media::MediaNotAllowedErrors reason);

} // namespace Pryx::Media::Sdk
