#include "AudioOutput.h"

#include "Patience.h"
#include "Platform/System/Sdl.h"

namespace Streaming {

LATE_SDL_FUNCTION(SDL_free)
LATE_SDL_FUNCTION(SDL_GetDefaultAudioInfo)
LATE_SDL_FUNCTION(SDL_InitSubSystem)
LATE_SDL_FUNCTION(SDL_QuitSubSystem)

static AudioOutput AskForOutput() {
    const Patience patience;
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

static constexpr TimeSpan TimeToAnswer = 1s;
static AudioOutput lastFound;
static std::optional<Task<>> asking;
static TimeSpan askedAt;

static Task<> AskAsync() {
    askedAt = Clock::Elapsed();
    lastFound = co_await OnWorker(&AskForOutput);
}

Task<AudioOutput> FindAudioOutputAsync() {
    if (!asking || asking->IsCompleted())
        asking = AskAsync();
    co_await Settle(Wait(*asking, {}, TimeToAnswer));
    co_return lastFound;
}

const AudioOutput& LastFoundAudioOutput() {
    return lastFound;
}

bool IsSoundServerSilent() {
    return asking && !asking->IsCompleted() && Clock::Elapsed() >= askedAt + TimeToAnswer;
}

} // namespace Streaming
