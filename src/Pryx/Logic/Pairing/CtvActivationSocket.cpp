/*
 * Exchanges encrypted, signed messages with one companion. EnvelopeFor builds a message and
 * SendAsync delivers it, while Accept and ReceiveAsync take one line from a connection, decrypt
 * and check it, and raise MessageReceived. The pair acknowledgement starts the pings, and each
 * answered ping schedules the next. All of this hangs on connected_: once Disconnect cancels it,
 * waiting work ends and no connection is accepted or ping scheduled.
 */
#include "CtvActivationSocket.h"

#include "Pryx/Logic/Diagnostics/Diagnostics.h"

#include <QCryptographicHash>
#include <QUuid>

namespace Pryx::Logic {

namespace Crypto = System::CryptoProvider;
using Core::Logger;
using Type = CtvActivationMessageType;

static QString NewGuid() {
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

// A configured 0 or a negative number becomes 1, so pings cannot follow each other without a
// pause, nor time out at once.
static TimeSpan AtLeastASecond(int seconds) {
    return std::chrono::seconds(std::max(seconds, 1));
}

CtvActivationSocket::CtvActivationSocket(
    CtvActivationEndpoint endpoint, const QHostAddress& host, const QString& peerPublicKey
)
    : endpoint_(std::move(endpoint)),
      host_(host),
      peerPublicKey_(Crypto::ParseKey(peerPublicKey)),
      peerId_(NewGuid()) {
    Require(
        "configuration, tcpConnectionProvider, peerPublicKey",
        endpoint_.Configuration,
        endpoint_.TcpConnectionProvider,
        peerPublicKey_
    );
    // The service hands the same provider to each of its devices, so every socket hears of every
    // connection and Accept has to pick its own.
    endpoint_.TcpConnectionProvider->ConnectionReceived.Connect(this, [this](auto& received) {
        Accept(received.Socket);
    });
}

void CtvActivationSocket::Disconnect() {
    // Makes a second call harmless: Disconnected is raised once at most.
    if (connected_.IsCancelled())
        return;
    // A listener may drop the last reference to the owner, and this socket with it, while the
    // event is still running.
    const Ref alive(this);
    pingTimer_ = {};
    connected_.Cancel();
    Disconnected.Raise();
}

// ---- Sending

QByteArray CtvActivationSocket::EnvelopeFor(Type type) const {
    CtvActivationPayload payload;
    payload.AppId = endpoint_.Configuration->ApplicationId;
    // Other messages come without the key, so the companion must have had a Pair or Ping before it
    // can check them.
    if (type == Type::Pair || type == Type::Ping)
        payload.Context["publicKey"] = Crypto::ExportPublicKey(keyPair_).toBase64();
    payload.DeviceName = endpoint_.DeviceName;
    payload.MessageId = NewGuid();
    payload.Type = type;
    payload.PeerId = peerId_;
    const QByteArray plain = ToJson(payload).Write();

    CtvActivationSecureMessage envelope;
    // The signature covers the plain JSON, so the receiver can check it only after decrypting.
    // Signing takes our key, encrypting the companion's.
    envelope.Signature = Crypto::Sign(plain, keyPair_).toBase64();
    envelope.Payload = Crypto::Encrypt(peerPublicKey_, plain).toBase64();
    return ToJson(envelope).Write() + '\n';
}

Task<> CtvActivationSocket::SendAsync(Type type, CancellationToken cancellation) {
    co_await System::TcpConnection::SendAsync(
        endpoint_.Network, host_, endpoint_.Configuration->TcpPort, EnvelopeFor(type), cancellation
    );
}

Task<> CtvActivationSocket::SendPairAcknowledgement() {
    // If this fails, no ping is ever scheduled.
    co_await SendAsync(Type::Pair, WhileConnected());
    SchedulePing();
}

// ---- Receiving

void CtvActivationSocket::Accept(const Ref<System::TcpConnection>& connection) {
    // Take stands last, so connections from other hosts, or after the end, use up none of the
    // allowance.
    if (connection->RemoteAddress == host_ && !connected_.IsCancelled() && connections_.Take())
        Detach(ReceiveAsync(connection), "Exception reading CTV Activation message");
}

Task<> CtvActivationSocket::ReceiveAsync(Ref<System::TcpConnection> connection) {
    constexpr qsizetype LongestLine = 16 * 1024;
    const QByteArray line = co_await connection->ReadLineAsync(LongestLine, WhileConnected());
    // Lets go of the connection before the decoding and the handlers, which do not need it.
    connection = {};
    const auto envelope = FromJson<CtvActivationSecureMessage>(Json::Parse(line));
    const QByteArray encrypted = QByteArray::fromBase64(envelope->Payload.toLatin1());
    const QByteArray plain = Crypto::Decrypt(encrypted, keyPair_);
    // Comes after Decrypt, which fails for data not meant for this key, so that such data takes no
    // room in the list.
    if (IsRepeated(encrypted))
        throw InvalidOperation("The message was received before.");
    // A wrong signature ends the whole pairing, whereas a repeated message or another
    // application's id costs only that message.
    if (!Crypto::VerifySignature(
            QByteArray::fromBase64(envelope->Signature.toLatin1()), plain, peerPublicKey_
        )) {
        Logger::Current()->Log("Message signature verification failed", LogCategories::DevAlert);
        Disconnect();
        co_return;
    }
    const auto payload = FromJson<CtvActivationPayload>(Json::Parse(plain));
    if (payload->AppId != endpoint_.Configuration->ApplicationId) {
        Logger::Current()->Log("CTV Activation message ID mismatch: " + payload->AppId);
        co_return;
    }
    // Wakes ExchangePingAsync. The pong is still raised below, and CtvActivationDevice ignores its
    // type.
    if (payload->Type == Type::Pong)
        pong_.Set();
    MessageReceived.Raise(*payload);
}

// Each message is encrypted with a key of its own, so two that are alike are one and its recording.
bool CtvActivationSocket::IsRepeated(const QByteArray& encrypted) {
    constexpr qsizetype MostKept = 1024; // hours of pongs
    const QByteArray digest = QCryptographicHash::hash(encrypted, QCryptographicHash::Sha256);
    if (received_.contains(digest))
        return true;
    // At 1024 digests the oldest makes room for the new one, so the list takes 32 KiB of digests
    // at most.
    if (received_.size() == MostKept)
        received_.removeFirst();
    received_ += digest;
    return false;
}

// ---- Keeping alive

void CtvActivationSocket::SchedulePing() {
    // The companion may have gone while the caller was waiting, and a new timer would outlive the
    // Disconnect that cleared the old one.
    if (!connected_.IsCancelled())
        pingTimer_ = Timer(AtLeastASecond(endpoint_.Configuration->PingIntervalSeconds), [this] {
            Detach(PingAsync(), "Unable to give up a companion");
        });
}

Task<> CtvActivationSocket::PingAsync() {
    // One failed exchange is enough to give up the companion; there is no second attempt.
    if (co_await Try(ExchangePingAsync(), "Exception waiting for ping response"))
        SchedulePing();
    else
        Disconnect();
}

Task<> CtvActivationSocket::ExchangePingAsync() {
    co_await SendAsync(Type::Ping, WhileConnected());
    const TimeSpan limit = AtLeastASecond(endpoint_.Configuration->PingTimeoutSeconds);
    const auto answered = co_await Settle(Wait(pong_.Task(), WhileConnected(), limit));
    // A pong that stayed set would answer the next ping before it was even sent.
    pong_ = {};
    // Only a timeout is thrown. A wait cancelled by Disconnect returns normally, and SchedulePing
    // then finds connected_ cancelled and sets no timer.
    if (answered.Failed<TimeoutFailure>()) {
        Logger::Current()->Log("Timeout waiting for PONG message");
        TimeoutFailure gone("Timeout waiting for pong message");
        gone.IsTransient = true; // with its owner
        throw gone;
    }
}

} // namespace Pryx::Logic
