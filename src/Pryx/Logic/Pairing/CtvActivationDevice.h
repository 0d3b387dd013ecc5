#pragma once
// CtvActivationDevice: a companion, such as a phone, that offers to sign this device in. Nothing proves whose
// it is: the user confirms its credentials before they are used.

#include "CtvActivationSocket.h"

namespace Pryx::Logic {

ENUM(CredentialResult, Undefined, Granted, Declined)

struct CtvActivationCredentialResponseEventArgs {
    CredentialResult Result = CredentialResult::Undefined;
    QString Username;
    QString Password;
    QString ProfileId; // may be null
};

class CtvActivationDevice : public Object {
public:
    // The payload is that of its broadcast. Fails when that has no usable key.
    CtvActivationDevice(
        const CtvActivationEndpoint& endpoint,
        const QHostAddress& hostName,
        const CtvActivationPayload& payload
    );

    const QString DeviceName;
    const QHostAddress HostName;
    const QString PeerId;
    const DateTime PairTime = Clock::Now();
    bool IsLoginDeclined = false; // by the companion, or by the user here

    Event<CtvActivationCredentialResponseEventArgs> CredentialsRetrieved;
    Event<> Disconnected;

    // These two are cancelled when the companion disconnects. When connecting fails, it counts as
    // disconnected.
    Task<> ConnectAsync();
    Task<> RequestCredentialsAsync();
    Task<> SendLoginResult(bool succeeded);

    void Disconnect() { socket_->Disconnect(); }
    void Dispose(); // as Disconnect, without the event

private:
    Task<> AcknowledgeAsync();
    void HandleMessage(const CtvActivationPayload& payload);
    void HandleLoginGranted(const CtvActivationPayload& payload);
    void HandleLoginDeclined();

    const Ref<CtvActivationSocket> socket_;
    Connection disconnection_;
    std::optional<Task<>> connecting_;
};

} // namespace Pryx::Logic
