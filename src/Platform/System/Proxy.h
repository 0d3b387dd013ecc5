#pragma once
// The proxy through which an address is reached.

#include <optional>
#include <QNetworkProxy>
#include <QUrl>

namespace System {

// Empty for this machine, which needs none; absent where the desktop names none.
std::optional<QUrl> ProxyFor(const QUrl& url);

// For ws and wss. Left to itself, Qt takes the proxy of another address, and fails where one needs none.
QNetworkProxy SocketProxyFor(QUrl url);

} // namespace System
