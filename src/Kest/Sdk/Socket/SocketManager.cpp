#include "SocketManager.h"

#include "Kest/Sdk/Helpers/RetryManager.h"
#include "Platform/Foundation/Persist.h"

namespace Kest::Sdk::Socket {

using State = SocketConnectionState;

// For the service to answer the access token. It closes silent connections itself, if it can.
static constexpr TimeSpan AnswerLimit = 30s;

// After a shorter connection we don't connect again at once, and after each in a row later: a service in
// trouble may close all connections, or move them about. Until we move, the old one stays in use.
static constexpr TimeSpan ShortConnection = 10s;
static constexpr TimeSpan LongestPause = 1min;

// Between two tokens that the service asks for
static constexpr TimeSpan RenewalPause = 10s;

SocketManager::SocketManager(
    SocketSession session,
    MakeWebSocket makeWebSocket,
    Ref<EnvironmentInfo> environment,
    Ref<SocketManagerConfiguration> configuration
)
    : session_(std::move(session)),
      makeWebSocket_(std::move(makeWebSocket)),
      environment_(std::move(environment)),
      configuration_(std::move(configuration)),
      disabledReason_(FindDisabledReason()),
      state_(disabledReason_ == Socket::SocketDisabledReason::None ? State::Closed : State::Disabled) {}

Socket::SocketDisabledReason SocketManager::FindDisabledReason() const {
    if (!makeWebSocket_)
        return Socket::SocketDisabledReason::Platform;
    const auto& settings = configuration_;
    const bool isComplete = settings && settings->Client && settings->Extras && settings->Extras->RetryPolicy;
    return isComplete && settings->IsEnabled ? Socket::SocketDisabledReason::None
                                             : Socket::SocketDisabledReason::Configuration;
}

void SocketManager::RegisterMessageType(const QString& urn, const RecordType& type) {
    if (types_.contains(urn))
        throw ArgumentFailure("urn", "Messages of this kind are read already: " + urn);
    types_.insert(urn, &type);
}

// ---- Lifecycle

// Handlers may end the life, and what it says afterwards is not heard.
void SocketManager::SetState(const Ref<Life>& life, SocketConnectionState state) {
    if (life_ == life && std::exchange(state_, state) != state)
        ConnectionStateChanged.Raise({state});
}

Task<> SocketManager::BeginSocketLifecycleAsync(CancellationToken cancellation) {
    Ref<Life> life = life_;
    if (!life) {
        life = life_ = New<Life>();
        Detach(RunAsync(life), "The event socket has ended");
    }
    co_await Wait(life->Connected.Task(), std::move(cancellation));
}

Task<> SocketManager::RunAsync(Ref<Life> life) {
    const auto ended = co_await Settle(LiveAsync(life)); // by a failure or a cancellation, never otherwise
    if (life_ == life)
        StopLifecycle();
    if (!life->Connected.IsSettled()) {
        Detach(Settle(life->Connected.Task()), {}); // often nobody waits, and the log has each attempt
        life->Connected.Fail(ended.Failure.Pointer());
    }
}

Task<> SocketManager::LiveAsync(Ref<Life> life) {
    const CancellationToken token = life->Cancellation.Token();
    const RetryPolicy& policy = *configuration_->Extras->RetryPolicy;
    TimeSpan pause = policy.RetryBasePeriod;
    QString region;
    for (;;) {
        Use(life, co_await ConnectAsync(life, region));
        const TimeSpan begun = Clock::Elapsed();
        co_await FlushAsync(life);
        if (life->Primary) {
            SetState(life, State::Connected);
            life->Connected.Set();
        }
        region = co_await Wait(life->Interrupted.Task(), token);
        if (Clock::Elapsed() - begun < ShortConnection) {
            co_await Delay(std::max(pause, ShortestRetryWait), token);
            pause = std::min(Detail::NextRetryWait(policy, pause), LongestPause);
        } else {
            pause = policy.RetryBasePeriod;
        }
    }
}

void SocketManager::StopLifecycle() {
    const Ref<Life> life = life_;
    if (!life)
        return;
    if (const auto connection = std::exchange(life->Primary, {}))
        connection->Dispose(ConnectionClosedReason::NormalClosure);
    life_ = nullptr;
    state_ = State::Closed;
    ConnectionStateChanged.Raise({State::Closed});
    life->Cancellation.Cancel();
}

// The machine may sleep again before it has resumed.
void SocketManager::Suspend() {
    isSuspended_ |= bool(life_);
    StopLifecycle();
}

Task<> SocketManager::ResumeAsync(CancellationToken cancellation) {
    if (std::exchange(isSuspended_, false))
        co_await Try(BeginSocketLifecycleAsync(std::move(cancellation)), "Unable to resume the event socket");
}

// ---- Connecting

// A new token would be refused as well, so that there is no point in another attempt.
static bool IsFinal(const Caught& failure, const CancellationToken& token) {
    return token.stop_requested() || failure.As<Services::Token::TokenExchangeBadRequestException>() ||
        failure.As<Services::Token::TokenExchangeUnauthorizedException>() ||
        failure.As<Services::EdgeUnauthorizedException>();
}

// The connection before, if there is one, stays in use meanwhile.
Task<Ref<LogSynchronizer>> SocketManager::ConnectAsync(Ref<Life> life, QString region) {
    const auto attempt = [this, life, region](CancellationToken token) -> Task<Ref<LogSynchronizer>> {
        if (!life->Primary)
            SetState(life, State::Connecting);
        const auto connected = co_await Settle(ShakeHandsAsync(region, token));
        if (!connected.Failure)
            co_return co_await connected.Work;
        if (!token.stop_requested())
            Swallow(
                std::make_exception_ptr(Services::NetworkException(connected.Failure)),
                "The event socket cannot connect"
            );
        if (!life->Primary)
            SetState(life, State::Disconnected);
        if (IsFinal(connected.Failure, token))
            connected.Failure.Throw();
        co_return nullptr;
    };
    const auto hasFailed = [](const Ref<LogSynchronizer>& connection) { return !connection; };
    co_return co_await RetryAsync(
        configuration_->Extras->RetryPolicy,
        [this, attempt](CancellationToken token) { return Async(this, attempt, token); },
        hasFailed,
        life->Cancellation.Token()
    );
}

Task<Ref<LogSynchronizer>> SocketManager::ShakeHandsAsync(QString region, CancellationToken cancellation) {
    const auto session = co_await session_.GetSessionAsync(cancellation);
    const auto access = co_await session_.Access->GetAccessTokenAsync(cancellation);
    const auto connection = New<LogSynchronizer>(makeWebSocket_(), configuration_->Client, types_);
    co_await connection->OpenConnectionAsync(access, region, cancellation);
    const auto answer =
        connection->WaitForEventAsync<AuthenticatedMessageData>(true, cancellation, AnswerLimit);
    const auto hello = CreateSocketMessage(New<AuthenticationMessageData>(access->Token), Sender());
    co_await Settle(connection->SendSocketMessageAsync(hello, cancellation)); // else there is no answer
    co_await answer;
    if (connection->IsDisposed()) // it ended with the answer
        throw Services::Socket::ConnectionClosedException(ConnectionClosedReason::Other);
    co_return connection;
}

void SocketManager::Use(const Ref<Life>& life, const Ref<LogSynchronizer>& connection) {
    life->Interrupted = {};
    const auto before = std::exchange(life->Primary, connection);
    const LogSynchronizer* from = connection.Get();
    connection->ServerMessageReceived.Connect(this, [this, from](SocketMessage& message) {
        Receive(from, message);
    });
    connection->ConnectionTerminated.Connect(this, [this, from] { Lose(from); });
    if (before)
        before->Dispose(ConnectionClosedReason::NormalClosure);
}

void SocketManager::Lose(const LogSynchronizer* connection) {
    const Ref<Life> life = life_;
    if (!life || life->Primary.Get() != connection)
        return;
    life->Primary = nullptr;
    if (life->Connected.IsSettled())
        life->Connected = {};
    SetState(life, State::Disconnected);
    SetState(life, State::Connecting);
    life->Interrupted.Set();
}

// ---- Sending

SocketSender SocketManager::Sender() const {
    const auto session = session_.StashedSession();
    return {
        .Source = environment_->SocketSourcePlatformUrn(),
        .SchemaRegistry = environment_->SchemaRegistry,
        .SessionId = session ? session->SessionId : QString(),
        .ProfileId = session && session->Profile ? session->Profile->Id : QString(),
    };
}

Task<> SocketManager::SendSocketMessageAsync(Ref<SocketMessageData> data, CancellationToken cancellation) {
    switch (state_) {
    case State::Connecting:
    case State::Disconnected: unsent_.push_back(std::move(data)); co_return;
    case State::Connected: co_await TransmitAsync(life_, std::move(data), std::move(cancellation)); co_return;
    case State::Disabled:
    case State::Closed: break;
    }
    const InvalidOperation refused(
        "Cannot send messages while socket is in the " + NameOf(state_) + " state."
    );
    throw Services::Socket::SendMessageFailureException(Caught(std::make_exception_ptr(refused)));
}

// What has waited for a connection. When this one ends on the way, the rest waits for the next.
Task<> SocketManager::FlushAsync(Ref<Life> life) {
    const CancellationToken token = life->Cancellation.Token();
    while (!unsent_.empty() && life->Primary) {
        const auto sent = co_await Settle(TransmitAsync(life, unsent_.front(), token));
        ThrowIfCancelled(token);
        if (sent.Failure && !life->Primary)
            break;
        if (sent.Failure)
            Swallow(sent.Failure, "Unable to send a message of the event socket");
        unsent_.pop_front();
    }
}

template <class Entries, class TimeOf>
static void DropEarliest(Entries& entries, TimeOf timeOf) {
    const auto isEarlier = [&](const auto& a, const auto& b) { return timeOf(a) < timeOf(b); };
    entries.erase(std::min_element(entries.begin(), entries.end(), isEarlier));
}

Task<> SocketManager::TransmitAsync(
    Ref<Life> life, Ref<SocketMessageData> data, CancellationToken cancellation
) {
    const auto message = CreateSocketMessage(data, Sender());
    auto& buffer = life->Unacknowledged;
    const auto limit = configuration_->Extras->UnacknowledgedEventBufferConfiguration;
    if (limit && !buffer.empty() && buffer.size() >= limit->MaxBufferSize)
        DropEarliest(buffer, [](const Ref<SocketMessage>& sent) { return sent->Timestamp; });
    buffer.insert(message->EventId, message);
    co_await life->Primary->SendSocketMessageAsync(message, std::move(cancellation));
}

// ---- Receiving

// The service may send a message again when it has missed an answer or has moved us to another connection.
bool SocketManager::IsNew(const SocketMessage& message) {
    auto& heard = life_->Heard;
    if (message.EventId.isEmpty())
        return true;
    if (heard.contains(message.EventId))
        return false;
    if (!heard.empty() && heard.size() >= configuration_->Extras->MessageDeduplicationStoreSize)
        DropEarliest(heard, [](DateTime time) { return time; });
    heard.insert(message.EventId, message.Timestamp.value_or(DateTime()));
    return true;
}

// The service has failed to take one of our messages: it goes out once more, as it was.
bool SocketManager::TryResend(const ReceivedMessageData& received) {
    const auto message = life_->Unacknowledged.take(received.ReceivedEventId);
    if (!message || received.Status != ReceivedMessageStatus::RejectedInternalFailure)
        return false;
    const auto sent = life_->Primary->SendSocketMessageAsync(message, life_->Cancellation.Token());
    Detach(Settle(sent), {});
    return true;
}

void SocketManager::Receive(const LogSynchronizer* connection, SocketMessage& message) {
    if (!life_ || life_->Primary.Get() != connection || !IsNew(message))
        return;
    const Ref<SocketMessageData> data = message.Data;
    if (const auto reconnect = data.As<ReconnectMessageData>()) {
        if (reconnect->Region.isEmpty() || connection->FindEndpoint(reconnect->Region))
            life_->Interrupted.Set(reconnect->Region);
    } else if (const auto refresh = data.As<TokenRefreshMessageData>()) {
        if (refresh->SessionId.isEmpty() || refresh->SessionId == Sender().SessionId)
            Detach(RenewTokenAsync(refresh->Reason), "Unable to follow the service's wish for another token");
    } else if (const auto granted = data.As<OffDeviceTokenRefreshMessageData>()) {
        if (const auto acceptance = acceptance_.Lock())
            Detach(
                SignInAsync(granted, acceptance->Ended.Token()), "Unable to sign in as another device says"
            );
    } else if (const auto details = data.As<AgeVerificationMessageData>()) {
        const auto state =
            AgeVerificationFlowState(*InfoOf<AgeVerificationFlowState>().Parse(message.EventType));
        Detach(FollowAgeVerificationAsync(state, details), "Unable to tell how the check of the age went");
    } else if (!data->IsControlFrame()) {
        const auto received = data.As<ReceivedMessageData>();
        if (!received || (!received->ReceivedEventId.isEmpty() && !TryResend(*received)))
            MessageReceived.Raise(message);
    }
}

// Of many wishes in a row, the first is met at once and the others by one more token, after the last of them.
Task<> SocketManager::RenewTokenAsync(QString reason) {
    Life& life = *life_;
    const TimeSpan now = Clock::Elapsed();
    if (!life.Renewal || now >= life.RenewalAt) {
        life.RenewalAt = std::max(now, life.RenewalAt + RenewalPause);
        life.Renewal = RenewTokenAfterAsync(life.RenewalAt - now, reason, life.Cancellation.Token());
    }
    return *life.Renewal;
}

Task<> SocketManager::RenewTokenAfterAsync(TimeSpan pause, QString reason, CancellationToken cancellation) {
    if (pause > 0s) {
        const auto waited = co_await Settle(Delay(pause, cancellation));
        if (waited.Failure)
            session_.Access->MarkAsDue();
        co_await waited.Work;
    }
    co_await Try(
        session_.Access->RefreshAccessTokenAsync(true, reason),
        "Unable to refresh the access token for the service"
    );
}

AnyRef SocketManager::AcceptSignIns() {
    auto acceptance = acceptance_.Lock();
    if (!acceptance)
        acceptance_ = acceptance = New<Acceptance>();
    return acceptance;
}

static QString AccountOf(const Ref<Orchestration::Models::Session>& session) {
    return session && session->Account ? session->Account->Id : QString();
}

// A user who leaves the page with the code meanwhile has changed their mind, or may never have known of the
// sign-in: from then on, whoever was signed in before is, however long it takes to read the new account. Once
// it has been read, the application lets it in, and may leave the page for that.
Task<> SocketManager::SignInAsync(
    Ref<OffDeviceTokenRefreshMessageData> granted, CancellationToken codeIsGone
) {
    const auto alone = co_await signingIn_.Enter(codeIsGone); // a code may be confirmed twice
    const bool wasSignedIn = session_.Access->IsAccessModeSet();
    const QString accountBefore = AccountOf(session_.StashedSession());
    const auto signIn = Async(this, [this, granted, codeIsGone]() -> Task<> {
        const auto exchange = [=, this] { // the other device says already that it is done
            return session_.ExchangeOffDeviceTokenAsync(granted->RefreshToken, "kest", codeIsGone);
        };
        co_await Persist(20s, exchange, codeIsGone);
        co_await Settle(session_.GetSessionAsync({})); // the application drops the last user here
    });
    auto exchanged = co_await Settle(Wait(signIn, codeIsGone));
    if (codeIsGone.stop_requested()) {
        const bool isLetIn = wasSignedIn && AccountOf(session_.StashedSession()) != accountBefore;
        if (!isLetIn) {
            if (!wasSignedIn && session_.Access->IsAccessModeSet())
                co_await session_.ResetAsync();
            else if (wasSignedIn)
                co_await session_.TakeBackOffDeviceTokenAsync();
            co_return;
        }
        exchanged = co_await Settle(signIn);
    }
    OffDeviceTokenRefreshedEventArgs args{.Error = exchanged.Failure};
    if (!exchanged.Failure) {
        args.ActionGrant = granted->ActionGrant;
        args.OffDeviceRedemptionFlow = granted->OffDeviceRedemptionFlow;
    }
    OffDeviceTokenRefreshed.Raise(args);
}

Task<> SocketManager::FollowAgeVerificationAsync(
    AgeVerificationFlowState state, Ref<AgeVerificationMessageData> details
) {
    if (state == AgeVerificationFlowState::RedeemCompleted)
        co_await RenewTokenAsync("age-verification");
    AgeVerificationChanged.Raise({state, details});
}

} // namespace Kest::Sdk::Socket
