#pragma once
// The device that sound goes to by default.

#include "Platform/Foundation/Foundation.h"

namespace Streaming {

struct AudioOutput {
    QString Name;
    int Channels = 0; // 0 when there is no device or nobody can tell
};

Task<AudioOutput> FindAudioOutputAsync();  // after a second without an answer, what was found last
const AudioOutput& LastFoundAudioOutput(); // without waiting
bool IsSoundServerSilent();                // it has not answered in that time: libmpv would wait, too

} // namespace Streaming
