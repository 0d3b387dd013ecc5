#include "Heap.h"

#include "Platform/Foundation/Clock.h"

#include <malloc.h>
#include <QThreadPool>

namespace System {

static int films = 0;
static bool isWaiting = false;
static bool isWantedAgain = false;
static Timer giveBack;

// What is large gets pages of its own, which go back to the machine with it.
static void KeepLittle() {
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    mallopt(M_TRIM_THRESHOLD, 1 << 20);
    mallopt(M_TOP_PAD, 128 << 10);
}

// Only before the first thread does this count. Else nearly every thread has a heap of its own, with holes of
// its own.
[[maybe_unused]] static const int oneHeap = (KeepLittle(), mallopt(M_ARENA_MAX, 1));

// Else the heap gives back whatever is free at its end, as soon as that is more than a few pictures: with
// each film, and in some seeks, 10 to 60 MB that are wanted again at once.
FilmMemory::FilmMemory() {
    ++films;
    mallopt(M_MMAP_THRESHOLD, 32 << 20); // the highest that it takes; pictures are smaller
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    mallopt(M_TOP_PAD, 64 << 20); // it grows in few steps
    GiveBackFreedMemory();        // of the pages before it
}

FilmMemory::~FilmMemory() {
    --films;
    GiveBackFreedMemory();
}

// Further calls do not put it off: a user who looks into a film every few seconds would never get the memory
// back. What they ask for may have been freed too late for this turn, and has another one.
void GiveBackFreedMemory() {
    isWantedAgain = isWaiting;
    if (std::exchange(isWaiting, true))
        return;
    giveBack = Timer(5s, [] {
        isWaiting = false;
        if (isWantedAgain)
            GiveBackFreedMemory();
        if (films == 0)
            KeepLittle();
        QThreadPool::globalInstance()->start([] { malloc_trim(0); });
    });
}

} // namespace System
