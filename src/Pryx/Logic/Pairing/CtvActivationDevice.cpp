/*
 * Turns the messages of one CtvActivationSocket into events for whoever signs the user in.
 * ConnectAsync acknowledges the pairing, RequestCredentialsAsync waits for that and asks for a
 * login, and the answer arrives through HandleMessage as CredentialsRetrieved. The end of the
 * socket is passed on as Disconnected, except after Dispose.
 */
#include "CtvActivationDevice.h"

#include "Pryx/Core/Logger.h"

namespace Pryx::Logic {

using Type = CtvActivationMessageType;

static QString PublicKeyIn(const CtvActivationPayload& payload) {
    const QString key = payload.Argument("publicKey");
    // Runs while the members are initialized, so a device without a key is never completed. An
    // empty key gets past this check and is left to the socket.
    if (key.isNull())
        throw ArgumentFailure("payload", "Payload missing peer public key");
    return key;
}

CtvActivationDevice::CtvActivationDevice(
    const CtvActivationEndpoint& endpoint, const QHostAddress& hostName, const CtvActivationPayload& payload
)
    : DeviceName(payload.DeviceName),
      HostName(hostName),
      PeerId(payload.PeerId),
      socket_(New<CtvActivationSocket>(endpoint, hostName, PublicKeyIn(payload))) {
    socket_->MessageReceived.Connect(
        this,
        Guarded(
            "Exception handling CTV Activation message",
            [this](const CtvActivationPayload& message) { HandleMessage(message); }
        )
    );
    // The locked reference keeps the device alive while the event runs: CtvActivationService
    // erases it from its list in that very event.
    disconnection_ = socket_->Disconnected.Connect([weak = Weak(this)] {
        if (const auto self = weak.Lock())
            self->Disconnected.Raise();
    });
}

void CtvActivationDevice::Dispose() {
    // Must come before Disconnect, or the listeners would still hear of it.
    disconnection_ = {};
    Disconnect();
}

Task<> CtvActivationDevice::ConnectAsync() {
    // Later callers share the first task, even a failed one, so a device sends its acknowledgement
    // only once.
    if (!connecting_)
        connecting_ = AcknowledgeAsync();
    return *connecting_;
}

// After a failure the device is disconnected, and forgotten for that: its next broadcast counts as new.
Task<> CtvActivationDevice::AcknowledgeAsync() {
    const auto sent = co_await Settle(socket_->SendPairAcknowledgement());
    if (!sent.Failure)
        co_return;
    co_await NextTurn(); // Disconnected is never raised before ConnectAsync has returned
    Disconnect();
    sent.Failure.Throw();
}

Task<> CtvActivationDevice::RequestCredentialsAsync() {
    co_await ConnectAsync(); // without our key, it could not answer
    co_await socket_->SendAsync(Type::LoginRequest, socket_->WhileConnected());
}

Task<> CtvActivationDevice::SendLoginResult(bool succeeded) {
    // The empty token means that, unlike a login request, the result is not cancelled when the
    // companion disconnects.
    return socket_->SendAsync(succeeded ? Type::LoginSuccess : Type::LoginFailed, {});
}

void CtvActivationDevice::HandleMessage(const CtvActivationPayload& payload) {
    if (payload.Type == Type::LoginGranted)
        HandleLoginGranted(payload);
    else if (payload.Type == Type::LoginDeclined)
        HandleLoginDeclined();
}

void CtvActivationDevice::HandleLoginGranted(const CtvActivationPayload& payload) {
    CtvActivationCredentialResponseEventArgs granted{
        .Result = CredentialResult::Granted,
        .Username = payload.Argument("email"),
        .Password = payload.Argument("password"),
        .ProfileId = payload.Argument("profileId"),
    };
    // A grant that cannot be used counts as a refusal. A username of spaces is blank, but a
    // password of spaces is let through, as spaces may belong to it.
    if (IsBlank(granted.Username) || granted.Password.isEmpty())
        return HandleLoginDeclined();
    if (granted.ProfileId.isNull())
        Core::Logger::Current()->Log(
            "Profile ID not provided in CTV Activation message", Core::LogLevel::Warning
        );
    CredentialsRetrieved.Raise(granted);
}

void CtvActivationDevice::HandleLoginDeclined() {
    // Set before the event, so its listeners see it. It also marks the device as one that may give
    // way when all places are taken.
    IsLoginDeclined = true;
    CredentialsRetrieved.Raise({.Result = CredentialResult::Declined});
}

} // namespace Pryx::Logic
