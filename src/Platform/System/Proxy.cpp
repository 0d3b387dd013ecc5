/*
 * Finds the proxy for an address: none for exempt hosts, else the desktop's, else that of the
 * environment. The desktop is asked on another thread, and its answer is shared by scheme and
 * host. A caller waits for it only briefly and then goes on with the environment. An empty URL
 * means a direct connection, and SocketProxy keeps to that.
 */
#include "Proxy.h"

#include <QHostAddress>
#include <QRegularExpression>
#include <thread>

namespace System {

static QString ReadEnvironment(const QString& lowerCaseName) {
    const QString value = qEnvironmentVariable(lowerCaseName.toLatin1());
    return value.isEmpty() ? qEnvironmentVariable(lowerCaseName.toUpper().toLatin1()) : value;
}

// The rules for its variables are libcurl's, but HTTP_PROXY counts, too.
static QUrl ProxyOfEnvironment(const QUrl& url) {
    QString proxy = ReadEnvironment(url.scheme() + "_proxy");
    if (proxy.isEmpty())
        proxy = ReadEnvironment("all_proxy");
    // Without a scheme, QUrl would take the host in "proxy:3128" for one.
    return proxy.isEmpty() || proxy.contains("://") ? proxy : "http://" + proxy;
}

static bool NeedsNone(const QString& host) {
    const QHostAddress address(host);
    if (host == "localhost" || address.isLoopback())
        return true;
    static const QRegularExpression separator("[ ,]+");
    const QStringList exempt = ReadEnvironment("no_proxy").split(separator, Qt::SkipEmptyParts);
    return std::ranges::any_of(exempt, [&](const QString& entry) {
        const QString ending = entry.startsWith(u'.') ? entry : u'.' + entry;
        return entry == "*" || (u'.' + host).endsWith(ending, Qt::CaseInsensitive) ||
            address.isInSubnet(QHostAddress::parseSubnet(entry));
    });
}

static QUrl ProxyOfDesktop(const QUrl& url) {
    const QNetworkProxyQuery query(url);
    const QNetworkProxy proxy = QNetworkProxyFactory::systemProxyForQuery(query).value(0);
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

// The desktop may first fetch a script that tells, from an address that is out of reach, and wait for it for
// minutes: that takes a thread of its own.
static Task<QUrl> AskDesktopAsync(const QUrl& url) {
    // The posted function owns and frees this. It cannot run before the last line has taken the
    // task, as long as this function itself runs on the main thread.
    auto* answer = new Completion<QUrl>; // ends on the main thread
    std::thread([=] {
        const QUrl proxy = ProxyOfDesktop(url);
        Post([=] { std::unique_ptr<Completion<QUrl>>(answer)->Set(proxy); });
    }).detach();
    return answer->Task();
}

Task<QUrl> FindProxyAsync(QUrl url) {
    // Web sockets are asked for as the HTTP schemes they start from, and so share the answers for
    // these.
    if (url.scheme().startsWith("ws"))
        url.setScheme(url.scheme() == "wss" ? "https" : "http");
    if (NeedsNone(url.host()))
        co_return QUrl();

    struct Question {
        Task<QUrl> Answer;
        TimeSpan Asked;
    };
    constexpr TimeSpan Patience = 3s, Lasting = 1min;
    static std::map<std::pair<QString, QString>, Question> questions;
    const std::pair place(url.scheme(), url.host());
    const TimeSpan now = Clock::Elapsed();
    const auto known = questions.find(place);
    // A question still open is never asked again, however old, so a slow script does not pile up
    // threads.
    if (known == questions.end() ||
        (known->second.Answer.IsCompleted() && now - known->second.Asked > Lasting))
        questions.insert_or_assign(place, Question{AskDesktopAsync(url), now});
    const auto [answer, asked] = questions.at(place);
    // Patience counts from the question, not from this call: whoever comes 2 s after it waits 1 s
    // at most. An answer that arrives too late for this caller still serves others within the
    // minute.
    co_await Settle(Wait(answer, {}, asked + Patience - now));
    const QUrl proxy = answer.IsCompleted() ? co_await answer : QUrl();
    co_return proxy.isEmpty() ? ProxyOfEnvironment(url) : proxy;
}

QNetworkProxy SocketProxy(const QUrl& proxy) {
    constexpr int UsualPort = 1080;
    if (proxy.isEmpty())
        return QNetworkProxy::NoProxy;
    const auto type =
        proxy.scheme().startsWith("socks") ? QNetworkProxy::Socks5Proxy : QNetworkProxy::HttpProxy;
    return {type, proxy.host(), quint16(proxy.port(UsualPort)), proxy.userName(), proxy.password()};
}

} // namespace System
