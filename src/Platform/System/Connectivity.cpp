#include "Connectivity.h"

#include <QNetworkInformation>

namespace System {

namespace {
class Connectivity final : public Object, public IConnectivity {
public:
    // Qt takes as long to find out as to show a window. The first frame does not wait, unless somebody asks.
    Connectivity() : starting_(500ms, [this] { StartUnasked(); }) {}

    ConnectionKind Kind() const override {
        if (!std::exchange(isStarted_, true))
            const_cast<Connectivity*>(this)->Start();
        return kind_;
    }

private:
    void StartUnasked() {
        if (!isStarted_ && Kind() == ConnectionKind::None)
            Tell(); // listeners who never asked have counted on a connection
    }

    void Start() {
        // Qt's other backends would call a machine offline that reaches services of its own, but no others.
        if (!QNetworkInformation::loadBackendByName(u"networkmanager"))
            return;
        network_ = QNetworkInformation::instance();
        const auto look = Guarded("Unable to tell of the new connection", [this] { Look(); });
        QObject::connect(network_, &QNetworkInformation::reachabilityChanged, &context_, look);
        QObject::connect(network_, &QNetworkInformation::transportMediumChanged, &context_, look);
        kind_ = Read();
    }

    void Look() {
        const ConnectionKind before = std::exchange(kind_, Read());
        if (before != kind_)
            Tell();
    }

    void Tell() {
        const AnyRef self(this); // handlers may drop the last reference
        Changed.Raise();
    }

    ConnectionKind Read() const {
        using Medium = QNetworkInformation::TransportMedium;
        using enum QNetworkInformation::Reachability;
        const auto reach = network_->reachability();
        if (reach != Online && reach != Unknown) // as behind a portal
            return ConnectionKind::None;
        switch (network_->transportMedium()) {
        case Medium::Ethernet: return ConnectionKind::Wired;
        case Medium::WiFi: return ConnectionKind::Wireless;
        case Medium::Cellular: return ConnectionKind::Cellular;
        default:
            return reach == Online ? ConnectionKind::Wired : ConnectionKind::Unknown; // a bridge, a tunnel
        }
    }

    QNetworkInformation* network_ = nullptr; // Qt's own
    ConnectionKind kind_ = ConnectionKind::Unknown;
    mutable bool isStarted_ = false;
    Timer starting_;
    QObject context_; // ends the connections with us
};
} // namespace

Ref<IConnectivity> MakeConnectivity() {
    return New<Connectivity>();
}

} // namespace System
