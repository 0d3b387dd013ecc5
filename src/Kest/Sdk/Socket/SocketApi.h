#pragma once
// SocketApi: the event socket, as the application uses it.
//     session->Socket->RegisterMessageType<JoinedMessageData>();
//     session->Socket->MessageReceived.Connect(this, [this](SocketMessage& message) {
//         if (const auto joined = message.Data.As<JoinedMessageData>()) …
//     });
//     co_await session->Socket->StartAsync(cancellation);

#include "SocketManager.h"

namespace Kest::Sdk::Socket {

class SocketApi : public Object {
public:
    explicit SocketApi(Ref<SocketManager> manager);
    ~SocketApi() override; // ends the connection

    SocketConnectionState CurrentConnectionState() const { return manager_->CurrentConnectionState(); }

    // Throws SocketDisabledException, ConnectionStartException, or an ApiException.
    Task<> StartAsync(CancellationToken cancellation = {});
    void Stop() { manager_->StopLifecycle(); }
    void Suspend() { manager_->Suspend(); }
    Task<> ResumeAsync(CancellationToken cancellation = {}) { return manager_->ResumeAsync(cancellation); }

    [[nodiscard]] AnyRef AcceptSignIns() { return manager_->AcceptSignIns(); }

    // While it is connecting, the message waits. Throws SocketDisabledException or
    // SendMessageFailureException.
    Task<> SendMessageAsync(Ref<SocketMessageData> message, CancellationToken cancellation = {});

    // From the next connection on, messages of this kind are received.
    template <class Data>
    void RegisterMessageType(const QString& urn = Data::EventUrn) {
        manager_->RegisterMessageType(urn, Data::StaticType());
    }

private:
    void RequireEnabled() const;

    Ref<SocketManager> manager_;

public:
    Event<SocketMessage>& MessageReceived = manager_->MessageReceived;
    Event<ConnectionStateChangedEventArgs>& ConnectionStateChanged = manager_->ConnectionStateChanged;
    Event<OffDeviceTokenRefreshedEventArgs>& OffDeviceTokenRefreshed = manager_->OffDeviceTokenRefreshed;
    Event<AgeVerificationChangedEventArgs>& AgeVerificationStateChanged = manager_->AgeVerificationChanged;
};

} // namespace Kest::Sdk::Socket
