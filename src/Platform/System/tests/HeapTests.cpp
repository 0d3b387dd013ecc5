#include "Platform/System/Facts.h"
#include "Platform/System/Heap.h"
#include "Platform/Testing/Testing.h"

#include <QThreadPool>

using namespace System;
using namespace Testing;

// Beside each block that stays, fifteen have gone: the heap holds their place until it is told to let go.
TEST(Heap, GivesBackWhatWasFreedAlsoWhenOneFilmFollowsAnother) {
    if (__has_feature(address_sanitizer))
        GTEST_SKIP() << "It brings a heap of its own.";
    constexpr quint64 Freed = 60 << 20;
    const FrozenClock clock;
    const Ref<IProcessFacts> process = MakeProcessFacts();
    std::vector<QByteArray> blocks(1024);
    for (QByteArray& block : blocks)
        block = QByteArray(64 << 10, 'x');
    for (std::size_t i = 0; i < blocks.size(); ++i)
        if (i % 16 != 0)
            blocks[i] = {};
    const quint64 before = process->MemoryInUse();

    for (int film = 0; film < 3; ++film) {
        const FilmMemory isOpen;
        Clock::Advance(2s);
    }
    QThreadPool::globalInstance()->waitForDone();

    EXPECT_GT(before - std::min(before, process->MemoryInUse()), Freed / 4 * 3);
}
