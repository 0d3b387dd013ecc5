#include "LateFunction.h"

#include "MediaFailure.h"

#include <QLibrary>

namespace Streaming {

static std::atomic<bool> isTried = false;

bool IsLibraryTried() {
    return isTried;
}

void* FindLateFunction(const char* name) {
    static QLibrary mpv("mpv", 2);                            // brings the libraries of FFmpeg
    [[maybe_unused]] static const bool isLoaded = mpv.load(); // by one thread, while all others wait
    isTried = true;
    QFunctionPointer function = mpv.resolve(name);
    if (!function)
        throw MediaNotSupported(QStringLiteral("%1 is missing: %2").arg(name, mpv.errorString()));
    return reinterpret_cast<void*>(function);
}

} // namespace Streaming
