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

} // namespace System
