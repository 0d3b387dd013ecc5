#pragma once
// Patience: while it lives, a worker waits for something that may never come, such as an answer of the sound
// server, and another one works in its place.

#include <QThreadPool>

namespace Streaming {

class Patience {
public:
    Patience() { QThreadPool::globalInstance()->releaseThread(); }
    Patience(const Patience&) = delete;
    Patience& operator=(const Patience&) = delete;
    ~Patience() { QThreadPool::globalInstance()->reserveThread(); }
};

} // namespace Streaming
