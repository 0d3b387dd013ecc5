#include "AudioOutput.h"

#include "Patience.h"
#include "Platform/System/Sdl.h"

#include <pthread.h>
#include <span>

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

// libpulse reads the environment on threads of libmpv. Setting a variable then could crash them, so only its
// text changes, in place.
static char soundRole[] = "PULSE_PROP=media.role=video";

void ShareSoundRole() {
    if (qEnvironmentVariableIsSet("PULSE_PROP"))
        return;
    putenv(soundRole);
    // What we start, such as a browser, has sounds of other kinds.
    pthread_atfork(nullptr, nullptr, [] { unsetenv("PULSE_PROP"); });
}

void SetSoundRole(const char* role) {
    const std::span text = std::span(soundRole).last(sizeof("video"));
    qstrncpy(text.data(), role, text.size());
}

} // namespace Streaming
