#pragma once
// The device that sound goes to by default, and what the sound server hears about our sound.

#include "Platform/Foundation/Foundation.h"

namespace Streaming {

struct AudioOutput {
    QString Name;
    int Channels = 0; // 0 when there is no device or nobody can tell
};

Task<AudioOutput> FindAudioOutputAsync();  // after a second without an answer, what was found last
const AudioOutput& LastFoundAudioOutput(); // without waiting
bool IsSoundServerSilent();                // it has not answered in that time: libmpv would wait, too

// The kind of our sound by PulseAudio's names: it silences a "video" during a call. PipeWire knows by itself.
void ShareSoundRole();               // at the start, before there are other threads; the user's own one stays
void SetSoundRole(const char* role); // of outputs that open from now on; at first it is "video"

} // namespace Streaming
