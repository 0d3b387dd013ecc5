#pragma once
// Addresses that come from the network, of pictures, clips and films too, are http or https. Any other would
// let a service open files, devices and pipes of this machine.

#include "Platform/Foundation/Foundation.h"

#include <QUrl>

namespace System {

inline bool IsWebAddress(const QUrl& url) {
    return url.scheme() == u"http" || url.scheme() == u"https";
}

inline void RequireWebAddress(const QUrl& url) {
    if (!IsWebAddress(url))
        throw ArgumentFailure("Url", "This is no address of the web: " + url.toString());
}

// Credentials stay with the origin that they are meant for.
inline bool IsSameOrigin(const QUrl& left, const QUrl& right) {
    const int usualPort = left.scheme() == u"https" ? 443 : 80;
    return left.scheme() == right.scheme() && left.host() == right.host() &&
        left.port(usualPort) == right.port(usualPort);
}

// Both over TLS, and below one domain that somebody has registered: "keys.quillon.example" with
// "api.quillon.example", but not "a.co.uk" with "b.co.uk".
bool IsSameSite(const QUrl& left, const QUrl& right);

} // namespace System
