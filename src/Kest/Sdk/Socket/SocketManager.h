#pragma once
// SocketManager: keeps one connection of the event socket alive, sends messages over it and hands on what the
// service sends. From a start to a stop it lives one life, which is a single coroutine: it connects, waits
// until the connection ends or the service wants another one, and connects again.

#include "Kest/Sdk/Environment/EnvironmentInfo.h"
#include "Kest/Sdk/Orchestration/Models/Session.h"
#include "LogSynchronizer.h"
#include "SocketMessageTypes.h"

#include <deque>

namespace Kest::Sdk::Socket {

ENUM(SocketConnectionState, Disabled, Closed, Connecting, Connected, Disconnected)

struct ConnectionStateChangedEventArgs {
    SocketConnectionState State;
};

// Somebody has signed in on another device for this one.
struct OffDeviceTokenRefreshedEventArgs {
    Caught Error; // absent when this device is signed in now
    QString ActionGrant;
    QString OffDeviceRedemptionFlow;
};

struct AgeVerificationChangedEventArgs {
    AgeVerificationFlowState FlowState;
    Ref<AgeVerificationMessageData> Details;
};

// What the socket needs of the session that it belongs to.
struct SocketSession {
    using Session = Orchestration::Models::Session;

    Ref<IAccessTokenProvider> Access;
    std::function<Task<Ref<Session>>(CancellationToken cancellation)> GetSessionAsync;
    std::function<Ref<Session>()> StashedSession; // the last one known
    std::function<Task<>(QString offDeviceRefreshToken, QString provider, CancellationToken cancellation)>
        ExchangeOffDeviceTokenAsync;
    std::function<Task<>()> TakeBackOffDeviceTokenAsync; // needs no line
    std::function<Task<>()> ResetAsync;                  // nobody is signed in afterwards
};

class SocketManager : public Object {
public:
    using MakeWebSocket = std::function<Ref<System::IWebSocket>()>;

    SocketManager(
        SocketSession session,
        MakeWebSocket makeWebSocket, // may be absent
        Ref<EnvironmentInfo> environment,
        Ref<SocketManagerConfiguration> configuration // may be absent
    );

    SocketConnectionState CurrentConnectionState() const { return state_; }
    Socket::SocketDisabledReason SocketDisabledReason() const { return disabledReason_; }

    // Ends when it is connected, or fails when no further attempt is made. The caller cancels only its own
    // waiting.
    Task<> BeginSocketLifecycleAsync(CancellationToken cancellation = {});
    void StopLifecycle();
    void Suspend();
    Task<> ResumeAsync(CancellationToken cancellation = {}); // as it was before Suspend

    // Sent when there is a connection. Fails while the socket is closed.
    Task<> SendSocketMessageAsync(Ref<SocketMessageData> data, CancellationToken cancellation = {});

    // From the next connection on, messages of this kind are read.
    void RegisterMessageType(const QString& urn, const RecordType& type);

    // Another device can sign this one in only while the result is held, as by a page that shows a code.
    [[nodiscard]] AnyRef AcceptSignIns();

    Event<ConnectionStateChangedEventArgs> ConnectionStateChanged;
    Event<SocketMessage> MessageReceived; // each once, however often the service sends it
    Event<OffDeviceTokenRefreshedEventArgs> OffDeviceTokenRefreshed;
    Event<AgeVerificationChangedEventArgs> AgeVerificationChanged;

private:
    struct Acceptance : Object {
        ~Acceptance() override { Ended.Cancel(); }

        const CancellationSource Ended;
    };

    struct Life : Object {
        CancellationSource Cancellation;
        Completion<> Connected;          // a new one when the connection is lost
        Completion<QString> Interrupted; // the connection in use has ended, or the service names a region
        Ref<LogSynchronizer> Primary;    // the connection in use
        QHash<QString, Ref<SocketMessage>> Unacknowledged;
        QHash<QString, DateTime> Heard;
        TimeSpan RenewalAt = -1h; // of the last token that the service has asked for; it may still be to come
        std::optional<Task<>> Renewal;
    };

    Socket::SocketDisabledReason FindDisabledReason() const;
    void SetState(const Ref<Life>& life, SocketConnectionState state);

    Task<> RunAsync(Ref<Life> life);
    Task<> LiveAsync(Ref<Life> life);
    Task<Ref<LogSynchronizer>> ConnectAsync(Ref<Life> life, QString region);
    Task<Ref<LogSynchronizer>> ShakeHandsAsync(QString region, CancellationToken cancellation);
    void Use(const Ref<Life>& life, const Ref<LogSynchronizer>& connection);
    void Lose(const LogSynchronizer* connection);

    SocketSender Sender() const;
    Task<> FlushAsync(Ref<Life> life);
    Task<> TransmitAsync(Ref<Life> life, Ref<SocketMessageData> data, CancellationToken cancellation);

    void Receive(const LogSynchronizer* connection, SocketMessage& message);
    bool IsNew(const SocketMessage& message);
    bool TryResend(const ReceivedMessageData& received);
    Task<> RenewTokenAsync(QString reason);
    Task<> RenewTokenAfterAsync(TimeSpan pause, QString reason, CancellationToken cancellation);
    Task<> SignInAsync(Ref<OffDeviceTokenRefreshMessageData> granted, CancellationToken codeIsGone);
    Task<> FollowAgeVerificationAsync(
        AgeVerificationFlowState state, Ref<AgeVerificationMessageData> details
    );

    SocketSession session_;
    MakeWebSocket makeWebSocket_;
    Ref<EnvironmentInfo> environment_;
    Ref<SocketManagerConfiguration> configuration_;
    Socket::SocketDisabledReason disabledReason_;
    SocketMessageTypes types_ = GetSdkSupportedTypes();
    SocketConnectionState state_;
    Ref<Life> life_;              // absent while it is closed
    bool isSuspended_ = false;    // and to be connected again
    Weak<Acceptance> acceptance_; // one for all who hold it
    AsyncLock signingIn_;
    std::deque<Ref<SocketMessageData>> unsent_;
};

} // namespace Kest::Sdk::Socket
