#pragma once
// What we use of SDL: include this in place of its own header. It brings 30 libraries along, for sound and
// windows, that only a late start with it can keep out of the first frame.

#include "Platform/System/LateFunction.h"

#include <SDL2/SDL.h>

namespace Ui {

void* FindInSdl(const char* name); // throws InvalidOperation

#define LATE_FUNCTION(Name_) inline const System::LateFunction<FindInSdl, decltype(::Name_)> Name_{#Name_};

LATE_FUNCTION(SDL_GameControllerClose)
LATE_FUNCTION(SDL_GameControllerFromInstanceID)
LATE_FUNCTION(SDL_GameControllerOpen)
LATE_FUNCTION(SDL_GetError)
LATE_FUNCTION(SDL_Init)
LATE_FUNCTION(SDL_NumJoysticks)
LATE_FUNCTION(SDL_PollEvent)
LATE_FUNCTION(SDL_QuitSubSystem)
LATE_FUNCTION(SDL_SetHint)

} // namespace Ui
