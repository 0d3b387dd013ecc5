#pragma once
// The user's limit on data. The cap is the bandwidth of the title's own variants at a configured height, so
// that it follows each title's ladder.

#include "Pryx/Config/MediaConfiguration.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"
#include "Pryx/Media/Hls/HlsPlaylist.h"

namespace Pryx::Logic {

// Absent when there is no limit.
Ref<Config::DataUsageOptionConfiguration> DataUsageOptionOf(
    DataUsageType type, const Config::DataUsageConfiguration& configuration
);

// Takes out the variants above the cap, unless none would be left.
void Filter(
    Pryx::Media::Hls::HlsPlaylist& playlist,
    DataUsageType type,
    const Config::DataUsageConfiguration& configuration
);

} // namespace Pryx::Logic
