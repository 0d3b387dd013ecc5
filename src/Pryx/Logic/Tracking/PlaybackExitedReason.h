#pragma once
// PlaybackExitedReason: why a playback has ended, as the playback pages report it.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

ENUM(PlaybackExitedReason, UserExited, Error, MediaEnded, AppSuspended)

} // namespace Pryx::Logic
