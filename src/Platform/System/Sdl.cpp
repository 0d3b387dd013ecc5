#include "Sdl.h"

#include "Platform/Foundation/Foundation.h"

#include <QLibrary>

namespace System {

void* FindInSdl(const char* name) {
    static QLibrary library("SDL2-2.0", 0);
    [[maybe_unused]] static const bool isLoaded = library.load(); // by one thread, while all others wait
    QFunctionPointer function = library.resolve(name);
    if (!function)
        throw InvalidOperation(library.errorString());
    return reinterpret_cast<void*>(function);
}

} // namespace System
