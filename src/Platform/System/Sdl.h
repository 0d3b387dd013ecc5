#pragma once
// SDL: include this in place of its own header, and name each function that you call in a LATE_SDL_FUNCTION.
// It brings 30 libraries along, for sound and windows, that only a late start with it can keep out of the
// first frame.

#include "LateFunction.h"

#include <SDL2/SDL.h>

namespace System {

void* FindInSdl(const char* name); // throws InvalidOperation

} // namespace System

#define LATE_SDL_FUNCTION(Name_) \
    static const System::LateFunction<System::FindInSdl, decltype(::Name_)> Name_{#Name_};
