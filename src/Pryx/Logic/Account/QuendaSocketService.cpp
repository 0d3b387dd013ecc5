/*
 * Wraps the socket of the session, reporting its connection state and starting it under a time
 * limit from the configuration.
 */
#include "QuendaSocketService.h"

#include "Pryx/Core/HttpExtensions.h"

namespace Pryx::Logic {

using namespace Kest::Sdk::Socket;

QuendaSocketService::QuendaSocketService(
    Ref<Kest::Sdk::SdkSession> session, Ref<Config::WebSocketConfiguration> webSocketConfiguration
)
    : IQuendaSocketService(*session->Socket),
      socket_(session->Socket),
      configuration_(std::move(webSocketConfiguration)) {
    Require("webSocketConfiguration", configuration_);
}

SocketConnectionState QuendaSocketService::CurrentConnectionState() const {
    return socket_->CurrentConnectionState();
}

Task<> QuendaSocketService::ConnectAsync(CancellationToken cancellation) {
    if (CurrentConnectionState() == SocketConnectionState::Connected)
        co_return;
    const CancellationSource timeout;
    timeout.CancelAfter(configuration_->ConnectionTimout);
    // The start is cancelled by whichever comes first, the caller's token or the time limit.
    const CancellationSource either(cancellation, timeout.Token());
    const auto started = co_await Settle(socket_->StartAsync(either.Token()));
    // A cancellation becomes a timeout only if the limit has run out; otherwise the await below
    // passes it on to the caller, like other failures.
    if (started.Failed<Cancelled>() && timeout.IsCancelled())
        throw Core::NetworkTimeoutException("Timed out connecting to web socket", started.Failure);
    co_await started.Work;
}

} // namespace Pryx::Logic
