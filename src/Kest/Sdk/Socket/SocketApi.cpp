/*
 * Passes the application's calls to the SocketManager and turns its failures into the exceptions
 * that the application catches. Starting and sending work alike: refuse if disabled, settle the
 * manager's task, translate the failures that are recognised, then await the settled task.
 */
#include "SocketApi.h"

#include "Kest/Sdk/Errors/ErrorCases.h"
#include "Kest/Sdk/Helpers/RetryManager.h"

namespace Kest::Sdk::Socket {

SocketApi::SocketApi(Ref<SocketManager> manager) : manager_(std::move(manager)) {}

SocketApi::~SocketApi() {
    manager_->StopLifecycle();
}

void SocketApi::RequireEnabled() const {
    if (CurrentConnectionState() == SocketConnectionState::Disabled)
        throw SocketDisabledException(manager_->SocketDisabledReason());
}

Task<> SocketApi::StartAsync(CancellationToken cancellation) {
    RequireEnabled();
    const auto started = co_await Settle(manager_->BeginSocketLifecycleAsync(std::move(cancellation)));
    if (started.Failed<RetryFailedException>())
        throw ConnectionStartException(started.Failure);
    // Fatal failures and cancellations skip this mapping and reach the caller unchanged through
    // the co_await below.
    if (started.Failure && !started.Failure.IsFatalOrCanceled())
        std::rethrow_exception(GetCommonException(started.Failure));
    co_await started.Work;
}

Task<> SocketApi::SendMessageAsync(Ref<SocketMessageData> message, CancellationToken cancellation) {
    RequireEnabled();
    const auto sent =
        co_await Settle(manager_->SendSocketMessageAsync(std::move(message), std::move(cancellation)));
    // Two types share this name: the manager throws the one of Services::Socket, the application
    // gets this namespace's.
    if (sent.Failed<Services::Socket::SendMessageFailureException>())
        throw SendMessageFailureException(sent.Failure);
    co_await sent.Work;
}

} // namespace Kest::Sdk::Socket
