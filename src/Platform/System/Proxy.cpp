#include "Proxy.h"

#include <QHostAddress>

namespace System {

// The library that Qt asks knows neither "all_proxy" nor proxies without "http://", as libcurl does. Before
// the main function nobody else reads the environment.
static void Complete(const char* variable) {
    const QByteArray upper = QByteArray(variable).toUpper();
    QByteArray proxy;
    for (const char* name : {variable, upper.constData(), "all_proxy", "ALL_PROXY"})
        if (proxy.isEmpty())
            proxy = qgetenv(name);
    if (!proxy.isEmpty())
        qputenv(variable, proxy.contains("://") ? proxy : "http://" + proxy);
}

[[maybe_unused]] static const bool isComplete = [] {
    Complete("http_proxy");
    Complete("https_proxy");
    return true;
}();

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

QNetworkProxy SocketProxyFor(QUrl url) {
    url.setScheme(url.scheme() == "wss" ? "https" : "http");
    const QUrl proxy = ProxyFor(url).value_or(QUrl());
    if (proxy.isEmpty())
        return QNetworkProxy::NoProxy;
    const auto type = proxy.scheme() == "http" ? QNetworkProxy::HttpProxy : QNetworkProxy::Socks5Proxy;
    return {type, proxy.host(), quint16(proxy.port()), proxy.userName(), proxy.password()};
}

} // namespace System
