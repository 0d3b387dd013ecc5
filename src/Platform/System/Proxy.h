#pragma once
// The proxy through which an address is reached.

#include <optional>
#include <QUrl>

namespace System {

// Empty for this machine, which needs none; absent where the desktop names none.
std::optional<QUrl> ProxyFor(const QUrl& url);

} // namespace System
