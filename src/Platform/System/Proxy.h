#pragma once
// The proxy through which an address is reached: the one that the desktop names, else that of the
// environment.

#include "Platform/Foundation/Foundation.h"

#include <QNetworkProxy>
#include <QUrl>

namespace System {

// Empty where none is needed.
Task<QUrl> FindProxyAsync(QUrl url);

// For a socket of Qt. Left to itself, Qt takes the proxy of another address, and fails where one needs none.
QNetworkProxy SocketProxy(const QUrl& proxy);

} // namespace System
