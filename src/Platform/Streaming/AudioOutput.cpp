#include "AudioOutput.h"

#include "Platform/System/Sdl.h"

#include <mutex>

namespace Streaming {

LATE_SDL_FUNCTION(SDL_free)
LATE_SDL_FUNCTION(SDL_GetDefaultAudioInfo)
LATE_SDL_FUNCTION(SDL_InitSubSystem)
LATE_SDL_FUNCTION(SDL_QuitSubSystem)

static AudioOutput AskForOutput() { // it may wait for the sound server
    static std::mutex oneAtATime;
    const std::scoped_lock lock(oneAtATime);
    AudioOutput output;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
        return output;
    char* name = nullptr;
    SDL_AudioSpec preferred{};
    if (SDL_GetDefaultAudioInfo(&name, &preferred, 0) == 0)
        output = {QString::fromUtf8(name), preferred.channels};
    SDL_free(name);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return output;
}

static AudioOutput lastFound;

Task<AudioOutput> FindAudioOutputAsync() {
    lastFound = co_await OnWorker([] { return AskForOutput(); });
    co_return lastFound;
}

const AudioOutput& LastFoundAudioOutput() {
    return lastFound;
}

} // namespace Streaming
