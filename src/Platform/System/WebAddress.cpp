#include "WebAddress.h"

#include <dlfcn.h>
#include <QHostAddress>

namespace System {

// By the list of public suffixes that libcurl brings along. Without it no host has one, and only origins
// count.
static QByteArray RegisteredDomainOf(const QUrl& address) {
    static void* const library = dlopen("libpsl.so.5", RTLD_LAZY | RTLD_LOCAL);
    static const auto list =
        reinterpret_cast<const void* (*)()>(library ? dlsym(library, "psl_builtin") : nullptr);
    static const auto find = reinterpret_cast<const char* (*)(const void* list, const char* host)>(
        library ? dlsym(library, "psl_registrable_domain") : nullptr
    );
    const QByteArray host = address.host(QUrl::FullyEncoded).toLatin1();
    const bool isName = !host.isEmpty() && QHostAddress(address.host()).isNull();
    return isName && list && find ? QByteArray(find(list(), host.constData())) : QByteArray();
}

bool IsSameSite(const QUrl& left, const QUrl& right) {
    const QByteArray domain = RegisteredDomainOf(left);
    return left.scheme() == u"https" && right.scheme() == u"https" && left.port(443) == right.port(443) &&
        !domain.isEmpty() && domain == RegisteredDomainOf(right);
}

} // namespace System
