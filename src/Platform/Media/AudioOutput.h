#pragma once
// The device that sound goes to by default.

#include "Platform/Ground/Ground.h"

namespace Media {

struct AudioOutput {
    QString Name;
    int Channels = 0; // 0 when there is no device or nobody can tell
};

Task<AudioOutput> FindAudioOutputAsync();

} // namespace Media
