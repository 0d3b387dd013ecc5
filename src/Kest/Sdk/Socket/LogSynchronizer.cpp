/*
 * Opens a socket at the address of a region, agrees on a protocol with the service, then sends and
 * receives messages until the connection ends. Frames go from the socket to Receive, which reads
 * them and raises ServerMessageReceived; a call that waits for a message is one of the listeners.
 * webSocket_ is both the connection and the mark that it still lives: End and Dispose take it
 * away, after which new sends and waits fail at once.
 */
#include "LogSynchronizer.h"

#include "Kest/Sdk/Helpers/EnumerableExtensions.h"

namespace Kest::Sdk::Socket {

using namespace Services::Socket;

LogSynchronizer::LogSynchronizer(
    Ref<System::IWebSocket> webSocket,
    Ref<LogSynchronizerConfiguration> configuration,
    SocketMessageTypes types
)
    : webSocket_(std::move(webSocket)),
      configuration_(std::move(configuration)),
      types_(std::move(types)) {
    Require("webSocket, configuration", webSocket_, configuration_);
    webSocket_->MessageReceived.Connect(this, [this](System::SocketMessage& frame) {
        Receive(frame.Content);
    });
    webSocket_->Closed.Connect(this, [this](System::SocketClosed& closed) { End(closed.Code); });
}

// ---- Opening

const ServiceEndpoint* LogSynchronizer::FindEndpoint(const QString& region) const {
    // Looks up twice: the region gives a name, and the name gives an endpoint. The pointer
    // returned belongs to configuration_ and must not outlive it.
    const Ref<LogSynchronizerExtras> extras = configuration_->Extras;
    const QString* name = extras ? extras->RegionalEndpointMapping.Find(region) : nullptr;
    const Ref<ServiceEndpoint>* endpoint = name ? configuration_->Endpoints.Find(*name) : nullptr;
    return endpoint ? endpoint->Get() : nullptr;
}

QUrl LogSynchronizer::FindAddress(const QString& region) const {
    if (region.isEmpty())
        throw ConnectEmptyRegionException();
    const ServiceEndpoint* endpoint = FindEndpoint(region);
    if (!endpoint)
        throw ConnectUnrecognizedRegionException();
    if (endpoint->Headers.empty())
        return QUrl(endpoint->Href);
    // A socket has no headers of its own here.
    return QUrl(endpoint->Href + u'?' + GetEntriesAsUriEscapedQueryString(endpoint->Headers));
}

QStringList LogSynchronizer::SupportedProtocolNames() const {
    // Extras may be absent, but OpenConnectionAsync calls FindAddress first, and that has thrown
    // by then, as no region can be found without them. Keep that order.
    const auto& extras = *configuration_->Extras;
    const auto supports = [&](SupportedProtocols protocol) {
        return extras.ProtocolHeaders && int(extras.SupportedProtocols) & int(protocol);
    };
    QStringList names;
    if (supports(SupportedProtocols::JSON))
        names += extras.ProtocolHeaders->Json;
    if (supports(SupportedProtocols::Protobuf))
        names += extras.ProtocolHeaders->Protobuf;
    return names;
}

static void ThrowUnlessOpen(int status) {
    switch (status) {
    case 101: return;
    case 400: throw ConnectBadRequestException();
    case 403: throw ConnectForbiddenException();
    case 415: throw ConnectUnsupportedMediaTypeException();
    case 426: throw ConnectUpgradeRequiredException();
    default: break;
    }
    // Covers 500 to 599, for example 503. Other answers, even 200, end in the general exception
    // below, since 101 alone opens a socket.
    if (status / 100 == 5)
        throw ConnectServerError();
    throw Services::ServiceRequestException();
}

Task<> LogSynchronizer::OpenConnectionAsync(
    Ref<AccessToken> accessToken, QString region, CancellationToken cancellation
) {
    const QUrl address = FindAddress(region.isEmpty() ? accessToken->Region : region);
    const QStringList protocols = SupportedProtocolNames();
    const auto answer =
        co_await webSocket_->OpenAsync({.Url = address, .Protocols = protocols}, cancellation);
    ThrowUnlessOpen(answer.Status);
    if (!protocols.contains(answer.Protocol)) { // whichever it is, the messages are JSON
        // The socket is open by now, so it is closed before the exception leaves. With an empty
        // list of names no answer can match, and this branch is taken.
        Dispose(ConnectionClosedReason::UnrecognizedServerProtocolNegotiated);
        throw UnrecognizedProtocolException();
    }
}

// ---- Messages

Task<> LogSynchronizer::SendSocketMessageAsync(Ref<SocketMessage> message, CancellationToken cancellation) {
    if (IsDisposed())
        throw SendMessageFailureException();
    const QString text = QString::fromUtf8(ToJson(*message).Write());
    const auto sent = co_await Settle(webSocket_->SendAsync(text, cancellation));
    // Ordinary failures are wrapped for the caller. Cancellation and fatal ones pass unchanged, as
    // awaiting the finished work below throws them again.
    if (sent.Failure && !sent.Failure.IsFatalOrCanceled())
        throw SendMessageFailureException(sent.Failure);
    co_await sent.Work;
}

Task<Ref<SocketMessage>> LogSynchronizer::WaitForMessageAsync(
    bool (*isWanted)(const SocketMessage& message),
    bool expectAsNextEvent,
    CancellationToken cancellation,
    TimeSpan limit
) {
    if (IsDisposed())
        throw ConnectionClosedException(ConnectionClosedReason::Other);
    const Completion<Ref<SocketMessage>> next;
    // With expectAsNextEvent, a message of another kind fails the wait; otherwise it is passed
    // over. Frames that Receive drops do not count as the next message.
    const Connection received = ServerMessageReceived.Connect([=](SocketMessage& message) {
        if (isWanted(message))
            next.Set(&message);
        else if (expectAsNextEvent)
            next.Fail(IncorrectEventTypeException());
    });
    const Connection ended = ConnectionTerminated.Connect([next](ConnectionTerminatedEventArgs& end) {
        next.Fail(ConnectionClosedException(end.Reason));
    });
    co_return co_await Wait(next.Task(), std::move(cancellation), limit);
}

void LogSynchronizer::Receive(const QByteArray& content) {
    Ref<SocketMessage> message;
    try {
        message = ReadSocketMessage(content, types_);
    } catch (const JsonFailure&) {
        return; // of a kind that nobody has registered, or damaged
    }
    // Raised outside the try, so that a JsonFailure from a listener is not mistaken for a damaged
    // frame.
    ServerMessageReceived.Raise(*message);
}

// ---- The end

void LogSynchronizer::End(int code) {
    // Taken away before the event is raised: listeners find IsDisposed true, and a second close
    // raises nothing.
    if (!std::exchange(webSocket_, {}))
        return;
    const bool isKnown = InfoOf<ConnectionClosedReason>().Find(code);
    ConnectionTerminated.Raise({isKnown ? ConnectionClosedReason(code) : ConnectionClosedReason::Other});
}

void LogSynchronizer::Dispose(ConnectionClosedReason reason) {
    const QString text = reason == ConnectionClosedReason::NormalClosure ? "Normal closure."
        : reason == ConnectionClosedReason::UnrecognizedServerProtocolNegotiated
        ? "Unrecognized protocol negotiated"
        : "Other";
    // webSocket_ is empty before Close is called, so if that reports Closed, End returns without
    // raising ConnectionTerminated. A second Dispose does nothing.
    if (const auto webSocket = std::exchange(webSocket_, {}))
        webSocket->Close(int(reason), text);
}

} // namespace Kest::Sdk::Socket
