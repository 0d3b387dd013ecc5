#include "Connectivity.h"

#include "BusObject.h"

#include <QDBusArgument>
#include <QFile>
#include <QRegularExpression>

namespace System {

namespace {
const QString networkManager = QStringLiteral("org.freedesktop.NetworkManager");

// Asks NetworkManager, at the start and whenever something changes there.
class Connectivity final : public Object, public IConnectivity {
public:
    explicit Connectivity(QString routes) : routes_(std::move(routes)) {
        network_->Signalled.Connect(this, [this] { Ask(); });
        Ask();
    }

    ConnectionKind Kind() const override { return kind_; }

private:
    void Ask() { Detach(AskAsync(), "Unable to tell of the new connection"); }

    Task<> AskAsync() {
        const auto asked = co_await Settle(network_->Call("GetAll", {networkManager}));
        const ConnectionKind kind = asked.Failure
            ? ConnectionKind::Unknown
            : Read(qdbus_cast<QVariantMap>((co_await asked.Work).value(0)));
        again_ = {};
        if (kind == ConnectionKind::None) // nobody tells when another program connects
            again_ = Timer(5s, [this] { Ask(); });
        if (std::exchange(kind_, kind) != kind)
            Changed.Raise();
    }

    // NetworkManager looks for the internet by itself. Where a company blocks that, it sees no more than a
    // site.
    ConnectionKind Read(const QVariantMap& network) const {
        constexpr uint Portal = 2;
        constexpr uint ConnectedToSite = 60; // the next is "connected", those before are not
        if (network["Connectivity"].toUInt() == Portal)
            return ConnectionKind::None;
        if (network["State"].toUInt() < ConnectedToSite)
            return HasDefaultRoute() ? ConnectionKind::Unknown : ConnectionKind::None;
        const QString type = network["PrimaryConnectionType"].toString();
        return type == "802-11-wireless"      ? ConnectionKind::Wireless
            : type == "gsm" || type == "cdma" ? ConnectionKind::Cellular
                                              : ConnectionKind::Wired; // also a bridge or a tunnel
    }

    // NetworkManager knows only the connections that it has made itself.
    bool HasDefaultRoute() const {
        const auto has = [this](const char* table, const char* route) {
            QFile routes(routes_ + table);
            const QRegularExpression form(route, QRegularExpression::MultilineOption);
            return routes.open(QFile::ReadOnly) && QString::fromLatin1(routes.readAll()).contains(form);
        };
        return has("/route", R"(^\S+\s+0{8}(\s+\S+){5}\s+0{8}\s)") ||
            has("/ipv6_route", R"(^0{32} 00 .* (?!lo$)\S+$)");
    }

    QString routes_;
    Ref<BusObject> network_ =
        New<BusObject>(networkManager, "/org/freedesktop/NetworkManager", "org.freedesktop.DBus.Properties");
    ConnectionKind kind_ = ConnectionKind::Unknown;
    Timer again_;
};
} // namespace

Ref<IConnectivity> MakeConnectivity(const QString& routes) {
    return New<Connectivity>(routes);
}

} // namespace System
