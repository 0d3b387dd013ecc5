#include "Proxy.h"

#include <QHostAddress>
#include <QNetworkProxy>

namespace System {

std::optional<QUrl> ProxyFor(const QUrl& url) {
    if (url.host() == "localhost" || QHostAddress(url.host()).isLoopback())
        return QUrl();
    const QNetworkProxy proxy = QNetworkProxyFactory::proxyForQuery(QNetworkProxyQuery(url)).value(0);
    if (proxy.hostName().isEmpty())
        return {};
    QUrl address;
    address.setScheme(proxy.type() == QNetworkProxy::Socks5Proxy ? "socks5h" : "http");
    address.setHost(proxy.hostName());
    address.setPort(proxy.port());
    if (!proxy.user().isEmpty()) {
        address.setUserName(proxy.user());
        address.setPassword(proxy.password());
    }
    return address;
}

} // namespace System
