#include "Connectivity.h"

#include <QNetworkInformation>

namespace System {

namespace {
class Connectivity final : public Object, public IConnectivity {
public:
    Connectivity() {
        // Others would call a machine offline that has no way out but reaches services of its own.
        if (!QNetworkInformation::loadBackendByName(u"networkmanager"))
            return;
        network_ = QNetworkInformation::instance();
        kind_ = Look();
        const auto look = Guarded("Unable to tell of the new connection", [this] {
            const AnyRef self(this);
            if (const ConnectionKind before = std::exchange(kind_, Look()); before != kind_)
                Changed.Raise();
        });
        QObject::connect(network_, &QNetworkInformation::reachabilityChanged, &context_, look);
        QObject::connect(network_, &QNetworkInformation::transportMediumChanged, &context_, look);
    }

    ConnectionKind Kind() const override { return kind_; }

private:
    ConnectionKind Look() const {
        using Medium = QNetworkInformation::TransportMedium;
        if (network_->reachability() == QNetworkInformation::Reachability::Disconnected)
            return ConnectionKind::None;
        switch (network_->transportMedium()) {
        case Medium::Ethernet: return ConnectionKind::Wired;
        case Medium::WiFi: return ConnectionKind::Wireless;
        case Medium::Cellular: return ConnectionKind::Cellular;
        default: return ConnectionKind::Unknown;
        }
    }

    QNetworkInformation* network_ = nullptr; // Qt's own
    ConnectionKind kind_ = ConnectionKind::Unknown;
    QObject context_; // ends the connections with us
};
} // namespace

Ref<IConnectivity> MakeConnectivity() {
    return New<Connectivity>();
}

} // namespace System
