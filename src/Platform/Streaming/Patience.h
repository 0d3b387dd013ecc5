#pragma once
// Patience: while it lives, a worker waits for something that may never come, such as an answer of the sound
// server, and another one works in its place.

#include "Platform/Foundation/Worker.h"

namespace Streaming {

class Patience {
public:
    Patience() { Workers().releaseThread(); }
    Patience(const Patience&) = delete;
    Patience& operator=(const Patience&) = delete;
    ~Patience() { Workers().reserveThread(); }
};

} // namespace Streaming
