/*
 * Opens libcurl on first use, finds its functions by name and initialises it once for the process.
 */
#include "Libcurl.h"

#include "HttpClient.h"

#include <dlfcn.h>

namespace System::Curl {

static std::atomic<bool> isLoaded = false;

void* Find(const char* name) {
    static void* const library = dlopen("libcurl.so.4", RTLD_LAZY | RTLD_LOCAL);
    void* function = library ? dlsym(library, name) : nullptr;
    if (!function)
        throw NetworkFailure(QStringLiteral("libcurl is missing, or lacks %1.").arg(QLatin1String(name)));
    return function;
}

bool IsLoaded() {
    return isLoaded;
}

void Load() {
    // A failed result is kept as well: each later call throws again without another attempt.
    static const CURLcode result = GlobalInit(long(CURL_GLOBAL_DEFAULT));
    if (result != CURLE_OK)
        throw NetworkFailure(QString::fromUtf8(EasyErrorText(result)));
    isLoaded = true;
}

} // namespace System::Curl
