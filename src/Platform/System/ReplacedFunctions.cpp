#include "ReplacedFunctions.h"

#include <cstdio>
#include <dlfcn.h>
#include <QCoreApplication>
#include <QThreadPool>
#include <unistd.h>

// When the display is gone, its library ends the process in the middle, from any thread. What the others are
// using must not be cleared away beneath them, so only an ending after main is a whole one. A handler for
// on_exit comes too late: the data of that thread, and all that was made after the handler, have gone by
// then.
extern "C" void exit(int status) noexcept {
    if (QCoreApplication::instance()) {
        std::fflush(stdout);
        _exit(status);
    }
    reinterpret_cast<decltype(&exit)>(dlsym(RTLD_NEXT, "exit"))(status);
    std::abort(); // never
}

// Qt 6.4 shares out what it paints and scales to its thread pool, and waits for it: a frame behind all
// pictures that are being decoded there, and each letter of a faded text for much longer than it takes to
// draw. It works alone where it finds itself on the pool already. A pool of our own for the pictures would
// only help the first: ten lines of faded text took 11 ms in place of 0.4, and the pictures a third longer.
// Other pools answer for themselves.
bool QThreadPool::contains(const QThread* thread) const {
    using Contains = bool (*)(const QThreadPool* pool, const QThread* thread);
    static const auto contains =
        reinterpret_cast<Contains>(dlsym(RTLD_NEXT, "_ZNK11QThreadPool8containsEPK7QThread"));
    return this == globalInstance() || contains(this, thread);
}

namespace System {

void ReplaceFunctions() {
    qputenv("QT_NO_GUI_THREADPOOL", "1"); // later versions of Qt have this switch in place of the second
}

} // namespace System
