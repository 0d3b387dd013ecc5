#pragma once
// CtvActivationSocket: this end of the signed and encrypted channel to one companion, with its keep-alive.

#include "Allowance.h"
#include "CtvActivationMessage.h"
#include "Platform/System/CryptoProvider.h"
#include "Platform/System/TcpConnectionProvider.h"
#include "Pryx/Config/AccountConfiguration.h"

namespace Pryx::Logic {

// What the channels to all companions share.
struct CtvActivationEndpoint {
    Ref<Config::CtvActivationConfiguration> Configuration;
    Ref<System::LocalNetwork> Network;
    Ref<System::ITcpConnectionProvider> TcpConnectionProvider;
    QString DeviceName; // of this one
};

class CtvActivationSocket : public Object {
public:
    CtvActivationSocket(
        CtvActivationEndpoint endpoint, const QHostAddress& host, const QString& peerPublicKey
    );

    Event<CtvActivationPayload> MessageReceived;
    Event<> Disconnected; // once: after a wrong signature, a missed pong, or Disconnect

    Task<> SendPairAcknowledgement(); // and then the keep-alive begins
    Task<> SendAsync(CtvActivationMessageType type, CancellationToken cancellation); // also when disconnected
    void Disconnect();
    CancellationToken WhileConnected() const { return connected_.Token(); }

private:
    QByteArray EnvelopeFor(CtvActivationMessageType type) const;
    void Accept(const Ref<System::TcpConnection>& connection);
    Task<> ReceiveAsync(Ref<System::TcpConnection> connection);
    bool IsRepeated(const QByteArray& encrypted);
    void SchedulePing();
    Task<> PingAsync();
    Task<> ExchangePingAsync();

    const CtvActivationEndpoint endpoint_;
    const QHostAddress host_;
    const System::CryptoProvider::Key peerPublicKey_;
    const System::CryptoProvider::Key keyPair_ = System::CryptoProvider::GenerateKeyPair();
    const QString peerId_;
    const CancellationSource connected_;
    Allowance connections_{16, System::TcpConnection::TimeLimit};
    QByteArrayList received_; // digests of the newest messages
    Timer pingTimer_;
    Completion<> pong_; // one that comes early answers the next ping
};

} // namespace Pryx::Logic
