#pragma once
// IQuendaSocketService: the event socket, on which a device hears that its code was confirmed on another.

#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Config/FeatureConfiguration.h"

namespace Pryx::Logic {

class IQuendaSocketService {
public:
    virtual ~IQuendaSocketService() = default;

    virtual Kest::Sdk::Socket::SocketConnectionState CurrentConnectionState() const = 0;
    virtual Task<> ConnectAsync(CancellationToken cancellation) = 0; // late: NetworkTimeoutException
    virtual void Stop() = 0;

    [[nodiscard]] virtual AnyRef AcceptSignIns() = 0; // while it is held: as long as a code is shown
    Event<Kest::Sdk::Socket::ConnectionStateChangedEventArgs>& ConnectionStateChanged;
    Event<Kest::Sdk::Socket::OffDeviceTokenRefreshedEventArgs>& OffDeviceTokenRefreshed;

protected:
    explicit IQuendaSocketService(Kest::Sdk::Socket::SocketApi& socket)
        : ConnectionStateChanged(socket.ConnectionStateChanged),
          OffDeviceTokenRefreshed(socket.OffDeviceTokenRefreshed) {}
};

class QuendaSocketService : public Object, public IQuendaSocketService {
public:
    QuendaSocketService(
        Ref<Kest::Sdk::SdkSession> session, Ref<Config::WebSocketConfiguration> webSocketConfiguration
    );

    Kest::Sdk::Socket::SocketConnectionState CurrentConnectionState() const override;
    Task<> ConnectAsync(CancellationToken cancellation) override;
    void Stop() override { socket_->Stop(); }
    AnyRef AcceptSignIns() override { return socket_->AcceptSignIns(); }

private:
    Ref<Kest::Sdk::Socket::SocketApi> socket_;
    Ref<Config::WebSocketConfiguration> configuration_;
};

} // namespace Pryx::Logic
